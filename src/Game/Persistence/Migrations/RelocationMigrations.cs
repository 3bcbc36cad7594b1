using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Moves the player out of a withdrawn place.</summary>
public abstract class RelocationMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    protected const string GateMapId = "Wall_Gate_01";
    protected const string ForestMapId = "Wasteland_Forest_01";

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
        save.At("locations").RemoveKeys("wall_gate_01", "sync_clan_base", "wasteland_forest_01");
        var character = player.At("character");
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
            character.Ensure("states", "suit")["activated"] = true;
        }
        var map = player.At("global_map");
        if (map.GetString("global_map_location_id") == ForestMapId)
            Relocate(map, ForestMapId, GateMapId, inside: true, "suit_spawn");

        // Detached, and so left unchanged, if the gate was never visited.
        var gate = save.GetNode("locations").At("wall_gate_01");
        gate["loot_objects"] = JsonReader.ReadNode(GateLoot);
        var hasSuit = character.IsActive("suit");
        var triggers = gate.At("triggers");
        triggers["door_0_state"] = !hasSuit && player.At("resources", "wasteland").GetDouble("amount") > 0;
        triggers["door_1_state"] = hasSuit;
        triggers["door_2_state"] = hasSuit;
    }
}
