using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// The body of an object, as rays and other bodies meet it. A solid one stops what its layer is to stop (see
/// <see cref="Layers.ThatStop"/>); a trigger stops nothing and tells who comes and goes.
/// </summary>
public abstract class Collider : Component, IFollowsPlace
{
    bool isTrigger;
    bool follows;
    bool placeKnown;
    Bounds bounds;

    /// <summary>Stops nothing; tells <see cref="ITriggerReceiver"/> and <see cref="ITriggerStay"/> who is inside.</summary>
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

    /// <summary>Whose components are told what happens at this trigger; its own object's when none is named.</summary>
    public SceneObject? Receiver { get; set; }

    /// <summary>The box around it along the world's axes, right at any time, also while it is switched off.</summary>
    public Bounds Bounds
    {
        get
        {
            ReadPlace();
            return bounds;
        }
    }

    internal List<Meeting> Meetings { get; } = [];

    /// <summary>Where it stands in the space's tree, while it is on.</summary>
    internal int Leaf { get; set; } = -1;

    /// <summary>The tree still has to learn where it went.</summary>
    internal bool IsQueued { get; set; }

    /// <summary>It as something in the way of free bodies, once one came near.</summary>
    internal Jitter2.Dynamics.RigidBody? Solved { get; set; }

    /// <summary>Whom it touches has to be looked at again in the next step.</summary>
    internal bool HasMoved { get; set; }

    /// <summary>The nearest point of it; a point inside is its own answer.</summary>
    public abstract Vector3 ClosestPoint(Vector3 point);

    /// <summary>A ray against this one alone, switched off or not. It misses when it starts inside.</summary>
    public bool Ray(Vector3 origin, Vector3 direction, float distance, out Hit hit)
    {
        hit = default;
        return PhysicsSpace.TryNormalise(ref direction)
            && Cast(Convex.Sphere(origin, 0), direction, distance, out hit)
            && hit.Distance >= 0;
    }

    void IFollowsPlace.PlaceChanged() => Changed();

    protected override void OnWake()
    {
        Transform.Follow(this);
        follows = true;
        placeKnown = false;
    }

    protected override void OnEnabled() => World.Physics.Add(this);

    protected override void OnDisabled() => World.Physics.Remove(this);

    protected override void OnDestroyed() => Transform.Unfollow(this);

    private protected void SizeChanged()
    {
        Changed();
        if (IsOn)
            Body.Of(this)?.FormChanged();
    }

    void Changed()
    {
        placeKnown = false;
        if (IsOn)
            World.Physics.Moved(this);
    }

    /// <summary>Computes the world shape from where the object is now.</summary>
    private protected abstract Bounds Place();

    private protected void ReadPlace()
    {
        if (placeKnown)
            return;
        bounds = Place();
        // Until it has woken nobody tells it that its object moved.
        placeKnown = follows;
    }

    /// <summary>Where a moving sphere first touches it; a negative distance when it does so at the start.</summary>
    internal abstract bool Cast(in Convex sphere, Vector3 way, float reach, out Hit hit);

    /// <summary>Adds the pieces that may reach into the area.</summary>
    internal abstract void CollectPieces(Bounds area, List<Convex> pieces);

    /// <summary>Whether the body is nearer than the margin.</summary>
    internal abstract bool Touches(in Convex body, float margin);

    internal abstract bool Touches(Collider other, float margin);
}
