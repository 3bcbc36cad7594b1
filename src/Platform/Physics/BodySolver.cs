using System.Numerics;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Scenes;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using SolverWorld = Jitter2.World;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Simulates dynamic bodies. Static colliders enter the solver only when a moving body comes near, so the rest cost
/// nothing.
/// </summary>
sealed class BodySolver(PhysicsSpace space) : IBroadPhaseFilter, IDisposable
{
    /// <summary>High enough that a felled tree topples instead of sliding.</summary>
    const float Friction = 0.6f;

    /// <summary>Sorted parents first, so that a child's pose is written after its parent has moved it.</summary>
    readonly List<Body> free = [];

    readonly List<Collider> near = [];
    SolverWorld? solver;

    SolverWorld Solver =>
        solver ??= new SolverWorld { BroadPhaseFilter = this, Gravity = ToSolver(PhysicsSpace.Gravity) };

    /// <summary>Adds or removes a body according to whether it is dynamic.</summary>
    public void Refresh(Body body)
    {
        Release(body);
        free.Remove(body);
        if (!body.IsFree)
            return;
        var depth = DepthOf(body);
        var at = free.FindIndex(other => DepthOf(other) > depth);
        free.Insert(at < 0 ? free.Count : at, body);
        // Its colliders may have been added as static obstacles while it was kinematic.
        foreach (var collider in body.Object.GetComponentsInChildren<Collider>())
            Release(collider);
    }

    /// <summary>Removes the solver body; the next step rebuilds it.</summary>
    public void Release(Body body)
    {
        if (body.Solved is { } solved)
            Solver.Remove(solved);
        body.Solved = null;
    }

    /// <summary>Removes a static collider that moved or was disabled, waking the bodies resting on it.</summary>
    public void Release(Collider collider)
    {
        if (collider.Solved is { } solved)
            Solver.Remove(solved);
        collider.Solved = null;
    }

    public void Step()
    {
        if (free.Count == 0)
            return;
        foreach (var body in free)
            Prepare(body);
        foreach (var body in free)
            if (body.GetComponent<Joint>() is { IsOn: true } joint)
                joint.Tie(Solver, body);
        Solver.Step(FrameTime.Step, multiThread: false);
        foreach (var body in free)
            Read(body);
    }

    public void Dispose() => solver?.Dispose();

    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) =>
        proxyA is RigidBodyShape { RigidBody.Tag: Component a }
        && proxyB is RigidBodyShape { RigidBody.Tag: Component b }
        && (Stops(a, b) || Stops(b, a))
        && !AreTied(a, b)
        && !AreTied(b, a);

    static bool Stops(Component still, Component moving) =>
        moving is Body && (Layers.ThatStop(moving.Object.Layer) & (1 << still.Object.Layer)) != 0;

    static bool AreTied(Component a, Component b) =>
        a.GetComponent<Joint>() is { IsOn: true } joint && joint.Connected == b;

    static int DepthOf(Body body)
    {
        var depth = 0;
        for (var above = body.Object.Parent; above is not null; above = above.Parent)
            depth++;
        return depth;
    }

    void Prepare(Body body)
    {
        var solved = body.Solved ??= Build(body);
        if (body.WasMoved)
            Place(solved, body);
        if (body.WasPushed)
            (solved.Velocity, solved.AngularVelocity) = (ToSolver(body.Velocity), ToSolver(body.AngularVelocity));
        body.WasMoved = body.WasPushed = false;
        if (solved.AffectedByGravity != body.HasGravity)
        {
            solved.AffectedByGravity = body.HasGravity;
            solved.SetActivationState(true);
        }
        if (!solved.IsActive)
            return;
        solved.Damping = (
            Math.Clamp(body.Damping * FrameTime.Step, 0, 1),
            Math.Clamp(body.AngularDamping * FrameTime.Step, 0, 1)
        );
        var reach = body.Form.Radius + body.Velocity.Length() * FrameTime.Step * 2 + 0.2f;
        space.CollectSolids(
            new Bounds(FromSolver(solved.Position), new Vector3(reach)),
            Layers.ThatStop(body.Object.Layer),
            near
        );
        foreach (var collider in near)
            if (collider.Solved is null && Body.Of(collider) is not { IsFree: true })
                collider.Solved = Build(collider);
        near.Clear();
    }

    RigidBody Build(Body body)
    {
        var solved = Solver.CreateRigidBody();
        solved.Tag = body;
        solved.EnableCcd = true;
        solved.Friction = Friction;
        var form = body.Form;
        foreach (var piece in form.Pieces)
            solved.AddShape(new PieceShape(piece.Moved(-form.Center)), MassInertiaUpdateMode.Preserve);
        var inertia = form.Inertia;
        solved.SetMassInertia(new JSymmetricMatrix(inertia.X, 0, 0, inertia.Y, 0, inertia.Z), body.Mass);
        body.WasMoved = body.WasPushed = true;
        return solved;
    }

    RigidBody Build(Collider collider)
    {
        var solved = Solver.CreateRigidBody();
        solved.Tag = collider;
        solved.MotionType = MotionType.Static;
        var middle = collider.Bounds.Center;
        solved.Position = ToSolver(middle);
        var pieces = new List<Convex>();
        collider.CollectPieces(collider.Bounds, pieces);
        foreach (var piece in pieces)
            solved.AddShape(new PieceShape(piece.Moved(-middle)), MassInertiaUpdateMode.Preserve);
        return solved;
    }

    static void Place(RigidBody solved, Body body)
    {
        var rotation = body.Transform.Rotation;
        var middle = body.Transform.Position + Vector3.Transform(body.Form.Center, rotation);
        // A non-finite pose is ignored; the body returns to its last valid one.
        if (!float.IsFinite(middle.LengthSquared() + rotation.LengthSquared()))
        {
            solved.SetActivationState(true);
            return;
        }
        solved.Orientation = new JQuaternion(rotation.X, rotation.Y, rotation.Z, rotation.W);
        solved.Position = ToSolver(middle);
    }

    static void Read(Body body)
    {
        var solved = body.Solved!;
        // A sleeping body is also written back if its parent moved.
        if (!solved.IsActive && !body.WasMoved)
            return;
        var spin = FromSolver(solved.AngularVelocity);
        if (spin.Length() > body.MaxAngularSpeed)
        {
            spin *= body.MaxAngularSpeed / spin.Length();
            solved.AngularVelocity = ToSolver(spin);
        }
        body.Solve(FromSolver(solved.Velocity), spin);
        var turn = solved.Orientation;
        var rotation = new Quaternion(turn.X, turn.Y, turn.Z, turn.W);
        body.Transform.SetWorldPose(
            FromSolver(solved.Position) - Vector3.Transform(body.Form.Center, rotation),
            rotation
        );
        // Reading the matrix re-arms the transform's change notification.
        _ = body.Transform.LocalToWorld;
        body.WasMoved = false;
    }

    public static JVector ToSolver(Vector3 value) => new(value.X, value.Y, value.Z);

    static Vector3 FromSolver(JVector value) => new(value.X, value.Y, value.Z);
}
