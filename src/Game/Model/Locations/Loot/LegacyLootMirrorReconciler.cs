using System.Globalization;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Locations.Loot;

/// <summary>Save fix-up: older saves kept containers among the generic location objects.</summary>
public static class LegacyLootMirrorReconciler
{
    /// <summary>Moves the containers of a saved location into "loot_objects" and returns how many it moved.</summary>
    public static int Reconcile(DataNode location, Predicate<string> isLootDescription)
    {
        if ((location.GetValue("location_objects") as DataNode)?.GetValue("items") is not DataNode objects)
            return 0;
        var legacy = objects
            .Where(item => (item.Value as DataNode)?.GetValue("description_id") is string id && isLootDescription(id))
            .ToList();
        if (legacy.Count == 0)
            return 0;

        var collection = EnsureNode(location, "loot_objects");
        var items = EnsureNode(collection, "items");
        foreach (var (oldUid, entry) in legacy)
        {
            var uid = oldUid.StartsWith(LootObjectModel.UidPrefix, StringComparison.Ordinal)
                ? oldUid[LootObjectModel.UidPrefix.Length..]
                : oldUid;
            // An identical entry is a mirror of the same container; a different one must not be overwritten.
            if (items.TryGetValue(uid, out var existing) && ToText(existing) != ToText(entry))
                uid = NextIndex().ToString(CultureInfo.InvariantCulture);
            items[uid] = entry;
            objects.Remove(oldUid);
        }
        collection["index"] = NextIndex();
        return legacy.Count;

        long NextIndex() =>
            items
                .Keys.Select(uid => long.TryParse(uid, out var index) ? index + 1 : 0)
                .Append(collection.GetLong("index"))
                .Max();
    }

    static DataNode EnsureNode(DataNode parent, string key) =>
        (DataNode)(parent[key] = parent.GetValue(key) as DataNode ?? []);

    static string ToText(object? value)
    {
        var writer = new JsonWriter(new CustomStringBuilder(256));
        writer.WriteAny(value);
        return writer.GetString();
    }
}
