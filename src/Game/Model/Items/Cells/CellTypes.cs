/*
 * Maps each cell type name to its cell class and to the description class that its constructor
 * takes. Equip, crossbow and subscription cells share TagInventoryCellDescription, so they are
 * configured with the same fields as a tag cell.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Cells;

sealed class CellTypes : TypeTable<IInventoryCell, InventoryCellDescription>
{
    public CellTypes()
    {
        Add<SimpleInventoryCell, InventoryCellDescription>("simple");
        Add<ItemInventoryCell, ItemInventoryCellDescription>("item");
        Add<TagInventoryCell, TagInventoryCellDescription>("tag");
        Add<EquipInventoryCell, TagInventoryCellDescription>("equip");
        Add<CrossbowInventoryCell, TagInventoryCellDescription>("crossbow");
        Add<SubscriptionInventoryCell, TagInventoryCellDescription>("subscription_quick");
    }
}
