/*
 * Rules for items, inventories, tools and the trader, configured from data nodes. Item behaviours
 * run through Use, while amounts, requirements, prices and rewards are called with an entity and
 * arguments. Rules hold only settings read at construction; what changes between calls lives in
 * stacks, cells, player resources and the trader model. Cell rules address a cell by part index
 * and then cell index, and both must exist. The type tables at the end bind the rule classes to
 * string keys.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Unused;

/// <summary>
/// One weighted entry of CompositeRandomInventoryItemBehaviour, which wraps each node of its
/// "behaviours" list in this type.
/// </summary>
public sealed class WeightInventoryItemBehaviour(DataNode node)
{
    public float Weight { get; } = node.GetFloat("weight");

    public IInventoryItemBehaviour Behaviour { get; } = node.GetDescription<IInventoryItemBehaviour>("behaviour");
}

/// <summary>Runs one behaviour, picked at random by weight.</summary>
public sealed class CompositeRandomInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    readonly List<WeightInventoryItemBehaviour> behaviours = node.GetNodeList("behaviours")
        .ConvertAll(behaviour => new WeightInventoryItemBehaviour(behaviour));

    /// <summary>
    /// Pick returns an index into the list, and the chosen behaviour gets the same ItemUse. The
    /// draw uses the shared world random source, so unlike RandomItemInventoryItemBehaviour it is
    /// not tied to a count kept on the player.
    /// </summary>
    public override void Use(ItemUse use) =>
        behaviours[Weights.Pick(behaviours, behaviour => behaviour.Weight, RandomSource.World.Value)]
            .Behaviour.Use(use);
}

/// <summary>
/// Adds a fixed amount of one resource to the player who uses the item.
/// </summary>
public sealed class AddResourceInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");

    readonly int amount = node.GetInt("amount");

    public override void Use(ItemUse use) => use.Player.Resource(resource).Add(amount);
}

public sealed class RandomInventoryItemDescription(DataNode node)
{
    [DslField("item", "inventory_stacks")]
    public string ItemId { get; } = node.GetString("item");

    /// <summary>
    /// Handed to CreateStack together with the item id, so one id can be listed several times with
    /// different data and weights.
    /// </summary>
    public DataNode Data { get; } = node.TryGetNode("data");

    public float Weight { get; } = node.GetFloat("weight");
}

/// <summary>
/// Produces one item, picked by weight. A player resource counts the uses and seeds the pick, so restarting the game
/// does not reroll it.
/// </summary>
public sealed class RandomItemInventoryItemBehaviour(DataNode node) : ProductInventoryItemBehaviour(node)
{
    /// <summary>
    /// Names the resource that serves as the use counter. Behaviours that name the same resource
    /// advance each other's sequence.
    /// </summary>
    [DslField(type: "resources")]
    readonly string random = node.GetString("random");

    readonly List<RandomInventoryItemDescription> items = node.GetNodeList("items")
        .ConvertAll(item => new RandomInventoryItemDescription(item));

    /// <summary>
    /// The counter must rise after the base call, so that anything drawn during that call sees the
    /// old count. With a count of 7, the draw is seeded with 7 and the next use with 8. The count
    /// rises without regard to whether a product came out.
    /// </summary>
    public override void Use(ItemUse use)
    {
        base.Use(use);
        use.Player.Resource(random).Add(1);
    }

    protected override IInventoryStack? CreateProduct(IEntity player)
    {
        // The draw depends only on the count, so repeated calls give the same item until the count
        // changes.
        var draw = RandomModel.Sine(player.Resource(random).GetAmount().ToLong());
        // A negative index means that nothing was picked, and the method then returns null instead
        // of indexing the list.
        return Weights.Pick(items, item => item.Weight, (float)draw) is >= 0 and var index
            ? player.Context.References.InventoryStacks[items[index].ItemId].CreateStack(items[index].Data)
            : null;
    }
}

/// <summary>The total cost of the items in the inventories.</summary>
public sealed class InventoryCostAmount(DataNode node) : Amount(node)
{
    /// <summary>
    /// Chooses which inventory component of the entity is priced. If the node leaves it out,
    /// "inventories" is used.
    /// </summary>
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    public override double Generate(IEntity entity, IArguments arguments) => entity.Get<IInventories>(inventory).Cost();
}

/// <summary>The number of free cells in the local player's bag.</summary>
public sealed class PlayerInventoryEmptyCellsAmount(DataNode node) : Amount(node)
{
    /// <summary>
    /// The entity serves only to reach the context, so the count is for the context's player even
    /// when the rule is evaluated on something else.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Context.Player.CharacterEntity().Bag().FreeCellsCount();
}

/// <summary>The weighted sum of the item amounts in a container.</summary>
public sealed class BuilderContainerWeightAmount(DataNode node) : Amount(node)
{
    /// <summary>
    /// Applies to stacks whose id is not in loot_weight. An id listed there with weight 0 counts as
    /// 0, not as this default.
    /// </summary>
    readonly int defaultLootWeight = node.GetInt("default_loot_weight");

    [DslField(type: "inventory_stacks")]
    readonly OrderedDictionary<string, int> lootWeight = node.GetIntDictionary("loot_weight");

    /// <summary>
    /// Adds up weight times amount over the cells, and empty cells add 0. With a default weight of
    /// 1 and "wood" listed at 2, a bag of 10 wood and 3 of an unlisted item gives 20 + 3 = 23. The
    /// cast makes the multiplication run in double rather than in integers.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        entity
            .Bag()
            .Cells.Sum(cell =>
                cell.Stack is { } stack
                    ? (double)lootWeight.GetValueOrDefault(stack.Id, defaultLootWeight) * stack.GetAmount()
                    : 0
            );
}

/// <summary>A price in tool durability.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GatheringToolDurabilityPrice(DataNode node) : Price(node)
{
    [DslField(type: "item_tags")]
    readonly string toolTag = node.GetString("tool_tag");

    /// <summary>
    /// Passes as soon as a tool with the tag is found. The cost is not looked up until Pay.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.CharacterEntity().FindTool(toolTag) is not null;

    /// <summary>
    /// Finds the tool again, since Check keeps no reference to it. If there is none by now, nothing
    /// is charged and there is no undo action.
    /// </summary>
    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        if (entity.CharacterEntity().FindTool(toolTag) is not { } tool)
            return null;
        // The cost is set by the tool's own item description, not by this price's node, so
        // different tools with the same tag can cost different amounts.
        var item = entity.Context.References.Items.Get<GatheringItemDescription>(tool.Id);
        // Must be read before the charge, because the undo action measures from this value.
        var before = tool.Durability;
        tool.AddDurability(-item.ToolDescription.DurabilityPrice);
        // The difference is worked out when the action runs, from what the tool has then. A tool
        // at 50 with a cost of 5 drops to 45, and the undo adds 5.
        return () => tool.AddDurability(before - tool.Durability);
    }
}

/// <summary>Met if a given cell of the entity has at least the amount of an item.</summary>
public sealed class CellInventoryStackRequirement(DataNode node) : Requirement(node)
{
    [DslAllowedValues("inventories", "equip", "slots")]
    readonly string inventory = node.GetString("inventory", "inventories");

    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");
    readonly int partId = node.GetInt("part_id");
    readonly int cellId = node.GetInt("cell_id");

    /// <summary>
    /// Looks at one cell only, so the same item in other cells does not count towards the amount.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments)
    {
        var needed = amount.Generate(entity, arguments).ToInt();
        var stack = entity.Get<IInventories>(inventory).InventoryParts[partId].Cells[cellId].Stack;
        // An empty cell has no id to match, and GetAmount is reached only after the ids agree. The
        // bound is inclusive: if 5 are needed, 5 pass and 4 do not.
        return stack?.Id == stackId && stack.GetAmount() >= needed;
    }
}

/// <summary>Met if the player has a tool with the tag that is not worn out.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GatheringToolRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "item_tags")]
    readonly string toolTag = node.GetString("tool_tag");

    /// <summary>
    /// Uses the same lookup as GatheringToolDurabilityPrice, so for the same tag the requirement
    /// and the price find a tool under the same conditions.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.CharacterEntity().FindTool(toolTag) is not null;
}

/// <summary>Puts a countable item into a given cell, bypassing the cell's filter.</summary>
public sealed class LimitedInventoryStackCellReward(DataNode node) : LimitedInventoryStackReward(node)
{
    readonly int part = node.GetInt("part");
    readonly int cell = node.GetInt("cell");

    /// <summary>
    /// Returns true when nothing of the stack is left to place. An empty cell takes the whole
    /// stack. An occupied cell takes what Merge can move, and the rest stays in the stack: if 5 of
    /// 8 fit, 3 remain and the result is false.
    /// </summary>
    protected override bool Give(IInventoryStack stack, IInventories inventories)
    {
        var target = inventories.InventoryParts[part].Cells[cell];
        if (target.Stack is not { } held)
        {
            target.Add(stack);
            return true;
        }
        // A stack that cannot merge, such as a different item, leaves the cell as it was.
        if (held.CheckMerge(stack))
            held.Merge(stack);
        return stack.IsEmpty;
    }
}

/// <summary>Puts a single item into a given cell if it is empty.</summary>
public sealed class SingleInventoryStackCellReward(DataNode node) : StackReward(node)
{
    readonly int part = node.GetInt("part");
    readonly int cell = node.GetInt("cell");

    /// <summary>
    /// If the cell is occupied, no stack is created and the item is not placed elsewhere. The
    /// result is the same either way, so callers cannot tell from it whether the item was given.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var target = GetInventories(entity).InventoryParts[part].Cells[cell];
        if (target.IsEmpty)
            target.Add(GetStack(entity).CreateStack(1));
        return EmptyResult();
    }
}

/// <summary>Changes the amount in the cell identified by the arguments, if it holds the item.</summary>
public sealed class AddStackAmountReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stack = node.GetString("stack");

    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The inventory argument is optional and falls back to "inventories". The part and cell
        // arguments are read without such a fallback.
        var inventory = arguments.ContainsKey("inventory_id") ? arguments.GetString("inventory_id") : "inventories";
        // The item id goes along with the indexes so that AddStackAmount can compare it with what
        // the cell holds.
        entity
            .Get<IInventories>(inventory)
            .AddStackAmount(
                stack,
                amount.Generate(entity, arguments).ToInt(),
                (int)arguments.GetLong("part_id"),
                (int)arguments.GetLong("cell_id")
            );
        return EmptyResult();
    }
}

/// <summary>Met if a player-owned inventory is empty.</summary>
public sealed class EmptyPlayerInventory(DataNode node) : Requirement(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventory = node.GetString("inventory");

    /// <summary>
    /// The name is resolved through PlayerInventory, not through the entity's components as in
    /// InventoryCostAmount.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) => entity.PlayerInventory(inventory).IsEmpty;
}

/// <summary>
/// The total cost of one player inventory, found by name through PlayerInventory.
/// InventoryCostAmount does the same for an inventory component of the entity itself.
/// </summary>
public sealed class PlayerInventoryCostAmount(DataNode node) : Amount(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventory = node.GetString("inventory", "inventories");

    public override double Generate(IEntity entity, IArguments arguments) => entity.PlayerInventory(inventory).Cost();
}

/// <summary>
/// Empties one player inventory. The node has to name it, since no default is given here, unlike in
/// PlayerInventoryCostAmount.
/// </summary>
public sealed class PlayerClearInventoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventory = node.GetString("inventory");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.PlayerInventory(inventory).ClearCells();
        return EmptyResult();
    }
}

/// <summary>Removes up to the amount of an item.</summary>
public sealed class RemoveStackInventoryReward(DataNode node) : OwnInventoryReward(node, "inventories")
{
    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The amount is evaluated at each award, so it can depend on the entity and arguments. No
        // cell is given, which leaves the choice of cells to the inventories.
        GetInventories(entity).RemoveStackAmount(stackId, amount.Generate(entity, arguments).ToInt());
        return EmptyResult();
    }
}

/// <summary>Removes up to the amount of an item from a given cell.</summary>
public sealed class CellRemoveInventoryStackReward(DataNode node) : OwnInventoryReward(node, "inventories")
{
    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");
    readonly int partId = node.GetInt("part_id");
    readonly int cellId = node.GetInt("cell_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var removed = amount.Generate(entity, arguments).ToInt();
        var cell = GetInventories(entity).InventoryParts[partId].Cells[cellId];
        // An empty cell or a different item is left alone. The else belongs to the inner test:
        // with 10 held, removing 4 leaves 6, while removing 10 or 25 clears the cell, so no stack
        // with a zero amount stays behind.
        if (cell.Stack is { } stack && stack.Id == stackId)
            if (removed < stack.GetAmount())
                stack.ChangeAmount(-removed);
            else
                cell.Clear();
        return EmptyResult();
    }
}

/// <summary>
/// Empties one cell whatever item it holds. It hands "equip" to the base class, where the other
/// rewards of this kind hand over "inventories".
/// </summary>
[DslEntityScope(EntityScope.Character)]
public sealed class ClearInventoryCellReward(DataNode node) : OwnInventoryReward(node, "equip")
{
    readonly int partId = node.GetInt("part_id");
    readonly int cellId = node.GetInt("cell_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var cell = GetInventories(entity).InventoryParts[partId].Cells[cellId];
        // Clear is called only on a cell that holds something; an empty one is left untouched.
        if (!cell.IsEmpty)
            cell.Clear();
        return EmptyResult();
    }
}

/// <summary>
/// Empties the cells of the whole inventory, where ClearInventoryCellReward empties a single one.
/// </summary>
public sealed class ClearInventoryReward(DataNode node) : OwnInventoryReward(node, "inventories")
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        GetInventories(entity).ClearCells();
        return EmptyResult();
    }
}

/// <summary>Reduces the durability of one equipped item. Weapons are skipped: they wear out by attacking.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class DecreaseInventoryStackDurabilityReward(DataNode node) : Reward(node)
{
    /// <summary>
    /// An index into part 0 of the equipment. The other parts cannot be reached from here.
    /// </summary>
    readonly int cellIndex = node.GetInt("cell_index");
    readonly IAmount durability = node.GetAmount("durability");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var equipment = entity.Equipment();
        // The type test does the filtering: an empty cell and a stack of another type both fail
        // it, and nothing happens.
        if (equipment.InventoryParts[0].Cells[cellIndex].Stack is DurabilityInventoryStack stack)
        {
            // The amount is negated, so a positive setting wears the item down: 10 with a setting
            // of 3 becomes 7.
            stack.AddDurability(-durability.Generate(entity, arguments).ToInt());
            // Tested after the wear is applied, so an item that breaks through this award is
            // removed at once.
            if (((IDurabilityInventoryStack)stack).IsBroken)
                equipment.RemoveStack(stack);
        }
        return EmptyRewardResult.Instance;
    }
}

/// <summary>
/// Changes the durability of the most worn tool with a tag. Removes the tool at zero, even if it is unbreakable.
/// </summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GatheringToolReward(DataNode node) : Reward(node)
{
    [DslField(type: "item_tags")]
    readonly string toolTag = node.GetString("tool_tag");

    /// <summary>
    /// Added with its sign: a negative value wears the tool and a positive one repairs it.
    /// </summary>
    readonly int diff = node.GetInt("diff");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Sorting by durability puts the most worn tool first, paired with the inventories that
        // hold it. Without a matching tool, FirstOrDefault yields a pair of nulls.
        var (inventories, tool) = entity
            .CharacterEntity()
            .Tools(toolTag)
            .OrderBy(found => found.Tool.Durability)
            .FirstOrDefault();
        tool?.AddDurability(diff);
        // With a diff of -5 and tools at 12 and 3, the second is chosen, falls below 1 and is
        // removed. Without a tool the comparison with null is false, so the null inventories are
        // never used.
        if (tool?.Durability < 1)
            inventories.RemoveStack(tool);
        return EmptyResult();
    }
}

/// <summary>Dismisses the trader if it has an offer.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ClearTraderReward(DataNode node) : PlayerTraderReward(node)
{
    /// <summary>
    /// The base class supplies the trader model. The test keeps Clear from running when there is no
    /// offer to dismiss.
    /// </summary>
    protected override void Award(PlayerTraderModel model, IEntity entity, IArguments arguments)
    {
        if (model.CheckTraderInfo())
            model.Clear();
    }
}

sealed class UnusedInventoryItemBehaviourTypes : TypeTable<IInventoryItemBehaviour>
{
    public UnusedInventoryItemBehaviourTypes()
    {
        Add<AddResourceInventoryItemBehaviour>("add_resource");
        // The key does not resemble the class name. This entry creates an item, while
        // "composite_random" runs another behaviour.
        Add<RandomItemInventoryItemBehaviour>("probability_reward");
        Add<CompositeRandomInventoryItemBehaviour>("composite_random");
    }
}

sealed class UnusedPlayerCellRequirementTypes : TypeTable<IRequirement>
{
    public UnusedPlayerCellRequirementTypes()
    {
        Add<EmptyPlayerInventory>("empty_player_inventory");
    }
}

sealed class UnusedPlayerCellAmountTypes : TypeTable<IAmount>
{
    public UnusedPlayerCellAmountTypes()
    {
        Add<PlayerInventoryCostAmount>("player_inventory_cost");
    }
}

sealed class UnusedInventoryRewardTypes : TypeTable<IReward>
{
    public UnusedInventoryRewardTypes()
    {
        Add<LimitedInventoryStackCellReward>("entity_limited_inventory_stack_cell");
        Add<SingleInventoryStackCellReward>("entity_single_inventory_stack_cell");
        Add<AddStackAmountReward>("add_stack_amount");
        Add<RemoveStackInventoryReward>("remove_stack");
        Add<CellRemoveInventoryStackReward>("cell_remove_stack");
        Add<ClearInventoryCellReward>("clear_cell");
        Add<ClearInventoryReward>("clear_inventory");
        Add<DecreaseInventoryStackDurabilityReward>("decrease_inventory_stack_durability");
        Add<GatheringToolReward>("gathering_tool");
        // Works on an inventory found through PlayerInventory, whereas "clear_inventory" uses the
        // one its base class resolves from the entity.
        Add<PlayerClearInventoryReward>("player_clear_inventory");
    }
}

sealed class UnusedInventoryRequirementTypes : TypeTable<IRequirement>
{
    public UnusedInventoryRequirementTypes()
    {
        Add<CellInventoryStackRequirement>("cell_stack_inventory");
        // The reward table has the same key for GatheringToolReward, which changes a tool, while
        // this entry only looks for one.
        Add<GatheringToolRequirement>("gathering_tool");
    }
}

sealed class UnusedInventoryPriceTypes : TypeTable<IPrice>
{
    public UnusedInventoryPriceTypes()
    {
        Add<GatheringToolDurabilityPrice>("gathering_tool_durability");
    }
}

sealed class UnusedInventoryAmountTypes : TypeTable<IAmount>
{
    public UnusedInventoryAmountTypes()
    {
        Add<InventoryCostAmount>("inventory_cost");
        Add<PlayerInventoryEmptyCellsAmount>("player_inventory_empty_cells");
        Add<BuilderContainerWeightAmount>("builder_container_weight");
    }
}

sealed class UnusedTraderRewardTypes : TypeTable<IReward>
{
    public UnusedTraderRewardTypes()
    {
        Add<ClearTraderReward>("clear_trader");
    }
}
