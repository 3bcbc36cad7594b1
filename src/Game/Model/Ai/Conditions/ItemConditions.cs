using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Ai.Conditions;

public sealed class ItemNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public string Item { get; } = node.GetString("item");
}

public sealed class ItemNodeCondition(ItemNodeConditionDescription description)
    : BehaviourNodeCondition<ItemNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.Carries(stack => stack.Id == Description.Item);
}

public sealed class ToolConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField("tool", "inventory_stacks")]
    public string ToolId { get; } = node.GetString("tool");
}

public sealed class ToolCondition(ToolConditionDescription description)
    : BehaviourNodeCondition<ToolConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.Carries(stack => stack.Id == Description.ToolId);
}

public class ItemTagNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField("tag")]
    public HashSet<string> ItemTag { get; } = node.GetHashSetList("tag");
}

public sealed class InventoriesItemTagNodeConditionDescription(DataNode node) : ItemTagNodeConditionDescription(node)
{
    [DslAllowedValues("inventories", "equip")]
    public string Inventories { get; } = node.GetString("inventories");
}

public sealed class InventoriesItemTagNodeCondition(InventoriesItemTagNodeConditionDescription description)
    : BehaviourNodeCondition<InventoriesItemTagNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc.Owner.Get<IInventories>(Description.Inventories).Cells.Holds(stack => stack.HasAnyTag(Description.ItemTag));
}

static class CarriedItems
{
    public static bool Carries(this CharacterModel character, Func<IInventoryStack, bool> matches) =>
        character.Equip.Cells.Holds(matches) || character.Inventories.Cells.Holds(matches);

    public static bool Holds(this IEnumerable<IInventoryCell> cells, Func<IInventoryStack, bool> matches) =>
        cells.Any(cell => cell.Stack is { } stack && matches(stack));

    /// <summary>Returns the equipment cells whose tag matches.</summary>
    public static IEnumerable<IInventoryCell> Slots(this CharacterModel character, Func<string, bool> matches) =>
        character.Equip.Cells.OfType<TagInventoryCell>().Where(cell => matches(cell.Tag));

    /// <summary>Sums the items' base costs, regardless of amount and wear.</summary>
    public static float Worth(this IEnumerable<IInventoryCell> cells) =>
        cells.Sum(cell => cell.Stack?.GetDescription().StackCost.Amount ?? 0);
}
