using System.Numerics;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>Sky colours and ambient light, driven by the day-night cycle.</summary>
public sealed class Sky
{
    public Color High { get; set; } = Color.FromHex("#4F86B4");

    public Color Low { get; set; } = Color.FromHex("#CFE0E2");

    /// <summary>Glow around the sun; alpha is its strength.</summary>
    public Color SunGlow { get; set; } = Color.FromHex("#FFE0A8").WithAlpha(0.7f);

    /// <summary>Star visibility: 0 by day, 1 on a clear night.</summary>
    public float Stars { get; set; }

    /// <summary>Ambient light on upward faces.</summary>
    public Color LightFromAbove { get; set; } = Color.FromHex("#8CA8C6");

    /// <summary>Ambient light on downward faces (ground bounce).</summary>
    public Color LightFromBelow { get; set; } = Color.FromHex("#565A50");

    /// <summary>Near 0 by day, 1 at night. Scales point lights and halos.</summary>
    public float Darkness => Math.Clamp((0.7f - LightFromAbove.G) * 2.6f, 0.1f, 1);
}

public sealed class Fog
{
    public bool Enabled { get; set; } = true;

    public Color Color { get; set; } = Color.FromHex("#BCD0D6");

    /// <summary>Start of linear fog, in metres from the camera.</summary>
    public float Start { get; set; } = 30;

    public float End { get; set; } = 160;

    /// <summary>Height fog density at <see cref="Floor"/>, 0 to 1.</summary>
    public float Mist { get; set; }

    public float Floor { get; set; }

    /// <summary>Height at which height fog ends.</summary>
    public float Ceiling { get; set; } = 2;
}

public sealed class Shadows
{
    public bool Enabled { get; set; } = true;

    /// <summary>Shadow map resolution.</summary>
    public int Size { get; set; } = 2048;

    public bool Soft { get; set; } = true;

    /// <summary>Soft edge width in shadow map texels.</summary>
    public float Blur { get; set; } = 1.5f;

    /// <summary>Maximum distance from the camera, in metres.</summary>
    public float Distance { get; set; } = 45;

    /// <summary>0 is no shadow, 1 blocks the sun completely.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Overrides the shadow direction; null uses the sun's.</summary>
    public Quaternion? Rotation { get; set; }

    /// <summary>Layer mask of shadow casters.</summary>
    public int Mask { get; set; } = -1;
}
