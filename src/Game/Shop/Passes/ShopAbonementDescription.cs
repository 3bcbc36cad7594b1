using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Passes;

/// <summary>
/// A battle pass. It has no state: the level and the claim counters are amounts, and every level reward must advance its
/// own counter.
/// </summary>
public abstract class ShopPassDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Passes while the season runs.</summary>
    public IRequirement ActiveRequirement { get; } = node.GetDescription<IRequirement>("active_requirement");

    public IRequirement BoughtRequirement { get; } = node.GetDescription<IRequirement>("bought_requirement");

    /// <summary>The zero-based index of the highest level reached; -1 for none.</summary>
    public IAmount LevelAmount { get; } = node.GetAmount("level_amount");

    public IPrice SkipLevelPrice { get; } = node.GetDescription<IPrice>("skip_level_price");

    public IReward SkipLevelReward { get; } = node.GetDescription<IReward>("skip_level_reward");

    /// <summary>Awarded whenever a quests tab is shown during the season.</summary>
    public IReward QuestsReward { get; } = node.GetDescription<IReward>("quests_reward");

    public IReward QuestNoteReward { get; } = node.GetDescription<IReward>("quest_note_reward");

    public IReward ResetQuestsReward { get; } = node.GetDescription<IReward>("reset_quests_reward");

    public int GetLevel(IEntity player) => LevelAmount.Generate(player).ToInt();

    public bool HaveReadyRewards(IEntity player) => GetReadyRewards(player).Count > 0;

    /// <summary>The unclaimed rewards, as steps of one level each.</summary>
    public abstract Queue<List<IReward>> GetReadyRewards(IEntity player);

    public abstract bool IsLastLevel(IEntity player);
}

public sealed class ShopAbonementLevelDescription(string id, DataNode node) : Description(id)
{
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public IPrice? SkipPrice { get; } = node.GetOptional<IPrice>("skip_price");
}

/// <summary>A pass with one track.</summary>
public sealed class ShopAbonementDescription(string id, DataNode node) : ShopPassDescription(id, node)
{
    public IAmount ClaimedRewardsAmount { get; } = node.GetAmount("claimed_rewards_amount");

    [DslField("levels")]
    public Descriptions<ShopAbonementLevelDescription> LevelsDescriptions { get; } =
        CreateDescriptions<ShopAbonementLevelDescription>(node.GetNode("levels"));

    public override Queue<List<IReward>> GetReadyRewards(IEntity player)
    {
        var steps = new Queue<List<IReward>>();
        for (
            var i = ClaimedRewardsAmount.Generate(player).ToInt();
            i <= GetLevel(player) && i < LevelsDescriptions.Count;
            i++
        )
            steps.Enqueue([LevelsDescriptions[$"{i}"].Reward]);
        return steps;
    }

    public override bool IsLastLevel(IEntity player) => GetLevel(player) >= LevelsDescriptions.Count - 1;
}

/// <summary>The levels of each track, keyed "0", "1" and so on.</summary>
public sealed class ShopAbonementTracks(DataNode node)
{
    public Descriptions<ShopAbonementLevelDescription> Free { get; } =
        Description.CreateDescriptions<ShopAbonementLevelDescription>(node.GetNode("free"));

    public Descriptions<ShopAbonementLevelDescription> Premium { get; } =
        Description.CreateDescriptions<ShopAbonementLevelDescription>(node.GetNode("premium"));
}

/// <summary>A pass with a free and a premium track.</summary>
public sealed class ShopQuestsBoxDescription(string id, DataNode node) : ShopPassDescription(id, node)
{
    public IRequirement PremiumActiveRequirement { get; } =
        node.GetDescription<IRequirement>("premium_active_requirement");

    public IAmount ClaimedFreeRewardsAmount { get; } = node.GetAmount("claimed_free_rewards_amount");

    public IAmount ClaimedPremiumRewardsAmount { get; } = node.GetAmount("claimed_premium_rewards_amount");

    [DslField("levels")]
    public ShopAbonementTracks LevelDescriptions { get; } = new(node.GetNode("levels"));

    /// <summary>The track that is behind catches up alone; after that the rewards come in pairs.</summary>
    public override Queue<List<IReward>> GetReadyRewards(IEntity player)
    {
        var (free, premium, reached) = (LevelDescriptions.Free, LevelDescriptions.Premium, GetLevel(player));
        var (nextFree, nextPremium) = GetClaimed(player);
        var steps = new Queue<List<IReward>>();
        for (
            var level = Math.Min(nextFree, nextPremium);
            level <= reached && level < Math.Max(free.Count, premium.Count);
            level++
        )
        {
            List<IReward> step = [];
            if (level >= nextFree && level < free.Count)
                step.Add(free[$"{level}"].Reward);
            if (level >= nextPremium && level < premium.Count)
                step.Add(premium[$"{level}"].Reward);
            if (step.Count > 0)
                steps.Enqueue(step);
        }
        return steps;
    }

    /// <summary>The one-based number of the first level that a claim hands out.</summary>
    public int GetRewardLevel(IEntity player)
    {
        var (free, premium) = GetClaimed(player);
        return Math.Min(free, premium) + 1;
    }

    public override bool IsLastLevel(IEntity player) =>
        GetLevel(player) >= Math.Max(LevelDescriptions.Free.Count, LevelDescriptions.Premium.Count) - 1;

    public IReward GetLevelReward(bool isPremium, int level) =>
        (isPremium ? LevelDescriptions.Premium : LevelDescriptions.Free)[$"{level}"].Reward;

    (int Free, int Premium) GetClaimed(IEntity player) =>
        (
            ClaimedFreeRewardsAmount.Generate(player).ToInt(),
            PremiumActiveRequirement.Check(player, Arguments.None)
                ? ClaimedPremiumRewardsAmount.Generate(player).ToInt()
                : int.MaxValue
        );
}

sealed class ShopPassTypes : TypeTable<ShopPassDescription>
{
    public ShopPassTypes()
    {
        Add<ShopAbonementDescription>("abonement");
        Add<ShopQuestsBoxDescription>("quests_box");
    }
}
