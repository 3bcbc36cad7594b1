using Emberhold.Client.App;
using Emberhold.Game.Core;

namespace Emberhold.Client.Common.Kit;

public static class RewardedAds
{
    const string Placement = "rewardedvideo_rewardedpromo";

    /// <summary>Makes the start action if it is allowed, then shows a video that ends in the reward action.</summary>
    public static void Offer(GameManager manager, string startActionId, string rewardActionId, IEntity? entity)
    {
        var start = manager.References.Actions[startActionId];
        if (start.Check(manager.Player!, Arguments.None))
            start.Make(manager.Player!, Arguments.None);
        _ = manager.AdsManager.ShowRewardedAd(rewardActionId, Placement, null, entity);
    }
}
