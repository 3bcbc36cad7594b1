using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Lighting;

/// <summary>Sun and ambient colour at one time of day.</summary>
public readonly record struct LightPhase(Color Light, Color Ambient)
{
    public static LightPhase White => new(Color.White, Color.White);

    public static LightPhase Lerp(LightPhase from, LightPhase to, float t) =>
        new(Color.Lerp(from.Light, to.Light, t), Color.Lerp(from.Ambient, to.Ambient, t));
}

/// <summary>The point light around the player in the dark.</summary>
public readonly record struct NightGlow(Color Color, float Range)
{
    /// <summary>The light of the embers at the player's belt.</summary>
    public static NightGlow Ember => new(new Color(0.8f, 0.56f, 0.32f), 5.5f);
}

/// <summary>The time-of-day lighting of a location.</summary>
public sealed record SunLightSystemData
{
    static readonly Curve Flat = new([new CurveKey(0, 0), new CurveKey(1, 0)]);

    public LightPhase Morning { get; init; } = LightPhase.White;

    public LightPhase Day { get; init; } = LightPhase.White;

    public LightPhase Evening { get; init; } = LightPhase.White;

    public LightPhase DarkestNight { get; init; } = LightPhase.White;

    public LightPhase Night { get; init; } = LightPhase.White;

    /// <summary>Sun pitch in degrees over the fraction of the day.</summary>
    public Curve RotationX { get; init; } = Flat;

    /// <summary>Sun yaw in degrees over the fraction of the day.</summary>
    public Curve RotationY { get; init; } = Flat;

    /// <summary>Fog start and end at the default camera distance.</summary>
    public Vector2 FogDistance { get; init; } = new(25, 35);

    /// <summary>Multiplies the ambient colour to give the fog colour.</summary>
    public Color FogTint { get; init; } = Color.White;

    public NightGlow Glow { get; init; } = NightGlow.Ember;

    public Quaternion RotationAt(float hour) =>
        Angles.ToRotation(RotationX.Evaluate(hour / 24), RotationY.Evaluate(hour / 24), 0);

    public LightPhase PhaseAt(float hour) =>
        hour switch
        {
            < 6 or >= 20 => Night,
            < 7 => LightPhase.Lerp(Night, Morning, hour - 6),
            < 8 => LightPhase.Lerp(Morning, Day, hour - 7),
            < 17 => Day,
            < 18 => LightPhase.Lerp(Day, Evening, hour - 17),
            < 19 => LightPhase.Lerp(Evening, DarkestNight, hour - 18),
            _ => LightPhase.Lerp(DarkestNight, Night, hour - 19),
        };
}

/// <summary>The constant lighting of an indoor location.</summary>
public sealed record FixedSunLightSystemData
{
    public bool EnablePointLight { get; init; }

    public NightGlow Glow { get; init; } = NightGlow.Ember;

    public Color SunLightColor { get; init; } = Color.White;

    public float SunLightIntensity { get; init; } = 1;

    /// <summary>Euler angles in degrees.</summary>
    public Vector3 SunLightRotation { get; init; } = new(90, 90, 0);

    public float ShadowOpacity { get; init; } = 0.6f;

    public Color AmbientSkyColor { get; init; } = Color.White;

    public bool FogEnabled { get; init; }
}
