using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Vehicles;

/// <summary>
/// Undoes sudden gains in a body's speed, such as the solver's push out of an overlap. Sudden stops are left alone.
/// </summary>
public sealed class HighDeltaImpulseCutter(Body body) : Component, IFixedStep
{
    Vector3 velocity;
    Vector3 angularVelocity;

    /// <summary>The change of velocity in one step above which a gain in speed is cut.</summary>
    public float ImpulseDeltaTrigger { get; init; }

    /// <summary>The change of linear velocity in one step above which a gain in spin is cut.</summary>
    public float AngularDeltaTrigger { get; init; } = 20;

    /// <summary>The rebound against a cut change of velocity.</summary>
    public float AbsoluteImpulseDeltaLimit { get; init; }

    /// <summary>The rebound against a cut change of angular velocity.</summary>
    public float AngilarAbsoluteImpulseDeltaLimit { get; init; }

    public void FixedStep(float seconds)
    {
        var change = Vector3.Distance(velocity, body.Velocity);
        if (change > ImpulseDeltaTrigger)
            body.Velocity = Cut(velocity, body.Velocity, AbsoluteImpulseDeltaLimit);
        if (change > AngularDeltaTrigger)
            body.AngularVelocity = Cut(angularVelocity, body.AngularVelocity, AngilarAbsoluteImpulseDeltaLimit);
        (velocity, angularVelocity) = (body.Velocity, body.AngularVelocity);
    }

    static Vector3 Cut(Vector3 previous, Vector3 current, float rebound) =>
        previous.LengthSquared() < current.LengthSquared()
            ? previous + (previous - current).Normalized() * rebound
            : current;
}
