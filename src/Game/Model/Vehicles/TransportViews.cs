/*
 * Reads the data with which the interface and the sound code present a vehicle: sound ids, stat
 * values by grade and repair items. Everything is read once in constructors and offered through
 * properties without setters. Only the repair items check their input themselves, and they also
 * build an index for lookups by item.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Vehicles;

/// <summary>The sound ids of a vehicle.</summary>
public sealed class TransportSoundDescription(DataNode node)
{
    [DslField("broken_sound", "sounds")]
    public string TransportBrokenSound { get; } = node.GetString("broken_sound");

    [DslField("start_sound", "sounds")]
    public string TransportStartSound { get; } = node.GetString("start_sound");

    [DslField("stop_sound", "sounds")]
    public string TransportStopSound { get; } = node.GetString("stop_sound");

    [DslField("ride_sound", "sounds")]
    public string TransportRideSound { get; } = node.GetString("ride_sound");

    [DslField("idle_sound", "sounds")]
    public string TransportIdleSound { get; } = node.GetString("idle_sound");

    [DslField("collision_hit_sound", "sounds")]
    public string TransportCollisionHitSound { get; } = node.GetString("collision_hit_sound");

    /// <summary>
    /// The key differs from the property name: this is the sound for moving with the fuel off.
    /// </summary>
    [DslField("ride_fuel_off_sound", "sounds")]
    public string TransportPushingSound { get; } = node.GetString("ride_fuel_off_sound");

    [DslField("shoot_sound", "sounds")]
    public string TransportExhaustShot { get; } = node.GetString("shoot_sound");

    [DslField("acceleration_sound", "sounds")]
    public string AccelerationSound { get; } = node.GetString("acceleration_sound");

    [DslField("braking_sound", "sounds")]
    public string BrakingSound { get; } = node.GetString("braking_sound");
}

/// <summary>The value that each stat of a vehicle shows at each grade.</summary>
public sealed class StatsUpgradesViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// Each stat is a list of pairs of grade and value, so a pair (2, 15.5) makes the stat show
    /// 15.5 at grade 2. A grade listed twice for one stat makes ToDictionary throw.
    /// </summary>
    [DslField("stats_upgrades")]
    public OrderedDictionary<string, Dictionary<int, float>> TransportStatsUpgrades { get; } =
        node.GetNode("stats_upgrades")
            .ToMap((stats, stat) => stats.GetVector2List(stat).ToDictionary(pair => pair.X.ToInt(), pair => pair.Y));
}

/// <summary>An item that converts to a resource.</summary>
public sealed class RefillRewardCellViewDescription(DataNode node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");

    /// <summary>
    /// The spelling of the key is part of the data format and has to match the nodes.
    /// </summary>
    [DslField("stack_convertion")]
    public int StackToResourceConvertion { get; } = node.GetInt("stack_convertion");
}

/// <summary>The items that repair a vehicle.</summary>
public sealed class TransportRepairItemsViewDescription
{
    /// <summary>
    /// Indexes the same objects as RepairItems, for GetRepairReward.
    /// </summary>
    readonly Dictionary<string, RefillRewardCellViewDescription> repairAmounts;

    public TransportRepairItemsViewDescription(DataNode node)
    {
        // Checked before anything is read, so that a missing list is reported by its name while
        // loading and not noticed later as a failed repair.
        if (!node.ContainsKey("repair_items"))
            throw new KeyNotFoundException("The key 'repair_items' is missing.");
        RewardId = node.GetString("reward_id");
        RepairItems = node.GetNodeList("repair_items").ConvertAll(item => new RefillRewardCellViewDescription(item));
        // An item listed twice throws ArgumentException here, so each stack id can have only one
        // conversion.
        repairAmounts = RepairItems.ToDictionary(item => item.StackId);
        ItemsList = RepairItems.ConvertAll(item => item.StackId);
        TransportModelName = node.GetString("transport_model_name");
    }

    [DslField(type: "rewards")]
    public string RewardId { get; }

    public List<RefillRewardCellViewDescription> RepairItems { get; }

    /// <summary>
    /// The ids of RepairItems in the same order, so an index into one fits the other.
    /// </summary>
    public List<string> ItemsList { get; }

    public string TransportModelName { get; }

    /// <summary>Throws for an item that is not in <see cref="ItemsList"/>.</summary>
    public RefillRewardCellViewDescription GetRepairReward(string stackId) => repairAmounts[stackId];
}
