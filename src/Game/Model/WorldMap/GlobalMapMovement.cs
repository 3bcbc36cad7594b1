using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>The player's position on the world map: map location, level and entrance.</summary>
public sealed class GlobalMapMovement : IModel
{
    readonly Player player;
    readonly PreservedEntries travelState;

    public GlobalMapMovement(Player player, DataNode saved)
    {
        this.player = player;
        var maps = player.References.GlobalMaps;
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
        travelState = new PreservedEntries(
            saved,
            "global_map_point_id",
            "last_global_map_point_id",
            "ts",
            "sign_a",
            "sign_b",
            "code_locations",
            "map_points",
            "events",
            "road"
        );
    }

    /// <summary>Raised with the map location that was left.</summary>
    public event Action<GlobalMapMovement, GlobalMapLocationDescription>? ReturnedHome;

    /// <summary>Raised with the previous map location.</summary>
    public event Action<GlobalMapMovement, GlobalMapLocationDescription>? LocationChanged;

    public event Action<GlobalMapMovement>? InsideLocationChanged;

    public GlobalMapDescription GlobalMapDescription { get; }

    public GlobalMapLocationDescription GlobalMapLocationDescription { get; private set; }

    public GlobalMapLocationDescription LastGlobalMapLocationDescription { get; private set; }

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

    public bool InsideHomeLocation => IsInsideLocation && IsHomeLocation;

    /// <summary>Returns the current level of the current map location.</summary>
    public LocationDescription GetLocation() =>
        player.References.Locations[GlobalMapLocationDescription.Levels[CurrentLevel]];

    public void SetLocation(GlobalMapLocationDescription description, string level, string entrancePointId) =>
        SetLocation(description, description.LevelAssociations[level], entrancePointId);

    public void SetLocation(GlobalMapLocationDescription description, int levelIndex, string entrancePointId)
    {
        ToGlobalMap = false;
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

    public void ResetLocation() =>
        (ToGlobalMap, CurrentLevel, PrevLevel, IsInsideLocation, EntranceSlot) = (false, 0, 0, true, "");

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

    /// <summary>Called when the player leaves a location for the map.</summary>
    public void LeaveLocations(IEntity entity) => GlobalMapDescription.EnterMapReward.Award(entity);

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
        writer.WriteKeyValue("last_global_map_location_id", LastGlobalMapLocationDescription.Id);
        writer.WriteKeyValue("inside_location", IsInsideLocation);
        writer.WriteKeyValue("is_first_location_enter", IsFirstLocationEnter);
        writer.WriteKeyValue("current_level", CurrentLevel);
        writer.WriteKeyValue("spawn_point", EntranceSlot);
        writer.WriteKeyValue("prev_level", PrevLevel);
        travelState.WriteAll(writer);
        writer.WriteDictionaryEnd();
    }

    int ValidLevel(int level) => level >= 0 && level < GlobalMapLocationDescription.Levels.Count ? level : 0;

    void MoveTo(GlobalMapLocationDescription destination) =>
        (LastGlobalMapLocationDescription, GlobalMapLocationDescription) = (GlobalMapLocationDescription, destination);

    void RaiseLocationChanged()
    {
        CryptoManager.MarkDirtyAndBumpVersion();
        if (LastGlobalMapLocationDescription != GlobalMapLocationDescription)
            LocationChanged?.Invoke(this, LastGlobalMapLocationDescription);
    }

    void SetInside(bool isInside)
    {
        IsInsideLocation = isInside;
        CryptoManager.MarkDirtyAndBumpVersion();
        InsideLocationChanged?.Invoke(this);
    }
}
