/*
 * Gives the defaults for a stack of exactly one thing, and the common way to copy, save and
 * notify. Clone and Serialize both rest on GetState: Clone hands that state to CreateStack of the
 * description, which builds a new stack of the same type. A kind that holds a variable amount has
 * to override the amount and merge members together, and to report through CallAmountChanged or
 * CallChanged.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Inventories.Stacks;

/// <summary>What all stacks share. Most kinds hold exactly one thing, which merges with nothing.</summary>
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
    /// Nothing fits and nothing can be taken, so the whole difference comes back as the rest:
    /// ChangeAmount(1) returns 1 and the amount stays 1.
    /// </summary>
    public virtual int ChangeAmount(int diff) => diff;

    public float GetCost() => (float)description.StackCost.GetAmount(this);

    public InventoryStackDescription GetDescription() => description;

    public virtual bool CheckMerge(IInventoryStack other) => false;

    public virtual void Merge(IInventoryStack other) => throw new NotSupportedException("Not supported");

    /// <summary>
    /// State that GetState leaves out is lost in the copy as well as in the save.
    /// </summary>
    public IInventoryStack Clone() => description.CreateStack(GetState());

    public void Serialize(ISerializeWriter writer) => writer.WriteDict(GetState());

    /// <summary>All that its constructor reads, in a new node.</summary>
    protected abstract DataNode GetState();

    protected void CallChanged() => Changed?.Invoke(this);

    protected void CallAmountChanged(int oldAmount, int newAmount)
    {
        AmountChanged?.Invoke(this, oldAmount, newAmount);
        CallChanged();
    }
}

/// <summary>One thing about which there is nothing to remember.</summary>
public sealed class SingleInventoryStack : InventoryStack<InventoryStackDescription>
{
    public SingleInventoryStack(InventoryStackDescription description, DataNode _)
        : base(description) { }

    protected override DataNode GetState() => [];
}
