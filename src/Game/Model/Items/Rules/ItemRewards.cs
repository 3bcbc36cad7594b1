using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

// Items that do not fit are lost. Callers that transfer items through a reward must check for space first.

/// <summary>Base class of rewards that give an item.</summary>
public abstract class StackReward(DataNode node) : Reward(node)
{
    [DslField("stack", "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack");

    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    protected InventoryStackDescription GetStack(IEntity entity) => entity.Context.References.InventoryStacks[StackId];

    protected IInventories GetInventories(IEntity entity) => entity.CarrierFor(Type).Get<IInventories>(inventory);
}

/// <param name="AddAmount">The amount offered.</param>
/// <param name="RestAmount">The amount that did not fit.</param>
public sealed record LimitedInventoryStackRewardResult(string Type, string StackId, int AddAmount, int RestAmount)
    : RewardResult(Type);

/// <summary>Gives a countable item, at most one full stack.</summary>
public class LimitedInventoryStackReward(DataNode node) : StackReward(node)
{
    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var stack = GetStack(entity).CreateStack(amount.Generate(entity, arguments).ToInt());
        var given = stack.GetAmount();
        var hasRoom = Give(stack, GetInventories(entity));
        return new LimitedInventoryStackRewardResult(Type, StackId, given, hasRoom ? 0 : stack.GetAmount());
    }

    /// <summary>Adds the stack; any overflow remains in it.</summary>
    protected virtual bool Give(IInventoryStack stack, IInventories inventories) => inventories.Add(stack).Result;
}

public sealed class SingleInventoryStackReward(DataNode node) : StackReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        GetInventories(entity).Add(GetStack(entity).CreateStack(1));
        return EmptyResult();
    }
}

/// <summary>Gives an item with the given durability.</summary>
public sealed class DurabilityInventoryStackReward(DataNode node) : StackReward(node)
{
    readonly IAmount durability = node.GetAmount("durability");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var state = new DataNode { ["durability"] = durability.Generate(entity, arguments).ToInt() };
        GetInventories(entity).Add((IDurabilityInventoryStack)GetStack(entity).CreateStack(state));
        return EmptyResult();
    }
}

/// <summary>Gives the inbox item named by the arguments. The caller removes it from the inbox.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class InboxStackTakeReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.CharacterEntity().Bag().Give(arguments.GetString("stack"), arguments.GetLong("amount"));
        return EmptyResult();
    }
}

/// <summary>Adds a part to the entity's bag.</summary>
public sealed class AddInventoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventories")]
    readonly string inventory = node.GetString("inventory");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Bag().AddPart(inventory, entity);
        return EmptyResult();
    }
}
