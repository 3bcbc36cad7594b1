using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories;

/// <summary>How an item lies in an inventory.</summary>
public class InventoryStackDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Some cells take only what has their tag; tools are found by theirs.</summary>
    public HashSet<string> Tags { get; } = node.GetHashSetList("tags");

    public bool Useable { get; } = node.GetBool("useable");

    public int SortingOrder { get; } = node.GetInt("sorting_order");

    public string ContentCategoryTag { get; } = node.GetString("content_category_tag");
}
