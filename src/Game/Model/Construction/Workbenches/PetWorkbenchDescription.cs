using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Construction.Workbenches;

/// <summary>
/// The output inventory holds the pets and the input inventory takes their food. Rewards that address a pet receive
/// "workbench", "inventories", "inventory_part" and "cell_index"; tracking rewards receive "label".
/// </summary>
public sealed class PetWorkbenchDescription(string id, DataNode node) : WorkbenchDescription(id, node)
{
    [DslField(type: "item_tags")]
    public string ChildPetStackTag { get; } = node.GetString("child_pet_stack_tag");

    public IAmount ChildGenderAmount { get; } = node.GetAmount("child_gender_amount", 0);

    /// <summary>Food units that all pets together eat per second.</summary>
    [DslEntityScope(EntityScope.Player), DslGivesArgument("player", "workbench")]
    public IAmount ConsumptionAmount { get; } = node.GetAmount("consumption_amount", 0);

    /// <summary>Growth points that each young pet gains per second while there is food.</summary>
    public IAmount GrowthPointsSpeedAmount { get; } = node.GetAmount("growth_points_speed_amount", 0);

    public IReward TrackAddChildPetReward { get; } = node.TryGetDescription<IReward>("track_add_child_pet_reward");

    [DslGivesArgument("workbench", "inventories")]
    public IReward AddPetReward { get; } = node.TryGetDescription<IReward>("add_pet_reward");

    public IReward TrackAddPetReward { get; } = node.TryGetDescription<IReward>("track_add_pet_reward");

    /// <summary>The rank of a raised pet. Receives the young pet's "rank" and "max_rank".</summary>
    public IAmount UpgradeRankAmount { get; } = node.GetAmount("upgrade_rank_amount", 0);

    /// <summary>Addresses the raised pet; also receives "rank", "max_rank" and the resulting "pet_rank".</summary>
    [DslGivesArgument("workbench", "inventories")]
    public IReward UpgradeReward { get; } = node.TryGetDescription<IReward>("upgrade_reward");

    public IReward TrackUpgradeReward { get; } = node.TryGetDescription<IReward>("track_upgrade_reward");

    public IReward TrackSkipUpgradeReward { get; } = node.TryGetDescription<IReward>("track_skip_upgrade_reward");

    /// <summary>Receives the growth points as "value" and "maximum".</summary>
    public IPrice SkipUpgradePrice { get; } = node.TryGetDescription<IPrice>("skip_upgrade_price");

    /// <summary>The number shown for <see cref="SkipUpgradePrice"/>.</summary>
    public IAmount SkipUpgradeAmount { get; } = node.GetAmount("skip_upgrade_amount", 0);

    /// <summary>Receives the time at which the food runs out as "feed_time", whenever that may have moved.</summary>
    public IReward FeedReward { get; } = node.TryGetDescription<IReward>("feed_reward");

    public IReward TrackRemoveReward { get; } = node.TryGetDescription<IReward>("track_remove_reward");

    /// <summary>The number shown for <see cref="SkipEggPrice"/>.</summary>
    public IAmount SkipEggAmount { get; } = node.GetAmount("skip_egg_amount", 0);

    /// <summary>Receives the remaining seconds as "value".</summary>
    public IPrice SkipEggPrice { get; } = node.TryGetDescription<IPrice>("skip_egg_price");

    [DslField(type: "inventories")]
    public string FeedEggInventory { get; } = node.GetString("feed_egg_inventory");

    [DslField(type: "inventories")]
    public string EggInventory { get; } = node.GetString("egg_inventory");

    [DslField("egg_reduce_timer", "workbench_reduce_timers")]
    public string EggReduceTimerId { get; } = node.GetString("egg_reduce_timer");

    public IReward EggFeedReward { get; } = node.TryGetDescription<IReward>("egg_feed_reward");

    public IReward EggReward { get; } = node.TryGetDescription<IReward>("egg_reward");
}
