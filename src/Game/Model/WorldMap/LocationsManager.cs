using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Owns the generated locations and their section of the save, and switches the current one.</summary>
public sealed class LocationsManager : ISaveManager
{
    Player player = null!;

    /// <summary>The location that the play scene shows; null on the map.</summary>
    public LocationModel? Current { get; private set; }

    /// <summary>The current location or, on the map, the one that the player has left.</summary>
    public LocationModel? LastVisited { get; private set; }

    public GlobalMapModel GlobalMap { get; private set; } = null!;

    /// <summary>The player's home, for reading only; null until it has been generated.</summary>
    public LocationModel? Home => GlobalMap.Peek(LocationModel.HomeId);

    GlobalMapMovement Movement => player.GlobalMapMovement;

    /// <param name="saved">The "locations" section of a save.</param>
    public void Init(Player owner, DataNode saved)
    {
        player?.GlobalMapMovement.EventSpawned -= OnEventSpawned;
        player = owner;
        Current = null;
        GlobalMap = new GlobalMapModel(
            player.Context,
            player.References.GlobalMaps[GlobalMapDescription.DefaultId],
            saved,
            player
        );
        Current = LastVisited = Movement.IsInsideLocation ? GetPlayerLocation() : null;
        var reset = player.References.Rewards["reset_location_character"];
        foreach (var location in GlobalMap.GetAll())
        {
            foreach (var character in location.Characters)
            {
                // The save may come from the middle of a visit.
                character.EndVisit();
                reset.Award(character);
                character.Effects.Init();
            }
            location.Actions.DisposeActions();
            location.ControlActions.DisposeActions();
        }
        Movement.EventSpawned += OnEventSpawned;
        FreeEndedEvents();
        if (GlobalMap.TryGetLoadedLocation(LocationModel.HomeId) is { } home)
            RunAnalyticActions(home);
    }

    /// <summary>Whether the player is at a location; of a place with changing layouts, any counts.</summary>
    public bool IsHere(string locationId) =>
        Current is not null
        && (
            Current.Id == locationId
            || Movement.GlobalMapLocationDescription is { RandomLevelAmountId: not "" } place
                && place.Levels.Contains(locationId)
        );

    public LocationModel GetLocation(string mapLocationId, int level) =>
        GlobalMap.GetLocation(player, mapLocationId, level);

    /// <summary>Returns the level at the player's map position, generating it if needed.</summary>
    public LocationModel GetPlayerLocation() =>
        GetLocation(Movement.GlobalMapLocationDescription.Id, Movement.CurrentLevel);

    /// <summary>Switches the current location and awards the leave, unload, enter and load rewards, in that order.</summary>
    public void SetAsCurrent(LocationModel? location)
    {
        var (previous, mapLocation) = (Current, Movement.GlobalMapLocationDescription);
        if (previous is not null && previous != location)
        {
            Movement.LeaveCurrentLocation();
            mapLocation.LeaveLocationReward.Award(previous, PlayerArguments());
            if (location is null)
                previous.Description.UnLoadLocationReward.Award(player, new Arguments { ["location"] = previous });
            GlobalMap.MarkModified(previous.Id);
        }
        Current = location;
        if (location is null)
            return;
        player.Character.Events.Location = location;
        if (location != previous)
        {
            var arguments = PlayerArguments();
            (arguments["current_location"], arguments["last_visited_location"]) = (location, LastVisited);
            var left = LastVisited;
            LastVisited = location;
            Movement.EnterCurrentLocation();
            mapLocation.EnterLocationReward.Award(location, arguments);
            // The reward may have moved items between the two locations.
            if (left is not null)
                GlobalMap.MarkModified(left.Id);
        }
        var loadArguments = PlayerArguments();
        loadArguments["location"] = location;
        location.Description.LoadLocationReward.Award(player, loadArguments);
    }

    /// <summary>Discards the levels of a map location that are not serializable.</summary>
    public void FreeMapLocation(GlobalMapLocationDescription mapLocation)
    {
        for (var level = 0; level < mapLocation.Levels.Count; level++)
            GlobalMap.FreeLocation(mapLocation.Id, level, force: false);
    }

    public void LeaveLocations() => Movement.LeaveLocations(player);

    public void SetLocation(GlobalMapLocationDescription mapLocation, int level, string entrancePointId) =>
        Movement.SetLocation(mapLocation, level, entrancePointId);

    public void SetLocation(GlobalMapLocationDescription mapLocation, string level, string entrancePointId) =>
        Movement.SetLocation(mapLocation, level, entrancePointId);

    /// <summary>Replaces the first level of a map location with an opponent's base.</summary>
    public void SetPvpLocation(string mapLocationId, DataNode saved, string eventId, string enemyName)
    {
        AnalyticsService.TrackClientLog("LocationsManager::SetPvpLocation");
        GlobalMap.ReloadLocation(player, mapLocationId, 0, saved, forceGenerate: true);
        Movement.SetEventName(eventId, enemyName);
        player.OpponentNames[mapLocationId] = enemyName;
    }

    public void Serialize(ISerializeWriter writer)
    {
        if (Current is not null)
            GlobalMap.MarkModified(Current.Id);
        GlobalMap.Serialize(writer);
    }

    Arguments PlayerArguments() => new() { ["player"] = player, ["character"] = player.Character };

    /// <summary>A new run of an event finds its levels fresh. Home and the level being played are never replaced.</summary>
    void OnEventSpawned(GlobalMapMovement movement, GlobalMapEvent mapEvent)
    {
        var mapLocation = mapEvent.MapLocation!;
        if (mapLocation.IsSiege || mapLocation.Id == movement.HomeLocationId)
            return;
        for (var level = 0; level < mapLocation.Levels.Count; level++)
            if (mapLocation.Levels[level] != Current?.Id)
                GlobalMap.ReloadLocation(player, mapLocation.Id, level, null, forceGenerate: false);
    }

    /// <summary>
    /// Discards the levels of events that are over, except those that hold the player's belongings and home, which a siege
    /// event may list as its level.
    /// </summary>
    void FreeEndedEvents()
    {
        var ended = Movement
            .Events.Values.Where(mapEvent => !mapEvent.IsVisible)
            .SelectMany(mapEvent => mapEvent.Description.GetPossibleLocations(player));
        foreach (var mapLocation in ended.Where(candidate => candidate != Movement.GlobalMapLocationDescription))
        foreach (var (level, id) in mapLocation.Levels.Index())
            if (
                id != LocationModel.HomeId
                && id != Current?.Id
                && GlobalMap.TryGetLoadedLocation(id)?.PlayerBags.Any() != true
            )
                GlobalMap.FreeLocation(mapLocation.Id, level, force: true);
    }

    void RunAnalyticActions(LocationModel home)
    {
        var arguments = new Arguments { ["location"] = home };
        foreach (var record in player.References.Analytics.Actions)
        {
            var (preferences, key) = (World.Current.Preferences, $"analytic_action_{record.Id}");
            var action = player.References.Actions[record.ActionId];
            if ((record.Once && preferences.Has(key)) || !action.Check(player, arguments))
                continue;
            action.Make(player, arguments);
            if (record.Once)
                preferences.SetInt(key, 1);
        }
    }
}
