using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>The one far light, shining along its object's +z. The first one that is switched on counts.</summary>
public sealed class SunLight : Component
{
    public Color Color { get; set; } = Color.FromHex("#FFE2B4");

    public float Intensity { get; set; } = 1.5f;

    protected override void OnEnabled() => World.Graphics.Suns.Add(this);

    protected override void OnDisabled() => World.Graphics.Suns.Remove(this);
}

/// <summary>Always the same light, whatever the hour: for things that are looked at by themselves.</summary>
public sealed class StudioLight
{
    /// <summary>It shines along +z of this.</summary>
    public Quaternion Rotation { get; set; } = Angles.ToRotation(38, 32, 0);

    public Color Color { get; set; } = Color.FromHex("#FFE9C8");

    public float Intensity { get; set; } = 1.6f;

    public Color FromAbove { get; set; } = Color.FromHex("#98B0CA");

    public Color FromBelow { get; set; } = Color.FromHex("#5E5A54");
}

/// <summary>Shines in all directions: campfires, torches, lamps. The few that matter most to a picture are drawn.</summary>
public sealed class PointLight : Component
{
    public Color Color { get; set; } = Palette.Amber;

    public float Intensity { get; set; } = 1;

    /// <summary>Where its light ends.</summary>
    public float Range { get; set; } = 8;

    /// <summary>How much it trembles like a flame: 0 to 1.</summary>
    public float Flicker { get; set; }

    protected override void OnEnabled() => World.Graphics.PointLights.Add(this);

    protected override void OnDisabled() => World.Graphics.PointLights.Remove(this);

    /// <summary>Each flame trembles in its own time. By day the eye is used to more.</summary>
    internal float StrengthAt(float time)
    {
        var strength = Intensity * Math.Min(0.25f + 1.15f * World.Graphics.Sky.Darkness, 1);
        if (Flicker <= 0)
            return strength;
        var own = time + Created % 97 * 3.7f;
        var wave =
            MathF.Sin(own * 9.1f) * 0.4f + MathF.Sin(own * 15.7f + 1.3f) * 0.35f + MathF.Sin(own * 27.3f) * 0.25f;
        return strength * (1 - Flicker * (0.5f + 0.5f * wave));
    }
}
