using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;

namespace Emberhold.Platform.Drawing;

/// <summary>The two ends of what chance may choose.</summary>
public readonly record struct Between(float Least, float Most)
{
    public static implicit operator Between(float value) => new(value, value);

    public static implicit operator Between((float Least, float Most) ends) => new(ends.Least, ends.Most);

    public float Draw() => Least == Most ? Least : RandomSource.Looks.Range(Least, Most);
}

/// <summary>A number of particles at once, this long after the beginning.</summary>
public readonly record struct Burst(float Time, int Count);

/// <summary>
/// One kind of particles: made once, shared by everything that sends them out. Each is a small mesh, or a picture that
/// faces the camera.
/// </summary>
public sealed record ParticleLook
{
    public required Mesh Mesh { get; init; }

    public required Material Material { get; init; }

    public bool FacesCamera { get; init; }

    /// <summary>Seconds that it is sent out; then it ends or begins anew.</summary>
    public float Duration { get; init; } = 5;

    public bool Loops { get; init; } = true;

    /// <summary>Begins as if it had been going on for a while.</summary>
    public bool StartsFull { get; init; }

    /// <summary>Particles a second.</summary>
    public float Rate { get; init; }

    public Burst[] Bursts { get; init; } = [];

    /// <summary>Seconds that each one lives.</summary>
    public Between Life { get; init; } = 1;

    public Between Size { get; init; } = 0.1f;

    /// <summary>Metres a second at the start, along the object's +y within <see cref="Spread"/>.</summary>
    public Between Speed { get; init; } = 1;

    /// <summary>Degrees to any side: 90 fills the upper half, 180 all of it.</summary>
    public float Spread { get; init; } = 20;

    /// <summary>Half the size of the box in which they begin.</summary>
    public Vector3 Area { get; init; }

    /// <summary>They stand, and turn about their own height only: flames.</summary>
    public bool IsUpright { get; init; }

    /// <summary>Degrees a second.</summary>
    public Between Spin { get; init; }

    /// <summary>What pulls at them: (0, -9.8, 0) is their weight.</summary>
    public Vector3 Pull { get; init; }

    /// <summary>Share of its speed that one loses in a second, roughly.</summary>
    public float Drag { get; init; }

    /// <summary>How much the wind carries them along.</summary>
    public float WindShare { get; init; }

    /// <summary>How far they stray from their way, in metres a second.</summary>
    public float Stray { get; init; }

    /// <summary>Longer along their way by this many seconds of it: sparks, rain.</summary>
    public float Stretch { get; init; }

    /// <summary>Times their size, over their life.</summary>
    public Curve? Growth { get; init; }

    public Gradient? Colors { get; init; }

    /// <summary>They move along with their object.</summary>
    public bool MovesAlong { get; init; }

    public int Most { get; init; } = 1000;
}
