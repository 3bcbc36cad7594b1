using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Vehicles;

/// <summary>A kind of vehicle.</summary>
public sealed class TransportDescription(string id, DataNode node) : TypedDescription(id, node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>Awarded to the vehicle when it sets out on the map.</summary>
    public IReward RideReward { get; } = node.GetDescription<IReward>("ride_reward");

    /// <summary>Awarded to the vehicle when it returns home.</summary>
    public IReward HomeReward { get; } = node.GetDescription<IReward>("home_reward");

    [DslField("unlock")]
    public UnlockDescription UnlockDescription { get; } = new("unlock", node.GetNode("unlock"));

    /// <summary>The inventory with the paint cell and the fuel cell, in that order.</summary>
    [DslField(type: "inventories")]
    public string Slots { get; } = node.GetString("slots");

    /// <summary>The inventory for cargo.</summary>
    [DslField(type: "inventories")]
    public string Inventories { get; } = node.GetString("inventories");

    public string DefaultPaintPattern { get; } = node.GetString("default_paint_pattern");

    public Descriptions<IResourceDescription> Resources { get; } =
        CreateTypedDescriptions<IResourceDescription>(node.GetNode("resources"));

    public Descriptions<PaintPatternDescription> PaintPatterns { get; } =
        CreateDescriptions<PaintPatternDescription>(node.GetNode("paint_patterns"));

    /// <summary>Seconds of riding on the map that one unit of fuel lasts.</summary>
    public IAmount SecondsPerFuel { get; } = node.GetAmount("seconds_per_fuel", 0);

    /// <summary>Map units per second.</summary>
    public double RideSpeed { get; } = node.GetDouble("ride_speed", 1.2);

    public int RideFuelMin { get; } = node.GetInt("ride_fuel_min");

    /// <summary>The <see cref="IFuelBehaviour"/> node of each fuel item, by item id.</summary>
    public DataNode FuelBehaviors { get; } = node.GetNode("fuel_behaviors");

    /// <summary>The step in which spent fuel is written to the saved resource.</summary>
    public float FuelSyncDelta { get; } = node.GetFloat("fuel_sync_delta", 3);

    [DslField(type: "location_object_action_resolvers")]
    public List<string> IncomingResolvers { get; } = node.GetStringList("incoming_resolvers");

    public float DirtPerSecond { get; } = node.GetFloat("dirt_per_second");

    public Dictionary<int, GradeViewDescription> Grades { get; } =
        node.GetNodeList("grades").Select(row => new GradeViewDescription(row)).ToDictionary(row => row.Grade);

    public bool AlwaysSit { get; } = node.GetBool("always_sit");

    public string GradeResourceId { get; } = node.GetString("grade_resource_id");

    public string ProgressResourceId { get; } = node.GetString("progress_resource_id");

    /// <summary>Spends the fuel of one driving step. Idling costs as much as reversing.</summary>
    public void ConsumeFuel(TransportModel transport, float deltaTime, float throttleNormalized)
    {
        var rate = transport.AmountOf(throttleNormalized > 0 ? "forward_fuel_per_second" : "backward_fuel_per_second");
        transport.FuelCached -= rate * deltaTime * transport.AmountOf("fuel_consumption_modifier");
    }
}

/// <summary>One row of a vehicle's upgrade table.</summary>
public sealed class GradeViewDescription(DataNode node)
{
    public int Grade { get; } = node.GetInt("grade");

    [DslField("grade_reward_id", "rewards")]
    public string UnlockGradeRewardId { get; } = node.GetString("grade_reward_id");

    /// <summary>The progress needed to leave this grade; 0 on the last one.</summary>
    public float RequiredResourceAmount { get; } = node.GetFloat("required_resource_amount");
}

/// <summary>A vehicle placed in a location.</summary>
public sealed class LocationTransportDescription(string id, DataNode node) : Description(id)
{
    public Vector3 Position { get; } = node.GetVector3("position");

    /// <summary>Yaw in degrees.</summary>
    public float Rotation { get; } = node.GetFloat("rotation");

    /// <summary>Id of the vehicle kind.</summary>
    public string Transport { get; } = node.GetString("transport");

    public string TriggerId { get; } = node.GetString("trigger_id");

    /// <summary>The vehicle's initial saved node.</summary>
    [DslField("data")]
    public DataNode InitNode { get; } = node.GetNode("data");

    public IReward SpawnReward { get; } = node.GetDescription<IReward>("spawn_reward");

    public IRequirement SpawnRequirement { get; } = node.TryGetDescription<IRequirement>("spawn_requirement");
}

/// <summary>Refuels a vehicle from the stack in its fuel cell. Built from its node and that stack.</summary>
public interface IFuelBehaviour
{
    bool Check(IEntity player, TransportModel transport);

    void Use(IEntity player, TransportModel transport);
}
