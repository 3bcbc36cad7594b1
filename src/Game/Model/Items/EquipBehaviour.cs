using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items;

/// <summary>Base class of effects that apply while an item is equipped.</summary>
public abstract class EquipBehaviour : IEquipBehaviour
{
    /// <summary>True if the effect is suspended while the item has zero durability.</summary>
    protected virtual bool NeedsDurability => false;

    public virtual bool CheckRemove(IEntity entity, IInventoryStack stack, IInventoryCell? other) => true;

    public void Weared(IEntity entity, IInventoryStack stack)
    {
        if (IsEffective(stack))
            Begin(entity, stack);
    }

    public void Removed(IEntity entity, IInventoryStack stack)
    {
        if (IsEffective(stack))
            End(entity, stack);
    }

    public void Changed(IEntity entity, IInventoryStack stack)
    {
        if (!NeedsDurability)
            return;
        if (IsEffective(stack))
            Begin(entity, stack);
        else
            End(entity, stack);
    }

    protected virtual void Begin(IEntity entity, IInventoryStack stack) { }

    protected virtual void End(IEntity entity, IInventoryStack stack) { }

    bool IsEffective(IInventoryStack stack) =>
        !NeedsDurability || stack is IDurabilityInventoryStack { Durability: > 0 };
}

/// <summary>For items with no equip effect.</summary>
public sealed class NullEquipBehaviour : EquipBehaviour
{
    public NullEquipBehaviour(DataNode _) { }
}

public sealed class CompositeEquipBehaviour(DataNode node) : IEquipBehaviour
{
    public List<IEquipBehaviour> Behaviours { get; } = node.GetDescriptionList<IEquipBehaviour>("behaviours");

    public bool CheckRemove(IEntity entity, IInventoryStack stack, IInventoryCell? other) =>
        Behaviours.TrueForAll(behaviour => behaviour.CheckRemove(entity, stack, other));

    public void Weared(IEntity entity, IInventoryStack stack) =>
        Behaviours.ForEach(behaviour => behaviour.Weared(entity, stack));

    public void Removed(IEntity entity, IInventoryStack stack) =>
        Behaviours.ForEach(behaviour => behaviour.Removed(entity, stack));

    public void Changed(IEntity entity, IInventoryStack stack) =>
        Behaviours.ForEach(behaviour => behaviour.Changed(entity, stack));
}

/// <summary>Awards a reward each time the item is equipped; unequipping does not revert it.</summary>
public sealed class EffectEquipBehaviour(DataNode node) : EquipBehaviour
{
    [DslEntityScope(EntityScope.Character)]
    readonly IReward effectReward = node.GetDescription<IReward>("effect_reward");

    protected override void Begin(IEntity entity, IInventoryStack stack) => effectReward.Award(entity);
}

sealed class EquipBehaviourTypes : TypeTable<IEquipBehaviour>
{
    public EquipBehaviourTypes()
    {
        Add<NullEquipBehaviour>("", "null");
        Add<CompositeEquipBehaviour>("composite");
        Add<StatesEquipBehaviour>("states");
        Add<DurabilityEquipBehaviour>("durability", "use_durability");
        Add<BackpackEquipBehaviour>("backpack");
        Add<EffectEquipBehaviour>("effect");
    }
}
