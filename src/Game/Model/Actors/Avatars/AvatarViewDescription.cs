using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors.Avatars;

/// <summary>Looks, sounds and display name of an avatar. Variants share the view of their base.</summary>
public sealed class AvatarViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Used when the record lists no extension controllers.</summary>
    public static readonly List<string> DefaultExtensionControllers = ["simple_attitude", "hidden", "hidden_icon"];

    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    /// <summary>Uses a random human name instead of <see cref="Name"/>.</summary>
    public bool IsRandomName { get; } = node.GetBool("is_random_name");

    public bool HideName { get; } = node.GetBool("hide_name");

    /// <summary>The template used for the player's own character.</summary>
    [DslField("prefab")]
    public GenderTemplates Template { get; } = new(node.TryGetNode("prefab"));

    /// <summary>NPC templates. Each character picks one at spawn and keeps it.</summary>
    [DslField("prefabs_location")]
    public List<GenderTemplates> LocationTemplates { get; } =
        node.GetNodeList("prefabs_location").ConvertAll(templates => new GenderTemplates(templates));

    [DslField(type: "content_view")]
    public List<string> Emotions { get; } = node.GetStringList("emotions");

    /// <summary>Speech lines.</summary>
    [DslField(type: "terms")]
    public List<string> Phrases { get; } = node.GetStringList("phrases");

    [DslField(type: "death_animation_associations")]
    public string DeathAnimations { get; } = node.GetString("death_animations");

    [DslField(type: "audio_views")]
    public string DeathSound { get; } = node.GetString("death_sound");

    /// <summary>Footstep sounds by location type.</summary>
    [DslField("step_sound_location")]
    public Descriptions<StepSoundView> StepSounds { get; } =
        CreateDescriptions<StepSoundView>(node.TryGetNode("step_sound_location"));

    /// <summary>Hurt sounds; one is picked at random.</summary>
    [DslField("get_damage")]
    public HurtSounds GetDamage { get; } = new(node.TryGetNode("get_damage"));

    [DslField("aggression_sound", "audio_views")]
    public List<string> AgressionSound { get; } = node.GetStringList("aggression_sound");

    /// <summary>Minimum and maximum seconds between aggression sounds.</summary>
    [DslField("aggression_sound_time")]
    public List<float> AgressionSoundTime { get; } = node.GetFloatList("aggression_sound_time");

    [DslField(type: "audio_views")]
    public string LootSound { get; } = node.GetString("loot_sound");

    [DslField(type: "sprites")]
    public string LootIcon { get; } = node.GetString("loot_icon");

    // Tags of the selection markers for use, attack and looting.
    public string UseControllerTag { get; } = node.GetString("use_controller_tag");

    public string AttackControllerTag { get; } = node.GetString("attack_controller_tag");

    public string DeathControllerTag { get; } = node.GetString("death_controller_tag", "character");

    /// <summary>Fights like a player.</summary>
    public bool IsBot { get; } = node.GetBool("is_bot");

    public bool IsAnimal { get; } = node.GetBool("is_animal");

    /// <summary>Drawn with a rim light.</summary>
    public bool IsRare { get; } = node.GetBool("is_rare");

    /// <summary>Its steps shake the camera.</summary>
    public bool Shake { get; } = node.GetBool("shake");

    /// <summary>Its breath is audible in cold locations.</summary>
    public bool Breath { get; } = node.GetBool("breath");

    /// <summary>Locomotion styles. Each character picks one and keeps it.</summary>
    public List<int> MovementMode { get; } = node.GetIntList("movement_mode");

    /// <summary>The speed the walk animation was authored for; 0 disables speed matching.</summary>
    public float AnimationMoveSpeed { get; } = node.GetFloat("animation_move_speed");

    /// <summary>Damage dealt to walls per hit.</summary>
    public int WallDamage { get; } = node.GetInt("wall_damage");

    /// <summary>Health colour as RGBA, 0 to 255; transparent unless all four numbers are given.</summary>
    [DslField("color_hp_bar")]
    public Color32 ColorHp { get; } =
        node.GetIntList("color_hp_bar").Count >= 4 ? node.GetColor32("color_hp_bar") : default;

    /// <summary><see cref="ColorHp"/> without its transparency.</summary>
    public Color32 ColorHpBar => ColorHp == default ? default : ColorHp with { A = 255 };

    /// <summary>Body parts that attackers aim at.</summary>
    public List<int> TargetBodyParts { get; } = node.GetIntList("target_body_parts");

    public bool UseAfterDeath { get; } = node.GetBool("use_after_death", true);

    public bool FollowDeathPoint { get; } = node.GetBool("follow_death_point", true);

    public List<string> ExtensionControllers { get; } =
        node.GetStringList("extension_controllers", DefaultExtensionControllers);

    /// <summary>Extra parameters for specialized views.</summary>
    [DslField("params")]
    public DataNode ParamNode { get; } = node.TryGetNode("params");
}

/// <summary>Male and female templates; the female one defaults to the male one.</summary>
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
