/*
 * Adds world map rules and actions that game data can name: travel times, a check for the first
 * level entered, a deep link and two ways to send the player elsewhere. The travel amounts share
 * one calculation and differ only in the speed they supply. Both travel actions first set the
 * destination on the player's map movement and then leave the current location, and that order
 * matters. The type tables at the end register the classes under string keys.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Vehicles;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Unused;

/// <summary>Passes in the first level that the player enters after leaving the map.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FirstLocationEnterRequirement(DataNode node) : Requirement(node)
{
    /// <summary>
    /// Only reads a flag kept by the map movement; checking it does not change it.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) => entity.GlobalMapMovement().IsFirstLocationEnter;
}

/// <summary>Starts a location action for the player's character. Ignored on the map.</summary>
public sealed class LocationActionDeepLink(string id, DataNode node) : DeepLink(id, node)
{
    [DslField(type: "location_actions")]
    readonly string actionId = node.GetString("action_id");

    /// <summary>
    /// The type test comes first, so the base check runs only inside a location. It also rejects
    /// null, which is how a missing location is refused.
    /// </summary>
    public override bool Check(Player player, IEntity? location) =>
        location is LocationModel && base.Check(player, location);

    /// <summary>
    /// Relies on Check having passed for the same location: the cast fails for another kind of
    /// entity, and null has no battle context.
    /// </summary>
    public override void Invoke(Player player, IEntity? location) =>
        ((LocationModel)location!).BattleContext.AddAction(actionId, player.Character);
}

/// <summary>Whole seconds from the current map location to another.</summary>
[DslEntityScope(EntityScope.Player)]
public abstract class TravelTimeAmount(DataNode node) : Amount(node)
{
    [DslField(type: "global_map_locations")]
    readonly string location = node.GetString("location");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var map = entity.GlobalMapMovement();
        // Measured from where the player is at the time of the call, so the result changes as the
        // player moves. The target is looked up in the player's current map and must be one of its
        // locations.
        return map.TimeBetweenLocations(
            map.GlobalMapLocationDescription,
            map.GlobalMapDescription.Locations[location],
            GetSpeed(entity)
        );
    }

    /// <summary>
    /// Supplies the one part that differs between walking, running and riding.
    /// </summary>
    protected abstract float GetSpeed(IEntity player);
}

public sealed class WalkToLocationTimeAmount(DataNode node) : TravelTimeAmount(node)
{
    protected override float GetSpeed(IEntity player) => player.GlobalMapMovement().WalkSpeed;
}

public sealed class RunToLocationTimeAmount(DataNode node) : TravelTimeAmount(node)
{
    /// <summary>
    /// Running uses the top speed from the map's description, whereas walking takes its speed from
    /// the player's movement.
    /// </summary>
    protected override float GetSpeed(IEntity player) => player.GlobalMapMovement().GlobalMapDescription.MaxSpeed;
}

/// <summary>Without a vehicle, a ride takes as long as a run.</summary>
public sealed class RideToLocationTimeAmount(DataNode node) : TravelTimeAmount(node)
{
    /// <summary>
    /// Each step may yield null: no transport data, or no vehicle for the map. The cast to a
    /// nullable float carries that null to the fallback, which is the running speed.
    /// </summary>
    protected override float GetSpeed(IEntity player) =>
        (float?)player.TryGet<TransportModels>(TransportModels.Key)?.GetGlobalMapTransport()?.Description.RideSpeed
        ?? player.GlobalMapMovement().GlobalMapDescription.MaxSpeed;
}

/// <summary>Evaluates an amount for a stored location; 0 if that has not been generated.</summary>
public sealed class GlobalMapLocationScopeAmount(DataNode node) : Amount(node)
{
    [DslField(type: "locations")]
    readonly string locationId = node.GetString("location_id");

    /// <summary>
    /// Written for a location, not for the player, because it is evaluated with the stored location
    /// as its entity.
    /// </summary>
    [DslEntityScope(EntityScope.Location)]
    readonly IAmount amount = node.GetAmount("amount");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        // Having no global map is treated as a normal case and gives 0 without a report, unlike a
        // location that is not loaded.
        if (GameRoot.Current.GlobalMap is not { } map)
            return 0;
        // Swaps the entity for the stored location but passes the arguments on unchanged. The
        // entity given to this method is not used.
        if (map.TryGetLoadedLocation(locationId) is { } location)
            return amount.Generate(location, arguments);
        // The result of 0 looks like a real value to the caller, so the report is the only sign
        // that the location was missing.
        AnalyticsService.TrackClientError($"GlobalMapLocationScopeAmount: location '{locationId}' not loaded");
        return 0;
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
        // An empty id keeps the map location and changes only the level, as when taking the stairs
        // within one place.
        var destination =
            Description.GlobalLocation == ""
                ? map.GlobalMapLocationDescription
                : map.GlobalMapDescription.Locations[Description.GlobalLocation];
        // The destination is set before leaving, so that it is already known when the location
        // closes. The last argument is the entrance, left empty here.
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

    /// <summary>
    /// A number here, while the load_level action names its level by a string.
    /// </summary>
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
    /// <summary>
    /// Raised after the new destination is set but before the location is left, so handlers still
    /// run inside the old location.
    /// </summary>
    public event Action? OnLeaveLocation;

    protected override void OnStart()
    {
        var map = Context.Player.GlobalMapMovement;
        // The pattern skips both a null and an empty event id, so a location without an event goes
        // straight on to the travel step.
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

/// <summary>
/// The three travel keys share a base class and settings; the scope amount takes a location and an
/// inner amount instead.
/// </summary>
sealed class UnusedMapAmountTypes : TypeTable<IAmount>
{
    public UnusedMapAmountTypes()
    {
        Add<WalkToLocationTimeAmount>("walk_to_location_time");
        Add<RunToLocationTimeAmount>("run_to_location_time");
        Add<RideToLocationTimeAmount>("ride_to_location_time");
        Add<GlobalMapLocationScopeAmount>("global_map_location_scope");
    }
}

sealed class UnusedTravelActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedTravelActionTypes()
    {
        Add<LoadLevelLocationAction>("load_level");
        Add<PlayerForceLeaveLocationAction>("player_force_leave_location");
    }
}

sealed class UnusedCurrentLocationRequirementTypes : TypeTable<IRequirement>
{
    public UnusedCurrentLocationRequirementTypes()
    {
        Add<FirstLocationEnterRequirement>("first_location_enter");
    }
}

sealed class UnusedDeepLinkTypes : TypeTable<DeepLink>
{
    public UnusedDeepLinkTypes()
    {
        Add<LocationActionDeepLink>("location_action");
    }
}
