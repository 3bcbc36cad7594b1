using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items;

/// <summary>Adds a part to the bag, always at index 1.</summary>
public sealed class BackpackEquipBehaviour(DataNode node) : EquipBehaviour
{
    public const int PartIndex = 1;

    [DslField("inventory", "inventories")]
    public string BackpackInventoryId { get; } = node.GetString("inventory");

    /// <summary>A backpack can be removed only when empty, and cannot be put into itself.</summary>
    public override bool CheckRemove(IEntity entity, IInventoryStack stack, IInventoryCell? other)
    {
        if (other is not null && other.InventoryIndex != 0 && other.Entity == entity)
            return false;
        var bag = entity.Bag();
        return bag.InventoryParts.Count <= PartIndex || bag.OccupiedCellsCount(PartIndex) == 0;
    }

    protected override void Begin(IEntity entity, IInventoryStack stack) =>
        entity.Bag().AddPart(BackpackInventoryId, entity);

    protected override void End(IEntity entity, IInventoryStack stack)
    {
        var bag = entity.Bag();
        // The part is missing if the static data no longer defines it or the wearer's corpse was looted.
        if (bag.InventoryParts.ElementAtOrDefault(PartIndex)?.Id == BackpackInventoryId)
            bag.RemoveInventory(PartIndex);
    }
}
