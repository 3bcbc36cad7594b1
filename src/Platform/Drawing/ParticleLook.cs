using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;

namespace Emberhold.Platform.Drawing;

/// <summary>An inclusive range for random values.</summary>
public readonly record struct Between(float Min, float Max)
{
    public static implicit operator Between(float value) => new(value, value);

    public static implicit operator Between((float Min, float Max) ends) => new(ends.Min, ends.Max);

    public float Sample() => Min == Max ? Min : RandomSource.Cosmetic.Range(Min, Max);
}

/// <summary>Emits a number of particles at once, at a time in seconds from the start.</summary>
public readonly record struct Burst(float Time, int Count);

/// <summary>Shared, immutable particle system settings. Particles are small meshes or billboards.</summary>
public sealed record ParticleLook
{
    public required Mesh Mesh { get; init; }

    public required Material Material { get; init; }

    public bool FacesCamera { get; init; }

    /// <summary>Emission time in seconds, per loop.</summary>
    public float Duration { get; init; } = 5;

    public bool Loops { get; init; } = true;

    /// <summary>Prewarms the system.</summary>
    public bool Prewarm { get; init; }

    /// <summary>Particles per second.</summary>
    public float Rate { get; init; }

    public Burst[] Bursts { get; init; } = [];

    /// <summary>Particle lifetime in seconds.</summary>
    public Between Life { get; init; } = 1;

    public Between Size { get; init; } = 0.1f;

    /// <summary>Initial speed in m/s, along the object's +y within <see cref="Spread"/>.</summary>
    public Between Speed { get; init; } = 1;

    /// <summary>Cone half-angle in degrees: 90 is a hemisphere, 180 a sphere.</summary>
    public float Spread { get; init; } = 20;

    /// <summary>Half extents of the emission box.</summary>
    public Vector3 Area { get; init; }

    /// <summary>Rotates particles about the vertical axis only, as for flames.</summary>
    public bool IsUpright { get; init; }

    /// <summary>Degrees per second.</summary>
    public Between Spin { get; init; }

    /// <summary>Acceleration; (0, -9.8, 0) is gravity.</summary>
    public Vector3 Acceleration { get; init; }

    /// <summary>Exponential velocity damping per second.</summary>
    public float Drag { get; init; }

    /// <summary>Fraction of the wind velocity added.</summary>
    public float WindFactor { get; init; }

    /// <summary>Turbulence in m/s.</summary>
    public float Turbulence { get; init; }

    /// <summary>Stretches particles along their velocity by this many seconds of travel.</summary>
    public float Stretch { get; init; }

    /// <summary>Size multiplier over lifetime.</summary>
    public Curve? Growth { get; init; }

    public Gradient? Colors { get; init; }

    /// <summary>Does not fall into rooms that are shown without their roof.</summary>
    public bool IsWeather { get; init; }

    /// <summary>Simulates in local space.</summary>
    public bool IsLocalSpace { get; init; }

    public int MaxParticles { get; init; } = 1000;
}
