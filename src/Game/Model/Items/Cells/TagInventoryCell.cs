using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Items.Cells;

/// <summary>The priorities choose between several cells that accept the same item.</summary>
public class TagInventoryCellDescription(string id, DataNode node) : InventoryCellDescription(id, node)
{
    [DslField(type: "item_tags")]
    public string Tag { get; } = node.GetString("tag");

    public int EmptyPriority { get; } = node.GetInt("empty_priority");

    /// <summary>Priority while the cell holds a different item or a full stack.</summary>
    public int FullPriority { get; } = node.GetInt("full_priority");

    /// <summary>Priority while the cell holds a partial stack of the item.</summary>
    public int NotFullPriority { get; } = node.GetInt("not_full_priority");
}

/// <summary>Accepts items with a given tag.</summary>
public class TagInventoryCell(Inventory part, TagInventoryCellDescription description, DataNode saved)
    : InventoryCell(part, description, saved)
{
    public string Tag => description.Tag;

    public override bool Check(IInventoryStack stack) =>
        CheckAccessible() && stack.GetDescription().Tags.Contains(Tag) && description.IsWritable;

    public override int GetPriority(string stackId) =>
        Stack is null ? description.EmptyPriority
        : Stack.Id == stackId && Stack.GetAmount() < Stack.MaxAmount ? description.NotFullPriority
        : description.FullPriority;
}

/// <summary>A slot unlocked by the mechanic's quest.</summary>
public sealed class CrossbowInventoryCell(Inventory part, TagInventoryCellDescription description, DataNode saved)
    : TagInventoryCell(part, description, saved)
{
    public override bool Check(IInventoryStack stack) =>
        GameRoot.Current.Player is { } player && player.BoolFlags()["mechanic_quest_end"].IsActive && base.Check(stack);
}

/// <summary>A slot available only during a subscription.</summary>
public sealed class SubscriptionInventoryCell(Inventory part, TagInventoryCellDescription description, DataNode saved)
    : TagInventoryCell(part, description, saved)
{
    public override bool Check(IInventoryStack stack) =>
        GameRoot.Current.Player is { } player
        && player.Resource("energy_subscription").GetAmount() > 0
        && base.Check(stack);
}
