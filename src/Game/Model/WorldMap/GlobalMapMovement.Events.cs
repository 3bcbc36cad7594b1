using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>A candidate placement of a map event.</summary>
/// <param name="Time">Duration in seconds.</param>
public readonly record struct PossibleEvent(
    GlobalMapEventDescription Description,
    GlobalMapLocationDescription Location,
    double Time,
    int Point
);

// Spawning, pausing and resuming map events.
public sealed partial class GlobalMapMovement
{
    readonly OrderedDictionary<string, GlobalMapEvent> events = [];

    public event Action<GlobalMapMovement, GlobalMapEvent>? EventSpawned;

    /// <summary>One per event description of the map, whether placed or not.</summary>
    public IReadOnlyDictionary<string, GlobalMapEvent> Events => events;

    /// <summary>Called when the player leaves a location for the map.</summary>
    public void LeaveLocations(IEntity entity)
    {
        GlobalMapDescription.EnterMapReward.Award(entity);
        SpawnEventsBehaviour();
    }

    public List<GlobalMapEventDescription> GetPossibleEvents(string groupId) =>
        [
            .. events
                .Values.Where(mapEvent =>
                    GlobalMapDescription.EventGroups[groupId].Contains(mapEvent.Id) && mapEvent.Check()
                )
                .Select(mapEvent => mapEvent.Description),
        ];

    /// <summary>Places at most one event per group.</summary>
    public void SpawnEventsBehaviour()
    {
        foreach (var groupId in GlobalMapDescription.EventGroups.Keys)
        {
            // The last candidate for a location replaces the others.
            OrderedDictionary<GlobalMapLocationDescription, PossibleEvent> candidates = [];
            foreach (var description in GetPossibleEvents(groupId))
                // The player can still stand at an event that ended on the way, and could not travel to its next run.
                if (
                    TryGetEvent(description) is { } candidate
                    && (!candidate.Location.IsEvent || candidate.Location != GlobalMapLocationDescription)
                )
                    candidates[candidate.Location] = candidate;
            if (candidates.Count > 0)
                SpawnEventBehaviour(Pick([.. candidates.Values]));
        }
    }

    public PossibleEvent? TryGetEvent(string eventId) => TryGetEvent(GlobalMapDescription.Events[eventId]);

    /// <summary>Draws a location and a point. Returns null if there is no room for the event.</summary>
    public PossibleEvent? TryGetEvent(GlobalMapEventDescription description)
    {
        var locations = description.GetPossibleLocations(player);
        if (locations.Count == 0)
            return null;
        var points = description
            .GetPossiblePoints(player)
            .ConvertAll(point => (Id: point, Time: description.CalculateEventTime(player, point)))
            .FindAll(point => point.Time > 0);
        if (points.Count == 0)
            return null;
        var (location, chosen) = (Pick(locations), Pick(points));
        return new PossibleEvent(description, location, chosen.Time, chosen.Id);
    }

    /// <summary>Places an event whatever its own check says, provided there is room for it.</summary>
    public void TrySpawnEvent(string eventId)
    {
        if (TryGetEvent(eventId) is { } placement)
            SpawnEventBehaviour(placement);
    }

    public void SpawnEventBehaviour(PossibleEvent placement)
    {
        var mapEvent = events[placement.Description.Id];
        if (mapEvent.MapLocation is { } previous)
            MapPoints.FreeLocation(previous);
        MapPoints.AssociateLocation(placement.Location, placement.Point);
        mapEvent.Set(placement.Location, placement.Time, placement.Description.Level);
        if (placement.Description.IsPreset)
            mapEvent.Pause();
        EventSpawned?.Invoke(this, mapEvent);
    }

    public void SetEventName(string eventId, string name) => events[eventId].SetName(name);

    void LoadEvents(DataNode saved)
    {
        foreach (var (id, description) in GlobalMapDescription.Events)
        {
            var mapEvent = events[id] = new GlobalMapEvent(
                player,
                GlobalMapDescription,
                MapPoints,
                description,
                saved.TryGetNode(id)
            );
            mapEvent.Changed += static _ => MarkChanged();
            if (mapEvent.IsPaused && mapEvent.MapLocation != GlobalMapLocationDescription && !description.IsPreset)
                mapEvent.Resume();
        }
        var unknown = new PreservedEntries(saved, events.ContainsKey);
        fields.Custom("events", writer => unknown.Write(writer, events));
        MapPoints.Retain(events.Values.Select(mapEvent => mapEvent.MapLocation?.Id).OfType<string>());
    }

    T Pick<T>(List<T> items) => items[player.Randoms()[GlobalMapDescription.Random].GetInt(items.Count, advance: true)];

    /// <summary>An event that has ended is not found: resuming it would end it, and pay its reward, a second time.</summary>
    GlobalMapEvent? FindEventAt(GlobalMapLocationDescription location) =>
        events.Values.FirstOrDefault(mapEvent => mapEvent.MapLocation == location && mapEvent.Ts > 0);

    void PauseCurrentEvent()
    {
        if (FindEventAt(GlobalMapLocationDescription) is { IsPaused: false } mapEvent)
            mapEvent.Pause();
    }

    /// <summary>Resumes the event that was paused there. Ignores a running one, which resuming would end.</summary>
    void LeaveEvent(GlobalMapLocationDescription location)
    {
        if (FindEventAt(location) is not { IsPaused: true } mapEvent)
            return;
        Log.Debug($"Exit from event: {mapEvent.Id}");
        mapEvent.Resume();
    }
}
