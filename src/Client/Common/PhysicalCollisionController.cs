/*
 * Turns collider contacts into events that carry the other side's location object. Init binds this
 * side and disposal unbinds it; both contact callbacks go through Raise, which filters them.
 */
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Common;

/// <summary>Reports contacts between the solid colliders of two location objects.</summary>
public sealed class PhysicalCollisionController : ControllerBase, IContactReporter
{
    public event Action<ILocationObject>? OnEnter;

    public event Action<ILocationObject>? OnExit;

    /// <summary>Null while unbound.</summary>
    public ILocationObject? LocationObject { get; private set; }

    public void Init(ILocationObject locationObject) => LocationObject = locationObject;

    protected override void OnDispose() => LocationObject = null;

    public void ContactEntered(Collider own, Collider other) => Raise(OnEnter, other);

    public void ContactExited(Collider own, Collider other) => Raise(OnExit, other);

    void Raise(Action<ILocationObject>? handler, Collider other)
    {
        // Both sides must be bound, so contacts with colliders lacking this controller are
        // dropped. An exit arriving after either side was disposed is dropped too, so an enter may
        // have no matching exit.
        if (
            LocationObject is not null
            && other.GetComponent<PhysicalCollisionController>()?.LocationObject is { } owner
        )
            handler?.Invoke(owner);
    }
}
