using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items;

/// <summary>Base class of behaviours that produce an item. Unusable if the product would not fit.</summary>
public abstract class ProductInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    public override bool Check(ItemUse use) =>
        base.Check(use) && (CreateProduct(use.Player) is not { } product || HasRoom(use, product));

    public override void Use(ItemUse use)
    {
        if (
            CreateProduct(use.Player) is { } product
            && !use.Inventories.Add(product).Result
            && use.Inventories != use.Character.Bag()
        )
            use.Character.Bag().Add(product);
    }

    /// <summary>Creates the product of the next use, or returns null.</summary>
    protected abstract IInventoryStack? CreateProduct(IEntity player);

    static bool HasRoom(ItemUse use, IInventoryStack product)
    {
        var room = use.Inventories.StackAmountFreeSpace(product);
        if (use.Inventories != use.Character.Bag())
            room += use.Character.Bag().StackAmountFreeSpace(product);
        return room >= product.GetAmount()
            || use.ClearsCell && use.Inventories.Cells.Any(cell => cell.Stack == use.Stack && cell.Check(product));
    }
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
