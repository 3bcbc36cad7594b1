using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Loot;

/// <summary>A container type. Its id must also exist in "location_objects" and "loot_object_views".</summary>
public sealed class LootObjectDescription(string id, DataNode node) : Description(id)
{
    [DslField("inventory", "inventories")]
    public string InventoryId { get; } = node.GetString("inventory");

    /// <summary>Awarded to a new container to fill it.</summary>
    [DslEntityScope(EntityScope.None)]
    [DslGivesArgument("player", "location", "location_object", "player_level", "player_first_loot")]
    public IReward CreationReward { get; } = node.TryGetDescription<IReward>("creation_reward");

    /// <summary>The player has to discover it, so guidance leads there only once it is open.</summary>
    public bool IsHidden { get; } = node.GetBool("is_hidden");

    [DslEmbedded]
    public UnlockDescription UnlockDescription { get; } = new("unlock", node);
}

/// <summary>An item that a container may hold.</summary>
public sealed class LootObjectInventoryItemDescription(DataNode node)
{
    [DslField("stack_id", "inventory_stacks")]
    public string ItemId { get; } = node.GetString("stack_id");

    public float Probability { get; } = node.GetFloat("probability", 1);

    /// <summary>The stack as it is saved.</summary>
    [DslField("stack")]
    public DataNode RawStack { get; } = node.GetNode("stack");
}

/// <summary>Presentation data of a container type.</summary>
public sealed class LootObjectView(string id, DataNode node) : TypedDescription(id, node)
{
    public const string DefaultTitleIcon = "UI/Icon_loot";
    public const float DefaultLootProgressBarScale = 0.75f;

    public static readonly Vector3 DefaultLootProgressBarOffset = new(0, 70, 0);

    [DslField("title_name", "terms")]
    public string Name { get; } = node.GetString("title_name");

    [DslField("title_icon", "sprites")]
    public string LootTitleSprite { get; } = node.GetString("title_icon", DefaultTitleIcon);

    /// <summary>Visual variants, selected by <see cref="LootObjectModel.TemplateIndex"/>.</summary>
    [DslField("prefabs", "templates")]
    public List<string> Templates { get; } = node.GetStringList("prefabs");

    /// <summary>One sound per variant.</summary>
    [DslField(type: "audio_views")]
    public List<string> LootSounds { get; } = node.GetStringList("loot_sounds");

    /// <summary>One sound per variant.</summary>
    [DslField(type: "audio_views")]
    public List<string> UnlockSounds { get; } = node.GetStringList("unlock_sounds");

    /// <summary>Minimum and maximum yaw in degrees.</summary>
    public Vector2 RotationRandom { get; } = node.GetVector2("rotation_random");

    /// <summary>Maximum offset from the generated position, in metres.</summary>
    public float TranslateRandom { get; } = node.GetFloat("translate_random");

    public float LootProgressBarScale { get; } = node.GetFloat("loot_progress_bar_scale", DefaultLootProgressBarScale);

    public Vector3 LootProgressBarOffset { get; } =
        node.GetVector3("loot_progress_bar_offset", DefaultLootProgressBarOffset);

    /// <summary>The item shown as needed to unlock the container.</summary>
    [DslField(type: "inventory_stacks")]
    public string UnlockRequirementStackId { get; } = node.GetString("unlock_requirement_stack_id");
}

sealed class LootObjectViewTypes : TypeTable<LootObjectView>
{
    public LootObjectViewTypes() => Add<LootObjectView>("");
}
