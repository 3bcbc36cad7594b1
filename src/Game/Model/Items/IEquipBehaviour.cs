using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories;

namespace Emberhold.Game.Model.Items;

/// <summary>What an item does as long as it is worn. It remembers no wearer: all that it changes is his.</summary>
public interface IEquipBehaviour
{
    /// <summary>Whether it can be taken off, towards the other cell if there is one.</summary>
    bool CheckRemove(IEntity entity, IInventoryStack stack, IInventoryCell? other);

    /// <summary>After it was put on.</summary>
    void Weared(IEntity entity, IInventoryStack stack);

    /// <summary>Before it is taken off.</summary>
    void Removed(IEntity entity, IInventoryStack stack);

    /// <summary>After it was worn out, or repaired from that, while it is worn.</summary>
    void Changed(IEntity entity, IInventoryStack stack);
}
