using Emberhold.Platform.Scenes;
using Jitter2.Dynamics.Constraints;
using SolverWorld = Jitter2.World;

namespace Emberhold.Platform.Physics;

/// <summary>
/// A ball-and-socket joint with a cone limit, anchored at its object and active while its body is dynamic. Without a
/// dynamic connected body it anchors to the world; connected to its own body it does nothing.
/// </summary>
public sealed class Joint : Component
{
    BallSocket? socket;
    ConeLimit? limit;

    /// <summary>Changing it recreates the joint from the current pose.</summary>
    public Body? Connected { get; set; }

    /// <summary>Cone limit in degrees, relative to the initial pose.</summary>
    public float SwingLimit { get; set; } = 60;

    protected override void OnDisabled() => Detach();

    /// <summary>Recreates the constraints if the solver bodies have changed.</summary>
    internal void Attach(SolverWorld solver, Body body)
    {
        var own = body.SolverBody!;
        var other = Connected.Exists() && Connected.SolverBody is { } solverBody ? solverBody : solver.NullBody;
        if (socket is { IsValid: true } && socket.Body1 == own && socket.Body2 == other)
            return;
        Detach();
        if (other == own)
            return;
        socket = solver.CreateConstraint<BallSocket>(own, other);
        socket.Initialize(BodySolver.ToSolver(Transform.Position));
        limit = solver.CreateConstraint<ConeLimit>(own, other);
        limit.Initialize(BodySolver.ToSolver(Transform.Up), AngularLimit.FromDegree(0, SwingLimit));
    }

    void Detach()
    {
        if (socket is { IsValid: true })
            socket.Body1.World.Remove(socket);
        if (limit is { IsValid: true })
            limit.Body1.World.Remove(limit);
        socket = null;
        limit = null;
    }
}
