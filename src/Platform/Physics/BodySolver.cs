/*
 * Runs the rigid body simulation and keeps transforms and solver bodies in step. Each step
 * prepares the dynamic bodies, pulling nearby colliders in as static obstacles, then attaches
 * joints, advances the solver and reads poses and velocities back. Bodies and colliders hold their
 * own solver body; releasing it sets it to null, and it is rebuilt when next needed. The solver
 * body's tag leads back to the component, which the collision filter relies on.
 */
using System.Numerics;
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
    readonly List<Body> dynamicBodies = [];

    /// <summary>
    /// Scratch list for Prepare, emptied after use so that it does not hold on to colliders.
    /// </summary>
    readonly List<Collider> near = [];
    SolverWorld? solver;

    /// <summary>
    /// Created on first use, so a space without dynamic bodies does not pay for a solver.
    /// </summary>
    SolverWorld Solver =>
        solver ??= new SolverWorld { BroadPhaseFilter = this, Gravity = ToSolver(PhysicsSpace.Gravity) };

    /// <summary>Adds or removes a body according to whether it is dynamic.</summary>
    public void Refresh(Body body)
    {
        // Released and removed first, so that repeated calls cannot list a body twice.
        Release(body);
        dynamicBodies.Remove(body);
        if (!body.IsDynamic)
            return;
        var depth = DepthOf(body);
        // Inserts before the first deeper body: with depths 0, 1, 1, 2, a new body of depth 1 goes
        // to index 3.
        var at = dynamicBodies.FindIndex(other => DepthOf(other) > depth);
        dynamicBodies.Insert(at < 0 ? dynamicBodies.Count : at, body);
        // Its colliders may have been added as static obstacles while it was kinematic.
        foreach (var collider in body.Object.GetComponentsInChildren<Collider>())
            Release(collider);
    }

    /// <summary>Removes the solver body; the next step rebuilds it.</summary>
    public void Release(Body body)
    {
        if (body.SolverBody is { } solverBody)
            Solver.Remove(solverBody);
        body.SolverBody = null;
    }

    /// <summary>Removes a static collider that moved or was disabled, waking the bodies resting on it.</summary>
    public void Release(Collider collider)
    {
        if (collider.SolverBody is { } solverBody)
            Solver.Remove(solverBody);
        collider.SolverBody = null;
    }

    public void Step()
    {
        if (dynamicBodies.Count == 0)
            return;
        foreach (var body in dynamicBodies)
            Prepare(body);
        // A separate pass, so that the dynamic bodies already have solver bodies when joints
        // attach.
        foreach (var body in dynamicBodies)
            if (body.GetComponent<Joint>() is { IsOn: true } joint)
                joint.Attach(Solver, body);
        Solver.Step(FrameTime.Step, multiThread: false);
        foreach (var body in dynamicBodies)
            ReadBack(body);
    }

    /// <summary>
    /// Uses the field, because the property would create a solver just to dispose of it.
    /// </summary>
    public void Dispose() => solver?.Dispose();

    /// <summary>
    /// One side blocking the other is enough for contact. Two static colliders are rejected, since
    /// neither is a moving body, and so are pairs linked by an enabled joint.
    /// </summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) =>
        proxyA is RigidBodyShape { RigidBody.Tag: Component a }
        && proxyB is RigidBodyShape { RigidBody.Tag: Component b }
        && (Stops(a, b) || Stops(b, a))
        && !AreJointed(a, b)
        && !AreJointed(b, a);

    static bool Stops(Component still, Component moving) =>
        moving is Body && (Layers.BlockingMask(moving.Object.Layer) & (1 << still.Object.Layer)) != 0;

    static bool AreJointed(Component a, Component b) =>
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
        // A new solver body has both change flags set, so its pose and velocities are written
        // below.
        var solverBody = body.SolverBody ??= Build(body);
        if (body.WasMoved)
            WritePose(solverBody, body);
        if (body.VelocityChanged)
            (solverBody.Velocity, solverBody.AngularVelocity) = (
                ToSolver(body.Velocity),
                ToSolver(body.AngularVelocity)
            );
        body.WasMoved = body.VelocityChanged = false;
        if (solverBody.AffectedByGravity != body.HasGravity)
        {
            solverBody.AffectedByGravity = body.HasGravity;
            // A sleeping body would otherwise not react to the changed gravity.
            solverBody.SetActivationState(true);
        }
        if (!solverBody.IsActive)
            return;
        // Turns loss per second into loss per step: 0.5 with a step of 0.02 s gives 0.01. The
        // clamp covers rates that would remove more than everything in one step.
        solverBody.Damping = (
            Math.Clamp(body.Damping * FrameTime.Step, 0, 1),
            Math.Clamp(body.AngularDamping * FrameTime.Step, 0, 1)
        );
        // Covers two steps of travel plus a margin: radius 0.5 at 10 m/s with a step of 0.02 s
        // gives 0.5 + 0.4 + 0.2 = 1.1.
        var reach = body.Shape.Radius + body.Velocity.Length() * FrameTime.Step * 2 + 0.2f;
        space.CollectSolids(
            new Bounds(FromSolver(solverBody.Position), new Vector3(reach)),
            Layers.BlockingMask(body.Object.Layer),
            near
        );
        // Colliders of dynamic bodies are already simulated through their body; those of kinematic
        // bodies enter as static obstacles.
        foreach (var collider in near)
            if (collider.SolverBody is null && Body.Of(collider) is not { IsDynamic: true })
                collider.SolverBody = Build(collider);
        near.Clear();
    }

    RigidBody Build(Body body)
    {
        var solverBody = Solver.CreateRigidBody();
        solverBody.Tag = body;
        solverBody.EnableCcd = true;
        solverBody.Friction = Friction;
        var form = body.Shape;
        // The solver turns a body about its origin, so the pieces are shifted to put the centre of
        // mass there. Preserve leaves mass and inertia to the explicit call below.
        foreach (var piece in form.Pieces)
            solverBody.AddShape(new PieceShape(piece.Translated(-form.Center)), MassInertiaUpdateMode.Preserve);
        var inertia = form.Inertia;
        solverBody.SetMassInertia(new JSymmetricMatrix(inertia.X, 0, 0, inertia.Y, 0, inertia.Z), body.Mass);
        body.WasMoved = body.VelocityChanged = true;
        return solverBody;
    }

    RigidBody Build(Collider collider)
    {
        var solverBody = Solver.CreateRigidBody();
        solverBody.Tag = collider;
        solverBody.MotionType = MotionType.Static;
        // The pieces already contain the collider's rotation, so only a position is set. After a
        // move the solver body is outdated and must be released.
        var middle = collider.Bounds.Center;
        solverBody.Position = ToSolver(middle);
        var pieces = new List<Convex>();
        collider.CollectPieces(collider.Bounds, pieces);
        foreach (var piece in pieces)
            solverBody.AddShape(new PieceShape(piece.Translated(-middle)), MassInertiaUpdateMode.Preserve);
        return solverBody;
    }

    static void WritePose(RigidBody solverBody, Body body)
    {
        var rotation = body.Transform.Rotation;
        var middle = body.Transform.Position + Vector3.Transform(body.Shape.Center, rotation);
        // A non-finite pose is ignored; the body returns to its last valid one.
        if (!float.IsFinite(middle.LengthSquared() + rotation.LengthSquared()))
        {
            // Woken so that ReadBack, which skips sleeping bodies, overwrites the bad transform.
            solverBody.SetActivationState(true);
            return;
        }
        solverBody.Orientation = new JQuaternion(rotation.X, rotation.Y, rotation.Z, rotation.W);
        solverBody.Position = ToSolver(middle);
    }

    static void ReadBack(Body body)
    {
        var solverBody = body.SolverBody!;
        // A sleeping body is also written back if its parent moved.
        if (!solverBody.IsActive && !body.WasMoved)
            return;
        // The limit is written to the solver too, so that the excess does not return in the next
        // step.
        var spin = FromSolver(solverBody.AngularVelocity);
        if (spin.Length() > body.MaxAngularSpeed)
        {
            spin *= body.MaxAngularSpeed / spin.Length();
            solverBody.AngularVelocity = ToSolver(spin);
        }
        // Bypasses the velocity properties, which would flag the solver's own result as an outside
        // change.
        body.Solve(FromSolver(solverBody.Velocity), spin);
        var orientation = solverBody.Orientation;
        var rotation = new Quaternion(orientation.X, orientation.Y, orientation.Z, orientation.W);
        // Inverse of WritePose: subtracting the rotated centre of mass turns the solver's position
        // into the object's.
        body.Transform.SetWorldPose(
            FromSolver(solverBody.Position) - Vector3.Transform(body.Shape.Center, rotation),
            rotation
        );
        // Reading the matrix re-arms the transform's change notification.
        _ = body.Transform.LocalToWorld;
        // Setting the pose notified this body as well. Without the reset, the next step would
        // write the solver's own pose back to it.
        body.WasMoved = false;
    }

    public static JVector ToSolver(Vector3 value) => new(value.X, value.Y, value.Z);

    static Vector3 FromSolver(JVector value) => new(value.X, value.Y, value.Z);
}
