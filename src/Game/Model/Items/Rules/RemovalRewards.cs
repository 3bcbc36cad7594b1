using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>Base class of rewards that remove or damage the entity's own items.</summary>
public abstract class OwnInventoryReward(DataNode node, string defaultInventory) : Reward(node)
{
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", defaultInventory);

    protected IInventories GetInventories(IEntity entity) => entity.Get<IInventories>(inventory);
}

/// <summary>Removes up to the amount of an item.</summary>
public sealed class RemoveStackInventoryReward(DataNode node) : OwnInventoryReward(node, "inventories")
{
    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        GetInventories(entity).RemoveStackAmount(stackId, amount.Generate(entity, arguments).ToInt());
        return EmptyResult();
    }
}

/// <summary>Removes up to the amount of an item from a given cell.</summary>
public sealed class CellRemoveInventoryStackReward(DataNode node) : OwnInventoryReward(node, "inventories")
{
    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");
    readonly int partId = node.GetInt("part_id");
    readonly int cellId = node.GetInt("cell_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var removed = amount.Generate(entity, arguments).ToInt();
        var cell = GetInventories(entity).InventoryParts[partId].Cells[cellId];
        if (cell.Stack is { } stack && stack.Id == stackId)
            if (removed < stack.GetAmount())
                stack.ChangeAmount(-removed);
            else
                cell.Clear();
        return EmptyResult();
    }
}

[DslEntityScope(EntityScope.Character)]
public sealed class ClearInventoryCellReward(DataNode node) : OwnInventoryReward(node, "equip")
{
    readonly int partId = node.GetInt("part_id");
    readonly int cellId = node.GetInt("cell_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var cell = GetInventories(entity).InventoryParts[partId].Cells[cellId];
        if (!cell.IsEmpty)
            cell.Clear();
        return EmptyResult();
    }
}

public sealed class ClearInventoryReward(DataNode node) : OwnInventoryReward(node, "inventories")
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        GetInventories(entity).ClearCells();
        return EmptyResult();
    }
}

/// <summary>Multiplies the durability of every item: 0.5 halves it, values above 1 repair.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class DecreaseDurabilityInventoryReward(DataNode node) : OwnInventoryReward(node, "equip")
{
    readonly IAmount durabilityMultiplier = node.GetAmount("durability_multiplier");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var inventories = GetInventories(entity);
        foreach (var cell in inventories.Cells)
        {
            if (cell.Stack is not IDurabilityInventoryStack stack)
                continue;
            var left = (durabilityMultiplier.Generate(entity, arguments) * stack.Durability).ToInt();
            stack.AddDurability(Math.Max(left, 0) - stack.Durability);
            if (stack.IsBroken)
                inventories.RemoveStack(stack);
        }
        return EmptyResult();
    }
}

/// <summary>Reduces the durability of one equipped item. Weapons are skipped: they wear out by attacking.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class DecreaseInventoryStackDurabilityReward(DataNode node) : Reward(node)
{
    readonly int cellIndex = node.GetInt("cell_index");
    readonly IAmount durability = node.GetAmount("durability");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var equipment = entity.Equipment();
        if (equipment.InventoryParts[0].Cells[cellIndex].Stack is DurabilityInventoryStack stack)
        {
            stack.AddDurability(-durability.Generate(entity, arguments).ToInt());
            if (((IDurabilityInventoryStack)stack).IsBroken)
                equipment.RemoveStack(stack);
        }
        return EmptyRewardResult.Instance;
    }
}

/// <summary>
/// Changes the durability of the most worn tool with a tag. Removes the tool at zero, even if it is unbreakable.
/// </summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GatheringToolReward(DataNode node) : Reward(node)
{
    [DslField(type: "item_tags")]
    readonly string toolTag = node.GetString("tool_tag");

    readonly int diff = node.GetInt("diff");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var (inventories, tool) = entity
            .CharacterEntity()
            .Tools(toolTag)
            .OrderBy(found => found.Tool.Durability)
            .FirstOrDefault();
        tool?.AddDurability(diff);
        if (tool?.Durability < 1)
            inventories.RemoveStack(tool);
        return EmptyResult();
    }
}

/// <summary>Moves as much as fits from the player's bag, then from the equipment, into the entity's bag.</summary>
[DslRequiresArgument("player")]
public sealed class TakeAllItemsFromPlayerReward(DataNode node) : Reward(node)
{
    /// <summary>Leaves what the player wears and holds.</summary>
    readonly bool sparesEquipment = node.GetBool("spares_equipment");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var victim = arguments.GetEntity("player")!.CharacterEntity();
        Rob(victim.Bag(), entity.Bag());
        if (!sparesEquipment)
            Rob(victim.Equipment(), entity.Bag());
        return EmptyResult();
    }

    static void Rob(IInventories from, IInventories to)
    {
        foreach (var cell in from.Cells)
            // A backpack cannot be removed while it holds items.
            if (cell.Stack is { } stack && cell.CheckRemove(null) && to.Add(stack).Result)
                from.RemoveStack(stack);
    }
}
