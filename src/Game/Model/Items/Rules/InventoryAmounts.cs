using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>The total cost of the items in the inventories.</summary>
public sealed class InventoryCostAmount(DataNode node) : Amount(node)
{
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    public override double Generate(IEntity entity, IArguments arguments) => entity.Get<IInventories>(inventory).Cost();
}

public sealed class InventoryStackAmount(DataNode node) : Amount(node)
{
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Get<IInventories>(inventory).StackAmount(stackId);
}

/// <summary>The number of free cells in the local player's bag.</summary>
public sealed class PlayerInventoryEmptyCellsAmount(DataNode node) : Amount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Context.Player.CharacterEntity().Bag().FreeCellsCount();
}

/// <summary>The weighted sum of the item amounts in a container.</summary>
public sealed class BuilderContainerWeightAmount(DataNode node) : Amount(node)
{
    readonly int defaultLootWeight = node.GetInt("default_loot_weight");

    [DslField(type: "inventory_stacks")]
    readonly OrderedDictionary<string, int> lootWeight = node.GetIntDictionary("loot_weight");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity
            .Bag()
            .Cells.Sum(cell =>
                cell.Stack is { } stack
                    ? (double)lootWeight.GetValueOrDefault(stack.Id, defaultLootWeight) * stack.GetAmount()
                    : 0
            );
}
