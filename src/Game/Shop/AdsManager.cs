using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Shop;

/// <summary>Shows rewarded video ads. The reward is an action from the static data.</summary>
public sealed class AdsManager(IGameRoot game, AnalyticsManager analytics, IRewardedVideos videos)
{
    /// <summary>Raised after the video was watched to the end and the action has run.</summary>
    public event Action<string>? OnAwardedForAds;
    public event Action<string>? OnAdsSkipped;
    public event Action<string>? OnAdsFailed;

    /// <summary>Set from the startup configuration.</summary>
    public bool IsEnabled { get; set; }

    public bool CanShow => IsEnabled && videos.IsAvailable;

    /// <summary>Checks whether an ad can be offered for the action.</summary>
    public bool CheckAd(string actionId) => CanShow && Action(actionId).Check(game.Player!, Arguments.None);

    /// <param name="followUpId">An optional action that runs whether the video was completed or skipped.</param>
    /// <param name="entity">The target of the action; null for the player.</param>
    public async Task ShowRewardedAd(string actionId, string placementId, string? followUpId, IEntity? entity)
    {
        if (!CheckAd(actionId))
            return;
        analytics.SendActionAds(actionId, "load");
        VideoEnd end;
        try
        {
            end = await videos.Show(placementId);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientError(
                $"Failed to show Ads with Id: '{placementId}', error: '{exception.Message}'"
            );
            OnAdsFailed?.Invoke(actionId);
            return;
        }
        // The action is checked again, because its requirement may have changed during the video.
        if (end == VideoEnd.Completed && TryMake(actionId, entity))
        {
            analytics.SendActionAds(actionId, "full");
            OnAwardedForAds?.Invoke(actionId);
        }
        else if (end == VideoEnd.Skipped)
        {
            OnAdsSkipped?.Invoke(actionId);
        }
        if (followUpId is not null && TryMake(followUpId, null))
            analytics.SendActionAds(actionId, "skip");
    }

    ActionDescription Action(string id) => game.References.Actions[id];

    bool TryMake(string actionId, IEntity? entity)
    {
        var (action, player) = (Action(actionId), game.Player!);
        if (!action.Check(player, Arguments.None))
            return false;
        action.Make(entity ?? player, Arguments.None);
        return true;
    }
}
