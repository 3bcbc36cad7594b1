using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Boxes;

/// <summary>A box with fixed rewards. Its id is that of its inbox item.</summary>
public sealed class ShopGachaDescription(string id, DataNode node) : Description(id)
{
    public IReward MainReward { get; } = node.GetDescription<IReward>("main_reward");

    public IReward OtherReward { get; } = node.GetDescription<IReward>("other_reward");

    /// <summary>Only a failure of the main reward throws.</summary>
    public (IRewardResult Main, IRewardResult Other) Award(IEntity player) =>
        (MainReward.Award(player), OtherReward.AwardIsolated(player));
}

[DslGivesArgument("reward_index")]
public sealed class ShopDotaGachaDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "inbox_table_item")]
    public string InboxItemId { get; } = node.GetString("inbox_item_id");

    public IRewardsGenerator MainRewardsGenerator { get; } =
        node.GetDescription<IRewardsGenerator>("main_rewards_generator");

    public IRewardsGenerator AdditionalRewardsGenerator { get; } =
        node.GetDescription<IRewardsGenerator>("additional_rewards_generator");

    public IReward OpenReward { get; } = node.TryGetDescription<IReward>("open_reward");
}

/// <summary>
/// Dice that run through their main rewards in cycles, and keep a pity counter per additional reward: the number of
/// throws since it last came up.
/// </summary>
public sealed class ShopDotaGacha : IModel
{
    readonly SavedFields saved;
    readonly List<int> mainIndexes;
    readonly List<int> additionalIndexes;
    readonly int[] pityCounters;
    int currentStep;

    public ShopDotaGacha(DataNode node, ShopDotaGachaDescription description)
    {
        (saved, Description) = (node, description);
        currentStep = saved.Int("current_step").Of(() => currentStep);
        mainIndexes = ReadIndexes("main_reward_indexes");
        additionalIndexes = ReadIndexes("additional_reward_indexes");
        var counters = saved
            .IntMap("openings_without_additional_reward")
            .Of(() => new(pityCounters!.Select((count, i) => KeyValuePair.Create($"{i}", count))));
        pityCounters =
        [
            .. description.AdditionalRewardsGenerator.Rewards.Select((_, i) => counters.GetValueOrDefault($"{i}")),
        ];
        // The static data may have become shorter since the save.
        EndCycleIfComplete();
    }

    /// <summary>Raised with the main and the additional reward indexes of a throw.</summary>
    public event Action<List<int>, List<int>>? OnGachaOpened;

    public ShopDotaGachaDescription Description { get; }

    public List<int> AlreadyGotMainRewardIndexes() => [.. mainIndexes];

    public bool IsAdditionalRewardGenerated(int index) => pityCounters[index] == 0;

    public int NumOpeningsWithoutAdditionalReward(int index) => pityCounters[index];

    public void DropOpeningsAdditionalRewards() => Array.Clear(pityCounters);

    /// <summary>One throw. If a draw or the first main reward throws, it does not count.</summary>
    public void AwardGachaRewards(IEntity player)
    {
        var main = Description.MainRewardsGenerator.GenerateRewardIndexes(player, currentStep, mainIndexes);
        var additional = Description.AdditionalRewardsGenerator.GenerateRewardIndexes(
            player,
            currentStep,
            additionalIndexes
        );
        main.Select(index => Description.MainRewardsGenerator.Rewards[index]).AwardAll(player, Arguments.None);
        mainIndexes.AddRange(main);
        additionalIndexes.AddRange(additional);
        for (var i = 0; i < pityCounters.Length; i++)
        {
            if (additional.Contains(i))
                Description.AdditionalRewardsGenerator.Rewards[i].AwardIsolated(player);
            pityCounters[i] = additional.Contains(i) ? 0 : pityCounters[i] + 1;
        }
        currentStep++;
        Description.OpenReward.AwardIsolated(player);
        SavedFields.MarkChanged();
        // The throw has been paid out, so a failing view must not make the caller keep the die.
        AnalyticsService.RunIsolated(() => OnGachaOpened?.Invoke(main, additional));
        EndCycleIfComplete();
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    void EndCycleIfComplete()
    {
        if (currentStep < Description.MainRewardsGenerator.Rewards.Count)
            return;
        currentStep = 0;
        mainIndexes.Clear();
        additionalIndexes.Clear();
    }

    // Older saves list the indexes by step.
    List<int> ReadIndexes(string key)
    {
        var indexes = saved.IntList(key + "_list").Value;
        var byStep = saved.Node.TryGetNode(key);
        indexes.AddRange(
            byStep
                .Keys.Where(step => int.TryParse(step, out var number) && number < currentStep)
                .SelectMany(byStep.GetIntList)
        );
        return indexes;
    }
}

public sealed class ShopDotaGachas : OrderedDictionary<string, ShopDotaGacha>, IModel
{
    public ShopDotaGachas(Descriptions<ShopDotaGachaDescription> descriptions, DataNode saved)
    {
        foreach (var (id, description) in descriptions)
            Add(id, FactoryManager.Factory.Build<ShopDotaGacha>(description.Type, saved.TryGetNode(id), description));
    }

    public static ShopDotaGacha Of(IEntity player, string id) => player.Get<ShopDotaGachas>("shop_dota_gachas")[id];

    public void Serialize(ISerializeWriter writer) => writer.WriteAny(this.ToNode());
}

sealed class ShopDotaGachaTypes : TypeTable<ShopDotaGacha>
{
    public ShopDotaGachaTypes() => Add<ShopDotaGacha>("shop_dota_gacha");
}
