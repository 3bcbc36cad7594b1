using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

public sealed class InventoryStackAmount(DataNode node) : Amount(node)
{
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Get<IInventories>(inventory).StackAmount(stackId);
}
