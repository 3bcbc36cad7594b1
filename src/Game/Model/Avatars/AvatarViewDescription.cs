using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Avatars;

/// <summary>How the characters of a kind look, sound and are called. Variants look as their basis does.</summary>
public sealed class AvatarViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>What every character can show that does not say otherwise.</summary>
    public static readonly List<string> DefaultExtensionControllers = ["simple_attitude", "hidden", "hidden_icon"];

    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    /// <summary>It is called by one of the names of people instead.</summary>
    public bool IsRandomName { get; } = node.GetBool("is_random_name");

    public bool HideName { get; } = node.GetBool("hide_name");

    /// <summary>The body of the player himself.</summary>
    [DslField("prefab")]
    public GenderTemplates Template { get; } = new(node.TryGetNode("prefab"));

    /// <summary>The bodies of all others, one of which each gets for life.</summary>
    [DslField("prefabs_location")]
    public List<GenderTemplates> LocationTemplates { get; } =
        node.GetNodeList("prefabs_location").ConvertAll(templates => new GenderTemplates(templates));

    [DslField(type: "content_view")]
    public List<string> Emotions { get; } = node.GetStringList("emotions");

    /// <summary>Lines to say.</summary>
    [DslField(type: "terms")]
    public List<string> Phrases { get; } = node.GetStringList("phrases");

    [DslField(type: "death_animation_associations")]
    public string DeathAnimations { get; } = node.GetString("death_animations");

    [DslField(type: "audio_views")]
    public string DeathSound { get; } = node.GetString("death_sound");

    /// <summary>By the kind of location.</summary>
    [DslField("step_sound_location")]
    public Descriptions<StepSoundView> StepSounds { get; } =
        CreateDescriptions<StepSoundView>(node.TryGetNode("step_sound_location"));

    /// <summary>One of them sounds when it is hurt.</summary>
    [DslField("get_damage")]
    public HurtSounds GetDamage { get; } = new(node.TryGetNode("get_damage"));

    [DslField("aggression_sound", "audio_views")]
    public List<string> AgressionSound { get; } = node.GetStringList("aggression_sound");

    /// <summary>The least and the most seconds between two of them.</summary>
    [DslField("aggression_sound_time")]
    public List<float> AgressionSoundTime { get; } = node.GetFloatList("aggression_sound_time");

    [DslField(type: "audio_views")]
    public string LootSound { get; } = node.GetString("loot_sound");

    [DslField(type: "sprites")]
    public string LootIcon { get; } = node.GetString("loot_icon");

    // The marks over whoever can be used, attacked or searched.
    public string UseControllerTag { get; } = node.GetString("use_controller_tag");

    public string AttackControllerTag { get; } = node.GetString("attack_controller_tag");

    public string DeathControllerTag { get; } = node.GetString("death_controller_tag", "character");

    /// <summary>It fights as a player would.</summary>
    public bool IsBot { get; } = node.GetBool("is_bot");

    public bool IsAnimal { get; } = node.GetBool("is_animal");

    /// <summary>It has a rim of light.</summary>
    public bool IsRare { get; } = node.GetBool("is_rare");

    /// <summary>The ground shakes under it.</summary>
    public bool Shake { get; } = node.GetBool("shake");

    /// <summary>Its breath can be heard where it is cold.</summary>
    public bool Breath { get; } = node.GetBool("breath");

    /// <summary>Ways to walk, one of which each gets for life.</summary>
    public List<int> MovementMode { get; } = node.GetIntList("movement_mode");

    /// <summary>The speed for which its steps were made; 0 when they fit any.</summary>
    public float AnimationMoveSpeed { get; } = node.GetFloat("animation_move_speed");

    /// <summary>What a blow of it does to a wall.</summary>
    public int WallDamage { get; } = node.GetInt("wall_damage");

    /// <summary>The colour of its health, as red, green, blue and opacity up to 255.</summary>
    [DslField("color_hp_bar")]
    public Color32 ColorHp { get; } = node.GetColor32("color_hp_bar");

    /// <summary>The parts of the body at which others aim.</summary>
    public List<int> TargetBodyParts { get; } = node.GetIntList("target_body_parts");

    public bool UseAfterDeath { get; } = node.GetBool("use_after_death", true);

    public bool FollowDeathPoint { get; } = node.GetBool("follow_death_point", true);

    public List<string> ExtensionControllers { get; } =
        node.GetStringList("extension_controllers", DefaultExtensionControllers);

    /// <summary>For views that know more than others.</summary>
    [DslField("params")]
    public DataNode ParamNode { get; } = node.TryGetNode("params");
}

/// <summary>Templates for a man and a woman; without one of her own she has his.</summary>
public sealed class GenderTemplates(DataNode node)
{
    [DslField(type: "templates")]
    public string Man { get; } = node.GetString("man");

    [DslField(type: "templates")]
    public string Woman { get; } = node.GetString("woman", node.GetString("man"));
}

public sealed class StepSoundView(string id, DataNode node) : Description(id)
{
    [DslField("step_sound", "audio_views")]
    public List<string> Step { get; } = node.GetStringList("step_sound");

    [DslField("run_sound", "audio_views")]
    public List<string> Run { get; } = node.GetStringList("run_sound");
}

public sealed class HurtSounds(DataNode node)
{
    [DslField(type: "audio_views")]
    public List<string> Man { get; } = node.GetStringList("man");

    [DslField(type: "audio_views")]
    public List<string> Woman { get; } = node.GetStringList("woman");
}
