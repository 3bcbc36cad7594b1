using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Lets an object fly, fall and come to rest, with the solid colliders on it and below it as its form. A kinematic one
/// stays where it is put. The colliders of one body do not notice each other.
/// </summary>
public sealed class Body : Component, IFollowsPlace
{
    /// <summary>Metres a second that it can be given: far faster ones are beyond what the solver can count with.</summary>
    const float MaxSpeed = 1000;

    bool isKinematic;
    float mass = 1;
    Vector3 velocity;
    Vector3 angularVelocity;
    BodyForm? form;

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
            FormChanged();
        }
    }

    /// <summary>The part of its speed that it loses in a second.</summary>
    public float Damping { get; set; }

    public float AngularDamping { get; set; } = 0.05f;

    /// <summary>Radians a second.</summary>
    public float MaxAngularSpeed { get; set; } = 7;

    /// <summary>Metres a second. A kinematic body has none.</summary>
    public Vector3 Velocity
    {
        get => velocity;
        set => SetVelocities(value, angularVelocity);
    }

    /// <summary>Radians a second about each axis of the world.</summary>
    public Vector3 AngularVelocity
    {
        get => angularVelocity;
        set => SetVelocities(velocity, value);
    }

    /// <summary>It falls and flies: switched on and not kinematic.</summary>
    internal bool IsFree => IsOn && !isKinematic;

    /// <summary>What the solver moves in its place while it is free.</summary>
    internal Jitter2.Dynamics.RigidBody? Solved { get; set; }

    /// <summary>Somebody else moved its object.</summary>
    internal bool WasMoved { get; set; }

    internal bool WasPushed { get; set; }

    internal BodyForm Form => form ??= BodyForm.Of(this);

    /// <summary>A blow through its middle, in kilogram metres a second.</summary>
    public void Push(Vector3 impulse) => Velocity += impulse / mass;

    /// <summary>A blow that only turns it; long things turn slowly about their short sides.</summary>
    public void Spin(Vector3 impulse)
    {
        var rotation = Transform.Rotation;
        var local = Vector3.Transform(impulse, Quaternion.Conjugate(rotation)) / Form.Inertia;
        AngularVelocity += Vector3.Transform(local, rotation);
    }

    /// <summary>The body that the collider belongs to: the nearest one above it.</summary>
    internal static Body? Of(Collider collider) => collider.Object.GetComponentInParents<Body>();

    internal void FormChanged()
    {
        form = null;
        if (Solved is not null)
            World.Physics.Bodies.Release(this);
    }

    internal void Solve(Vector3 newVelocity, Vector3 newAngularVelocity) =>
        (velocity, angularVelocity) = (newVelocity, newAngularVelocity);

    void IFollowsPlace.PlaceChanged() => WasMoved = true;

    protected override void OnWake() => Transform.Follow(this);

    protected override void OnEnabled() => Refresh();

    protected override void OnDisabled() => Refresh();

    protected override void OnDestroyed() => Transform.Unfollow(this);

    void Refresh()
    {
        if (Object?.World is { } world)
            world.Physics.Bodies.Refresh(this);
    }

    void SetVelocities(Vector3 linear, Vector3 angular)
    {
        if (isKinematic)
            return;
        (velocity, angularVelocity) = (Limited(linear, MaxSpeed), Limited(angular, MaxAngularSpeed));
        WasPushed = true;
    }

    /// <summary>What is no speed at all, after a division by nothing, counts as rest.</summary>
    static Vector3 Limited(Vector3 velocity, float most)
    {
        var speed = velocity.Length();
        return speed <= most ? velocity
            : float.IsFinite(speed) ? velocity * (most / speed)
            : Vector3.Zero;
    }
}
