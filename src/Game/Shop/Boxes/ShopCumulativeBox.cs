/*
 * Runs an offer that grows with earned experience and keeps its progress in the save. The shop
 * calls TryInitBox, which subscribes the box to the player's experience and enters stage 0 if
 * nothing was drawn yet. Each gain then raises a running total, and passing a stage's threshold
 * enters the next stage and draws its rewards as indexes into the static data. TransferRewards
 * ends the collecting and hands those indexes over; GetRewards turns indexes back into rewards.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Boxes;

public sealed class ShopCumulativeBoxDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Keyed "0", "1" and so on.</summary>
    public Descriptions<ShopCumulativeBoxRewardStageDescription> RewardStages { get; } =
        CreateDescriptions<ShopCumulativeBoxRewardStageDescription>(node.GetNode("reward_stages"));

    /// <summary>
    /// Rewards come out in stage order: {"0": [2], "1": [0, 1]} gives reward 2 of stage 0, then
    /// rewards 0 and 1 of stage 1. Reordering a stage's rewards in the static data changes what
    /// saved indexes mean.
    /// </summary>
    public List<IReward> GetRewards(OrderedDictionary<string, List<int>> indexesByStage) =>
        [
            .. indexesByStage.SelectMany(stage =>
                stage.Value.Select(index => RewardStages[stage.Key].RewardsGenerator.Rewards[index])
            ),
        ];
}

public sealed class ShopCumulativeBoxRewardStageDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The total experience at which the box leaves this stage.</summary>
    public int ResourceValue { get; } = node.GetInt("resource_value");

    /// <summary>Draws the rewards that are added on entering this stage.</summary>
    public IRewardsGenerator RewardsGenerator { get; } = node.GetDescription<IRewardsGenerator>("rewards_generator");
}

/// <summary>An offer that collects rewards as the player earns experience, until it is bought.</summary>
public sealed class ShopCumulativeBox : IModel
{
    readonly SavedFields saved;
    readonly OrderedDictionary<string, List<int>> generated;
    double cumulativeValue;
    Player? player;

    public ShopCumulativeBox(ShopCumulativeBoxDescription description, SavedFields saved)
    {
        (Description, this.saved) = (description, saved);
        saved.String("id").Of(() => description.Id);
        CurrentStage = saved.Int("current_stage").Of(() => CurrentStage);
        // Saved with its fraction; loading rounds it.
        cumulativeValue = saved.Node.GetInt("cumulative_resource_value");
        saved.Custom("cumulative_resource_value", writer => writer.WriteValue(cumulativeValue));
        IsCompleted = saved.Bool("is_completed").Of(() => IsCompleted);
        generated = saved.IntListMap("generated_rewards").Value;
    }

    public event Action<ShopCumulativeBox>? Changed;

    public ShopCumulativeBoxDescription Description { get; }

    public int CurrentStage { get; private set; }

    public bool IsCompleted { get; private set; }

    /// <summary>
    /// Stages count from 0, so with three stages this is true from stage 2 on.
    /// </summary>
    public bool IsMaxStage => CurrentStage + 1 >= Description.RewardStages.Count;

    public double GetCumulativeResourceAmount() => cumulativeValue;

    public List<IReward> GeneratedRewards() => Description.GetRewards(generated);

    /// <summary>Starts collecting. The shop calls it in every scene.</summary>
    public void TryInitBox(Player owner)
    {
        // Repeated calls must not subscribe twice, or each gain would be counted twice.
        if (player is null)
            owner.Resource<ExperienceResource>("experience").OnExperienceAmountChanged += OnExperienceChanged;
        // Must be set before TryEnter, which draws for this player.
        player = owner;
        if (generated.Count > 0)
            return;
        cumulativeValue = 0;
        TryEnter(0);
    }

    /// <summary>Completes the box and returns a copy of its reward indexes by stage.</summary>
    public OrderedDictionary<string, List<int>> TransferRewards()
    {
        IsCompleted = true;
        CallChanged();
        // The lists are copied too, so the caller can change them without touching the saved ones.
        return new(generated.Select(stage => KeyValuePair.Create(stage.Key, stage.Value.ToList())));
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    void OnExperienceChanged(double oldValue, double newValue, double overdraft)
    {
        // The total stops growing at the last stage, whose own threshold is therefore not used.
        if (IsCompleted || IsMaxStage)
            return;
        cumulativeValue += newValue - oldValue + overdraft;
        CallChanged();
        // The total is not reduced on entering a stage, and one gain can cross several. With
        // thresholds 100 and 110 and a total of 90, a gain of 30 gives 120 and moves the box from
        // stage 0 to 2.
        while (!IsMaxStage && cumulativeValue >= Description.RewardStages[$"{CurrentStage}"].ResourceValue)
            if (!TryEnter(CurrentStage + 1))
                return;
    }

    bool TryEnter(int stage)
    {
        try
        {
            // If the draw throws, nothing is stored and the stage stays as it was, so a later
            // experience gain tries again.
            generated[$"{stage}"] = Description
                .RewardStages[$"{stage}"]
                .RewardsGenerator.GenerateRewardIndexes(player!, 0, []);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return false;
        }
        CurrentStage = stage;
        CallChanged();
        return true;
    }

    void CallChanged()
    {
        SavedFields.MarkChanged();
        Changed?.Invoke(this);
    }
}

/// <summary>
/// Boxes are built from the descriptions, so a saved id that has no description gets no box and is
/// missing from the next save.
/// </summary>
public sealed class ShopCumulativeBoxes(Descriptions<ShopCumulativeBoxDescription> descriptions, DataNode saved)
    : OrderedDictionary<string, ShopCumulativeBox>(
        descriptions.Select(box =>
            KeyValuePair.Create(box.Key, new ShopCumulativeBox(box.Value, saved.TryGetNode(box.Key)))
        )
    ),
        IModel
{
    public void Serialize(ISerializeWriter writer) => writer.WriteAny(this.ToNode());
}
