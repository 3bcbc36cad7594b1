using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;

namespace Emberhold.Game.Model.Items.Storage;

/// <summary>Defines how an item stacks and what using it does.</summary>
public class InventoryStackDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Used to filter items for tag cells and to find tools.</summary>
    [DslField(type: "item_tags")]
    public HashSet<string> Tags { get; } = node.GetHashSetList("tags");

    /// <summary>True if the item can be used from the inventory or a quick slot.</summary>
    public bool Useable { get; } = node.GetBool("useable");

    public IInventoryItemBehaviour UseBehaviour { get; } = ReadUseBehaviour(node.TryGetNode("use_behaviour"));

    public int SortingOrder { get; } = node.GetInt("sorting_order");

    [DslField("cost")]
    public IInventoryStackCost StackCost { get; } = ReadCost(node.TryGetNode("cost"));

    public string ContentCategoryTag { get; } = node.GetString("content_category_tag");

    /// <summary>Null if the item cannot be thrown.</summary>
    [DslField("throw_data")]
    public ThrowDataDescription? ThrowDataDescription { get; } =
        node.ContainsKey("throw_data") ? new ThrowDataDescription(node.GetNode("throw_data")) : null;

    /// <summary>Creates a stack with full durability, or with amount 0 for countable items.</summary>
    /// <param name="saved">Serialized stack state to restore.</param>
    public IInventoryStack CreateStack(DataNode? saved = null) =>
        FactoryManager.Factory.Build<IInventoryStack>(Type, this, saved ?? EmptyRaw.Default);

    /// <summary>Creates a stack with the amount, clamped to the maximum stack size.</summary>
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
