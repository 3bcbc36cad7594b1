using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// A collision shape. Solid colliders block according to their layer (see <see cref="Layers.BlockingMask"/>); triggers
/// block nothing and raise enter and exit events.
/// </summary>
public abstract class Collider : Component, ITransformListener
{
    bool isTrigger;
    bool tracksTransform;
    bool shapeIsCurrent;
    Bounds bounds;

    /// <summary>
    /// Triggers notify <see cref="ITriggerReceiver"/> and <see cref="ITriggerStay"/> instead of blocking.
    /// </summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            if (isTrigger == value)
                return;
            var space = IsOn ? World.Physics : null;
            space?.Remove(this);
            isTrigger = value;
            space?.Add(this);
        }
    }

    /// <summary>
    /// A passive trigger is detected by other triggers but raises no events itself, so a crowd of them costs no contacts.
    /// </summary>
    public bool IsPassive { get; init; }

    /// <summary>The object whose components receive this trigger's events; null means its own.</summary>
    public SceneObject? Receiver { get; set; }

    /// <summary>World-space AABB. Always current, even while disabled.</summary>
    public Bounds Bounds
    {
        get
        {
            EnsureShape();
            return bounds;
        }
    }

    internal bool IsSensor => isTrigger && !IsPassive;

    internal List<Contact> Contacts { get; } = [];

    /// <summary>Leaf id in the AABB tree, or -1.</summary>
    internal int Leaf { get; set; } = -1;

    /// <summary>Waiting for an AABB tree update.</summary>
    internal bool IsQueued { get; set; }

    /// <summary>Its static body in the solver, created when a dynamic body comes near.</summary>
    internal Jitter2.Dynamics.RigidBody? SolverBody { get; set; }

    /// <summary>Its contacts must be re-evaluated in the next step.</summary>
    internal bool HasMoved { get; set; }

    /// <summary>Returns the point itself if it is inside.</summary>
    public abstract Vector3 ClosestPoint(Vector3 point);

    /// <summary>Raycasts against this collider only, even while disabled. Misses if the origin is inside.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float distance, out Hit hit)
    {
        hit = default;
        return PhysicsSpace.TryNormalise(ref direction)
            && Cast(Convex.Sphere(origin, 0), direction, distance, out hit)
            && hit.Distance >= 0;
    }

    void ITransformListener.OnTransformChanged() => Changed();

    protected override void OnAwake()
    {
        Transform.AddListener(this);
        tracksTransform = true;
        shapeIsCurrent = false;
    }

    protected override void OnEnabled() => World.Physics.Add(this);

    protected override void OnDisabled() => World.Physics.Remove(this);

    protected override void OnDestroyed() => Transform.RemoveListener(this);

    private protected void SizeChanged()
    {
        Changed();
        if (IsOn)
            Body.Of(this)?.ShapeChanged();
    }

    void Changed()
    {
        shapeIsCurrent = false;
        if (IsOn)
            World.Physics.Moved(this);
    }

    /// <summary>Computes the world-space shape and returns its bounds.</summary>
    private protected abstract Bounds UpdateShape();

    private protected void EnsureShape()
    {
        if (shapeIsCurrent)
            return;
        bounds = UpdateShape();
        // Before awake there are no transform notifications, so nothing can be cached.
        shapeIsCurrent = tracksTransform;
    }

    /// <summary>Sphere cast. The distance is negative for an initial overlap.</summary>
    internal abstract bool Cast(in Convex sphere, Vector3 direction, float maxDistance, out Hit hit);

    /// <summary>Adds the convex pieces that may overlap the area.</summary>
    internal abstract void CollectPieces(Bounds area, List<Convex> pieces);

    /// <summary>Whether the shape is within the margin.</summary>
    internal abstract bool Touches(in Convex body, float margin);

    internal abstract bool Touches(Collider other, float margin);
}
