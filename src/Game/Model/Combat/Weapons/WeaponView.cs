/*
 * Reads a weapon's template, sounds, effect flags and preview settings from its data node once,
 * during construction. The properties have no setters, but the sound lists themselves remain
 * mutable and should be treated as read-only by callers.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Combat.Weapons;

/// <summary>Presentation data of a weapon.</summary>
public sealed class WeaponView(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// The data key differs from the property name, so the attribute states it explicitly.
    /// </summary>
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    public string PoolId { get; } = node.GetString("pool_id");

    /// <summary>Played when the wielder itself explodes.</summary>
    [DslField(type: "audio_views")]
    public string SelfSound { get; } = node.GetString("self_sound");

    [DslField(type: "audio_views")]
    public string FireSound { get; } = node.GetString("fire_sound");

    /// <summary>Hit sounds, one per attack variation.</summary>
    [DslField(type: "audio_views")]
    public List<string> HitSounds { get; } = node.GetStringList("hit_sounds");

    /// <summary>Miss sounds, one per attack variation.</summary>
    [DslField(type: "audio_views")]
    public List<string> HitEmptySounds { get; } = node.GetStringList("hit_empty_sounds");

    /// <summary>
    /// On unless the node turns it off; the other flags here pass no default.
    /// </summary>
    public bool HitMarkFx { get; } = node.GetBool("hit_mark_fx", true);

    public bool IsSteelarm { get; } = node.GetBool("is_steelarm");

    public int CountRefill { get; } = node.GetInt("count_refill");

    /// <summary>
    /// Falls back to 5 when the node gives no range.
    /// </summary>
    public float VisionRange { get; } = node.GetFloat("vision_range", 5);

    public bool HasPerk { get; } = node.GetBool("has_perk");

    /// <summary>Euler angles of the UI preview.</summary>
    public Vector3 UiRotation { get; } = node.GetVector3("ui_rotation", new Vector3(0, 130, 0));

    /// <summary>
    /// Falls back to 800, which goes with the default preview rotation of 130 about Y.
    /// </summary>
    public float UiScale { get; } = node.GetFloat("ui_scale", 800);
}
