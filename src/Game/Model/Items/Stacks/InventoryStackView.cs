using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Items.Stacks;

/// <summary>An item's display data: texts, sprites and sounds.</summary>
public sealed class InventoryStackView(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name", "Name");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description", "Description");

    [DslField(type: "terms")]
    public string FullDescription { get; } = node.GetString("full_description", "FullDescription");

    [DslField(type: "sprites")]
    public string Sprite { get; } = node.GetString("sprite");

    /// <summary>Pet sprites, indexed by gender.</summary>
    [DslField("gender_sprite", "sprites")]
    public List<string> GenderSprites { get; } = node.GetStringList("gender_sprite");

    /// <summary>Replaces the sprite while <see cref="ModFlag"/> is active.</summary>
    [DslField(type: "sprites")]
    public string SpriteMod { get; } = node.GetString("sprite_mod");

    [DslField("bool_flag")]
    public string ModFlag { get; } = node.GetString("bool_flag");

    /// <summary>Sprite overrides, keyed by the sprite they replace.</summary>
    [DslField(type: "sprites", ValueType = "sprites")]
    public OrderedDictionary<string, string> CustomSprites { get; } = node.TryGetDictionary("custom_sprites");

    /// <summary>The action of the use button.</summary>
    [DslAllowedValues("use", "build", "equip", "open_pet_box")]
    public string UseBehaviour { get; } = node.GetString("use_behaviour");

    [DslField(type: "terms")]
    public string UseBehaviourButtonText { get; } = node.GetString("use_behaviour_button_text");

    public bool ShowUseNotify { get; } = node.GetBool("show_use_notify", true);

    [DslField(type: "audio_views")]
    public string SoundUse { get; } = node.GetString("sound_use");

    [DslField("craft_complete_sound", "audio_views")]
    public List<string> SoundCraftComplete { get; } = node.GetStringList("craft_complete_sound");

    /// <summary>The body part shown while the item is equipped.</summary>
    public int Bodypart { get; } = node.GetInt("bodypart");

    /// <summary>True if the item is drawn over the head instead of replacing it.</summary>
    public bool IsHeadMask { get; } = node.GetBool("is_head_mask");

    /// <summary>True if the item is placed in build mode; its cell shows a badge.</summary>
    public bool IsBuilderItem { get; } = node.GetBool("is_builder_item");

    /// <summary>Pool key of the item's model in the scene.</summary>
    public string PoolItemId { get; } = node.GetString("pool_item_id");

    [DslField("pool_item_ui_id")]
    public string PoolItemUIid { get; } = node.GetString("pool_item_ui_id");
}
