using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Conditions;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Unused;

public class DetectEnemyRadiusConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "avatars")]
    public HashSet<string> Enemies { get; } = node.GetHashSetList("enemies");

    public float Radius { get; } = node.GetFloat("radius");
}

/// <summary>Passes if a listed avatar is near, dead or alive, even behind a wall.</summary>
public class DetectEnemyRadiusCondition(DetectEnemyRadiusConditionDescription description)
    : BehaviourNodeCondition<DetectEnemyRadiusConditionDescription>(description)
{
    public override bool Check(Agent npc)
    {
        foreach (var other in npc.Everyone)
            if (
                Vector3.Distance(npc.Position, other.Position) <= Description.Radius
                && Description.Enemies.Contains(other.AvatarDescription.Id)
                && CheckAngle(npc.Owner, other)
            )
                return true;
        return false;
    }

    protected virtual bool CheckAngle(CharacterModel owner, CharacterModel other) => true;
}

public sealed class DetectEnemyConeConditionDescription(DataNode node) : DetectEnemyRadiusConditionDescription(node)
{
    /// <summary>Full cone angle in degrees.</summary>
    public float Angle { get; } = node.GetFloat("angle");
}

public sealed class DetectEnemyConeCondition(DetectEnemyConeConditionDescription description)
    : DetectEnemyRadiusCondition(description)
{
    protected override bool CheckAngle(CharacterModel owner, CharacterModel other) =>
        owner.Position == other.Position
        || Angles.Between(owner.Forward, other.Position - owner.Position) <= description.Angle / 2;
}

public sealed class DetectFurnitureBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    public HashSet<string> Buildings { get; } = node.GetHashSetList("buildings");
}

public sealed class DetectFurnitureBehaviourNodeCondition(DetectFurnitureBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<DetectFurnitureBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc
            .Location.Builder.GetBuildings()
            .Exists(building => !building.IsBroken && Description.Buildings.Contains(building.Description.Id));
}

public sealed class LocationHaveAvatarNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "avatars")]
    public string AvatarId { get; } = node.GetString("avatar_id");
}

public sealed class LocationHaveAvatarNodeCondition(LocationHaveAvatarNodeConditionDescription description)
    : BehaviourNodeCondition<LocationHaveAvatarNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Location.FindCharacter(Description.AvatarId) is not null;
}

public sealed class ItemPlayerNodeCondition(ItemNodeConditionDescription description)
    : BehaviourNodeCondition<ItemNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.PlayerCharacter.Carries(stack => stack.Id == Description.Item);
}

public sealed class ItemTagNodeCondition(ItemTagNodeConditionDescription description)
    : BehaviourNodeCondition<ItemTagNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.Carries(stack => stack.HasAnyTag(Description.ItemTag));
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

public sealed class ProbabilityByTimeNodeCondition(ProbabilityNodeConditionDescription description)
    : BehaviourNodeCondition<ProbabilityNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => AiRandom.ClockSeeded.Value <= Description.Probability;
}

public sealed class CharacterRequirementBehaviourNodeCondition(RequirementBehaviourNodeConditionDescription description)
    : WrappedRequirementBehaviourNodeCondition(description)
{
    protected override IEntity GetEntity(Agent npc) => npc.Owner;
}

public sealed class VarEqualNodeCondition(VarNodeConditionDescription description)
    : BehaviourNodeCondition<VarNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.GetVar(Description.Key) == Description.Value;
}

public sealed class VarPeriodNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public string Key { get; } = node.GetString("key");

    public double Period { get; } = node.GetDouble("period");
}

/// <summary>Passes during the period that began at the time stored in a variable.</summary>
public sealed class VarPeriodNodeCondition(VarPeriodNodeConditionDescription description)
    : BehaviourNodeCondition<VarPeriodNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc.Player.TimeNow < npc.Owner.GetVar(Description.Key) + Description.Period;
}

public sealed class ExpiringVarNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public string Var { get; } = node.GetString("var");
}

/// <summary>Passes once the time stored in a variable is in the past.</summary>
public sealed class ExpiringVarNodeCondition(ExpiringVarNodeConditionDescription description)
    : BehaviourNodeCondition<ExpiringVarNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.GetVar(Description.Var) < npc.Player.TimeNow;
}

public sealed class AggressionNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public int Amount { get; } = node.GetInt("amount");
}

public sealed class AggressionNodeCondition(AggressionNodeConditionDescription description)
    : BehaviourNodeCondition<AggressionNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.AggressionLevel >= Description.Amount;
}

public sealed class DistanceToUniqueAvatarConditionDescription(DataNode node) : DistanceConditionDescription(node)
{
    [DslField(type: "avatars")]
    public string Avatar { get; } = node.GetString("avatar");
}

public sealed class DistanceToUniqueAvatarCondition(DistanceToUniqueAvatarConditionDescription description)
    : BehaviourNodeCondition<DistanceToUniqueAvatarConditionDescription>(description)
{
    public override bool Check(Agent npc)
    {
        foreach (var other in npc.Location.Characters)
            if (other.AvatarDescription.Id == Description.Avatar && other.IsWithin(Description.Distance, npc.Owner))
                return true;
        return false;
    }
}

public sealed class LocationHasPointNodeCondition(HasPointConditionDescription description)
    : BehaviourNodeCondition<HasPointConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Location.CheckPointOfInterest(Description.PointId);
}

sealed class UnusedNodeConditionTypes : TypeTable<IBehaviourNodeCondition, IBehaviourNodeConditionDescription>
{
    public UnusedNodeConditionTypes()
    {
        Add<AggressionNodeCondition>("aggression");
        Add<AvailableLootCorpseBehaviourNodeCondition>("available_loot_corpse");
        Add<AvailablePutTargetBehaviourNodeCondition>("available_put_target");
        Add<CharacterEquipValueNodeCondition>("character_equip_value");
        Add<CharacterRequirementBehaviourNodeCondition>("character_requirement");
        Add<ContainTaggedStackNodeCondition>("contain_tagged_stack");
        Add<DetectEnemyConeCondition, DetectEnemyConeConditionDescription>("detect_enemy_cone");
        Add<DetectEnemyRadiusCondition>("detect_enemy_radius");
        Add<DetectFurnitureBehaviourNodeCondition>("detect_furniture");
        Add<DistanceToUniqueAvatarCondition>("distance_to_avatar");
        Add<ExpiringVarNodeCondition>("expiring_var");
        Add<FullInventoryBehaviourNodeCondition>("full_inventories");
        Add<ItemPlayerNodeCondition>("item_player");
        Add<ItemTagNodeCondition>("item_tag");
        Add<LocationHasPointNodeCondition>("location_has_point");
        Add<LocationHaveAvatarNodeCondition>("location_have_avatar");
        Add<PlayerEquipCondition>("player_equip");
        Add<PlayerEquipStackTagNodeCondition>("player_equip_stack_tag");
        Add<PlayerEquipTagValueNodeCondition>("player_equip_tag_value");
        Add<PlayerEquipValueNodeCondition>("player_equip_value");
        Add<ProbabilityByTimeNodeCondition>("probability_by_time");
        Add<TaggedInventorySlotIsEmptyNodeCondition>("tagged_inventory_slot_is_empty");
        Add<TargetEquipRatioNodeCondition>("target_equip_ratio");
        Add<VarEqualNodeCondition>("var_equal");
        Add<VarPeriodNodeCondition>("var_period");
    }
}
