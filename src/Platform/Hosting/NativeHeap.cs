using System.Runtime.InteropServices;

namespace Emberhold.Platform.Hosting;

public static class NativeHeap
{
    const int MmapThreshold = -3;

    /// <summary>
    /// Pins glibc's mmap threshold. By default it rises with each large block freed, after which the meshes and textures
    /// of past scenes fragment the heap instead of going back to the system.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        if (OperatingSystem.IsLinux())
            _ = mallopt(MmapThreshold, 128 << 10);
    }

    /// <summary>Returns the free pages inside the heap to the system.</summary>
    internal static void Trim()
    {
        if (OperatingSystem.IsLinux())
            _ = malloc_trim(0);
    }

    [DllImport("libc")]
    static extern int malloc_trim(nuint padding);

    [DllImport("libc")]
    static extern int mallopt(int parameter, int value);
}
