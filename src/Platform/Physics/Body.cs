using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// A rigid body made of the solid colliders on its object and descendants. A kinematic body is not simulated. Colliders
/// of the same body ignore each other.
/// </summary>
public sealed class Body : Component, ITransformListener
{
    /// <summary>Speed limit in m/s that keeps the solver stable.</summary>
    const float MaxSpeed = 1000;

    bool isKinematic;
    float mass = 1;
    Vector3 velocity;
    Vector3 angularVelocity;
    BodyShape? shape;

    public bool IsKinematic
    {
        get => isKinematic;
        set
        {
            if (isKinematic == value)
                return;
            isKinematic = value;
            velocity = angularVelocity = Vector3.Zero;
            Refresh();
        }
    }

    public bool HasGravity { get; set; } = true;

    public float Mass
    {
        get => mass;
        set
        {
            mass = MathF.Max(value, 0.001f);
            ShapeChanged();
        }
    }

    /// <summary>Fraction of linear velocity lost per second.</summary>
    public float Damping { get; set; }

    public float AngularDamping { get; set; } = 0.05f;

    /// <summary>In radians per second.</summary>
    public float MaxAngularSpeed { get; set; } = 7;

    /// <summary>In m/s; always zero while kinematic.</summary>
    public Vector3 Velocity
    {
        get => velocity;
        set => SetVelocities(value, angularVelocity);
    }

    /// <summary>In radians per second, about the world axes.</summary>
    public Vector3 AngularVelocity
    {
        get => angularVelocity;
        set => SetVelocities(velocity, value);
    }

    /// <summary>Enabled and not kinematic.</summary>
    internal bool IsDynamic => IsOn && !isKinematic;

    /// <summary>The solver's body while this one is simulated.</summary>
    internal Jitter2.Dynamics.RigidBody? SolverBody { get; set; }

    /// <summary>The transform was changed outside the solver.</summary>
    internal bool WasMoved { get; set; }

    internal bool VelocityChanged { get; set; }

    internal BodyShape Shape => shape ??= BodyShape.Of(this);

    /// <summary>Applies a linear impulse at the centre of mass, in kg·m/s.</summary>
    public void AddImpulse(Vector3 impulse) => Velocity += impulse / mass;

    /// <summary>Applies an angular impulse, scaled by the inertia tensor.</summary>
    public void AddAngularImpulse(Vector3 impulse)
    {
        var rotation = Transform.Rotation;
        var local = Vector3.Transform(impulse, Quaternion.Conjugate(rotation)) / Shape.Inertia;
        AngularVelocity += Vector3.Transform(local, rotation);
    }

    /// <summary>Returns the nearest body on the collider's object or its ancestors.</summary>
    internal static Body? Of(Collider collider) => collider.Object.GetComponentInParents<Body>();

    internal void ShapeChanged()
    {
        shape = null;
        if (SolverBody is not null)
            World.Physics.Bodies.Release(this);
    }

    internal void Solve(Vector3 newVelocity, Vector3 newAngularVelocity) =>
        (velocity, angularVelocity) = (newVelocity, newAngularVelocity);

    void ITransformListener.OnTransformChanged() => WasMoved = true;

    protected override void OnAwake() => Transform.AddListener(this);

    protected override void OnEnabled() => Refresh();

    protected override void OnDisabled() => Refresh();

    protected override void OnDestroyed() => Transform.RemoveListener(this);

    void Refresh()
    {
        if (Object?.World is { } world)
            world.Physics.Bodies.Refresh(this);
    }

    void SetVelocities(Vector3 linear, Vector3 angular)
    {
        if (isKinematic)
            return;
        (velocity, angularVelocity) = (ClampMagnitude(linear, MaxSpeed), ClampMagnitude(angular, MaxAngularSpeed));
        VelocityChanged = true;
    }

    /// <summary>Clamps the magnitude; NaN and infinity become zero.</summary>
    static Vector3 ClampMagnitude(Vector3 velocity, float max)
    {
        var speed = velocity.Length();
        return speed <= max ? velocity
            : float.IsFinite(speed) ? velocity * (max / speed)
            : Vector3.Zero;
    }
}
