using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories.Cells;

sealed class CellTypes : TypeTable<IInventoryCell>
{
    public CellTypes()
    {
        Add<SimpleInventoryCell>("simple");
        Add<ItemInventoryCell>("item");
        Add<TagInventoryCell>("tag");
        Add<EquipInventoryCell>("equip");
        Add<CrossbowInventoryCell>("crossbow");
        Add<SubscriptionInventoryCell>("subscription_quick");
    }
}

sealed class CellDescriptionTypes : TypeTable<InventoryCellDescription>
{
    public CellDescriptionTypes()
    {
        Add<InventoryCellDescription>("simple");
        Add<ItemInventoryCellDescription>("item");
        Add<TagInventoryCellDescription>("tag", "equip", "crossbow", "subscription_quick");
    }
}
