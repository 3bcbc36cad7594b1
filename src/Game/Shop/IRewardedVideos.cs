namespace Emberhold.Game.Shop;

public enum VideoEnd
{
    Skipped,
    Completed,
    Unknown,
}

/// <summary>A service that shows advertisements to those who want to be rewarded for it.</summary>
public interface IRewardedVideos
{
    bool IsAvailable { get; }

    /// <summary>Fails when there is nothing to show.</summary>
    Task<VideoEnd> Show(string placementId);
}

/// <summary>No such service on this machine: nothing is ever offered.</summary>
public sealed class NoRewardedVideos : IRewardedVideos
{
    public bool IsAvailable => false;

    public Task<VideoEnd> Show(string placementId) => throw new NotSupportedException("There are no videos here");
}
