namespace Emberhold.Game.Shop;

public enum VideoEnd
{
    Skipped,
    Completed,
    Unknown,
}

/// <summary>A provider of rewarded video ads.</summary>
public interface IRewardedVideos
{
    bool IsAvailable { get; }

    /// <summary>Shows an ad; throws if none is available.</summary>
    Task<VideoEnd> Show(string placementId);
}

/// <summary>Null implementation for platforms without an ad provider.</summary>
public sealed class NoRewardedVideos : IRewardedVideos
{
    public bool IsAvailable => false;

    public Task<VideoEnd> Show(string placementId) =>
        throw new NotSupportedException("Rewarded videos are not available on this platform");
}
