/*
 * Takes the player out of the current location, either to the global map or to another level. Both
 * actions do all their work in OnStart and set the player's place on the map before calling Leave.
 * The two tables at the end register the same type keys, one for the descriptions and one for the
 * actions.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Scripted;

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
        // Resolved before anything changes, so a lookup that throws leaves the player's map
        // position as it was and the location still open.
        var destination =
            Description.GlobalLocation == ""
                ? map.GlobalMapLocationDescription
                : map.GlobalMapDescription.Locations[Description.GlobalLocation];
        // The destination is set before Leave, so it is already in place when leaving begins.
        map.SetLocation(destination, Description.Level, "");
        Context.LocationModel.Leave();
        Complete();
    }
}

sealed class TravelActionDescriptionTypes : TypeTable<LocationActionDescriptionBase>
{
    public TravelActionDescriptionTypes()
    {
        Add<SimpleLocationActionDescription>("player_leave_location");
        Add<LoadLevelLocationActionDescription>("load_level");
    }
}

/// <summary>
/// Keep the keys in step with TravelActionDescriptionTypes: each action's constructor takes the
/// description class registered there under the same key.
/// </summary>
sealed class TravelActionTypes : TypeTable<ILocationAction>
{
    public TravelActionTypes()
    {
        Add<PlayerLeaveLocationAction>("player_leave_location");
        Add<LoadLevelLocationAction>("load_level");
    }
}
