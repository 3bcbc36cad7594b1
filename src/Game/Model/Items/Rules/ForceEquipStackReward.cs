using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Shop.Inbox;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>
/// Equips a new item in the first slot that its tags match. What the slot held goes to the inbox, or to the bag if the inbox
/// has no such item; if it can go to neither, nothing changes.
/// </summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ForceEquipStackReward(DataNode node) : Reward(node)
{
    [DslField("stack", "inventory_stacks")]
    readonly string stackId = node.GetString("stack");

    readonly IAmount durability = node.GetAmount("durability");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var description = entity.Context.References.InventoryStacks[stackId];
        var state = new DataNode { ["durability"] = durability.Generate(entity, arguments).ToInt() };
        var stack = (IDurabilityInventoryStack)description.CreateStack(state);
        var slot = entity
            .CharacterEntity()
            .Equipment()
            .Cells.OfType<TagInventoryCell>()
            .FirstOrDefault(cell => description.Tags.Contains(cell.Tag));
        if (slot is not null && slot.Check(stack) && TryVacate(entity, slot))
            slot.Add(stack);
        return EmptyResult();
    }

    static bool TryVacate(IEntity player, IInventoryCell slot)
    {
        if (slot.Stack is not { } old)
            return true;
        var bag = player.CharacterEntity().Bag();
        var toInbox = player.Context.References.ShopInboxItemsDescription.Items.ContainsKey(old.Id);
        // A worn backpack must be empty, and it takes its cells with it when it comes off.
        var ownCells = old.GetDescription().Tags.Contains("backpack");
        if (!slot.CheckRemove(null) || !toInbox && (ownCells || bag.StackAmountFreeSpace(old) < old.GetAmount()))
            return false;
        slot.Clear();
        if (toInbox)
            player.Get<ShopInbox>("shop_inbox").Add(old.Id, old.GetAmount());
        else
            bag.Add(old);
        return true;
    }
}
