using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items;

/// <summary>The effect of an equipped item. Implementations are stateless: all state lives on the wearer.</summary>
public interface IEquipBehaviour
{
    /// <summary>Checks whether the item may be unequipped, or moved to the other cell if one is given.</summary>
    bool CheckRemove(IEntity entity, IInventoryStack stack, IInventoryCell? other);

    /// <summary>Called after the item is equipped.</summary>
    void Weared(IEntity entity, IInventoryStack stack);

    /// <summary>Called before the item is unequipped.</summary>
    void Removed(IEntity entity, IInventoryStack stack);

    /// <summary>Called when the equipped item's durability reaches or leaves zero.</summary>
    void Changed(IEntity entity, IInventoryStack stack);
}
