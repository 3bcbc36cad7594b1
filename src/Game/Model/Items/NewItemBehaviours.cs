using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Shop.Inbox;

namespace Emberhold.Game.Model.Items;

/// <summary>Base class of behaviours that produce an item. What has no room beside the used one or in the bag goes to the inbox.</summary>
public abstract class ProductInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    public override void Use(ItemUse use)
    {
        if (
            CreateProduct(use.Player) is { } product
            && !use.Inventories.Add(product).Result
            && !use.Character.Bag().Add(product).Result
        )
            use.Player.Inbox().Deliver(product.Id, product.GetAmount());
    }

    /// <summary>Creates the product of the next use, or returns null.</summary>
    protected abstract IInventoryStack? CreateProduct(IEntity player);
}

public sealed class NewItemInventoryItemBehaviour(DataNode node) : ProductInventoryItemBehaviour(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string item = node.GetString("item");

    /// <summary>Initial stack state, such as the amount.</summary>
    readonly DataNode data = node.TryGetNode("data");

    protected override IInventoryStack CreateProduct(IEntity player) =>
        player.Context.References.InventoryStacks[item].CreateStack(data);
}
