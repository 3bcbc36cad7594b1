/*
 * Maps two action names from the data to their classes; the leaving action does its whole work on
 * start.
 */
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
        // Keep this order: the action is completed while its location is still current, and the
        // player is switched to the global map before the location is left.
        Complete();
        Context.Player.GlobalMapMovement.SetToGlobalMap();
        Context.LocationModel.Leave();
    }
}

sealed class TravelActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public TravelActionTypes()
    {
        Add<PlayerLeaveLocationAction>("player_leave_location");
        Add<UseLiftLocationAction>("use_lift");
    }
}
