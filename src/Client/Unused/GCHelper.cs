using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Unconditional full collections, repeated on low-memory devices. See also <see cref="GcStrategy"/>.</summary>
public static class GCHelper
{
    const int LowMemoryMb = 2000;

    /// <summary>Spreads the extra collections over two frames.</summary>
    public static async Task Collect(GameSystemInfo system)
    {
        GC.Collect();
        if (system.SystemMemorySize >= LowMemoryMb)
            return;
        CollectFull(3);
        await Frame.End();
        CollectFull(2);
        await Frame.End();
    }

    public static void CollectImmediate(GameSystemInfo system) =>
        CollectFull(system.SystemMemorySize < LowMemoryMb ? 6 : 1);

    static void CollectFull(int count)
    {
        for (var i = 0; i < count; i++)
            GC.Collect();
    }
}
