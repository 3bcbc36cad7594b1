using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;

namespace Emberhold.Game.Model.Items.Storage;

/// <summary>Extension methods for accessing an entity's inventories.</summary>
public static class EntityInventories
{
    /// <summary>
    /// Returns the entity that holds the inventories: the character for a player, otherwise the entity itself.
    /// </summary>
    public static IEntity Carrier(this IEntity entity) => entity.TryCharacterEntity() ?? entity;

    /// <summary>
    /// Returns the entity itself for rule types prefixed with "entity_", otherwise the player's character.
    /// </summary>
    public static IEntity CarrierFor(this IEntity entity, string ruleType) =>
        ruleType.StartsWith("entity_", StringComparison.Ordinal) ? entity : entity.CharacterEntity();

    public static IInventories Bag(this IEntity carrier) => carrier.Get<IInventories>("inventories");

    public static IInventories Equipment(this IEntity carrier) => carrier.Get<IInventories>("equip");

    /// <summary>The amount of an item in the bag and the equipment together.</summary>
    public static int OwnedAmount(this IEntity carrier, string stackId) =>
        carrier.Bag().StackAmount(stackId) + carrier.Equipment().StackAmount(stackId);

    /// <summary>Finds a cell's current indices; null if it is not part of the inventories.</summary>
    public static InventoryCellInfo? Locate(this IInventories inventories, IInventoryCell cell)
    {
        var parts = inventories.InventoryParts;
        for (var i = 0; i < parts.Count; i++)
        for (var j = 0; j < parts[i].Cells.Count; j++)
            if (parts[i].Cells[j] == cell)
                return new InventoryCellInfo(i, j, cell);
        return null;
    }

    /// <summary>Removes some items from a cell's stack, emptying the cell if that is all of them.</summary>
    public static void Consume(this IInventoryCell cell, int amount)
    {
        if (cell.Stack!.GetAmount() > amount)
            cell.Stack.ChangeAmount(-amount);
        else
            cell.Clear();
    }

    public static double Cost(this IInventories inventories) =>
        inventories.Cells.Sum(cell => (double)(cell.Stack?.GetCost() ?? 0));

    /// <summary>
    /// Returns the tools with the tag that have durability, from the bag first and then from the equipment.
    /// </summary>
    public static IEnumerable<(IInventories Place, IDurabilityInventoryStack Tool)> Tools(
        this IEntity carrier,
        string toolTag
    ) =>
        from inventories in new[] { carrier.Bag(), carrier.Equipment() }
        from tool in inventories.GetStacksByTag<IInventoryStack>(toolTag, null).OfType<IDurabilityInventoryStack>()
        select (inventories, tool);

    /// <summary>Returns the first tool with the tag that is not worn out, or null.</summary>
    public static IDurabilityInventoryStack? FindTool(this IEntity carrier, string toolTag) =>
        FindTool(carrier.Bag().Cells, toolTag) ?? FindTool(carrier.Equipment().Cells, toolTag);

    /// <summary>Allocates nothing, because guidance looks for tools in every frame.</summary>
    static IDurabilityInventoryStack? FindTool(IReadOnlyList<IInventoryCell> cells, string toolTag)
    {
        for (var i = 0; i < cells.Count; i++)
            if (
                cells[i].Stack is IDurabilityInventoryStack { Durability: >= 1 } tool
                && tool.GetDescription().Tags.Contains(toolTag)
            )
                return tool;
        return null;
    }

    /// <summary>Whether at least one more piece of an item fits.</summary>
    public static bool HasRoom(this IInventories inventories, string id) =>
        inventories.StackAmountFreeSpace(References.Instance.InventoryStacks[id].CreateStack()) > 0;

    /// <summary>
    /// Adds the amount of an item, split into as many stacks as needed. Anything that does not fit is lost.
    /// </summary>
    public static void Give(this IInventories inventories, string id, long amount)
    {
        var item = References.Instance.InventoryStacks[id];
        var stackSize = item.CreateStack().MaxAmount;
        if (stackSize > 0)
            for (var remaining = amount; remaining > 0; remaining -= stackSize)
                inventories.Add(item.CreateStack((int)Math.Min(remaining, stackSize)));
    }

    /// <summary>Gives goods to a character: its quick slots are filled first, then the bag.</summary>
    /// <returns>The amount that found no room.</returns>
    public static int Receive(this IEntity carrier, string id, int amount)
    {
        var rest = carrier.FillQuickSlots(id, amount);
        var stack = carrier.Context.References.InventoryStacks[id].CreateStack();
        var given = Math.Min(rest, carrier.Bag().StackAmountFreeSpace(stack));
        carrier.Bag().Give(id, given);
        return rest - given;
    }

    /// <summary>
    /// Adds goods to the stacks of the same item in a character's quick slots. Medicine also starts a stack in an empty first
    /// slot, where the quick key reaches it.
    /// </summary>
    /// <returns>The amount that found no room.</returns>
    public static int FillQuickSlots(this IEntity carrier, string id, int amount)
    {
        var equipment = carrier.Equipment();
        foreach (var stack in equipment.GetStacksById<IInventoryStack>(id))
        {
            var added = Math.Clamp(stack.MaxAmount - stack.GetAmount(), 0, amount);
            if (added == 0)
                continue;
            stack.ChangeAmount(added);
            amount -= added;
        }
        var item = carrier.Context.References.InventoryStacks[id];
        if (amount == 0 || !item.Tags.Contains("medicine"))
            return amount;
        var slot = equipment.Cells.OfType<TagInventoryCell>().FirstOrDefault(static cell => cell.Tag == "quick");
        if (slot is not { IsEmpty: true })
            return amount;
        var started = item.CreateStack(amount);
        slot.Add(started);
        return amount - started.GetAmount();
    }

    /// <summary>Removes up to the amount of an item and returns an action that refunds it.</summary>
    public static Action Take(this IInventories inventories, string id, int amount)
    {
        var taken = new List<IInventoryStack>();
        var remaining = amount;
        foreach (var stack in inventories.GetStacksById<IInventoryStack>(id))
        {
            if (remaining < 1)
                break;
            var copy = stack.Clone();
            copy.ChangeAmount(Math.Min(remaining, copy.GetAmount()) - copy.GetAmount());
            remaining -= copy.GetAmount();
            taken.Add(copy);
        }
        inventories.RemoveStackAmount(id, amount);
        return () => taken.ForEach(stack => inventories.Add(stack));
    }

    /// <summary>Appends an empty part made from an "inventories" record.</summary>
    public static void AddPart(this IInventories inventories, string inventoryId, IEntity? owner = null) =>
        inventories.AddInventory(
            new Inventory(owner, inventories.InventoryParts.Count, References.Instance.Inventories[inventoryId])
        );
}
