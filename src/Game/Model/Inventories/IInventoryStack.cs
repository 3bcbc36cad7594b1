using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Inventories;

public delegate void InventoryStackChangedHandler(IInventoryStack stack);

public delegate void InventoryStackAmountChangedHandler(IInventoryStack stack, int oldAmount, int newAmount);

/// <summary>Some of one item: what a cell holds. Its id is that of the item.</summary>
public interface IInventoryStack : IIdentified, ITyped, ISerializableObject
{
    /// <summary>Any change, also of the durability or of what a pet is like.</summary>
    event InventoryStackChangedHandler? Changed;

    /// <summary>Comes before <see cref="Changed"/>.</summary>
    event InventoryStackAmountChangedHandler? AmountChanged;

    /// <summary>The most that one stack of this kind can hold.</summary>
    int MaxAmount { get; }

    /// <summary>It holds nothing, and its cell should drop it.</summary>
    bool IsEmpty { get; }

    int GetAmount();

    /// <summary>Adds as much as fits, or takes as much as there is, and gives the rest.</summary>
    int ChangeAmount(int diff);

    float GetCost();

    InventoryStackDescription GetDescription();

    /// <summary>Whether <see cref="Merge"/> may be called with that stack.</summary>
    bool CheckMerge(IInventoryStack other);

    /// <summary>Takes as much out of the other stack as fits.</summary>
    void Merge(IInventoryStack other);

    /// <summary>A new stack of the same state, without subscribers.</summary>
    IInventoryStack Clone();
}
