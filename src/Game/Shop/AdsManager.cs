using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Shop;

/// <summary>Lets the player watch a video in place of paying. What he gets for it is an action of the static data.</summary>
public sealed class AdsManager(IGameRoot game, AnalyticsManager analytics, IRewardedVideos videos)
{
    /// <summary>The video was watched to its end, and the action is done.</summary>
    public event Action<string>? OnAwardedForAds;
    public event Action<string>? OnAdsSkipped;
    public event Action<string>? OnAdsFailed;

    /// <summary>The start configuration can forbid them.</summary>
    public bool IsEnabled { get; set; }

    public bool CanShow => IsEnabled && videos.IsAvailable;

    /// <summary>Whether the action may be offered now.</summary>
    public bool CheckAd(string actionId) => CanShow && Action(actionId).Check(game.Player!, Arguments.None);

    /// <param name="followUpId">Another action, done however the video ended.</param>
    /// <param name="entity">For whom the action is done; the player if for none.</param>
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
        catch (Exception fault)
        {
            AnalyticsService.TrackClientError($"Failed to show Ads with Id: '{placementId}', error: '{fault.Message}'");
            OnAdsFailed?.Invoke(actionId);
            return;
        }
        // What he watched it for may have come by itself meanwhile.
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

/// <summary>Holds while the player can be offered a video.</summary>
public sealed class AdEnableRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => GameRoot.Current.CanShowAds;
}

sealed class AdRequirementTypes : TypeTable<IRequirement>
{
    public AdRequirementTypes() => Add<AdEnableRequirement>("ad_enable");
}
