/*
 * Turns the colliders that moved in a step into enter, stay and exit calls. The tracker keeps one
 * contact per direction, so two solids that both report have two, and each contact is listed under
 * both of its colliders. Raise first only collects leaving and entering pairs, then runs handlers,
 * because handlers can disable colliders or end contacts. Ended contacts are flagged at once but
 * keep their place in the active list until the end of Raise, when they return to a pool. EndAll
 * and EndDying end contacts early through the same End path.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Receives trigger events on the trigger's object or its <see cref="Collider.Receiver"/>. Every enter is followed by
/// exactly one exit, unless the receiver's own scene is unloaded.
/// </summary>
public interface ITriggerReceiver
{
    void TriggerEntered(Collider trigger, Collider other);

    void TriggerExited(Collider trigger, Collider other);
}

/// <summary>Called every fixed step for each collider that remains inside.</summary>
public interface ITriggerStay
{
    void TriggerStayed(Collider trigger, Collider other);
}

/// <summary>
/// Enables contact events between this object's solid colliders and those of other objects with a reporter.
/// </summary>
public interface IContactReporter
{
    void ContactEntered(Collider own, Collider other);

    void ContactExited(Collider own, Collider other);
}

/// <summary>A directed contact between two colliders, and the components notified of it.</summary>
sealed class Contact
{
    public Collider Own { get; set; } = null!;

    public Collider Other { get; set; } = null!;

    /// <summary>
    /// Set while leaves are being collected, so the contact gets no further stay and is queued for
    /// its exit only once, even if both colliders moved.
    /// </summary>
    public bool IsLeaving { get; set; }

    /// <summary>
    /// Stops the loops in Begin and Stay when a handler ends the contact they are working on, and
    /// makes a second End do nothing.
    /// </summary>
    public bool HasEnded { get; set; }

    /// <summary>
    /// Filled by Begin. Stay and End use this list instead of searching again, so the exit reaches
    /// those who got the enter even if the receiver has changed since.
    /// </summary>
    public List<Component> Listeners { get; } = [];
}

/// <summary>
/// Tracks trigger overlaps and contacts. Only colliders that moved since the last step are re-evaluated.
/// </summary>
sealed class ContactTracker(World world, PhysicsSpace space)
{
    /// <summary>Solid colliders never quite touch, so contacts use a margin.</summary>
    const float ContactMargin = 0.05f;

    /// <summary>
    /// May hold ended contacts until RecycleEnded, which keeps indexes stable while handlers run.
    /// </summary>
    readonly List<Contact> active = [];
    /// <summary>
    /// Ordered pairs with a live contact: (A, B) and (B, A) are separate entries.
    /// </summary>
    readonly HashSet<(Collider Own, Collider Other)> pairs = [];
    readonly Stack<Contact> pool = [];
    readonly List<Collider> near = [];
    readonly List<(Collider Own, Collider Other)> entering = [];
    readonly List<Contact> leaving = [];

    /// <summary>Raises all enters, then stays, then exits.</summary>
    public void Raise(List<Collider> moved)
    {
        foreach (var collider in moved)
        {
            FindLeaving(collider);
            FindEntering(collider);
        }
        // Begin appends to the active list, so the count is taken first. With 3 contacts active
        // and 2 entering, only the first 3 can get a stay in this step.
        var staying = active.Count;
        foreach (var (own, other) in entering)
            Begin(own, other);
        entering.Clear();
        for (var i = 0; i < staying; i++)
            if (!active[i].IsLeaving)
                Stay(active[i]);
        foreach (var contact in leaving)
            End(contact);
        leaving.Clear();
        RecycleEnded();
    }

    /// <summary>Ends all contacts of a collider.</summary>
    public void EndAll(Collider collider)
    {
        // End removes the contact from this list, so index 0 is a new contact each time and the
        // loop finishes.
        while (collider.Contacts.Count > 0)
            End(collider.Contacts[0]);
    }

    /// <summary>Raises exits for objects pending destruction while they are still intact.</summary>
    public void EndDying()
    {
        // End only flags contacts and leaves them in the list, so the index stays valid. Contacts
        // that have already ended are skipped inside End.
        for (var i = 0; i < active.Count; i++)
            if (!active[i].Own.ReceivesFrames || !active[i].Other.ReceivesFrames)
                End(active[i]);
    }

    void FindLeaving(Collider collider)
    {
        foreach (var contact in collider.Contacts)
        {
            if (contact.IsLeaving || contact.Own.Touches(contact.Other, MarginOf(contact.Own)))
                continue;
            // Only marked here: End would change collider.Contacts while it is being enumerated.
            contact.IsLeaving = true;
            leaving.Add(contact);
        }
    }

    void FindEntering(Collider collider)
    {
        var reports = !collider.IsTrigger && Reports(collider);
        // Grown by the margin so that solids which are close but do not overlap are still found.
        var box = collider.Bounds.Expanded(ContactMargin);
        space.CollectNear(box, withPassive: collider.IsSensor, withSolids: collider.IsSensor || reports, near);
        foreach (var other in near)
        {
            if (other.Object == collider.Object || !other.Bounds.Intersects(box))
                continue;
            // The first flag means the moved collider hears of the other, the second the reverse.
            // A sensor moving onto a plain solid gives true and false, so one contact; two
            // reporting solids give true and true, so two.
            var notices = collider.IsSensor || (reports && !other.IsTrigger && Reports(other));
            var isNoticed = other.IsSensor || (notices && !collider.IsTrigger);
            notices = notices && !pairs.Contains((collider, other));
            isNoticed = isNoticed && !pairs.Contains((other, collider));
            // The margin applies only if both colliders are solid; a trigger on either side needs
            // a real touch. FindLeaving uses the same margins, so a resting pair does not flicker.
            if (!(notices || isNoticed) || !collider.Touches(other, collider.IsTrigger ? 0 : MarginOf(other)))
                continue;
            // Colliders that belong to the same body do not notify each other.
            if (Body.Of(collider) is { } body && Body.Of(other) == body)
                continue;
            if (notices)
                entering.Add((collider, other));
            if (isNoticed)
                entering.Add((other, collider));
        }
        near.Clear();
    }

    void Begin(Collider own, Collider other)
    {
        // The pair may have been found from both sides, or an earlier handler may have disabled one collider.
        if (!own.ReceivesFrames || !other.ReceivesFrames || !pairs.Add((own, other)))
            return;
        var contact = pool.Count > 0 ? pool.Pop() : new Contact();
        (contact.Own, contact.Other) = (own, other);
        own.Contacts.Add(contact);
        other.Contacts.Add(contact);
        active.Add(contact);
        // The receiver counts only for triggers; a solid collider notifies its own object.
        var target = (own.IsTrigger ? own.Receiver : null) ?? own.Object;
        target.RunStarts();
        var listeners = target.Components;
        for (var i = 0; i < listeners.Count && !contact.HasEnded; i++)
        {
            var listener = listeners[i];
            var listens = own.IsTrigger ? listener is ITriggerReceiver or ITriggerStay : listener is IContactReporter;
            if (!listens || listener.IsPendingDestroy)
                continue;
            // Recorded before the call, so a listener whose handler throws or ends the contact
            // still gets its exit.
            contact.Listeners.Add(listener);
            try
            {
                if (!own.IsTrigger)
                    ((IContactReporter)listener).ContactEntered(own, other);
                else if (listener is ITriggerReceiver receiver)
                    receiver.TriggerEntered(own, other);
            }
            catch (Exception exception)
            {
                world.Report(exception, listener);
            }
        }
    }

    void Stay(Contact contact)
    {
        for (var i = 0; i < contact.Listeners.Count && !contact.HasEnded; i++)
        {
            var listener = contact.Listeners[i];
            if (listener is not ITriggerStay stay || !listener.ReceivesFrames)
                continue;
            try
            {
                stay.TriggerStayed(contact.Own, contact.Other);
            }
            catch (Exception exception)
            {
                world.Report(exception, listener);
            }
        }
    }

    void End(Contact contact)
    {
        if (contact.HasEnded)
            return;
        // Set before any handler runs, so a handler that leads back here for the same contact
        // cannot raise the exit twice.
        contact.HasEnded = true;
        pairs.Remove((contact.Own, contact.Other));
        contact.Own.Contacts.Remove(contact);
        contact.Other.Contacts.Remove(contact);
        foreach (var listener in contact.Listeners)
        {
            if (listener.IsDestroyed || IsUnloading(listener.Object))
                continue;
            try
            {
                if (listener is ITriggerReceiver receiver && contact.Own.IsTrigger)
                    receiver.TriggerExited(contact.Own, contact.Other);
                else if (listener is IContactReporter reporter && !contact.Own.IsTrigger)
                    reporter.ContactExited(contact.Own, contact.Other);
            }
            catch (Exception exception)
            {
                world.Report(exception, listener);
            }
        }
    }

    void RecycleEnded()
    {
        // Compacts in place: for A, ended B, C the kept entries become A, C, and the one left over
        // at the end is cut off.
        var kept = 0;
        for (var i = 0; i < active.Count; i++)
        {
            var contact = active[i];
            if (!contact.HasEnded)
            {
                active[kept++] = contact;
                continue;
            }
            // A pooled contact must hold no listeners, colliders or flags from its last use, since
            // Begin sets only the two colliders.
            contact.Listeners.Clear();
            (contact.Own, contact.Other) = (null!, null!);
            contact.IsLeaving = contact.HasEnded = false;
            pool.Push(contact);
        }
        active.RemoveRange(kept, active.Count - kept);
    }

    static float MarginOf(Collider own) => own.IsTrigger ? 0 : ContactMargin;

    static bool Reports(Collider collider) => collider.GetComponent<IContactReporter>() is not null;

    /// <summary>
    /// Reads the scene from the topmost parent. An object without a scene does not count as
    /// unloading.
    /// </summary>
    static bool IsUnloading(SceneObject sceneObject)
    {
        while (sceneObject.Parent is { } parent)
            sceneObject = parent;
        return sceneObject.Scene is { IsLoaded: false };
    }
}
