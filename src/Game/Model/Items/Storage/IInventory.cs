using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Items.Storage;

public delegate void InventoryHandler(IInventory inventory);

/// <summary>One part of a container, such as a backpack: an ordered list of cells.</summary>
public interface IInventory : IIdentified, ISerializableObject
{
    event InventoryHandler? Changed;

    InventoryDescription Description { get; }

    /// <summary>The index at creation; not updated when other parts are removed.</summary>
    int Index { get; }

    IReadOnlyList<IInventoryCell> Cells { get; }

    bool IsEmpty { get; }
}
