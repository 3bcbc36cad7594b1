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

/// <summary>Multiplies the durability of every item: 0.5 halves it, values above 1 repair, also what is worn out.</summary>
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
            var multiplier = durabilityMultiplier.Generate(entity, arguments);
            var left = (multiplier * (multiplier > 1 ? Math.Max(stack.Durability, 1) : stack.Durability)).ToInt();
            stack.AddDurability(Math.Max(left, 0) - stack.Durability);
            if (stack.IsBroken)
                inventories.RemoveStack(stack);
        }
        return EmptyResult();
    }
}

/// <summary>Moves as much as fits from the player's bag, then from the equipment, into the entity's bag.</summary>
[DslRequiresArgument("player")]
public sealed class TakeAllItemsFromPlayerReward(DataNode node) : Reward(node)
{
    /// <summary>Leaves what the player wears and holds.</summary>
    readonly bool sparesEquipment = node.GetBool("spares_equipment");

    /// <summary>Leaves items with one of these tags.</summary>
    [DslField(type: "item_tags")]
    readonly HashSet<string> sparedTags = node.GetHashSetList("spared_tags");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var victim = arguments.GetEntity("player")!.CharacterEntity();
        Rob(victim.Bag(), entity.Bag());
        if (!sparesEquipment)
            Rob(victim.Equipment(), entity.Bag());
        return EmptyResult();
    }

    void Rob(IInventories from, IInventories to)
    {
        foreach (var cell in from.Cells)
            if (
                cell.Stack is { } stack
                && !stack.GetDescription().Tags.Overlaps(sparedTags)
                // A backpack cannot be removed while it holds items.
                && cell.CheckRemove(null)
                && to.Add(stack).Result
            )
                from.RemoveStack(stack);
    }
}
