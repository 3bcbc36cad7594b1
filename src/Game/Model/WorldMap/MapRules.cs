using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Discards a stored level, so that the next visit generates it again.</summary>
public sealed class ResetLocationReward(DataNode node) : Reward(node)
{
    [DslField(type: "global_map_locations")]
    readonly string globalMapLocationId = node.GetString("global_map_location_id");
    readonly int levelId = node.GetInt("level_id");

    /// <summary>Moves the belongings of the dead player into the new level.</summary>
    readonly bool keepPlayerLoot = node.GetBool("keep_player_loot");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var map = entity as GlobalMapModel ?? GameRoot.Current.GlobalMap!;
        var level = map.TryGetLoadedLocation(map.Description.Locations[globalMapLocationId].Levels[levelId]);
        if (keepPlayerLoot && level?.PlayerBags.Any() == true)
            map.ReloadLocation(GameRoot.Current.Player!, globalMapLocationId, levelId, null, forceGenerate: false);
        else
            map.FreeLocation(globalMapLocationId, levelId, force: true);
        return EmptyResult();
    }
}

/// <summary>Places at most one event of each group.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GlobalMapEventReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.GlobalMapMovement().SpawnEventsBehaviour();
        return EmptyResult();
    }
}

[DslEntityScope(EntityScope.Player)]
public sealed class GlobalMapSpawnEventReward(DataNode node) : Reward(node)
{
    [DslField(type: "global_map_events")]
    readonly string eventDescriptionId = node.GetString("event_description_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.GlobalMapMovement().TrySpawnEvent(eventDescriptionId);
        return EmptyResult();
    }
}

/// <summary>Sets the seconds that an event has left.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class SetGlobalMapEventTsReward(DataNode node) : Reward(node)
{
    /// <summary>Empty for the one, if any, at whose location the player is.</summary>
    [DslField("event", "global_map_events")]
    readonly string eventId = node.GetString("event");
    readonly IAmount tsAmount = node.GetAmount("ts_amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var map = entity.GlobalMapMovement();
        var target =
            eventId == ""
                ? map.Events.Values.FirstOrDefault(item =>
                    item.IsVisible && item.MapLocation == map.GlobalMapLocationDescription
                )
                : map.Events[eventId];
        target?.SetTs(tsAmount.Generate(entity, arguments));
        return EmptyResult();
    }
}

/// <summary>Sets the time from which a code lock stays open for one period.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class CodeLocationTsReward(DataNode node) : Reward(node)
{
    readonly string codeLocation = node.GetString("code_location");
    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity
            .GlobalMapMovement()
            .CodeLocationsCollection[codeLocation]
            .SetLastEnterTs(amount.Generate(entity, arguments));
        return EmptyResult();
    }
}

/// <summary>Passes while the code lock is open.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class CodeLocationRequirement(DataNode node) : Requirement(node)
{
    readonly string code = node.GetString("code");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.GlobalMapMovement().CodeLocationsCollection[code].CheckUnlocked();
}

/// <summary>Passes while the event is running or paused at the map location.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GlobalMapEventRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "global_map_events")]
    public string Event { get; } = node.GetString("event");

    [DslField(type: "global_map_locations")]
    public string Location { get; } = node.GetString("location");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.GlobalMapMovement().Events[Event] is { IsVisible: true } mapEvent
        && mapEvent.MapLocation?.Id == Location;
}

public sealed class GlobalMapEventRequirementObserver(IEntity player, GlobalMapEventRequirement requirement)
    : RequirementObserver<GlobalMapEventRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var mapEvent = Player.GlobalMapMovement().Events[Requirement.Event];
        mapEvent.Started += OnChanged;
        mapEvent.Ended += OnChanged;
        return () =>
        {
            mapEvent.Started -= OnChanged;
            mapEvent.Ended -= OnChanged;
        };
    }

    void OnChanged(GlobalMapEvent mapEvent)
    {
        if (mapEvent.MapLocation?.Id == Requirement.Location)
            Notify(mapEvent.IsVisible);
    }
}

/// <summary>Seconds until a map event ends; negative once it has.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class EventTimeAmount(DataNode node) : Amount(node)
{
    [DslField("event", "global_map_events")]
    readonly string eventId = node.GetString("event");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.GlobalMapMovement().Events[eventId].SecondsLeft;
}

sealed class MapRewardTypes : TypeTable<IReward>
{
    public MapRewardTypes()
    {
        Add<ResetLocationReward>("reset_location");
        Add<GlobalMapEventReward>("global_map_event");
        Add<GlobalMapSpawnEventReward>("global_map_spawn_event");
        Add<SetGlobalMapEventTsReward>("set_globalmap_event_ts");
        Add<CodeLocationTsReward>("code_location_ts");
    }
}

sealed class MapRequirementTypes : TypeTable<IRequirement>
{
    public MapRequirementTypes()
    {
        Add<CodeLocationRequirement>("code_location");
        Add<GlobalMapEventRequirement>("global_map_event");
        Add<StampedeRequirement>("stampede");
    }
}

sealed class MapObserverTypes : TypeTable<IRequirementObserver>
{
    public MapObserverTypes() => Add<GlobalMapEventRequirementObserver>("global_map_event");
}

sealed class MapAmountTypes : TypeTable<IAmount>
{
    public MapAmountTypes()
    {
        Add<EventTimeAmount>("event_time");
        Add<StampedeAmount>("stampede");
    }
}
