/*
 * Reward, price and requirement that work on inventories looked up by id in the player's
 * "player_inventories" model. All of them reach the inventory through the PlayerInventory
 * extension, and the price and the requirement share Holds for their checks. Paying does not
 * repeat the check, so a caller that needs the full price taken must call Check before Pay.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

// Rules for inventories owned by the player rather than the character.

public static class PlayerInventories
{
    public static IInventories PlayerInventory(this IEntity player, string id) =>
        player.Get<PlayerInventoriesModel>("player_inventories").Get(id);

    /// <summary>
    /// Each entry must pass on its own, and one failure ends the test. An empty dictionary gives
    /// true, so a price or requirement without stacks is met.
    /// </summary>
    public static bool Holds(this IInventories inventories, IReadOnlyDictionary<string, int> stacks) =>
        stacks.All(stack => inventories.CheckStackAmount(stack.Key, stack.Value));
}

/// <summary>Adds an item to a player-owned inventory, with an optional amount or durability.</summary>
public sealed class PlayerInventoryStackReward : Reward
{
    [DslField(type: "player_inventories")]
    readonly string inventory;

    [DslField(type: "inventory_stacks")]
    readonly string stack;

    /// <summary>
    /// At most one of these two is set, depending on Type; with both null the reward gives one
    /// unit.
    /// </summary>
    readonly IAmount? amount;
    readonly IAmount? durability;

    public PlayerInventoryStackReward(DataNode node)
        : base(node)
    {
        inventory = node.GetString("inventory");
        stack = node.GetString("stack");
        // Type is available here because the base constructor has already run. The node's amount
        // or durability is read only for the type that uses it.
        amount = Type == "player_inventory_limited_stack" ? node.GetAmount("amount") : null;
        durability = Type == "player_inventory_durability_stack" ? node.GetAmount("durability") : null;
    }

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var item = entity.Context.References.InventoryStacks[stack];
        var given =
            amount is not null ? item.CreateStack(amount.Generate(entity, arguments).ToInt())
            : durability is not null
                ? item.CreateStack(new DataNode { ["durability"] = durability.Generate(entity, arguments).ToInt() })
            : item.CreateStack(1);
        // The outcome of Add is not passed on: the result is empty even if the item did not fit,
        // so check for space beforehand.
        entity.PlayerInventory(inventory).Add(given);
        return EmptyResult();
    }
}

/// <summary>A price in items from a player-owned inventory. Takes what is available, up to the price.</summary>
public sealed class PlayerInventoryPrice(DataNode node) : Price(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventory = node.GetString("inventory");

    [DslField(type: "inventory_stacks")]
    readonly OrderedDictionary<string, int> stacks = node.GetIntDictionary("stacks");

    public override bool Check(IEntity entity, IArguments arguments) => entity.PlayerInventory(inventory).Holds(stacks);

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        Action? refund = null;
        // Adding delegates chains them, so a price of 3 berries and 2 planks can return one action
        // that undoes both takings in order. The result stays null if no Take returned an action,
        // as with an empty price.
        foreach (var (id, amount) in stacks)
            refund += entity.PlayerInventory(inventory).Take(id, amount);
        return refund;
    }
}

public sealed class PlayerInventoryRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventory = node.GetString("inventory");

    [DslField(type: "inventory_stacks")]
    readonly OrderedDictionary<string, int> stacks = node.GetIntDictionary("stacks");

    public override bool Check(IEntity entity, IArguments arguments) => entity.PlayerInventory(inventory).Holds(stacks);
}
