/*
 * Common behaviour for item stacks: identity and cost come from the description, while amount and
 * merging are virtual with defaults for a single unit. Subclasses supply their saved state through
 * GetState, which feeds both Clone and Serialize, and report changes through the two Call methods.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Stacks;

/// <summary>Base class of stacks. By default a stack holds exactly one unit and does not merge.</summary>
public abstract class InventoryStack<T>(T description) : IInventoryStack
    where T : InventoryStackDescription
{
    public event InventoryStackChangedHandler? Changed;

    public event InventoryStackAmountChangedHandler? AmountChanged;

    public string Id => description.Id;

    public string Type => description.Type;

    public T Description => description;

    public virtual int MaxAmount => 1;

    public virtual bool IsEmpty => false;

    public virtual int GetAmount() => 1;

    /// <summary>
    /// Returns the part of the change that was not applied. Here that is all of it:
    /// ChangeAmount(-1) returns -1 and the amount stays 1.
    /// </summary>
    public virtual int ChangeAmount(int diff) => diff;

    public float GetCost() => (float)description.StackCost.GetAmount(this);

    public InventoryStackDescription GetDescription() => description;

    public virtual bool CheckMerge(IInventoryStack other) => false;

    /// <summary>
    /// A subclass whose CheckMerge can return true must override this as well.
    /// </summary>
    public virtual void Merge(IInventoryStack other) => throw new NotSupportedException("Not supported");

    /// <summary>
    /// Rebuilds the stack from its state, so anything GetState leaves out is missing from the
    /// clone.
    /// </summary>
    public IInventoryStack Clone() => description.CreateStack(GetState());

    public void Serialize(ISerializeWriter writer) => writer.WriteDict(GetState());

    /// <summary>Returns a new node with the state that the constructor reads.</summary>
    protected abstract DataNode GetState();

    protected void CallChanged() => Changed?.Invoke(this);

    /// <summary>
    /// Call this after storing the new amount, since handlers may read the stack. AmountChanged is
    /// raised before Changed.
    /// </summary>
    protected void CallAmountChanged(int oldAmount, int newAmount)
    {
        AmountChanged?.Invoke(this, oldAmount, newAmount);
        CallChanged();
    }
}

/// <summary>A single item with no state.</summary>
public sealed class SingleInventoryStack : InventoryStack<InventoryStackDescription>
{
    public SingleInventoryStack(InventoryStackDescription description, DataNode _)
        : base(description) { }

    protected override DataNode GetState() => [];
}
