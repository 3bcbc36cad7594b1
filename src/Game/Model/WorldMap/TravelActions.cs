using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Leaves for the global map.</summary>
public sealed class PlayerLeaveLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        Complete();
        Context.Player.GlobalMapMovement.SetToGlobalMap();
        Context.LocationModel.Leave();
    }
}

public sealed class LoadLevelLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public string Level { get; } = node.GetString("level");

    /// <summary>Empty for the current map location.</summary>
    [DslField(type: "global_map_locations")]
    public string GlobalLocation { get; } = node.GetString("global_location");
}

/// <summary>Moves the player to another level, such as the next floor of a vault.</summary>
public sealed class LoadLevelLocationAction(
    LoadLevelLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<LoadLevelLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        var map = Context.Player.GlobalMapMovement;
        var destination =
            Description.GlobalLocation == ""
                ? map.GlobalMapLocationDescription
                : map.GlobalMapDescription.Locations[Description.GlobalLocation];
        map.SetLocation(destination, Description.Level, "");
        Context.LocationModel.Leave();
        Complete();
    }
}

public sealed class PlayerForceLeaveLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "global_map_locations", Required = true)]
    public string LocationId { get; } = node.GetString("location_id");

    public int LevelNumber { get; } = node.GetInt("level_number");

    public string EntranceId { get; } = node.GetString("entrance_id");
}

/// <summary>Takes the player straight to another map location, placing its event first. Ends when the runner stops.</summary>
public sealed class PlayerForceLeaveLocationAction(
    PlayerForceLeaveLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<PlayerForceLeaveLocationActionDescription>(description, context, owner, target)
{
    public event Action? OnLeaveLocation;

    protected override void OnStart()
    {
        var map = Context.Player.GlobalMapMovement;
        if (
            Context.References.GlobalMapsView[map.GlobalMapDescription.Id].Locations[Description.LocationId].Event is
            { Length: > 0 } eventId
        )
            map.TrySpawnEvent(eventId);
        map.SetLocation(
            map.GlobalMapDescription.Locations[Description.LocationId],
            Description.LevelNumber,
            Description.EntranceId
        );
        OnLeaveLocation?.Invoke();
        Context.LocationModel.Leave();
    }
}

sealed class TravelActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public TravelActionTypes()
    {
        Add<PlayerLeaveLocationAction>("player_leave_location");
        Add<LoadLevelLocationAction>("load_level");
        Add<PlayerForceLeaveLocationAction>("player_force_leave_location");
        Add<UseLiftLocationAction>("use_lift");
    }
}
