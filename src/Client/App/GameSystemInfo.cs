using Emberhold.Platform.Hosting;

namespace Emberhold.Client.App;

/// <summary>What this machine is. Memory is counted in MB.</summary>
public sealed record GameSystemInfo(int SystemMemorySize, int ProcessorCount)
{
    public static GameSystemInfo Current { get; } = new(GameWindow.SystemMemory, Environment.ProcessorCount);

    /// <summary>Enough to play at all.</summary>
    public bool MeetsRequirements => SystemMemorySize > 899;

    public bool HasLowMemory => SystemMemorySize < 1500;

    /// <summary>Enough for 60 pictures a second.</summary>
    public bool ShouldUse60Fps => SystemMemorySize >= 3000 && ProcessorCount >= 6;
}
