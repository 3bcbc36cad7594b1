using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items;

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

sealed class InventoryItemBehaviourTypes : TypeTable<IInventoryItemBehaviour>
{
    public InventoryItemBehaviourTypes()
    {
        Add<NullInventoryItemBehaviour>("null");
    }
}
