using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Inventories.Stacks;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Inventories.Rules;

// What finds no room is lost. Whoever takes a thing from somewhere to award it makes sure of the room first.

/// <summary>Gives an item.</summary>
public abstract class StackReward(DataNode node) : Reward(node)
{
    [DslField("stack", "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack");

    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    protected InventoryStackDescription Stack => References.Instance.InventoryStacks[StackId];

    protected IInventories GetInventories(IEntity entity) => entity.CarrierFor(Type).Get<IInventories>(inventory);
}

/// <param name="AddAmount">What was to be given.</param>
/// <param name="RestAmount">What found no room.</param>
public sealed record LimitedInventoryStackRewardResult(string Type, string StackId, int AddAmount, int RestAmount)
    : RewardResult(Type);

/// <summary>Gives some of an item, but never more than one stack of it.</summary>
public class LimitedInventoryStackReward(DataNode node) : StackReward(node)
{
    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var stack = Stack.CreateStack(amount.Generate(entity, arguments).ToInt());
        var given = stack.GetAmount();
        var hasRoom = Give(stack, GetInventories(entity));
        return new LimitedInventoryStackRewardResult(Type, StackId, given, hasRoom ? 0 : stack.GetAmount());
    }

    /// <summary>Leaves in the stack what finds no room.</summary>
    protected virtual bool Give(IInventoryStack stack, IInventories inventories) => inventories.Add(stack).Result;
}

/// <summary>The same into one cell, whatever that cell is for.</summary>
public sealed class LimitedInventoryStackCellReward(DataNode node) : LimitedInventoryStackReward(node)
{
    readonly int part = node.GetInt("part");
    readonly int cell = node.GetInt("cell");

    protected override bool Give(IInventoryStack stack, IInventories inventories)
    {
        var target = inventories.InventoryParts[part].Cells[cell];
        if (target.Stack is not { } held)
        {
            target.Add(stack);
            return true;
        }
        if (held.CheckMerge(stack))
            held.Merge(stack);
        return stack.IsEmpty;
    }
}

public sealed class SingleInventoryStackReward(DataNode node) : StackReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        GetInventories(entity).Add(Stack.CreateStack(1));
        return EmptyResult();
    }
}

/// <summary>The same into one cell, if that is empty.</summary>
public sealed class SingleInventoryStackCellReward(DataNode node) : StackReward(node)
{
    readonly int part = node.GetInt("part");
    readonly int cell = node.GetInt("cell");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var target = GetInventories(entity).InventoryParts[part].Cells[cell];
        if (target.IsEmpty)
            target.Add(Stack.CreateStack(1));
        return EmptyResult();
    }
}

/// <summary>Gives a thing that wears out, as good as the amount says.</summary>
public sealed class DurabilityInventoryStackReward(DataNode node) : StackReward(node)
{
    readonly IAmount durability = node.GetAmount("durability");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var state = new DataNode { ["durability"] = durability.Generate(entity, arguments).ToInt() };
        GetInventories(entity).Add((IDurabilityInventoryStack)Stack.CreateStack(state));
        return EmptyResult();
    }
}

/// <summary>Hands out goods that the player has in store; the caller names them, and takes them from there.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class InboxStackTakeReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Get<IEntity>("character").Bag().Give(arguments.GetString("stack"), arguments.GetLong("amount"));
        return EmptyResult();
    }
}

/// <summary>Adds to what lies in a cell, or takes from it, if it holds that item. The caller names the cell.</summary>
public sealed class AddStackAmountReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stack = node.GetString("stack");

    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var inventory = arguments.ContainsKey("inventory_id") ? arguments.GetString("inventory_id") : "inventories";
        entity
            .Get<IInventories>(inventory)
            .AddStackAmount(
                stack,
                amount.Generate(entity, arguments).ToInt(),
                (int)arguments.GetLong("part_id"),
                (int)arguments.GetLong("cell_id")
            );
        return EmptyResult();
    }
}

/// <summary>Gives the entity more cells to put things into.</summary>
public sealed class AddInventoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventories")]
    readonly string inventory = node.GetString("inventory");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var bag = entity.Bag();
        bag.AddInventory(new Inventory(entity, bag.InventoryParts.Count, References.Instance.Inventories[inventory]));
        return EmptyResult();
    }
}
