using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.RewardTracks;

/// <summary>Queues a track to start after the player's current one.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class RewardTrackStartReward(DataNode node) : Reward(node)
{
    [DslField(type: "reward_tracks")]
    public string Track { get; } = node.GetString("track");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Get<RewardTrack>("daily_login_reward_track").SetNextTrack(Track);
        return EmptyResult();
    }
}

sealed class RewardTrackRewardTypes : TypeTable<IReward>
{
    public RewardTrackRewardTypes() => Add<RewardTrackStartReward>("reward_track_start");
}
