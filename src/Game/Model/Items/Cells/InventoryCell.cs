/*
 * Holds at most one stack, restores and saves it, and passes its changes on as events. The
 * constructor loads a stack without raising events; after that, Add and Clear set Stack and move
 * the OnStackChanged subscription along with it. Subclasses narrow Check, CheckRemove and
 * GetPriority, but Add and Clear do not consult them, so callers have to ask first.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Cells;

public abstract class InventoryCell : IInventoryCell
{
    // A saved stack of an item that the static data no longer defines; preserved in case it returns.
    readonly DataNode? unknown;

    protected InventoryCell(Inventory part, InventoryCellDescription description, DataNode saved)
    {
        Entity = part.Entity;
        InventoryIndex = part.Index;
        Description = description;
        var stackId = saved.GetString("stack_id");
        if (stackId == "")
            return;
        if (!References.Instance.InventoryStacks.TryGetValue(stackId, out var stackDescription))
        {
            AnalyticsService.TrackClientError($"InventoryCell: stack with id '{stackId}' not found.");
            // The whole node is kept, so Serialize can write it back as it was. The cell counts as
            // empty meanwhile and can be filled.
            unknown = saved;
            return;
        }
        // A stack put into a cell with an undefined one is saved beside it under this key, so both
        // survive loading.
        unknown = saved.GetValue("unknown") as DataNode;
        var stack = stackDescription.CreateStack(saved.TryGetNode("stack"));
        if (stack.IsEmpty)
            return;
        Stack = stack;
        stack.Changed += OnStackChanged;
    }

    public event InventoryCellHandler? Changed;

    public event InventoryCellAddStackHandler? StackAdded;

    public event InventoryCellRemoveStackHandler? StackRemoved;

    public string Id => Description.Id;

    public string Type => Description.Type;

    public int InventoryIndex { get; }

    public IInventoryStack? Stack { get; private set; }

    public InventoryCellDescription Description { get; }

    public IEntity? Entity { get; }

    public bool IsEmpty => Stack is null;

    /// <summary>
    /// An empty cell still has to be saved if it keeps an undefined stack.
    /// </summary>
    public bool IsSerializable => Stack is not null || unknown is not null;

    public virtual bool Check(IInventoryStack stack) => CheckAccessible();

    public virtual bool CheckRemove(IInventoryCell? other) => true;

    public virtual int GetPriority(string stackId) => 0;

    public bool CheckAccessible() =>
        // Chests have no owner, and starting items are added before the player exists.
        Description.Requirement.Check(
            Entity!,
            Entity is { Context.HasPlayer: true } ? Entity.Context.Arguments : Arguments.None
        );

    /// <summary>
    /// The cell has to be empty, as a stack already here would be replaced without being
    /// unsubscribed.
    /// </summary>
    public virtual void Add(IInventoryStack stack)
    {
        // The caller's stack stays its own: later changes to it do not reach the cell.
        var added = stack.Clone();
        Stack = added;
        added.Changed += OnStackChanged;
        StackAdded?.Invoke(this, added);
        Changed?.Invoke(this);
        // Drops a stack that came empty or that a handler used up. The comparison spares a stack
        // which a handler put here instead, and avoids a second Clear.
        if (added.IsEmpty && Stack == added)
            Clear();
    }

    public virtual void Clear()
    {
        var removed = Stack!;
        removed.Changed -= OnStackChanged;
        // Emptied before the events, so handlers find a free cell and may fill it.
        Stack = null;
        StackRemoved?.Invoke(this, removed);
        Changed?.Invoke(this);
    }

    public void Serialize(ISerializeWriter writer)
    {
        if (Stack is null)
        {
            // With no stack left, the undefined one moves back to the top level, where the
            // constructor looks for its stack_id.
            writer.WriteDict(unknown ?? EmptyRaw.Default);
            return;
        }
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("stack_id", Stack.Id);
        writer.WriteKeyValue("stack", Stack);
        if (unknown is not null)
            writer.WriteKey("unknown").WriteDict(unknown);
        writer.WriteDictionaryEnd();
    }

    protected virtual void OnStackChanged(IInventoryStack stack) => Changed?.Invoke(this);
}
