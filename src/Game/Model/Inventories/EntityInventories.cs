using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories.Stacks;

namespace Emberhold.Game.Model.Inventories;

/// <summary>Short ways for rules to what an entity carries.</summary>
public static class EntityInventories
{
    /// <summary>Whoever carries the things of the entity: a player does it through his character.</summary>
    public static IEntity Carrier(this IEntity entity) => entity.TryGet<IEntity>("character") ?? entity;

    /// <summary>For rules that are given to a player, and with a type of "entity_" to whoever carries things himself.</summary>
    public static IEntity CarrierFor(this IEntity entity, string ruleType) =>
        ruleType.StartsWith("entity_", StringComparison.Ordinal) ? entity : entity.Get<IEntity>("character");

    public static IInventories Bag(this IEntity carrier) => carrier.Get<IInventories>("inventories");

    public static IInventories Equipment(this IEntity carrier) => carrier.Get<IInventories>("equip");

    public static double Cost(this IInventories inventories) =>
        inventories.Cells.Sum(cell => (double)(cell.Stack?.GetCost() ?? 0));

    /// <summary>The tools with the tag that can wear out: those in the bag, then those that are worn.</summary>
    public static IEnumerable<(IInventories Place, IDurabilityInventoryStack Tool)> Tools(
        this IEntity carrier,
        string toolTag
    ) =>
        from place in new[] { carrier.Bag(), carrier.Equipment() }
        from tool in place.GetStacksByTag<IInventoryStack>(toolTag, null).OfType<IDurabilityInventoryStack>()
        select (place, tool);

    /// <summary>The first of them that can be used.</summary>
    public static IDurabilityInventoryStack? FindTool(this IEntity carrier, string toolTag) =>
        carrier.Tools(toolTag).Select(found => found.Tool).FirstOrDefault(tool => tool.Durability >= 1);

    /// <summary>Adds that much of an item, in as many stacks as it takes. What finds no room is lost.</summary>
    public static void Give(this IInventories inventories, string id, long amount)
    {
        var item = References.Instance.InventoryStacks[id];
        var most = item.CreateStack().MaxAmount;
        if (most > 0)
            for (var rest = amount; rest > 0; rest -= most)
                inventories.Add(item.CreateStack((int)Math.Min(rest, most)));
    }

    /// <summary>Removes that much of an item, as far as it is there, and gives what puts it back.</summary>
    public static Action Take(this IInventories inventories, string id, int amount)
    {
        var taken = new List<IInventoryStack>();
        var rest = amount;
        foreach (var stack in inventories.GetStacksById<IInventoryStack>(id))
        {
            if (rest < 1)
                break;
            var copy = stack.Clone();
            copy.ChangeAmount(Math.Min(rest, copy.GetAmount()) - copy.GetAmount());
            rest -= copy.GetAmount();
            taken.Add(copy);
        }
        inventories.RemoveStackAmount(id, amount);
        return () => taken.ForEach(stack => inventories.Add(stack));
    }
}
