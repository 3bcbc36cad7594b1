using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Weapons;

/// <summary>How a weapon looks and sounds.</summary>
public sealed class WeaponView(string id, DataNode node) : Description(id)
{
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    public string PoolId { get; } = node.GetString("pool_id");

    /// <summary>The sound of the weapon itself, whether or not it hits.</summary>
    [DslField(type: "audio_views")]
    public string SelfSound { get; } = node.GetString("self_sound");

    [DslField(type: "audio_views")]
    public string FireSound { get; } = node.GetString("fire_sound");

    /// <summary>The sounds of a hit, one for each way to strike.</summary>
    [DslField(type: "audio_views")]
    public List<string> HitSounds { get; } = node.GetStringList("hit_sounds");

    /// <summary>The same for a blow into the air.</summary>
    [DslField(type: "audio_views")]
    public List<string> HitEmptySounds { get; } = node.GetStringList("hit_empty_sounds");

    public bool HitMarkFx { get; } = node.GetBool("hit_mark_fx", true);

    public bool IsSteelarm { get; } = node.GetBool("is_steelarm");

    public int CountRefill { get; } = node.GetInt("count_refill");

    public float VisionRange { get; } = node.GetFloat("vision_range", 5);

    public bool HasPerk { get; } = node.GetBool("has_perk");

    /// <summary>How it is turned where the interface shows it.</summary>
    public Vector3 UiRotation { get; } = node.GetVector3("ui_rotation", new Vector3(0, 130, 0));

    public float UiScale { get; } = node.GetFloat("ui_scale", 800);
}
