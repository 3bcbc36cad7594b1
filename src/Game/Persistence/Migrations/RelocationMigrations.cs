/*
 * Rewrites the player's position on the global map and clears or rebuilds the places left behind.
 * Each migration decides whether the stored location is affected and then calls the shared
 * Relocate, which only sets fields on the map node it is given. Travel leftovers such as the road,
 * and the state under "locations", are handled by the migrations themselves. The two gate
 * migrations also adjust the character's suit or weapon.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Moves the player out of a withdrawn place.</summary>
public abstract class RelocationMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// These are ids on the global map. The saved state of the same places sits under lower-case
    /// keys in "locations", so the two forms are not interchangeable.
    /// </summary>
    protected const string GateMapId = "Wall_Gate_01";
    protected const string ForestMapId = "Wasteland_Forest_01";

    /// <summary>
    /// The map must be attached to the save, or be attached by the caller afterwards, for the move
    /// to last. Both levels restart at 0.
    /// </summary>
    protected void Relocate(DataNode map, string from, string to, bool inside, string spawnPoint)
    {
        map["last_global_map_location_id"] = from;
        map["global_map_location_id"] = to;
        map["ts"] = Context.TsNow.Now;
        map["inside_location"] = inside;
        map["prev_level"] = 0L;
        map["current_level"] = 0L;
        map["spawn_point"] = spawnPoint;
    }
}

/// <summary>Sends a player who is at one of the listed map locations home, and resumes the event there.</summary>
public sealed class ReturnHomeMigration(DataNode node, MigrationContext context) : RelocationMigration(node, context)
{
    /// <summary>
    /// Without a configured version, the default lets saves of practically any data version through
    /// the check in Migrate.
    /// </summary>
    readonly int version = node.GetInt("version", int.MaxValue);
    readonly bool clearLocation = node.GetBool("clear_location");
    readonly HashSet<string> globalMapLocations = node.GetHashSetList("global_map_locations");
    readonly GlobalMapDescription description = context.References.GlobalMaps[GlobalMapDescription.DefaultId];

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        var map = player.At("global_map");
        var home = map.GetString("home_global_map_id", "home");
        // A save with no stored location counts as being at home.
        var current = map.GetString("global_map_location_id", home);
        if (player.DataVersion() >= version || !globalMapLocations.Contains(current))
            return;
        Relocate(map, current, home, inside: true, "");
        map.RemoveKeys("global_map_point_id", "last_global_map_point_id", "road");
        if (description.Events.Values.FirstOrDefault(candidate => candidate.Locations.Contains(current)) is { } left)
        {
            var mapEvent = map.Ensure("events", left.Id);
            // Restarts the event on the play clock and uses up the stored delta: at play time 1000
            // with a delta of 300, ts becomes 1300 and the delta 0.
            mapEvent["ts"] = Player.GetPlayTs(player, Context.TsNow.Now) + mapEvent.GetDouble("pause_delta_time");
            mapEvent["pause_delta_time"] = 0L;
        }
        // At returns a detached node when the save has no global map, so the result has to be
        // assigned back.
        player["global_map"] = map;
        if (clearLocation && description.Locations.TryGetValue(current, out var location))
            save.At("locations").RemoveKeys(location.Levels);
    }
}

/// <summary>Resets the gate locations and returns the weapon that was set aside while the suit was worn.</summary>
public sealed class RemoveGarageMigration(DataNode node, MigrationContext context) : RelocationMigration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        var map = player.At("global_map");
        if (map.GetString("global_map_location_id") is GateMapId or ForestMapId)
        {
            Relocate(map, "", GateMapId, inside: false, "player_spawn");
            map.Remove("road");
        }
        // Done wherever the player is, so these places lose their saved state even if the player
        // was elsewhere.
        save.At("locations").RemoveKeys("wall_gate_01", "sync_clan_base", "wasteland_forest_01");
        var character = player.At("character");
        // Replaces whatever is in equipment cell 0. Copying keeps the cell and the buffer from
        // sharing one node.
        if (character.IsActive("suit"))
            character.Ensure("equip", "0", "inventory", "cells")["0"] = player
                .At("player_inventories", "wasteland_gate_weapon_buffer", "0", "inventory", "cells", "0")
                .Copy();
    }
}

/// <summary>Replaces the exosuit with the plain suit and rebuilds the gate location's loot and doors.</summary>
public sealed class RemoveExoArmorMigration(DataNode node, MigrationContext context)
    : RelocationMigration(node, context)
{
    const string GateLoot = """
        {"index": 1, "items": {"0": {
            "description_id": "wasteland_wall_distributor", "item": {"inventories": {"0": {"id": "loot_16"}}}
        }}}
        """;

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        var character = player.At("character");
        if (character.IsActive("exosuit"))
        {
            character.At("states", "exosuit")["activated"] = false;
            // Ensure is needed because the plain suit may have no state entry yet; the exosuit's
            // must exist, since it was just read as active.
            character.Ensure("states", "suit")["activated"] = true;
        }
        var map = player.At("global_map");
        if (map.GetString("global_map_location_id") == ForestMapId)
            Relocate(map, ForestMapId, GateMapId, inside: true, "suit_spawn");

        // Detached, and so left unchanged, if the gate was never visited.
        var gate = save.GetNode("locations").At("wall_gate_01");
        gate["loot_objects"] = JsonReader.ReadNode(GateLoot);
        // Read after the exosuit has been swapped, so a former exosuit wearer counts as wearing
        // the suit.
        var hasSuit = character.IsActive("suit");
        var triggers = gate.At("triggers");
        // Door 0 is the opposite case to doors 1 and 2: it needs no suit and a positive
        // "wasteland" amount. With no suit and an amount of 5 the states are true, false, false;
        // with a suit they are false, true, true.
        triggers["door_0_state"] = !hasSuit && player.At("resources", "wasteland").GetDouble("amount") > 0;
        triggers["door_1_state"] = hasSuit;
        triggers["door_2_state"] = hasSuit;
    }
}
