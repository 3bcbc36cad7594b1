using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Inbox;

/// <summary>A pack that pays out over time.</summary>
public sealed class ShopDefferedSetDescription(string id, DataNode node) : Description(id)
{
    public IReward FirstReward { get; } = node.TryGetDescription<IReward>("first_reward");

    public Descriptions<RepeatableRewardDescription> RepeatableRewards { get; } =
        CreateDescriptions<RepeatableRewardDescription>(node.GetNode("repeatable_rewards"));

    /// <summary>In seconds.</summary>
    public int Lifetime { get; } = node.GetInt("lifetime");

    public IReward FinishReward { get; } = node.TryGetDescription<IReward>("finish_reward");
}

public sealed class RepeatableRewardDescription(string id, DataNode node) : Description(id)
{
    /// <summary>In seconds.</summary>
    public int Period { get; } =
        node.GetInt("period") is > 0 and var period
            ? period
            : throw new FormatException($"The period of '{id}' must be at least one second.");

    /// <summary>True if the first payout is due at once instead of after one period.</summary>
    public bool AwardOnStart { get; } = node.GetBool("award_on_start");

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

/// <summary>Each take pays everything that is due. The first take after the lifetime uses the entry up.</summary>
public sealed class ShopInboxDeferredSetItem : ShopInboxGachaItem
{
    OrderedDictionary<string, int> gottenRewards = [];
    bool isFirstRewardAwarded;

    public ShopDefferedSetDescription Set { get; private set; } = null!;

    public double EndTs => StartTs + Set.Lifetime;

    IEnumerable<RepeatableRewardDescription> Repeatables => Set.RepeatableRewards.Values;

    public override bool Check(Player player) => base.Check(player) && NearestTs(player.TimeNow) < player.TimeNow;

    public override double GetNextUpdateTs(Player player) =>
        new[] { NearestTs(player.TimeNow), base.GetNextUpdateTs(player) }
            .Where(ts => ts > player.TimeNow)
            .DefaultIfEmpty()
            .Min();

    /// <summary>The time at which something can next be taken; 0 if a payout is waiting.</summary>
    public double NearestTs(double now) =>
        !isFirstRewardAwarded || Repeatables.Any(reward => ReadyCount(reward, now) > 0)
            ? 0
            : GetRewardsTs(now).Values.Append(EndTs).Min();

    /// <summary>Returns the rewards that are ready at that time, each with its count.</summary>
    public List<(IReward Reward, int Times)> GetReadyRewards(double now) =>
        [
            .. Repeatables
                .Select(reward => (reward.Reward, Times: ReadyCount(reward, now)))
                .Prepend((Reward: Set.FirstReward, Times: isFirstRewardAwarded ? 0 : 1))
                .Append((Reward: Set.FinishReward, Times: now > EndTs ? 1 : 0))
                .Where(payout => payout.Times > 0),
        ];

    /// <summary>The next due time of each repeatable reward, beyond the payouts that are waiting.</summary>
    public Dictionary<string, double> GetRewardsTs(double now) =>
        Repeatables.ToDictionary(
            reward => reward.Id,
            reward =>
                StartTs
                + (double)reward.Period * (Gotten(reward) + ReadyCount(reward, now) + (reward.AwardOnStart ? 0 : 1))
        );

    protected internal override void Take(Player player)
    {
        foreach (var reward in Repeatables)
            while (ReadyCount(reward, player.TimeNow) > 0)
            {
                reward.Reward.Award(player);
                gottenRewards[reward.Id] = Gotten(reward) + 1;
            }
        if (!isFirstRewardAwarded)
            Set.FirstReward.Award(player);
        isFirstRewardAwarded = true;
        if (player.TimeNow <= EndTs)
            return;
        Set.FinishReward.Award(player);
        Count--;
    }

    protected override void OnLoad()
    {
        Set = References.Instance.ShopDefferedSetDescriptions[Description.StackId];
        isFirstRewardAwarded = Saved.Bool("is_first_reward_awarded").Of(() => isFirstRewardAwarded);
        gottenRewards = Saved.IntMap("gotten_rewards").Value;
    }

    int Gotten(RepeatableRewardDescription reward) => gottenRewards.GetValueOrDefault(reward.Id);

    int ReadyCount(RepeatableRewardDescription reward, double now)
    {
        // Counted from the exact start: a fractional start time must not cost the payout at the very end.
        var periods = (int)(Math.Clamp(now - StartTs, 0, Set.Lifetime) / reward.Period);
        return Math.Max(0, periods + (reward.AwardOnStart ? 1 : 0) - Gotten(reward));
    }
}
