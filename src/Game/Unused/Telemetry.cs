/*
 * Reports a location event to analytics as a reward, so that data can trigger tracking through the
 * registered key while the player receives nothing.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Unused;

public sealed class CloudLocationAnalyticsTrackReward(DataNode node) : Reward(node)
{
    readonly string action = node.GetString("action");

    [DslField(type: "locations")]
    readonly string location = node.GetString("location");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Without an analytics manager the event is dropped, and the reward still returns its
        // normal empty result.
        GameRoot.Current.AnalyticsManager?.LocationEvent(action, location);
        return EmptyResult();
    }
}

sealed class UnusedAnalyticsRewardTypes : TypeTable<IReward>
{
    public UnusedAnalyticsRewardTypes()
    {
        Add<CloudLocationAnalyticsTrackReward>("cloud_loc_analytics");
    }
}
