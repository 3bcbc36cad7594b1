using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories.Stacks;
using Emberhold.Game.Model.Items;

namespace Emberhold.Game.Model.Inventories;

/// <summary>How an item lies in an inventory, and what using it does.</summary>
public class InventoryStackDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Some cells take only what has their tag; tools are found by theirs.</summary>
    [DslField(type: "item_tags")]
    public HashSet<string> Tags { get; } = node.GetHashSetList("tags");

    /// <summary>It can be used out of the inventory and out of a quick slot.</summary>
    public bool Useable { get; } = node.GetBool("useable");

    public IInventoryItemBehaviour UseBehaviour { get; } = ReadUseBehaviour(node.TryGetNode("use_behaviour"));

    public int SortingOrder { get; } = node.GetInt("sorting_order");

    [DslField("cost")]
    public IInventoryStackCost StackCost { get; } = ReadCost(node.TryGetNode("cost"));

    public string ContentCategoryTag { get; } = node.GetString("content_category_tag");

    /// <summary>None for what cannot be thrown.</summary>
    [DslField("throw_data")]
    public ThrowDataDescription? ThrowDataDescription { get; } =
        node.ContainsKey("throw_data") ? new ThrowDataDescription(node.GetNode("throw_data")) : null;

    /// <summary>A new stack: as good as new, but holding nothing where things are counted.</summary>
    /// <param name="saved">What a stack wrote about itself, to have it back.</param>
    public IInventoryStack CreateStack(DataNode? saved = null) =>
        FactoryManager.Factory.Build<IInventoryStack>(Type, this, saved ?? EmptyRaw.Default);

    /// <summary>A new stack of that many, as far as they fit into one.</summary>
    public IInventoryStack CreateStack(int amount)
    {
        var stack = CreateStack();
        stack.ChangeAmount(amount);
        return stack;
    }

    static IInventoryItemBehaviour ReadUseBehaviour(DataNode behaviour) =>
        FactoryManager.Factory.Build<IInventoryItemBehaviour>(behaviour.GetString("type", "null"), behaviour);

    static IInventoryStackCost ReadCost(DataNode cost) =>
        BuildTypedDescription<IInventoryStackCost>(cost.GetString("type"), cost);
}
