using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>The player's position on the world map: map location, level and entrance, the current trip and the map's events.</summary>
public sealed partial class GlobalMapMovement : IModel
{
    readonly IEntity player;
    readonly PreservedEntries unknownEvents;

    public GlobalMapMovement(IEntity player, DataNode saved)
    {
        this.player = player;
        var maps = player.Context.References.GlobalMaps;
        GlobalMapDescription =
            maps.GetValueOrDefault(saved.GetString("global_map_id")) ?? maps[GlobalMapDescription.DefaultId];
        var locations = GlobalMapDescription.Locations;
        HomeLocationId = saved.GetString("home_global_map_id", "home");
        GlobalMapLocationDescription =
            locations.GetValueOrDefault(saved.GetString("global_map_location_id")) ?? locations[HomeLocationId];
        LastGlobalMapLocationDescription =
            locations.GetValueOrDefault(saved.GetString("last_global_map_location_id")) ?? GlobalMapLocationDescription;
        IsInsideLocation = saved.GetBool("inside_location", true);
        IsFirstLocationEnter = saved.GetBool("is_first_location_enter", true);
        CurrentLevel = ValidLevel(saved.GetInt("current_level"));
        EntranceSlot = saved.GetString("spawn_point");
        PrevLevel = saved.GetInt("prev_level");

        MapPoints = new GlobalMapPointsModel(GlobalMapDescription.MapPoints, saved.TryGetNode("map_points"));
        MapPoints.Changed += static _ => MarkChanged();
        GlobalMapPointId = ReadPoint("global_map_point_id", GlobalMapLocationDescription);
        LastGlobalMapPointId = ReadPoint("last_global_map_point_id", LastGlobalMapLocationDescription);
        // A trip to a place that no longer exists is dropped.
        if (saved.GetString("global_map_location_id") == GlobalMapLocationDescription.Id)
            LoadTrip(saved);
        LoadEvents(saved.TryGetNode("events"));
        unknownEvents = new PreservedEntries(saved.TryGetNode("events"), events.ContainsKey);
        if (!IsMoving)
            PauseCurrentEvent(startTs);
        CodeLocationsCollection = new CodeLocationsCollection(
            GlobalMapDescription.CodeLocations,
            saved.TryGetNode("code_locations"),
            player.Context.TsNow
        );

        // A fixed location is where the map has it now, which may differ from the save.
        int ReadPoint(string key, GlobalMapLocationDescription location) =>
            location.IsEvent && saved.GetInt(key, -1) is var point && GlobalMapDescription.MapPoints.Contains(point)
                ? point
                : MapPoints.GetAssociatedPointId(location);
    }

    /// <summary>Raised with the map location that was left.</summary>
    public event Action<GlobalMapMovement, GlobalMapLocationDescription>? ReturnedHome;

    /// <summary>Raised with the previous map location.</summary>
    public event Action<GlobalMapMovement, GlobalMapLocationDescription>? LocationChanged;

    public event Action<GlobalMapMovement>? InsideLocationChanged;

    public GlobalMapDescription GlobalMapDescription { get; }

    public GlobalMapPointsModel MapPoints { get; }

    public CodeLocationsCollection CodeLocationsCollection { get; }

    /// <summary>The player's current place or, during a trip, the destination.</summary>
    public GlobalMapLocationDescription GlobalMapLocationDescription { get; private set; }

    public GlobalMapLocationDescription LastGlobalMapLocationDescription { get; private set; }

    /// <summary>Stays valid after the event at the current map location has ended and freed its point.</summary>
    public int GlobalMapPointId { get; private set; }

    public int LastGlobalMapPointId { get; private set; }

    public string HomeLocationId { get; }

    /// <summary>False while the player stands on the map.</summary>
    public bool IsInsideLocation { get; private set; }

    /// <summary>True until the player first leaves the current map location.</summary>
    public bool IsFirstLocationEnter { get; private set; }

    public int CurrentLevel { get; private set; }

    public int PrevLevel { get; private set; }

    /// <summary>Id of the entrance at which the player appears; empty for the default.</summary>
    public string EntranceSlot { get; private set; }

    /// <summary>Leaving the play scene leads to the map instead of another level.</summary>
    public bool ToGlobalMap { get; private set; }

    public bool IsHomeLocation => GlobalMapLocationDescription.Id == HomeLocationId;

    public bool InsideHomeLocation => IsInsideLocation && !IsMoving && IsHomeLocation;

    double Now => player.Context.TsNow.Now;

    /// <summary>Advances the trip and ends events whose time is over. Called every frame.</summary>
    public void Update()
    {
        if (IsMoving)
            UpdateTrip();
        for (var i = 0; i < events.Count; i++)
            events.GetAt(i).Value.Update();
    }

    /// <summary>Returns the current level of the current map location.</summary>
    public LocationDescription GetLocation() =>
        player.Context.References.Locations[GlobalMapLocationDescription.Levels[CurrentLevel]];

    public void SetLocation(GlobalMapLocationDescription description, string level, string entrancePointId) =>
        SetLocation(description, description.LevelAssociations[level], entrancePointId);

    public void SetLocation(GlobalMapLocationDescription description, int levelIndex, string entrancePointId)
    {
        ToGlobalMap = false;
        // Resuming and pausing again keeps the remaining time across a level change.
        LeaveEvent(GlobalMapLocationDescription);
        PauseCurrentEvent(Now);
        MoveTo(description);
        (EntranceSlot, PrevLevel, CurrentLevel) = (entrancePointId, CurrentLevel, ValidLevel(levelIndex));
        RaiseLocationChanged();
    }

    public void SetLocationToHome()
    {
        MoveTo(GlobalMapDescription.Locations[HomeLocationId]);
        ResetLocation();
        RaiseLocationChanged();
        ReturnedHome?.Invoke(this, LastGlobalMapLocationDescription);
    }

    public void ResetLocation()
    {
        (ToGlobalMap, CurrentLevel, PrevLevel, IsInsideLocation, EntranceSlot) = (false, 0, 0, true, "");
        (startTs, distance) = (Now, 0);
        EndTrip();
        LeaveEvent(LastGlobalMapLocationDescription);
    }

    public void EnterCurrentLocation()
    {
        GlobalMapLocationDescription.EnterReward.Award(player);
        SetInside(true);
    }

    public void LeaveCurrentLocation()
    {
        IsFirstLocationEnter = false;
        GlobalMapLocationDescription.LeaveReward.Award(player);
        SetInside(false);
    }

    public void SetEntranceSlot(string slot) => EntranceSlot = slot;

    public void ClearCurrentEntrance() => EntranceSlot = "";

    public void SetCurrentLevelAsPrev() => PrevLevel = CurrentLevel;

    public void SetToGlobalMap() => (EntranceSlot, ToGlobalMap) = ("", true);

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("global_map_id", GlobalMapDescription.Id);
        writer.WriteKeyValue("home_global_map_id", HomeLocationId);
        writer.WriteKeyValue("global_map_location_id", GlobalMapLocationDescription.Id);
        writer.WriteKeyValue("global_map_point_id", GlobalMapPointId);
        writer.WriteKeyValue("last_global_map_location_id", LastGlobalMapLocationDescription.Id);
        writer.WriteKeyValue("last_global_map_point_id", LastGlobalMapPointId);
        writer.WriteKeyValue("inside_location", IsInsideLocation);
        writer.WriteKeyValue("is_first_location_enter", IsFirstLocationEnter);
        writer.WriteKeyValue("ts", startTs);
        writer.WriteKeyValue("sign_a", SignA);
        writer.WriteKeyValue("sign_b", SignB);
        writer.WriteKeyValue("current_level", CurrentLevel);
        writer.WriteKeyValue("spawn_point", EntranceSlot);
        writer.WriteKeyValue("prev_level", PrevLevel);
        writer.WriteKeyValue("code_locations", CodeLocationsCollection);
        writer.WriteKeyValue("map_points", MapPoints);
        writer.WriteKey("events").WriteDictionaryStart();
        foreach (var (id, mapEvent) in events)
            writer.WriteKeyValue(id, mapEvent);
        unknownEvents.WriteAll(writer);
        writer.WriteDictionaryEnd();
        WriteRoad(writer);
        writer.WriteDictionaryEnd();
    }

    static void MarkChanged() => CryptoManager.MarkDirtyAndBumpVersion();

    int ValidLevel(int level) => level >= 0 && level < GlobalMapLocationDescription.Levels.Count ? level : 0;

    int GetPointId(GlobalMapLocationDescription location) =>
        location == GlobalMapLocationDescription ? GlobalMapPointId : MapPoints.GetAssociatedPointId(location);

    void MoveTo(GlobalMapLocationDescription destination)
    {
        (LastGlobalMapPointId, GlobalMapPointId) = (GlobalMapPointId, GetPointId(destination));
        (LastGlobalMapLocationDescription, GlobalMapLocationDescription) = (GlobalMapLocationDescription, destination);
    }

    void RaiseLocationChanged()
    {
        MarkChanged();
        if (LastGlobalMapLocationDescription != GlobalMapLocationDescription)
            LocationChanged?.Invoke(this, LastGlobalMapLocationDescription);
    }

    void SetInside(bool isInside)
    {
        IsInsideLocation = isInside;
        MarkChanged();
        InsideLocationChanged?.Invoke(this);
    }
}
