using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;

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

public sealed class ItemPlayerNodeCondition(ItemNodeConditionDescription description)
    : BehaviourNodeCondition<ItemNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.PlayerCharacter.Carries(stack => stack.Id == Description.Item);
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

public sealed class ItemTagNodeCondition(ItemTagNodeConditionDescription description)
    : BehaviourNodeCondition<ItemTagNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.Carries(stack => stack.HasAnyTag(Description.ItemTag));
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

public sealed class ContainTaggedStackNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslAllowedValues("inventories", "equip")]
    public string Inventories { get; } = node.GetString("inventories");

    [DslField(type: "inventories")]
    public HashSet<string> InventoryIds { get; } = node.GetHashSetList("inventory_ids");

    public HashSet<string> StackTags { get; } = node.GetHashSetList("stack_tags");
}

public sealed class ContainTaggedStackNodeCondition(ContainTaggedStackNodeConditionDescription description)
    : BehaviourNodeCondition<ContainTaggedStackNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc
            .Owner.Get<IInventories>(Description.Inventories)
            .InventoryParts.Any(part =>
                Description.InventoryIds.Contains(part.Description.Id)
                && part.Cells.Holds(stack => stack.GetAmount() >= 1 && stack.HasAnyTag(Description.StackTags))
            );
}

public sealed class TaggedInventorySlotIsEmptyNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    [DslAllowedValues("inventories", "equip")]
    public string Inventories { get; } = node.GetString("inventories");

    [DslField(type: "inventories")]
    public string Inventory { get; } = node.GetString("inventory");

    public string CellTag { get; } = node.GetString("cell_tag");
}

/// <summary>Does not pass if there is no such cell.</summary>
public sealed class TaggedInventorySlotIsEmptyNodeCondition(
    TaggedInventorySlotIsEmptyNodeConditionDescription description
) : BehaviourNodeCondition<TaggedInventorySlotIsEmptyNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc
            .Owner.Get<IInventories>(Description.Inventories)
            .InventoryParts.Where(part => part.Description.Id == Description.Inventory)
            .SelectMany(part => part.Cells)
            .OfType<TagInventoryCell>()
            .FirstOrDefault(cell => cell.Tag == Description.CellTag)
            is { } slot
        && (slot.Stack?.GetAmount() ?? 0) == 0;
}

public sealed class FullInventoryBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.Inventories.FreeCellsCount() == 0;
}

public sealed class PlayerEquipConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public string Stack { get; } = node.GetString("stack");

    public HashSet<string> IgnoreTags { get; } = node.GetHashSetList("ignore_tags");
}

public sealed class PlayerEquipCondition(PlayerEquipConditionDescription description)
    : BehaviourNodeCondition<PlayerEquipConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc
            .PlayerCharacter.Slots(tag => !Description.IgnoreTags.Contains(tag))
            .Holds(stack => stack.Id == Description.Stack);
}

public sealed class PlayerEquipStackTagNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public HashSet<string> CellsTags { get; } = node.GetHashSetList("cells_tags");

    public HashSet<string> StackTags { get; } = node.GetHashSetList("stack_tags");
}

public sealed class PlayerEquipStackTagNodeCondition(PlayerEquipStackTagNodeConditionDescription description)
    : BehaviourNodeCondition<PlayerEquipStackTagNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc
            .PlayerCharacter.Slots(Description.CellsTags.Contains)
            .Holds(stack => stack.HasAnyTag(Description.StackTags));
}

public class ValueNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public double Value { get; } = node.GetDouble("value");
}

public sealed class PlayerEquipTagValueNodeConditionDescription(DataNode node) : ValueNodeConditionDescription(node)
{
    public HashSet<string> Tags { get; } = node.GetHashSetList("tags");
}

public sealed class PlayerEquipTagValueNodeCondition(PlayerEquipTagValueNodeConditionDescription description)
    : BehaviourNodeCondition<PlayerEquipTagValueNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        Description.Value <= npc.PlayerCharacter.Slots(Description.Tags.Contains).Worth();
}

public sealed class PlayerEquipValueNodeCondition(ValueNodeConditionDescription description)
    : BehaviourNodeCondition<ValueNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => Description.Value <= npc.PlayerCharacter.Equip.Cells.Worth();
}

public sealed class CharacterEquipValueNodeCondition(ValueNodeConditionDescription description)
    : BehaviourNodeCondition<ValueNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => Description.Value <= npc.Owner.Equip.Cells.Worth();
}

/// <summary>Passes if the owner's equipment is worth more than a multiple of the target's.</summary>
public sealed class TargetEquipRatioNodeCondition(ValueNodeConditionDescription description)
    : BehaviourNodeCondition<ValueNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc.Target is { } target && Description.Value < npc.Owner.Equip.Cells.Worth() / target.Equip.Cells.Worth();
}

public sealed class RadiusDetectBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    public double Radius { get; } = node.GetDouble("radius");

    [DslField(type: "inventories")]
    public HashSet<string> Inventories { get; } = node.GetHashSetList("inventories");

    public bool Include { get; } = node.GetBool("include");

    [DslField(type: "avatars")]
    public HashSet<string> Avatars { get; } = node.GetHashSetList("avatars");

    public bool CheckAvatar(string avatarId) => Avatars.Contains(avatarId) == Include;
}

/// <summary>Passes if a corpse nearby holds something that the owner has room for.</summary>
public sealed class AvailableLootCorpseBehaviourNodeCondition(RadiusDetectBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<RadiusDetectBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc)
    {
        foreach (var corpse in npc.Location.Characters)
            if (
                corpse.IsDead
                && Description.CheckAvatar(corpse.AvatarDescription.Id)
                && corpse.IsWithin((float)Description.Radius, npc.Owner)
                && CheckLoot(corpse.Inventories, npc.Owner.Inventories)
            )
                return true;
        return false;
    }

    bool CheckLoot(IInventories loot, IInventories bag) =>
        !loot.IsEmpty
        && (
            bag.InventoryParts.Any(part =>
                Description.Inventories.Contains(part.Description.Id) && part.Cells.Any(cell => cell.IsEmpty)
            ) || loot.Cells.Holds(bag.CheckMerge)
        );
}

public sealed class PutToBuildingBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    /// <summary>Empty for all loot objects.</summary>
    [DslField(type: "loot_objects")]
    public HashSet<string> LootObjects { get; } = node.GetHashSetList("loot_objects");
}

/// <summary>Passes if the owner can walk up to a container with a free cell.</summary>
public sealed class AvailablePutTargetBehaviourNodeCondition(PutToBuildingBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<PutToBuildingBehaviourNodeConditionDescription>(description)
{
    static readonly Vector3[] Sides = [Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX];

    readonly NavigationPath path = new();

    public override bool Check(Agent npc)
    {
        foreach (var container in npc.Location.LootObjects)
        {
            if (
                Description.LootObjects.Count > 0 && !Description.LootObjects.Contains(container.Id)
                || container.Inventories.FreeCellsCount() == 0
            )
                continue;
            foreach (var side in Sides)
                if (
                    World.Current.Navigation.FindPath(npc.Position, container.Position + side, path, tolerance: 0)
                    && path.Status == PathStatus.Complete
                )
                    return true;
        }
        return false;
    }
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
