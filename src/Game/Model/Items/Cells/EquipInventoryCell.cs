/*
 * Keeps the equip effects on the owner in step with the stack in the slot. Add stores the stack
 * first and then applies its behaviour, while Clear undoes the behaviour as long as the stack is
 * still there. Changes of the stack pass through UpdateWornOut, which tells the behaviour when
 * durability reaches or leaves 0. A filled slot needs an owner, since the behaviour is looked up
 * through Entity.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Cells;

/// <summary>An equipment slot. Applies the item's equip behaviour to the owner.</summary>
public class EquipInventoryCell : TagInventoryCell
{
    // Equip effects are saved with the owner, so a loaded item counts as already applied.
    bool isEquipped;
    bool isWornOut;

    public EquipInventoryCell(Inventory part, TagInventoryCellDescription description, DataNode saved)
        : base(part, description, saved)
    {
        isEquipped = Stack is not null;
        isWornOut = IsWornOut(Stack);
    }

    public override bool CheckRemove(IInventoryCell? other) =>
        Stack is null || BehaviourOf(Stack).CheckRemove(Entity!, Stack, other);

    public override void Add(IInventoryStack stack)
    {
        base.Add(stack);
        // An event handler may have removed or replaced the stack.
        if (Stack is null || isEquipped)
            return;
        isEquipped = true;
        isWornOut = IsWornOut(Stack);
        // Takes Stack and not the parameter, because the cell stores a copy.
        Equip(Stack);
    }

    public override void Clear()
    {
        if (isEquipped)
        {
            // A handler of Changed may clear the cell before OnStackChanged gets to the wear, so
            // the behaviour is told of it here, ahead of its removal.
            UpdateWornOut(Stack!);
            isEquipped = false;
            Unequip(Stack!);
        }
        base.Clear();
    }

    protected virtual void Equip(IInventoryStack stack) => BehaviourOf(stack).Weared(Entity!, stack);

    protected virtual void Unequip(IInventoryStack stack) => BehaviourOf(stack).Removed(Entity!, stack);

    protected override void OnStackChanged(IInventoryStack stack)
    {
        base.OnStackChanged(stack);
        // The base call raises Changed, and a handler may have emptied or refilled the cell by
        // now.
        if (isEquipped && Stack == stack)
            UpdateWornOut(stack);
    }

    void UpdateWornOut(IInventoryStack stack)
    {
        // Only crossing 0 counts: going from 5 to 4 does nothing, from 1 to 0 or from 0 to 5 calls
        // Changed once.
        if (isWornOut == IsWornOut(stack))
            return;
        isWornOut = !isWornOut;
        BehaviourOf(stack).Changed(Entity!, stack);
    }

    static bool IsWornOut(IInventoryStack? stack) => stack is IDurabilityInventoryStack { Durability: 0 };

    IEquipBehaviour BehaviourOf(IInventoryStack stack) =>
        Entity!.Context.References.Items.Get<EquipItemDescription>(stack.Id).EquipBehaviour;
}
