using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Inventories;

public delegate void InventoryHandler(IInventory inventory);

/// <summary>One part of an inventory, such as a backpack: cells in a fixed order.</summary>
public interface IInventory : IIdentified, ISerializableObject
{
    event InventoryHandler? Changed;

    InventoryDescription Description { get; }

    /// <summary>Given once, and not changed when other parts leave.</summary>
    int Index { get; }

    IReadOnlyList<IInventoryCell> Cells { get; }

    bool IsEmpty { get; }
}
