using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model.Progression.Questing;

/// <summary>The kind of scene in which guidance is shown.</summary>
public enum QuestAssistScope
{
    Location = 0,
    GlobalMap = 1,
    Any = 2,
}

public static class QuestAssistScopeExtensions
{
    public static bool IsCompatibleWith(this QuestAssistScope assistScope, QuestAssistScope contextScope) =>
        assistScope == QuestAssistScope.Any || assistScope == contextScope;

    public static QuestAssistScope ParseFromDsl(string raw, QuestAssistScope defaultValue) =>
        raw.ToLowerInvariant() switch
        {
            "any" => QuestAssistScope.Any,
            "location" => QuestAssistScope.Location,
            "global_map" => QuestAssistScope.GlobalMap,
            _ => defaultValue,
        };
}

/// <summary>Describes how a quest is guided. Its "type" also selects the client's handler.</summary>
public class QuestAssistDescription(DataNode node) : TypedDescription(node.GetString("type"), node)
{
    public virtual QuestAssistScope Scope => QuestAssistScope.Location;

    /// <summary>False while it could lead only to containers that are empty or that the player cannot open yet.</summary>
    /// <param name="place">The location of its target; null if that has not been generated yet.</param>
    public virtual bool HasGoal(GlobalMapModel map, LocationModel? place) => true;
}

/// <summary>Guidance to a point in the location, with a marker above it and a path to it.</summary>
public abstract class PointOfInterestAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    /// <summary>Metres above the ground; 0 hides the marker.</summary>
    public float MarkerHeight { get; } = node.GetFloat("marker_height", 1.5f);
}

public sealed class ResourceObjectAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField("resource", "resource_objects")]
    public string ResourceName { get; } = node.GetString("resource");
}

public sealed class NpcAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField("npc_avatar", "avatars")]
    public string NpcAvatarId { get; } = node.GetString("npc_avatar");
}

public sealed class WorldPointAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    /// <summary>Zero in a template, where a placeholder stands for it.</summary>
    public Vector3 Position { get; } = node.GetValue("position") is string ? Vector3.Zero : node.GetVector3("position");

    /// <summary>In other locations it leads out of them. Empty shows the point in every location.</summary>
    [DslField(type: "locations")]
    public string LocationId { get; } = node.GetString("location_id");
}

public sealed class LootObjectAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField("loot_object", "loot_objects")]
    public string LootObjectName { get; } = node.GetString("loot_object");

    public int LootObjectIndex { get; } = node.GetInt("loot_object_index");

    public override bool HasGoal(GlobalMapModel map, LocationModel? place) => place is null || Find(place) is not null;

    /// <summary>Returns the container if something is in it and the player can open it.</summary>
    public LootObjectModel? Find(LocationModel place) =>
        place.LootObjects[LootObjectName].ElementAtOrDefault(LootObjectIndex) is { Inventories.IsEmpty: false } loot
        && (loot.UnlockModel.IsUnlocked || loot.CanUnlock(place))
            ? loot
            : null;
}

public sealed class FurnitureAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField(type: "builder_furnitures")]
    public string FurnitureId { get; } = node.GetString("furniture_id");

    /// <summary>Leads to the anvil at its side.</summary>
    public bool IsAnvil { get; } = node.GetBool("is_anvil");
}

/// <summary>Guidance to a source of an item at the current location: bodies first, then plants, chests and animals.</summary>
public sealed class ItemSourceAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField(type: "item_sources")]
    public string StackId { get; } = node.GetString("stack_id");
}

/// <summary>Guidance to the chest or station that holds an item or, without an item, to a chest that has room.</summary>
public sealed class ItemStoreAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");
}

/// <summary>Guidance to the lift or over the edge of the location, towards another one.</summary>
public sealed class WayOutAssistDescription(DataNode node) : PointOfInterestAssistDescription(node)
{
    [DslField(type: "locations")]
    public string LocationId { get; } = node.GetString("location_id");
}

/// <summary>Guidance into the player's hut.</summary>
public sealed class HutAssistDescription(DataNode node) : PointOfInterestAssistDescription(node);

/// <summary>Guidance to the fire at which the player can cook.</summary>
public sealed class FireAssistDescription(DataNode node) : PointOfInterestAssistDescription(node);

public sealed class MapLocationAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    /// <summary>A key of the world map's locations.</summary>
    public string LocationId { get; } = node.GetString("location_id");

    public override QuestAssistScope Scope => QuestAssistScope.GlobalMap;
}

/// <summary>Guidance that addresses a named widget.</summary>
public abstract class UiTargetAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    public string UiTargetId { get; } = node.GetString("ui_target_id");

    [DslField("scope")]
    public override QuestAssistScope Scope { get; } =
        QuestAssistScopeExtensions.ParseFromDsl(node.GetString("scope"), QuestAssistScope.Location);
}

public sealed class UiHighlightAssistDescription(DataNode node) : UiTargetAssistDescription(node);

public sealed class UiStackCellPlayerInventoryAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");
}

public sealed class UiStackCellLootAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");
}

public sealed class UiCraftItemAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    [DslField(type: "recipes")]
    public string RecipeId { get; } = node.GetString("recipe_id");
}

public sealed class UiInboxTakeButtonAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    public string ItemId { get; } = node.GetString("item_id");

    public override QuestAssistScope Scope => QuestAssistScope.Any;
}

/// <summary>Guidance that highlights an item's cell and then, once it is selected, the use button.</summary>
public abstract class StackSelectionAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    public const string DefaultUseButtonTargetId = "ui_inventory_use_button";

    public string UiScope { get; } = node.GetString("ui_scope", "all");

    public string UseButtonTargetId { get; } = node.GetString("use_button_target_id", DefaultUseButtonTargetId);
}

public sealed class UseInventoryItemAssistDescription(DataNode node) : StackSelectionAssistDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");

    public override QuestAssistScope Scope => QuestAssistScope.Any;
}

public sealed class EquipItemAssistDescription(DataNode node) : StackSelectionAssistDescription(node)
{
    [DslField(type: "inventory_stacks")]
    public List<string> Items { get; } = node.GetStringList("items");

    public bool SkipEquipped { get; } = node.GetBool("skip_equipped", true);
}

/// <summary>The guidance of another quest.</summary>
public sealed class QuestAssistReferenceDescription(DataNode node) : QuestAssistDescription(node)
{
    [DslField("quest", "quests")]
    public string QuestId { get; } = node.GetString("quest");

    public override QuestAssistScope Scope => QuestAssistScope.Any;
}

/// <summary>Guidance in steps; only the first step that has started and is not complete is shown.</summary>
public sealed class AssistSequenceDescription(DataNode node) : QuestAssistDescription(node)
{
    public List<AssistSequenceStepDescription> Steps { get; } =
        node.GetNodeList("steps").ConvertAll(step => new AssistSequenceStepDescription(step));

    public override QuestAssistScope Scope => QuestAssistScope.Any;
}

/// <summary>One step of a sequence.</summary>
public sealed class AssistSequenceStepDescription(DataNode node)
{
    public IRequirement StartRequirement { get; } = node.TryGetDescription<IRequirement>("start_requirement");

    public IRequirement CompleteRequirement { get; } =
        node.TryGetNode("complete_requirement").GetString("type") == ""
            ? Requirement.FalseRequirement
            : node.GetDescription<IRequirement>("complete_requirement");

    public List<QuestAssistDescription> Assists { get; } =
        node.GetDescriptionList<QuestAssistDescription>("assists").FindAll(assist => assist.Type != "");

    [DslField("scope")]
    public QuestAssistScope StepScope { get; } =
        QuestAssistScopeExtensions.ParseFromDsl(node.GetString("scope"), QuestAssistScope.Any);
}

sealed class QuestAssistDescriptionTypes : TypeTable<QuestAssistDescription>
{
    public QuestAssistDescriptionTypes()
    {
        Add<QuestAssistDescription>("");
        Add<ResourceObjectAssistDescription>("resource_object");
        Add<NpcAssistDescription>("npc");
        Add<WorldPointAssistDescription>("world_point");
        Add<MapLocationAssistDescription>("global_map_location");
        Add<LootObjectAssistDescription>("loot_object");
        Add<FurnitureAssistDescription>("furniture");
        Add<ItemSourceAssistDescription>("item_source");
        Add<ItemStoreAssistDescription>("item_store");
        Add<WayOutAssistDescription>("way_out");
        Add<HutAssistDescription>("hut");
        Add<FireAssistDescription>("fire");
        Add<ErrandAssistDescription>("errand");
        Add<QuestAssistReferenceDescription>("quest");
        Add<UiHighlightAssistDescription>("ui_highlight");
        Add<UiStackCellPlayerInventoryAssistDescription>("ui_stack_cell_player_inventory");
        Add<UiStackCellLootAssistDescription>("ui_stack_cell_loot");
        Add<UiCraftItemAssistDescription>("ui_craft_item");
        Add<UiInboxTakeButtonAssistDescription>("ui_inbox_take_button");
        Add<EquipItemAssistDescription>("equip_items");
        Add<UseInventoryItemAssistDescription>("use_inventory_item");
        Add<AssistSequenceDescription>("assist_sequence");
    }
}
