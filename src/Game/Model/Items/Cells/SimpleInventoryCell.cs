/*
 * Defines the two cell kinds that ignore tags. The simple one inherits Check unchanged, so only
 * the requirement in its description can refuse a stack; the other also compares the item id.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Cells;

/// <summary>Accepts any item.</summary>
public sealed class SimpleInventoryCell(Inventory part, InventoryCellDescription description, DataNode saved)
    : InventoryCell(part, description, saved);

public sealed class ItemInventoryCellDescription(string id, DataNode node) : InventoryCellDescription(id, node)
{
    [DslField("item", "inventory_stacks")]
    public string ItemId { get; } = node.GetString("item");
}

/// <summary>Accepts one specific item.</summary>
public sealed class ItemInventoryCell(Inventory part, ItemInventoryCellDescription description, DataNode saved)
    : InventoryCell(part, description, saved)
{
    /// <summary>
    /// The id is that of the item, so amount and wear make no difference.
    /// </summary>
    public override bool Check(IInventoryStack stack) => base.Check(stack) && stack.Id == description.ItemId;
}
