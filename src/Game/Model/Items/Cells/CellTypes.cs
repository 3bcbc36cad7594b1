using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Cells;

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
