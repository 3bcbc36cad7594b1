using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Navigation and editing helpers for the raw save.</summary>
static class SaveTree
{
    /// <summary>Follows a path. A missing level yields a detached node, so writes to it are lost.</summary>
    public static DataNode At(this DataNode node, params ReadOnlySpan<string> path)
    {
        foreach (var key in path)
            node = node.GetOrCreateNode(key);
        return node;
    }

    /// <summary>Follows a path, creating missing levels.</summary>
    public static DataNode Ensure(this DataNode node, params ReadOnlySpan<string> path)
    {
        foreach (var key in path)
        {
            var child = node.GetOrCreateNode(key);
            node[key] = child;
            node = child;
        }
        return node;
    }

    public static IEnumerable<DataNode> Children(this DataNode node) => node.Keys.Select(node.GetNode);

    public static IEnumerable<DataNode> Locations(this DataNode save) => save.At("locations").Children();

    /// <summary>The entries of a location's indexed collection, such as "characters" or "loot_objects".</summary>
    public static IEnumerable<DataNode> Entries(this DataNode location, string collection) =>
        location.At(collection, "items").Children();

    /// <summary>The character entries of all locations.</summary>
    public static IEnumerable<DataNode> Characters(this DataNode save) =>
        save.Locations().SelectMany(location => location.Entries("characters"));

    public static IEnumerable<DataNode> Furniture(this DataNode location) =>
        location.At("builder").Entries("furnitures");

    /// <summary>The cells of every part of an inventories node.</summary>
    public static IEnumerable<DataNode> Cells(this DataNode inventories) =>
        inventories.Children().SelectMany(part => part.At("inventory", "cells").Children());

    public static DataNode EquipmentCells(this DataNode character) => character.At("equip", "0", "inventory", "cells");

    public static string StackId(this DataNode cell) => cell.GetString("stack_id");

    public static string DescriptionId(this DataNode entry) => entry.GetString("description_id");

    /// <summary>The version of a section in saves that predate the migration counter.</summary>
    public static int DataVersion(this DataNode section) => section.At("data_version").GetInt("version");

    public static bool IsActive(this DataNode character, string state) =>
        character.At("states", state).GetBool("activated");

    public static void RemoveWhere(this DataNode node, Func<DataNode, bool> matches) =>
        node.RemoveKeys(node.Keys.Where(key => matches(node.GetNode(key))));

    public static void RemoveKeys(this DataNode node, params IEnumerable<string> keys)
    {
        foreach (var key in keys)
            node.Remove(key);
    }

    /// <summary>Renames keys. An entry that already has the new key wins over the renamed one.</summary>
    public static void RenameKeys(this DataNode node, DataNode replacers)
    {
        foreach (var key in node.Keys.Where(replacers.ContainsKey))
        {
            var newKey = replacers.GetString(key);
            if (newKey == key)
                continue;
            if (!node.ContainsKey(newKey))
                node[newKey] = node[key];
            node.Remove(key);
        }
    }

    /// <summary>Replaces the id stored under the key if it is set and the table lists it.</summary>
    public static bool ReplaceId(this DataNode node, string key, DataNode replacers)
    {
        var id = node.GetString(key);
        if (id == "" || !replacers.ContainsKey(id))
            return false;
        node[key] = replacers.GetString(id);
        return true;
    }

    /// <summary>Empties the cells that hold one of the items.</summary>
    public static void ClearItems(this IEnumerable<DataNode> inventories, HashSet<string> items)
    {
        foreach (var cell in inventories.SelectMany(Cells).Where(cell => items.Contains(cell.StackId())))
            cell.Clear();
    }

    /// <summary>Discards a structure's state except for its position.</summary>
    public static void ResetBuilding(this DataNode entry)
    {
        var building = entry.At("building");
        entry["building"] = new DataNode
        {
            ["x"] = building["x"],
            ["y"] = building["y"],
            ["rotation"] = 0L,
        };
    }

    /// <summary>The player's inbox entries; the list is created if missing.</summary>
    public static List<object?> InboxItems(this DataNode player)
    {
        var inbox = player.Ensure("shop_inbox");
        var items = inbox.GetOrCreateListNode("items");
        inbox["items"] = items;
        return items;
    }

    public static void AddToInbox(this DataNode player, string id, long count, double? startTs = null)
    {
        var entry = new DataNode { ["id"] = id, ["count"] = count };
        if (startTs is { } ts)
            entry["start_ts"] = ts;
        player.InboxItems().Add(entry);
    }
}
