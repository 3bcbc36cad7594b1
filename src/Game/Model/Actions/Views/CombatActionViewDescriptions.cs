using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions.Views;

public sealed class WeaponAttackLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    /// <summary>The attacker blows itself up with the hit.</summary>
    public bool Kamikaze { get; } = node.GetBool("kamikaze");

    /// <summary>Variant of the "AttackSpecial" clip that replaces the weapon's own swing, or -1.</summary>
    public int SpecialAttack { get; } = node.GetInt("special_attack", -1);
}

public sealed class ArrowLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    /// <summary>Offset of an arrow that hits, backwards along its flight.</summary>
    public float AttachDepth { get; } = node.GetFloat("attach_depth");

    /// <summary>Seconds a stuck arrow stays visible.</summary>
    public float AttachTime { get; } = node.GetFloat("attach_time");

    /// <summary>Height of an arrow that missed and sticks in the ground.</summary>
    public float AttachHeight { get; } = node.GetFloat("attach_height");
}

/// <summary>The reaction of a stunned or pushed character.</summary>
public sealed class ReactionLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    public bool RunAnimation { get; } = node.GetBool("run_animation");

    public string Animation { get; } = node.GetString("animation");

    public int AnimationHash => RunAnimation ? TextHash.Of(Animation) : 0;

    public int AnimationIndex { get; } = node.GetInt("animation_index");

    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");

    /// <summary>Index into the character's effect places.</summary>
    public int Fx { get; } = node.GetInt("fx");
}

public sealed class PlayerDamageAreaStaticLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    [DslField(type: "templates")]
    public string EffectPath { get; } = node.GetString("effect_path");

    [DslField(type: "audio_views")]
    public string DamageSound { get; } = node.GetString("damage_sound");

    /// <summary>Plays while the area lasts.</summary>
    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");
}

public sealed class PrepareToThrowItemLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    [DslField("trajectory_prefab", "templates")]
    public string ThrowTrajectoryTemplate { get; } = node.GetString("trajectory_prefab");

    /// <summary>In the thrower's local space.</summary>
    public Vector3 TrajectoryStartingPoint { get; } = node.GetVector3("trajectory_starting_point");
}

public sealed class ThrowItemLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    /// <summary>The release position, in the thrower's local space. Keep it equal to the start of the aiming curve.</summary>
    public Vector3 ReleasePoint { get; } = node.GetVector3("release_point");

    /// <summary>Targets whose movement the throw leads.</summary>
    [DslField("predicted_avatars", "avatars")]
    public List<string> PredictedAvatarsIds { get; } = node.GetStringList("predicted_avatars");

    public float PredictionTime { get; } = node.GetFloat("prediction_time");

    /// <summary>Closer targets are not led.</summary>
    public float MinPredictionDistance { get; } = node.GetFloat("min_prediction_distance");

    /// <summary>Height added to the aim point.</summary>
    public float AimOffset { get; } = node.GetFloat("aim_offset");
}

sealed class CombatActionViewDescriptionTypes : TypeTable<LocationActionViewDescriptionBase>
{
    public CombatActionViewDescriptionTypes()
    {
        Add<WeaponAttackLocationActionViewDescription>(
            "simple_attack",
            "simple_attack_and_use_action",
            "follow_attack",
            "bow_attack",
            "crossbow_attack",
            "radius_attack",
            "self_radius_attack",
            "cone_attack",
            "cone_attack_spawn",
            "aimed_shot",
            "grenade_launcher_attack",
            "bombardier_attack",
            "minigun_attack",
            "flaregun_attack",
            "charge_attack"
        );
        Add<ArrowLocationActionViewDescription>("arrow", "arrow_hit", "arrow_miss");
        Add<ReactionLocationActionViewDescription>("stun_character", "push_character");
        Add<PlayerDamageAreaStaticLocationActionViewDescription>("player_damage_area_static");
        Add<PrepareToThrowItemLocationActionViewDescription>("prepare_to_throw_item");
        Add<ThrowItemLocationActionViewDescription>("throw_item", "empty_throw_item");
    }
}
