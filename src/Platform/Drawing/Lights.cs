using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Directional light along its object's +z. Only the first enabled one is used.</summary>
public sealed class SunLight : Component
{
    public Color Color { get; set; } = Color.FromHex("#FFE2B4");

    public float Intensity { get; set; } = 1.5f;

    protected override void OnEnabled() => World.Graphics.Suns.Add(this);

    protected override void OnDisabled() => World.Graphics.Suns.Remove(this);
}

/// <summary>Fixed lighting for previews and icons, independent of the time of day.</summary>
public sealed class StudioLight
{
    /// <summary>The light shines along this rotation's +z.</summary>
    public Quaternion Rotation { get; set; } = Angles.ToRotation(38, 32, 0);

    public Color Color { get; set; } = Color.FromHex("#FFE9C8");

    public float Intensity { get; set; } = 1.6f;

    public Color FromAbove { get; set; } = Color.FromHex("#98B0CA");

    public Color FromBelow { get; set; } = Color.FromHex("#5E5A54");
}

/// <summary>Omnidirectional light. Only the most significant few are used per view.</summary>
public sealed class PointLight : Component
{
    public Color Color { get; set; } = Palette.Amber;

    public float Intensity { get; set; } = 1;

    /// <summary>In metres.</summary>
    public float Range { get; set; } = 8;

    /// <summary>Flame flicker amount, 0 to 1.</summary>
    public float Flicker { get; set; }

    protected override void OnEnabled() => World.Graphics.PointLights.Add(this);

    protected override void OnDisabled() => World.Graphics.PointLights.Remove(this);

    /// <summary>Intensity including flicker, with a per-light phase. Dimmed in daylight.</summary>
    internal float StrengthAt(float time)
    {
        var strength = Intensity * Math.Min(0.25f + 1.15f * World.Graphics.Sky.Darkness, 1);
        if (Flicker <= 0)
            return strength;
        var phase = time + Created % 97 * 3.7f;
        var wave =
            MathF.Sin(phase * 9.1f) * 0.4f + MathF.Sin(phase * 15.7f + 1.3f) * 0.35f + MathF.Sin(phase * 27.3f) * 0.25f;
        return strength * (1 - Flicker * (0.5f + 0.5f * wave));
    }
}
