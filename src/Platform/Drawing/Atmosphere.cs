using System.Numerics;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>The sky, and the light that comes from all of it. Plain values, for the clock of the day to drive.</summary>
public sealed class Sky
{
    public Color High { get; set; } = Color.FromHex("#4F86B4");

    public Color Low { get; set; } = Color.FromHex("#CFE0E2");

    /// <summary>Around the sun, as strong as it is opaque.</summary>
    public Color SunGlow { get; set; } = Color.FromHex("#FFE0A8").WithAlpha(0.7f);

    /// <summary>0 by day, 1 in a clear night.</summary>
    public float Stars { get; set; }

    /// <summary>On everything that faces up.</summary>
    public Color LightFromAbove { get; set; } = Color.FromHex("#8CA8C6");

    /// <summary>On everything that faces down: what the ground throws back.</summary>
    public Color LightFromBelow { get; set; } = Color.FromHex("#565A50");

    /// <summary>Near 0 by day, 1 by night: how much a fire stands out.</summary>
    public float Darkness => Math.Clamp((0.7f - LightFromAbove.G) * 2.6f, 0.1f, 1);
}

public sealed class Fog
{
    public bool Enabled { get; set; } = true;

    public Color Color { get; set; } = Color.FromHex("#BCD0D6");

    /// <summary>Where it begins, and where nothing else can be seen, in metres from the camera.</summary>
    public float Start { get; set; } = 30;

    public float End { get; set; } = 160;

    /// <summary>How much of what lies at <see cref="Floor"/> is hidden by mist: 0 to 1.</summary>
    public float Mist { get; set; }

    public float Floor { get; set; }

    /// <summary>Above this the mist is gone.</summary>
    public float Ceiling { get; set; } = 2;
}

public sealed class Shadows
{
    public bool Enabled { get; set; } = true;

    /// <summary>Pixels along each edge of the map that they are drawn to.</summary>
    public int Size { get; set; } = 2048;

    public bool Soft { get; set; } = true;

    /// <summary>Width of soft edges, in pixels of that map.</summary>
    public float Blur { get; set; } = 1.5f;

    /// <summary>How far from the camera they reach.</summary>
    public float Distance { get; set; } = 45;

    /// <summary>0 for none, 1 for no sun at all.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Where they fall when it is not away from the sun.</summary>
    public Quaternion? Rotation { get; set; }

    /// <summary>The layers that cast any.</summary>
    public int Mask { get; set; } = -1;
}
