using Emberhold.Platform.Scenes;
using Jitter2.Dynamics.Constraints;
using SolverWorld = Jitter2.World;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Ties the body of its object to another one at the place of its object. It holds while its own body is free. Tied to
/// nothing, or to a body that is not free, it holds to the place in the world; tied to its own body it holds nothing.
/// </summary>
public sealed class Joint : Component
{
    BallSocket? socket;
    ConeLimit? limit;

    /// <summary>May be changed at any time; the joint then begins anew with the pose of that moment.</summary>
    public Body? Connected { get; set; }

    /// <summary>How far the two may lean from the pose in which the joint began, in degrees.</summary>
    public float SwingLimit { get; set; } = 60;

    protected override void OnDisabled() => Untie();

    /// <summary>Brings it in line with the bodies as they are solved now.</summary>
    internal void Tie(SolverWorld solver, Body body)
    {
        var own = body.Solved!;
        var other = Connected.Exists() && Connected.Solved is { } solved ? solved : solver.NullBody;
        if (socket is { IsValid: true } && socket.Body1 == own && socket.Body2 == other)
            return;
        Untie();
        if (other == own)
            return;
        socket = solver.CreateConstraint<BallSocket>(own, other);
        socket.Initialize(BodySolver.ToSolver(Transform.Position));
        limit = solver.CreateConstraint<ConeLimit>(own, other);
        limit.Initialize(BodySolver.ToSolver(Transform.Up), AngularLimit.FromDegree(0, SwingLimit));
    }

    void Untie()
    {
        if (socket is { IsValid: true })
            socket.Body1.World.Remove(socket);
        if (limit is { IsValid: true })
            limit.Body1.World.Remove(limit);
        socket = null;
        limit = null;
    }
}
