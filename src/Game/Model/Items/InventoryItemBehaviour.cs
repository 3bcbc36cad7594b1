using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items;

[DslEntityScope(EntityScope.Player)]
[DslGivesArgument("player", "character", "location")]
public abstract class InventoryItemBehaviour(DataNode node) : IInventoryItemBehaviour
{
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");

    public virtual bool Check(ItemUse use) => requirement.Check(use.Player, use.Arguments);

    public abstract void Use(ItemUse use);
}

public sealed class NullInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    public override void Use(ItemUse use) { }
}

/// <summary>Consumes one unit and removes the stack when it runs out.</summary>
public sealed class ConsumeInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    public override void Use(ItemUse use)
    {
        var isLast = use.Stack.GetAmount() <= 1;
        use.Stack.ChangeAmount(-1);
        if (isLast)
            use.Inventories.RemoveStack(use.Stack);
    }
}

public sealed class RewardInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    readonly IReward reward = node.TryGetDescription<IReward>("reward");

    public override void Use(ItemUse use) => reward.Award(use.Player, use.Arguments);
}

sealed class InventoryItemBehaviourTypes : TypeTable<IInventoryItemBehaviour>
{
    public InventoryItemBehaviourTypes()
    {
        Add<NullInventoryItemBehaviour>("null");
        Add<ConsumeInventoryItemBehaviour>("consume");
        Add<RewardInventoryItemBehaviour>("reward");
        Add<FoodInventoryItemBehaviour>("food");
        Add<EffectInventoryItemBehaviour>("effect");
        Add<NewItemInventoryItemBehaviour>("new_item");
        Add<CompositeInventoryItemBehaviour>("composite");
        Add<NotStrictCompositeInventoryItemBehaviour>("not_strict_composite");
    }
}
