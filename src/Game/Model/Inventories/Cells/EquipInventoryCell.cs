using Emberhold.Framework.Data;
using Emberhold.Game.Model.Inventories.Stacks;
using Emberhold.Game.Model.Items;

namespace Emberhold.Game.Model.Inventories.Cells;

/// <summary>Holds what its owner wears, and lets that have its effect on him.</summary>
public class EquipInventoryCell : TagInventoryCell
{
    // The effect is saved with the owner, so that what comes out of a save has it already.
    bool isWorn;
    bool isWornOut;

    public EquipInventoryCell(Inventory part, TagInventoryCellDescription description, DataNode saved)
        : base(part, description, saved)
    {
        isWorn = Stack is not null;
        isWornOut = IsWornOut(Stack);
    }

    public override bool CheckRemove(IInventoryCell? other) =>
        Stack is null || BehaviourOf(Stack).CheckRemove(Entity!, Stack, other);

    public override void Add(IInventoryStack stack)
    {
        base.Add(stack);
        // Whoever was told of it may have taken it out again, or put on something else.
        if (Stack is null || isWorn)
            return;
        isWorn = true;
        isWornOut = IsWornOut(Stack);
        PutOn(Stack);
    }

    public override void Clear()
    {
        if (isWorn)
        {
            UpdateWornOut(Stack!);
            isWorn = false;
            TakeOff(Stack!);
        }
        base.Clear();
    }

    protected virtual void PutOn(IInventoryStack stack) => BehaviourOf(stack).Weared(Entity!, stack);

    protected virtual void TakeOff(IInventoryStack stack) => BehaviourOf(stack).Removed(Entity!, stack);

    protected override void OnStackChanged(IInventoryStack stack)
    {
        base.OnStackChanged(stack);
        if (isWorn && Stack == stack)
            UpdateWornOut(stack);
    }

    void UpdateWornOut(IInventoryStack stack)
    {
        if (isWornOut == IsWornOut(stack))
            return;
        isWornOut = !isWornOut;
        BehaviourOf(stack).Changed(Entity!, stack);
    }

    static bool IsWornOut(IInventoryStack? stack) => stack is IDurabilityInventoryStack { Durability: 0 };

    static IEquipBehaviour BehaviourOf(IInventoryStack stack) =>
        References.Instance.Items.Get<EquipItemDescription>(stack.Id).EquipBehaviour;
}
