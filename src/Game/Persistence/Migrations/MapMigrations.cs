/*
 * Edits the global map of the player, with its events and points, together with the saved
 * locations that belong to it. The first two migrations work from tables in their record, renaming
 * ids or dropping them, and the others move or repair one particular piece of state. An event's ts
 * is the time at which it ends, so a ts of 1 stands for an event that did start but ended long
 * ago. Event ids, map location ids and saved location keys refer to each other, so they have to
 * change together.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Renames map events, map locations, triggers and behaviours.</summary>
public sealed class RenameMapEntityMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode events = node.GetNode("event_replacers");
    readonly DataNode locations = node.GetNode("location_replacers");
    readonly DataNode triggers = node.GetNode("trigger_replacers");
    readonly DataNode behaviours = node.GetNode("behaviour_replacers");

    public override void Migrate(DataNode save)
    {
        // Where a path is missing, Find returns a new, unattached empty node. The edits below then
        // have no effect, and no empty nodes are added to the save.
        var map = Find(save, "player", "global_map");
        Find(map, "events").RenameKeys(events);
        foreach (var mapEvent in Find(map, "events").Values.OfType<DataNode>())
            mapEvent.ReplaceId("map_location_id", locations);
        map.ReplaceId("global_map_location_id", locations);
        map.ReplaceId("last_global_map_location_id", locations);
        Find(map, "map_points", "location_associations").RenameKeys(locations);

        // Saved locations are renamed with the event table, not the location table, because their
        // keys follow the event ids.
        Find(save, "locations").RenameKeys(events);
        foreach (var location in Find(save, "locations").Values.OfType<DataNode>())
        {
            Find(location, "triggers").RenameKeys(triggers);
            foreach (var entry in Find(location, "characters", "items").Values.OfType<DataNode>())
                Find(entry, "item").ReplaceId("behaviour", behaviours);
        }
    }

    // Unlike At, treats a value of the wrong type as missing.
    static DataNode Find(DataNode node, params string[] path) =>
        path.Aggregate(node, (parent, key) => parent.GetValue(key) as DataNode ?? []);
}

/// <summary>Drops withdrawn map locations, the events running on them, and saved locations.</summary>
public sealed class ReduceMapEventsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> mapLocations = node.GetHashSetList("global_map_locations");
    readonly HashSet<string> locations = node.GetHashSetList("locations");

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        // Without this check GetNode would be asked for a map that the save does not have. The
        // saved locations below are removed either way.
        if (player.ContainsKey("global_map"))
        {
            var map = player.GetNode("global_map");
            foreach (var mapEvent in map.GetNode("events").Children())
            {
                if (!mapLocations.Contains(mapEvent.GetString("map_location_id")))
                    continue;
                mapEvent["map_location_id"] = "";
                // An event that is not running only loses its place. A running one, say with a ts
                // of 5000, is also ended: its pause is dropped and its ts becomes 1.
                if (mapEvent.GetLong("ts") < 1)
                    continue;
                mapEvent["pause_delta_time"] = 0L;
                mapEvent["ts"] = 1L;
            }
            map.Ensure("map_points", "location_associations").RemoveKeys(mapLocations);
        }
        save.At("locations").RemoveKeys(locations);
    }
}

/// <summary>Moves the end of a map event from a player resource to the event, and puts one that still runs on the map.</summary>
public sealed class MapEventTimeMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly string resource = node.GetString("resource");
    readonly string mapEvent = node.GetString("event");
    readonly string location = node.GetString("location");
    readonly long point = node.GetLong("point");

    public override void Migrate(DataNode save)
    {
        var (resources, map) = (save.At("player", "resources"), save.At("player", "global_map"));
        // The amount has to be read before the resource is removed on the next line.
        var ts = resources.At(resource).GetDouble("amount");
        resources.Remove(resource);
        // The ts is written even when it is 0 or less, so the event takes over the value in either
        // case. Only an event with a positive ts is given a location and a point on the map.
        map.Ensure("events", mapEvent)["ts"] = ts;
        if (ts <= 0)
            return;
        map.Ensure("events", mapEvent)["map_location_id"] = location;
        map.Ensure("map_points", "location_associations")[location] = point;
    }
}

/// <summary>Releases a player who is stuck in a finished kidnap event.</summary>
public sealed class FixKidnapMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        var kidnap = player.At("global_map", "kidnap_event");
        // Leaves the save alone if the event has a negative ts or is paused.
        if (kidnap.GetDouble("ts") < 0 || kidnap.GetDouble("pause_delta_time") > 0)
            return;
        var map = player.Ensure("global_map");
        if (map.GetString("global_map_location_id") == "KidnapEvent")
        {
            // Falls back to "home" if the save names no home location. The point ids are removed
            // because they refer to the place the player has just left.
            map["global_map_location_id"] = map.GetString("home_global_map_id", "home");
            map.RemoveKeys("global_map_point_id", "last_global_map_point_id");
        }
        // Applies wherever the player is, so the event ends even for one who was not inside it.
        map.Ensure("kidnap_event")["ts"] = 1L;
    }
}

/// <summary>Removes seasonal chests from the location that the player is in.</summary>
public sealed class PostHaloweenMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var map = save.At("player", "global_map");
        // The id of the player's current map location also serves as the key of the saved
        // location.
        var location = save.At("locations", map.GetString("global_map_location_id"));
        if (map.GetBool("inside_location") && location.DataVersion() <= 1)
            location
                .At("loot_objects", "items")
                .RemoveWhere(entry => entry.DescriptionId() is "halloween_chest" or "fake_chest");
    }
}
