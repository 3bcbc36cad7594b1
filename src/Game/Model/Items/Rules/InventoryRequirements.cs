using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>Met if the entity, or its character, has at least the amount of an item.</summary>
public sealed class InventoryStackRequirement(DataNode node) : Requirement(node)
{
    [DslAllowedValues("inventories", "equip", "slots", "input_inventories")]
    readonly string inventory = node.GetString("inventory", "inventories");

    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var carrier = entity.Carrier();
        var needed = amount.Generate(carrier, arguments).ToInt();
        return carrier.Get<IInventories>(inventory).CheckStackAmount(stackId, needed);
    }
}

/// <summary>Met if the cell identified by the arguments holds the item.</summary>
public sealed class StackIdRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stack = node.GetString("stack");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity
            .Get<IInventories>(arguments.GetString("inventory_id"))
            .InventoryParts[(int)arguments.GetLong("part_id")]
            .Cells[(int)arguments.GetLong("cell_id")]
            .Stack?.Id == stack;
}

public sealed class InventoryIsEmptyRequirement(DataNode node) : Requirement(node)
{
    [DslAllowedValues("inventories", "equip", "slots", "fuel_inventories")]
    readonly string inventory = node.GetString("inventory", "inventories");

    public override bool Check(IEntity entity, IArguments arguments) => entity.Get<IInventories>(inventory).IsEmpty;
}

/// <summary>Met if an amount of an item (1 by default) fits, counting a cell that paying the price would free.</summary>
public class InventoryEmptySlotRequirement(DataNode node) : Requirement(node)
{
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    readonly int amount = node.GetInt("amount", 1);

    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> PriceStacks { get; } = node.TryGetIntDictionary("price_stacks");

    [DslField(type: "inventory_stacks", Required = true)]
    public string RewardStack { get; } = node.GetString("reward_stack");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var stack = entity.Context.References.InventoryStacks[RewardStack].CreateStack(1);
        var inventories = GetInventories(entity);
        return inventories.StackAmountFreeSpace(stack) >= amount
            || PriceStacks.Any(price => FreesCell(inventories, stack, price.Key, price.Value));
    }

    protected virtual IInventories GetInventories(IEntity entity) =>
        entity.CarrierFor(Type).Get<IInventories>(inventory);

    /// <summary>Checks whether paying empties the first cell that holds the price item.</summary>
    static bool FreesCell(IInventories inventories, IInventoryStack stack, string priceId, int price) =>
        inventories.Cells.FirstOrDefault(cell => cell.Stack?.Id == priceId && cell.Check(stack))?.Stack!.GetAmount()
        <= price;
}

/// <summary>Met if one of the items is equipped, optionally in a given cell of the first part.</summary>
public sealed class IsStackEquippedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inventory_stacks")]
    readonly HashSet<string> stacks = node.GetHashSetList("stacks");

    readonly int? cellIndex = node.ContainsKey("cell_index") ? node.GetInt("cell_index") : null;

    /// <summary>Returns the equipment of the entity or its character, or null.</summary>
    public static IInventories? FindEquipment(IEntity entity) =>
        entity.TryGet<IInventories>("equip") ?? entity.TryCharacterEntity()?.TryGet<IInventories>("equip");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        if (FindEquipment(entity) is not { InventoryParts: [var first, ..] } equipment)
            return false;
        return cellIndex is { } index
            ? first.Cells.ElementAtOrDefault(index) is { } cell && Matches(cell)
            : equipment.Cells.Any(Matches);
    }

    bool Matches(IInventoryCell cell) => cell.Stack is { IsEmpty: false } stack && stacks.Contains(stack.Id);
}

/// <summary>Met if any item that the character wears, holds or carries is below its maximum durability.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class EquipmentWornRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity
            .Equipment()
            .Cells.Concat(entity.Bag().Cells)
            .Any(static cell =>
                cell.Stack is IDurabilityInventoryStack stack && stack.Durability < stack.GetMaximumDurability()
            );
}
