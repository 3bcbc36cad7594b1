using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities.Properties;

namespace Emberhold.Game.Model.Items.Storage;

public delegate void InventoryStackChangedHandler(IInventoryStack stack);

public delegate void InventoryStackAmountChangedHandler(IInventoryStack stack, int oldAmount, int newAmount);

/// <summary>A quantity of one item, held by a cell. Its id is the item id.</summary>
public interface IInventoryStack : IIdentified, ITyped, ISerializableObject
{
    /// <summary>Raised on any change, including durability and pet traits.</summary>
    event InventoryStackChangedHandler? Changed;

    /// <summary>Raised before <see cref="Changed"/>.</summary>
    event InventoryStackAmountChangedHandler? AmountChanged;

    /// <summary>The maximum stack size.</summary>
    int MaxAmount { get; }

    /// <summary>True if the amount is zero and the cell should be cleared.</summary>
    bool IsEmpty { get; }

    int GetAmount();

    /// <summary>Changes the amount, clamped to its range, and returns the unapplied remainder.</summary>
    int ChangeAmount(int diff);

    float GetCost();

    InventoryStackDescription GetDescription();

    /// <summary>Checks whether <see cref="Merge"/> accepts the other stack.</summary>
    bool CheckMerge(IInventoryStack other);

    /// <summary>Moves as many units from the other stack as fit.</summary>
    void Merge(IInventoryStack other);

    /// <summary>Copies the stack's state, without event subscribers.</summary>
    IInventoryStack Clone();
}

public sealed class InventoryStackProperty(IInventoryStack value) : PrimitiveProperty<IInventoryStack>(value)
{
    public override void Serialize(ISerializeWriter writer) => Value.Serialize(writer);
}
