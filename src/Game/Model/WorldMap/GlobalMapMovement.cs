using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>The player's position on the world map: map location, level and entrance, the current trip and the map's events.</summary>
public sealed partial class GlobalMapMovement : IModel
{
    readonly IEntity player;
    readonly SavedFields fields;
    readonly SavedField<GlobalMapLocationDescription> location;
    readonly SavedField<GlobalMapLocationDescription> lastLocation;
    readonly SavedField<int> pointId;
    readonly SavedField<int> lastPointId;
    readonly SavedField<bool> isInside;
    readonly SavedField<bool> isFirstEnter;
    readonly SavedField<int> level;
    readonly SavedField<string> entrance;
    readonly SavedField<int> previousLevel;

    public GlobalMapMovement(IEntity player, DataNode saved)
    {
        this.player = player;
        fields = new SavedFields(saved);
        var maps = player.Context.References.GlobalMaps;
        GlobalMapDescription = fields.Record("global_map_id", maps, maps[GlobalMapDescription.DefaultId]).Value;
        MapPoints = new GlobalMapPointsModel(GlobalMapDescription.MapPoints, saved.TryGetNode("map_points"));
        MapPoints.Changed += static _ => MarkChanged();
        var locations = GlobalMapDescription.Locations;
        HomeLocationId = fields.String("home_global_map_id", "home").Value;
        location = fields.Record("global_map_location_id", locations, locations[HomeLocationId]);
        pointId = fields.Int("global_map_point_id", -1).Corrected(id => ValidPoint(id, location.Value));
        lastLocation = fields.Record("last_global_map_location_id", locations, location.Value);
        lastPointId = fields.Int("last_global_map_point_id", -1).Corrected(id => ValidPoint(id, lastLocation.Value));
        isInside = fields.Bool("inside_location", true);
        isFirstEnter = fields.Bool("is_first_location_enter", true);
        startTs = fields.Double("ts");
        signA = fields.Float("sign_a");
        signB = fields.Float("sign_b");
        level = fields.Int("current_level").Corrected(ValidLevel);
        entrance = fields.String("spawn_point");
        previousLevel = fields.Int("prev_level");
        CodeLocationsCollection = fields.Part(
            "code_locations",
            node => new CodeLocationsCollection(GlobalMapDescription.CodeLocations, node, player.Context.TsNow)
        );
        fields.Part("map_points", MapPoints);
        // A trip to a place that no longer exists is dropped.
        if (saved.GetString("global_map_location_id") == location.Value.Id)
            LoadTrip(saved.GetNodeList("road"));
        LoadEvents(saved.TryGetNode("events"));
        fields.Custom("road", WriteRoad);
        if (!IsMoving)
            PauseCurrentEvent();

        // A fixed location is where the map has it now, which may differ from the save.
        int ValidPoint(int id, GlobalMapLocationDescription at) =>
            at.IsEvent && GlobalMapDescription.MapPoints.Contains(id) ? id : MapPoints.GetAssociatedPointId(at);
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
    public GlobalMapLocationDescription GlobalMapLocationDescription => location.Value;

    public GlobalMapLocationDescription LastGlobalMapLocationDescription => lastLocation.Value;

    /// <summary>Stays valid after the event at the current map location has ended and freed its point.</summary>
    public int GlobalMapPointId => pointId.Value;

    public int LastGlobalMapPointId => lastPointId.Value;

    public string HomeLocationId { get; }

    /// <summary>False while the player stands on the map.</summary>
    public bool IsInsideLocation => isInside.Value;

    /// <summary>True until the player first leaves the current map location.</summary>
    public bool IsFirstLocationEnter => isFirstEnter.Value;

    public int CurrentLevel => level.Value;

    public int PrevLevel => previousLevel.Value;

    /// <summary>Id of the entrance at which the player appears; empty for the default.</summary>
    public string EntranceSlot => entrance.Value;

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
        PauseCurrentEvent();
        MoveTo(description);
        (entrance.Value, previousLevel.Value, level.Value) = (entrancePointId, CurrentLevel, ValidLevel(levelIndex));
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
        (ToGlobalMap, level.Value, previousLevel.Value, isInside.Value, entrance.Value) = (false, 0, 0, true, "");
        (startTs.Value, distance) = (Now, 0);
        EndTrip();
        LeaveEvent(LastGlobalMapLocationDescription);
    }

    public void EnterCurrentLocation()
    {
        GlobalMapLocationDescription.EnterReward.Award(player);
        SetInside(true);
    }

    /// <summary>Makes a save count the player as inside before the location is entered. Awards nothing.</summary>
    public void MarkInside() => isInside.Value = true;

    public void LeaveCurrentLocation()
    {
        isFirstEnter.Value = false;
        GlobalMapLocationDescription.LeaveReward.Award(player);
        SetInside(false);
    }

    public void SetEntranceSlot(string slot) => entrance.Value = slot;

    public void ClearCurrentEntrance() => entrance.Value = "";

    public void SetCurrentLevelAsPrev() => previousLevel.Value = CurrentLevel;

    public void SetToGlobalMap() => (entrance.Value, ToGlobalMap) = ("", true);

    public void Serialize(ISerializeWriter writer) => fields.Write(writer);

    static void MarkChanged() => SavedFields.MarkChanged();

    int ValidLevel(int level) => level >= 0 && level < GlobalMapLocationDescription.Levels.Count ? level : 0;

    int GetPointId(GlobalMapLocationDescription location) =>
        location == GlobalMapLocationDescription ? GlobalMapPointId : MapPoints.GetAssociatedPointId(location);

    void MoveTo(GlobalMapLocationDescription destination)
    {
        (lastPointId.Value, pointId.Value) = (GlobalMapPointId, GetPointId(destination));
        (lastLocation.Value, location.Value) = (GlobalMapLocationDescription, destination);
    }

    void RaiseLocationChanged()
    {
        MarkChanged();
        if (LastGlobalMapLocationDescription != GlobalMapLocationDescription)
            LocationChanged?.Invoke(this, LastGlobalMapLocationDescription);
    }

    void SetInside(bool value)
    {
        isInside.Value = value;
        InsideLocationChanged?.Invoke(this);
    }
}
