using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Randoms;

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

public sealed class RandomInventoryItemDescription(DataNode node)
{
    [DslField("item", "inventory_stacks")]
    public string ItemId { get; } = node.GetString("item");

    public DataNode Data { get; } = node.TryGetNode("data");

    public float Weight { get; } = node.GetFloat("weight");
}

/// <summary>
/// Produces one item, picked by weight. A player resource counts the uses and seeds the pick, so restarting the game
/// does not reroll it.
/// </summary>
public sealed class RandomItemInventoryItemBehaviour(DataNode node) : ProductInventoryItemBehaviour(node)
{
    [DslField(type: "resources")]
    readonly string random = node.GetString("random");

    readonly List<RandomInventoryItemDescription> items = node.GetNodeList("items")
        .ConvertAll(item => new RandomInventoryItemDescription(item));

    public override void Use(ItemUse use)
    {
        base.Use(use);
        use.Player.Resource(random).Add(1);
    }

    protected override IInventoryStack? CreateProduct(IEntity player)
    {
        var draw = RandomModel.Sine(player.Resource(random).GetAmount().ToLong());
        return Weights.Pick(items, item => item.Weight, (float)draw) is >= 0 and var index
            ? player.Context.References.InventoryStacks[items[index].ItemId].CreateStack(items[index].Data)
            : null;
    }
}
