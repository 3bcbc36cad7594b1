using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction;

public enum StructureType
{
    All,
    None,
    Foundation,
    Wall,
    Furniture,
}

/// <summary>Display data of a furniture kind, or of one grade of a floor or wall.</summary>
public sealed class StructureView(string id, DataNode node) : Description(id)
{
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField(type: "sprites")]
    public string Sprite { get; } = node.GetString("sprite");

    [DslField(type: "sprites")]
    public string DestructToolIcon { get; } = node.GetString("destruct_tool_icon");

    readonly (int X, int Y) coords = node.GetCell("coords");

    /// <summary>Offset from the anchor cell to the last cell of the footprint.</summary>
    public int CoordsX => coords.X;

    public int CoordsY => coords.Y;

    public StructureType StructureType { get; } =
        node.GetString("structure_type") is { Length: > 0 } type
            ? Enum.Parse<StructureType>(type, ignoreCase: true)
            : StructureType.None;

    /// <summary>The id of the floor, wall or furniture kind that this view builds.</summary>
    public string BaseStucture { get; } = node.GetString("base_stucture");

    [DslField("title_icon", "sprites")]
    public string LootTitleSprite { get; } = node.GetString("title_icon");

    [DslField(type: "audio_views")]
    public string LootSound { get; } = node.GetString("loot_sound");

    public string AnalyticsTag { get; } = node.GetString("analytics_tag");

    /// <summary>Shown when a requirement for building it fails.</summary>
    [DslField(type: "terms")]
    public string RequirementString { get; } = node.GetString("requirement_string");

    /// <summary>Shown when the build limit is reached.</summary>
    [DslField(type: "terms")]
    public string MaxCountString { get; } = node.GetString("max_count_string");

    /// <summary>The ground that steps on it sound like, as a location type; empty for the location's own.</summary>
    public string Ground { get; } = node.GetString("ground");

    [DslField("build_sounds", "audio_views")]
    public List<string> BuildSound { get; } = node.GetStringList("build_sounds");

    [DslField("upgrade_sounds", "audio_views")]
    public List<string> UpgradeSound { get; } = node.GetStringList("upgrade_sounds");

    [DslField("destroy_sounds", "audio_views")]
    public List<string> DestroySound { get; } = node.GetStringList("destroy_sounds");

    [DslField("pick_up_sounds", "audio_views")]
    public List<string> PickUpSound { get; } = node.GetStringList("pick_up_sounds");

    [DslField("repair_sounds", "audio_views")]
    public List<string> RepairSound { get; } = node.GetStringList("repair_sounds");

    /// <summary>Played for each blow of a creature that attacks the structure.</summary>
    [DslField("hit_sounds", "audio_views")]
    public List<string> HitSound { get; } = node.GetStringList("hit_sounds");

    /// <summary>The damage that a trap deals to a character who steps into it.</summary>
    public int DamageTrap { get; } = node.GetInt("damage_trap");

    /// <summary>For display only; the model's health comes from <see cref="BuildingDescription"/>.</summary>
    public int Health { get; } = node.GetInt("health");

    public bool CanPaint { get; } = node.GetBool("can_paint");

    [DslField(type: "audio_views")]
    public string UnlockSound { get; } = node.GetString("unlock_sound");

    public int SiegeAnimationIndex { get; } = node.GetInt("siege_animation_index");

    [DslField("progress_bar_scale")]
    public float LootProgressBarScale { get; } = node.GetFloat("progress_bar_scale", 0.75f);

    [DslField("progress_bar_offset")]
    public Vector3 LootProgressBarOffset { get; } =
        node.GetFloatList("progress_bar_offset") is { Count: > 0 } offset ? offset.GetVector3() : new Vector3(0, 70, 0);

    /// <summary>The build panel offers the structure only while this is met.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IRequirement BuilderRequirement { get; } = node.TryGetDescription<IRequirement>("builder_requirement");

    /// <summary>The sound of a siege hit, by tool.</summary>
    [DslField("siege_tools_sound", "inventory_stacks", ValueType = "audio_views")]
    public OrderedDictionary<string, string> SiegeToolsSounds { get; } = node.TryGetDictionary("siege_tools_sound");
}

/// <summary>Display data of a building collection.</summary>
public sealed class CollectionView(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    /// <summary>The dialog that opens while the collection is incomplete.</summary>
    [DslField("dialog_id", "dialogs")]
    public string DialogID { get; } = node.GetString("dialog_id");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    /// <summary>Empty keeps the dialog's default text.</summary>
    [DslField(type: "terms")]
    public string FinalizeButtonText { get; } = node.GetString("finalize_button_text");

    [DslField(type: "sprites")]
    public string Sprite { get; } = node.GetString("sprite");

    public float SpriteSize { get; } = node.GetFloat("sprite_size", 1);

    [DslField(type: "sprites")]
    public string TitleIcon { get; } = node.GetString("title_icon");

    public bool HideBackground { get; } = node.GetBool("hide_background");

    /// <summary>True if the collection can be used away from home.</summary>
    public bool AlwaysAvailable { get; } = node.GetBool("always_available");

    /// <summary>The notice shown on completion; empty for none.</summary>
    [DslField(type: "content_view")]
    public string CompleteNotifyDialogId { get; } = node.GetString("complete_notify_dialog_id");

    /// <summary>The index of the model part that stands for each item.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> Collections { get; } = node.TryGetIntDictionary("collections");
}
