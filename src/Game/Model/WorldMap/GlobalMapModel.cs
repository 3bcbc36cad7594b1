using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>The store of generated locations, by location id. A level is generated the first time it is requested.</summary>
public sealed class GlobalMapModel : Entity
{
    readonly OrderedDictionary<string, LocationModel> locations = [];
    readonly SerializationCache cache = new();

    /// <summary>Saved locations whose description is missing from the static data.</summary>
    readonly PreservedEntries unknown;

    public GlobalMapModel(EntityContext context, GlobalMapDescription description, DataNode saved, IEntity player)
        : base(description.Id, context)
    {
        Description = description;
        unknown = new PreservedEntries(saved, context.References.Locations.ContainsKey);
        foreach (var (id, _) in saved)
            if (context.References.Locations.ContainsKey(id))
                Load(id, saved.GetNode(id), player);
            else
                AnalyticsService.TrackClientError($"GlobalMapModel: unknown saved location '{id}' is kept as it is");
    }

    public GlobalMapDescription Description { get; }

    public List<LocationModel> GetAll() => [.. locations.Values];

    public LocationModel? TryGetLoadedLocation(string locationId)
    {
        MarkModified(locationId);
        return locations.GetValueOrDefault(locationId);
    }

    /// <summary>Returns a stored location for reading only; its next save reuses the text of the last.</summary>
    public LocationModel? Peek(string locationId) => locations.GetValueOrDefault(locationId);

    public bool LocationAlive(string mapLocationId, int level) =>
        locations.ContainsKey(GetLocationId(mapLocationId, level));

    /// <summary>True if a bag that the player left behind lies in a level of this place, or a thief there has some of it.</summary>
    public bool HasLostBag(Player player, GlobalMapLocationDescription mapLocation) =>
        mapLocation.Levels.Any(id => HasLostBag(player, id));

    public bool HasLostBag(Player player, string locationId) =>
        locations.GetValueOrDefault(locationId)?.PlayerBags.Any(bag => bag != player.Character) == true;

    /// <summary>Returns a level, refreshed for a visit. An unknown map location or level falls back to the first one.</summary>
    public LocationModel GetLocation(IEntity player, string mapLocationId, int level)
    {
        var mapLocation =
            Description.Locations.GetValueOrDefault(mapLocationId) ?? Description.Locations.GetAt(0).Value;
        if (level < 0 || level >= mapLocation.Levels.Count)
            level = 0;
        if (TryGetLoadedLocation(mapLocation.Levels[level]) is not { } location)
            return GenerateLocation(player, mapLocation.Id, level, null);
        RebuildBaseIfDue(location);
        if (location.Description.RemoveDeadCharacters)
            location.ClearDeadCharacters();
        location.KeepBodiesInReach();
        if (location.Description.RenewResourcesRequirement.Check(player))
            location.UpdateResources();
        return location;
    }

    /// <summary>Creates and stores a level that is not stored yet.</summary>
    /// <param name="node">Saved state to build it from; null generates a fresh one.</param>
    public LocationModel GenerateLocation(IEntity player, string mapLocationId, int level, DataNode? node)
    {
        var location = new LocationModel(GetLocationId(mapLocationId, level), Context, node ?? EmptyRaw.Default);
        if (node is null)
            location.Init(player);
        else
            Description.Locations[mapLocationId].LocationLoadedReward.Award(player);
        Store(location);
        SavedFields.MarkChanged();
        return location;
    }

    /// <summary>
    /// Replaces a stored level. One that is not stored is generated only if forced. The player's belongings move on to the
    /// new one.
    /// </summary>
    public void ReloadLocation(IEntity player, string mapLocationId, int level, DataNode? node, bool forceGenerate)
    {
        var id = GetLocationId(mapLocationId, level);
        var bags = locations.GetValueOrDefault(id)?.PlayerBags.ToList() ?? [];
        if (!Remove(id) && !forceGenerate)
            return;
        var location = GenerateLocation(player, mapLocationId, level, node);
        foreach (var bag in bags)
            location.Characters.AddItem(bag);
    }

    /// <summary>Discards a level. A serializable one is discarded only if forced.</summary>
    public void FreeLocation(string mapLocationId, int level, bool force)
    {
        var id = GetLocationId(mapLocationId, level);
        if ((force || !Context.References.Locations[id].Serializable) && Remove(id))
            SavedFields.MarkChanged();
    }

    /// <summary>Makes the next save serialize this location again instead of reusing its cached text.</summary>
    public void MarkModified(string locationId) => cache.Invalidate(locationId);

    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        cache.WriteEntries(writer, locations);
        unknown.WriteAll(writer);
        writer.WriteDictionaryEnd();
    }

    string GetLocationId(string mapLocationId, int level) => Description.Locations[mapLocationId].Levels[level];

    /// <summary>A location saved with an older content version is regenerated.</summary>
    void Load(string id, DataNode saved, IEntity player)
    {
        var location = new LocationModel(id, Context, saved);
        if (saved.GetBool("spawn_pending"))
            location.PrepareInitialAvatarSpawnData(player);
        Store(location);
        if (location.Version >= location.Description.Version)
        {
            RebuildBaseIfDue(location);
            return;
        }
        location.SetVersion(location.Description.Version);
        if (Description.Locations.Values.FirstOrDefault(candidate => candidate.Levels.Contains(id)) is { } mapLocation)
            ReloadLocation(player, mapLocation.Id, mapLocation.Levels.IndexOf(id), null, forceGenerate: false);
    }

    void RebuildBaseIfDue(LocationModel location)
    {
        var period = location.Description.BuilderUpdatePeriod;
        if (period <= 0 || Context.TsNow.Now - location.LastUpdate < period)
            return;
        location.ReloadBuilder();
        SavedFields.MarkChanged();
    }

    void Store(LocationModel location)
    {
        locations.Add(location.Id, location);
        location.Attach();
        MarkModified(location.Id);
    }

    bool Remove(string id)
    {
        if (!locations.Remove(id, out var location))
            return false;
        location.Detach();
        return true;
    }
}
