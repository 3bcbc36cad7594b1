using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Decides whether, where and for how long a timed event appears on the map.</summary>
[DslEntityScope(EntityScope.Player)]
public abstract class GlobalMapEventDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "global_map_locations")]
    public List<string> Locations { get; } = node.GetStringList("locations");

    public string PointsGroup { get; } = node.GetString("points_group");

    public IRequirement PlayerRequirement { get; } = node.TryGetDescription<IRequirement>("player_requirement");

    /// <summary>Awarded when the event is placed.</summary>
    public IReward PlayerReward { get; } = node.TryGetDescription<IReward>("player_reward");

    /// <summary>Awarded when its time runs out, with that time in "event_end_ts".</summary>
    public IReward CompletePlayerReward { get; } = node.TryGetDescription<IReward>("complete_player_reward");

    public int Level { get; } = node.GetInt("level");

    /// <summary>The countdown starts only once the player has been there and left.</summary>
    public virtual bool IsPreset => false;

    public virtual bool Check(IEntity player) => PlayerRequirement.Check(player);

    public List<GlobalMapLocationDescription> GetPossibleLocations(IEntity player) =>
        Locations.ConvertAll(location => player.GlobalMapMovement().GlobalMapDescription.Locations[location]);

    public virtual List<int> GetPossiblePoints(IEntity player) =>
        player.GlobalMapMovement().MapPoints.GetFreePoints(PointsGroup);

    /// <summary>Returns the duration in seconds; 0 or less rules the point out.</summary>
    public abstract double CalculateEventTime(IEntity player, int eventPointId);

    /// <summary>Called every frame while the countdown runs.</summary>
    public virtual void Update(GlobalMapEvent mapEvent, IEntity player)
    {
        if (mapEvent.SecondsLeft <= 0)
            mapEvent.End();
    }

    protected static (float Min, float Max) ReadRange(DataNode node, string key) =>
        node.GetFloatList(key) is [var min, var max, ..]
            ? (min, max)
            : throw new FormatException($"\"{key}\" needs two numbers");
}

public sealed class PresetGlobalMapEventDescription(string id, DataNode node) : GlobalMapEventDescription(id, node)
{
    public int Time { get; } = node.GetInt("time");

    public override bool IsPreset => true;

    public override double CalculateEventTime(IEntity player, int eventPointId) => Time;
}

public sealed class RandomGlobalMapEventDescription(string id, DataNode node) : GlobalMapEventDescription(id, node)
{
    readonly float probability = node.GetFloat("probability");
    readonly (float Min, float Max) timeRange = ReadRange(node, "time_range");

    /// <summary>A seeded source of the player; empty for the world's.</summary>
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override bool Check(IEntity player) => base.Check(player) && Draw(player, 0, 1) <= probability;

    public override double CalculateEventTime(IEntity player, int eventPointId) =>
        Draw(player, timeRange.Min, timeRange.Max);

    double Draw(IEntity player, float min, float max) =>
        random == ""
            ? RandomSource.World.Range(min, max)
            : player.Randoms()[random].FromRange((double)min, max, advance: true);
}

/// <summary>Appears for a fixed time, no farther than the player can run.</summary>
public sealed class RegularTimeGlobalMapEventDescription(string id, DataNode node) : GlobalMapEventDescription(id, node)
{
    readonly int eventTime = node.GetInt("event_time");

    public override List<int> GetPossiblePoints(IEntity player)
    {
        var map = player.GlobalMapMovement();
        var reach = map.DistancePerEnergy * (float)map.Energy.GetAmount();
        return base.GetPossiblePoints(player)
            .FindAll(point => map.GetDistanceTo(point) is > 0 and var distance && distance <= reach);
    }

    public override double CalculateEventTime(IEntity player, int eventPointId) => eventTime;
}

/// <summary>
/// Placed by the player's energy. An easy event lies within running distance; a hard one needs more energy than the player
/// has, and ends before that has regenerated.
/// </summary>
public sealed class RegularGlobalMapEventDescription(string id, DataNode node) : GlobalMapEventDescription(id, node)
{
    /// <summary>Least energy that the player must lack for a hard event.</summary>
    readonly int eventEnergyEps = node.GetInt("event_energy_eps");
    readonly int eventMinTime = node.GetInt("event_min_time");

    /// <summary>Duration of an easy event, in multiples of the walking time.</summary>
    readonly (float Min, float Max) eventEasyRange = ReadRange(node, "event_easy_range");
    readonly float maxEnergyPercent = node.GetFloat("max_energy_percent");
    readonly float easyMaxEnergyPercent = node.GetFloat("easy_max_energy_percent");
    readonly IRequirement easyRequirement = node.GetDescription<IRequirement>("easy_requirement");

    public override bool Check(IEntity player)
    {
        var energy = player.GlobalMapMovement().Energy;
        return base.Check(player)
            && (float)energy.GetAmount() / (float)energy.MaxAmount
                <= (easyRequirement.Check(player) ? easyMaxEnergyPercent : maxEnergyPercent);
    }

    public override List<int> GetPossiblePoints(IEntity player)
    {
        var map = player.GlobalMapMovement();
        var (reach, energy) = (map.DistancePerEnergy, map.Energy.GetAmount());
        var (min, max) = easyRequirement.Check(player)
            ? (0, reach * energy)
            : (reach * (energy + eventEnergyEps), reach * map.Energy.MaxAmount);
        return base.GetPossiblePoints(player)
            .FindAll(point => map.GetDistanceTo(point) is var distance && distance >= min && distance <= max);
    }

    public override double CalculateEventTime(IEntity player, int eventPointId)
    {
        var map = player.GlobalMapMovement();
        var (distance, walk, run) = (map.GetDistanceTo(eventPointId), map.WalkSpeed, map.GlobalMapDescription.MaxSpeed);
        if (easyRequirement.Check(player))
            return distance * RandomSource.World.Range(eventEasyRange.Min, eventEasyRange.Max) / walk;

        var (reach, energy) = (map.DistancePerEnergy, map.Energy.GetAmount());
        var needed = (float)Math.Floor(distance / reach);
        var shortest = Math.Max(distance / run, eventMinTime);
        var runThenWalk = reach * (energy + eventEnergyEps) / run + reach * (needed - energy) / walk;
        var longest = Math.Min(
            map.Energy.TsAtAmount(needed) - player.Context.TsNow.Now,
            Math.Min(runThenWalk, distance / walk)
        );
        return longest < shortest ? 0 : shortest + RandomSource.World.Range(0, (float)(longest - shortest));
    }
}

sealed class GlobalMapEventTypes : TypeTable<GlobalMapEventDescription>
{
    public GlobalMapEventTypes()
    {
        Add<RegularGlobalMapEventDescription>("regular");
        Add<RandomGlobalMapEventDescription>("random");
        Add<RegularTimeGlobalMapEventDescription>("regular_time");
        Add<PresetGlobalMapEventDescription>("preset");
        Add<StampedeDescription>("stampede");
    }
}
