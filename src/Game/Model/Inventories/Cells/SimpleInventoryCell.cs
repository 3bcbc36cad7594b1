using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories.Cells;

/// <summary>Takes anything.</summary>
public sealed class SimpleInventoryCell(
    IEntity? entity,
    string id,
    int inventoryIndex,
    InventoryCellDescription description,
    DataNode saved
) : InventoryCell(entity, id, inventoryIndex, description, saved);

public sealed class ItemInventoryCellDescription(string id, DataNode node) : InventoryCellDescription(id, node)
{
    [DslField("item", "inventory_stacks")]
    public string ItemId { get; } = node.GetString("item");
}

/// <summary>Takes one item only.</summary>
public sealed class ItemInventoryCell(
    IEntity? entity,
    string id,
    int inventoryIndex,
    ItemInventoryCellDescription description,
    DataNode saved
) : InventoryCell(entity, id, inventoryIndex, description, saved)
{
    public override bool Check(IInventoryStack stack) => base.Check(stack) && stack.Id == description.ItemId;
}
