/*
 * Lets an NPC equip or use an item that it carries. The node descriptions double as item filters,
 * by stack id or by tag, and ItemSearch applies them to the cells of an inventory. The two
 * abstract bases hold the logic, so the sealed nodes differ only in which description, and
 * therefore which filter, they use.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

/// <summary>A node description that picks items.</summary>
public interface IItemFilter
{
    /// <summary>
    /// FindCell calls this only for stacks that exist and have an amount of at least 1, so
    /// implementations need not test for that.
    /// </summary>
    bool Matches(IInventoryStack stack);
}

public sealed class EquipItemTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node), IItemFilter
{
    [DslField("stack", "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack");

    public bool Matches(IInventoryStack stack) => stack.Id == StackId;
}

public sealed class UseItemTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node), IItemFilter
{
    [DslField(type: "inventory_stacks")]
    public string Item { get; } = node.GetString("item");

    public bool Matches(IInventoryStack stack) => stack.Id == Item;
}

public sealed class TaggedItemTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node), IItemFilter
{
    [DslField("tags")]
    public HashSet<string> ItemTags { get; } = node.GetHashSetList("tags");

    /// <summary>
    /// One shared tag is enough, and an empty tag set matches nothing.
    /// </summary>
    public bool Matches(IInventoryStack stack) => stack.HasAnyTag(ItemTags);
}

/// <summary>Moves an item from the bag to its equipment cell. Fails if the piece worn so far would not fit.</summary>
public abstract class EquipItemTreeNodeBase<TDescription>(TDescription description)
    : BehaviourTreeNode<TDescription>(description)
    where TDescription : IItemFilter
{
    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        var bag = npc.Owner.Inventories;
        // The cell is kept along with the item, because the piece worn so far may go back into it.
        if (bag.FindCell(Description) is not { Stack: { } item } source)
            return FAIL;
        var tags = item.GetDescription().Tags;
        // Takes the first equipment cell whose tag is among the item's tags. If there is none,
        // nothing moves and the node still succeeds.
        if (
            npc.Owner.Equip.Cells.OfType<EquipInventoryCell>().FirstOrDefault(cell => tags.Contains(cell.Tag))
            is not { } slot
        )
            return SUCCESS;
        var worn = slot.Stack;
        // Settled before anything is moved, so a failure leaves bag and equipment as they were.
        // The worn piece fits if the cell about to be vacated accepts it or the bag has room
        // elsewhere.
        if (worn is not null && !source.Check(worn) && !bag.CheckAddStack(worn))
            return FAIL;
        // The order matters: the item leaves first to free its cell for the worn piece, and the
        // slot is emptied before the new item goes in.
        bag.RemoveStack(item);
        if (worn is not null)
        {
            slot.Clear();
            bag.Add(worn);
        }
        slot.Add(item);
        return SUCCESS;
    }
}

public sealed class EquipItemTreeNode(EquipItemTreeNodeDescription description)
    : EquipItemTreeNodeBase<EquipItemTreeNodeDescription>(description);

public sealed class EquipTagItemTreeNode(TaggedItemTreeNodeDescription description)
    : EquipItemTreeNodeBase<TaggedItemTreeNodeDescription>(description);

/// <summary>Uses an item, preferring the equipment to the bag.</summary>
public abstract class UseItemTreeNodeBase<TDescription>(TDescription description)
    : BehaviourTreeNode<TDescription>(description)
    where TDescription : IItemFilter
{
    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        var owner = npc.Owner;
        // The bag is searched only if no equipment cell matches.
        if ((owner.Equip.FindCell(Description) ?? owner.Inventories.FindCell(Description))?.Stack is not { } stack)
            return FAIL;
        // What the use brings about is not examined; SUCCESS means only that an item was found and
        // Use was called.
        stack.GetDescription().UseBehaviour.Use(new ItemUse(npc.Player, npc.Location, owner, owner.Inventories, stack));
        return SUCCESS;
    }
}

public sealed class UseItemTreeNode(UseItemTreeNodeDescription description)
    : UseItemTreeNodeBase<UseItemTreeNodeDescription>(description);

static class ItemSearch
{
    public static bool HasAnyTag(this IInventoryStack stack, HashSet<string> tags) =>
        tags.Overlaps(stack.GetDescription().Tags);

    /// <summary>
    /// Returns the first match in cell order, or null. Empty cells and stacks with an amount below
    /// 1 are passed over before the filter is asked.
    /// </summary>
    public static IInventoryCell? FindCell(this IInventories inventories, IItemFilter filter) =>
        inventories.Cells.FirstOrDefault(cell =>
            cell.Stack is { } stack && stack.GetAmount() >= 1 && filter.Matches(stack)
        );
}
