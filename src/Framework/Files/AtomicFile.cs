using System.Runtime.InteropServices;
using Emberhold.Framework.Diagnostics;
using Microsoft.Win32.SafeHandles;

namespace Emberhold.Framework.Files;

/// <summary>Atomic write: temporary file, flush, rename.</summary>
public static partial class AtomicFile
{
    // ENOSPC and EDQUOT on Linux; ERROR_HANDLE_DISK_FULL and ERROR_DISK_FULL on Windows.
    static readonly int[] DiskFullCodes = [28, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    public static bool IsDiskFull(Exception exception) =>
        exception is IOException && DiskFullCodes.Contains(exception.HResult);

    /// <summary>
    /// Replaces the file atomically, with owner-only permissions. Creates the folder if needed. A file that cannot be read
    /// is renamed first, never overwritten.
    /// </summary>
    /// <param name="temporary">Path of the temporary file, in the same folder. A caller that supplies it can recover a
    /// file that was written but not renamed.</param>
    /// <param name="isDamaged">Recognizes other files that must be renamed instead of overwritten.</param>
    public static void Write(
        string path,
        ReadOnlySpan<byte> content,
        string? temporary = null,
        Predicate<string>? isDamaged = null
    )
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        temporary ??= path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(temporary, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        if (UnreadableFile.IsAt(path) || (File.Exists(path) && isDamaged?.Invoke(path) == true))
        {
            UnreadableFile.SetAside(path);
            Log.Warning($"{path} could not be read and was renamed");
        }
        File.Move(temporary, path, overwrite: true);
    }

    /// <summary>Makes the renames in a folder survive a power cut, which can otherwise undo those of the last seconds.</summary>
    public static void FlushFolder(string folder)
    {
        // FileStream opens no folders.
        if (!OperatingSystem.IsLinux())
            return;
        using var handle = new SafeFileHandle(Open(folder, flags: 0), ownsHandle: true);
        if (!handle.IsInvalid)
            RandomAccess.FlushToDisk(handle);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);
}
