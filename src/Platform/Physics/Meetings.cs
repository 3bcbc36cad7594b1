/*
 * Turns collider movement into enter, stay and exit calls for triggers and for pairs of solid
 * colliders. Raise first compares each moved collider with its known meetings and its neighbours,
 * filling the leaving and entering lists without calling a handler. It then runs Begin, Stay and
 * End over meetings, so handlers may disable or destroy colliders while the lists are walked. A
 * meeting is directed: one side owns it and is told about the other, so two triggers or two
 * reporting solids need a pair of them. Ended meetings stay in the running list until ForgetEnded
 * recycles them at the end of Raise.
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

    /// <summary>
    /// Also called when the meeting is ended by EndAll or EndDying, so the colliders may still
    /// overlap at this point.
    /// </summary>
    void TriggerExited(Collider trigger, Collider other);
}

/// <summary>Called every fixed step for each collider that remains inside.</summary>
public interface ITriggerStay
{
    /// <summary>
    /// The first call comes in the step after the enter, because Raise counts the staying meetings
    /// before it begins new ones.
    /// </summary>
    void TriggerStayed(Collider trigger, Collider other);
}

/// <summary>
/// Enables contact events between this object's solid colliders and those of other objects with a reporter.
/// </summary>
public interface IContactReporter
{
    /// <summary>
    /// Raised once the gap is at most the contact margin of 0.05, and only if both objects have a
    /// reporter.
    /// </summary>
    void ContactEntered(Collider own, Collider other);

    void ContactExited(Collider own, Collider other);
}

/// <summary>A directed contact between two colliders, and the components notified of it.</summary>
sealed class Meeting
{
    public Collider Own { get; set; } = null!;

    public Collider Other { get; set; } = null!;

    /// <summary>
    /// Set when the colliders are found apart. It keeps the meeting from being listed twice when
    /// both colliders moved, and from getting a stay in its last step.
    /// </summary>
    public bool IsLeaving { get; set; }

    /// <summary>
    /// Set once by End. The loops in Begin and Stay check it after each handler, since a handler
    /// can end the meeting it is being told about.
    /// </summary>
    public bool HasEnded { get; set; }

    /// <summary>
    /// The listeners picked by Begin. Stays and exits go to these alone, so a component added later
    /// gets no exit without an enter.
    /// </summary>
    public List<Component> Told { get; } = [];
}

/// <summary>
/// Tracks trigger overlaps and contacts. Only colliders that moved since the last step are re-evaluated.
/// </summary>
sealed class Meetings(World world, PhysicsSpace space)
{
    /// <summary>Solid colliders never quite touch, so contacts use a margin.</summary>
    const float ContactMargin = 0.05f;

    readonly List<Meeting> running = [];
    /// <summary>
    /// Meetings emptied by ForgetEnded, reused by Begin to save allocations.
    /// </summary>
    readonly Stack<Meeting> spare = [];
    readonly List<Collider> near = [];
    readonly List<(Collider Own, Collider Other)> entering = [];
    readonly List<Meeting> leaving = [];

    /// <summary>Raises all enters, then stays, then exits.</summary>
    public void Raise(List<Collider> moved)
    {
        foreach (var collider in moved)
        {
            FindLeaving(collider);
            FindEntering(collider);
        }
        // Begin appends to running, so the count taken here separates old meetings from new ones.
        // With three running and two entering, indices 0 to 2 get a stay now and 3 and 4 wait for
        // the next step.
        var staying = running.Count;
        foreach (var (own, other) in entering)
            Begin(own, other);
        entering.Clear();
        for (var i = 0; i < staying; i++)
            if (!running[i].IsLeaving)
                Stay(running[i]);
        foreach (var meeting in leaving)
            End(meeting);
        leaving.Clear();
        // Recycling comes last, when entering and leaving are empty and no index into running is
        // in use; earlier, a reused meeting could still be referenced by one of them.
        ForgetEnded();
    }

    /// <summary>Ends all contacts of a collider.</summary>
    public void EndAll(Collider collider)
    {
        // End takes the meeting out of this list before it calls handlers, so the loop makes
        // progress even if a handler calls EndAll again.
        while (collider.Meetings.Count > 0)
            End(collider.Meetings[0]);
    }

    /// <summary>Raises exits for objects pending destruction while they are still intact.</summary>
    public void EndDying()
    {
        // Ended meetings are only flagged here, so running keeps its length and the index stays
        // valid. They keep their colliders until the next ForgetEnded, and End ignores them if
        // they come up again.
        for (var i = 0; i < running.Count; i++)
            if (!running[i].Own.ReceivesFrames || !running[i].Other.ReceivesFrames)
                End(running[i]);
    }

    void FindLeaving(Collider collider)
    {
        foreach (var meeting in collider.Meetings)
        {
            // Uses the same margin as the entering test, so a pair cannot enter under one limit
            // and leave under another.
            if (meeting.IsLeaving || meeting.Own.Touches(meeting.Other, MarginOf(meeting.Own)))
                continue;
            meeting.IsLeaving = true;
            leaving.Add(meeting);
        }
    }

    void FindEntering(Collider collider)
    {
        // A solid collider without a reporter can only be noticed by triggers, so solids are not
        // collected for it.
        var reports = !collider.IsTrigger && Reports(collider);
        var box = collider.Bounds.Grown(ContactMargin);
        space.CollectNear(box, solids: collider.IsTrigger || reports, near);
        foreach (var other in near)
        {
            // The search can return colliders whose real bounds lie outside the box, so the bounds
            // are tested again before the costlier shape test.
            if (other.Object == collider.Object || !other.Bounds.Meets(box))
                continue;
            // Two directions are decided separately: whether this collider is told of the other,
            // and whether the other is told of it. A trigger against a solid gives one meeting
            // owned by the trigger, two triggers give two, and two solids give two if both report,
            // otherwise none.
            var notices = collider.IsTrigger || (reports && !other.IsTrigger && Reports(other));
            var isNoticed = other.IsTrigger || (notices && !collider.IsTrigger);
            notices &= !Knows(collider, other);
            isNoticed &= !Knows(other, collider);
            // The margin applies only between two solids; as soon as one side is a trigger it is
            // 0.
            if (!(notices || isNoticed) || !collider.Touches(other, collider.IsTrigger ? 0 : MarginOf(other)))
                continue;
            // Colliders that belong to the same body do not meet each other.
            if (Body.Of(collider) is { } body && Body.Of(other) == body)
                continue;
            // Only queued, because a handler run here could move or disable colliders while the
            // search is still going on.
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
        if (!own.ReceivesFrames || !other.ReceivesFrames || Knows(own, other))
            return;
        var meeting = spare.Count > 0 ? spare.Pop() : new Meeting();
        (meeting.Own, meeting.Other) = (own, other);
        // Both sides list the meeting, so it is checked again whichever of them moves and is ended
        // whichever of them goes.
        own.Meetings.Add(meeting);
        other.Meetings.Add(meeting);
        running.Add(meeting);
        var told = (own.IsTrigger ? own.Receiver : null) ?? own.Object;
        told.RunStarts();
        var listeners = told.Components;
        // The count and the end flag are read again on each pass, as the handler just called may
        // have changed either.
        for (var i = 0; i < listeners.Count && !meeting.HasEnded; i++)
        {
            var listener = listeners[i];
            var listens = own.IsTrigger ? listener is ITriggerReceiver or ITriggerStay : listener is IContactReporter;
            if (!listens || listener.IsDying)
                continue;
            // Added before the call, so a listener that throws, or that ends the meeting from its
            // own handler, still gets its exit. One that implements only ITriggerStay is added
            // too, though it has no enter call.
            meeting.Told.Add(listener);
            try
            {
                if (!own.IsTrigger)
                    ((IContactReporter)listener).ContactEntered(own, other);
                else if (listener is ITriggerReceiver receiver)
                    receiver.TriggerEntered(own, other);
            }
            catch (Exception fault)
            {
                world.Report(fault, listener);
            }
        }
    }

    void Stay(Meeting meeting)
    {
        for (var i = 0; i < meeting.Told.Count && !meeting.HasEnded; i++)
        {
            var listener = meeting.Told[i];
            // A listener that does not receive frames misses its stays but remains in Told, so it
            // still gets the exit.
            if (listener is not ITriggerStay stay || !listener.ReceivesFrames)
                continue;
            try
            {
                stay.TriggerStayed(meeting.Own, meeting.Other);
            }
            catch (Exception fault)
            {
                world.Report(fault, listener);
            }
        }
    }

    void End(Meeting meeting)
    {
        if (meeting.HasEnded)
            return;
        // The flag and both removals come before the handlers, so a nested End or EndAll cannot
        // raise the exit twice.
        meeting.HasEnded = true;
        meeting.Own.Meetings.Remove(meeting);
        meeting.Other.Meetings.Remove(meeting);
        foreach (var listener in meeting.Told)
        {
            if (listener.IsDestroyed || IsUnloading(listener.Object))
                continue;
            try
            {
                // A component may implement both interfaces, so the owner's kind decides which
                // exit is called.
                if (listener is ITriggerReceiver receiver && meeting.Own.IsTrigger)
                    receiver.TriggerExited(meeting.Own, meeting.Other);
                else if (listener is IContactReporter reporter && !meeting.Own.IsTrigger)
                    reporter.ContactExited(meeting.Own, meeting.Other);
            }
            catch (Exception fault)
            {
                world.Report(fault, listener);
            }
        }
    }

    void ForgetEnded()
    {
        // Moves the live meetings to the front in their order. With A, ended B and C, C moves to
        // index 1, kept becomes 2 and the last slot is cut off.
        var kept = 0;
        for (var i = 0; i < running.Count; i++)
        {
            var meeting = running[i];
            if (!meeting.HasEnded)
            {
                running[kept++] = meeting;
                continue;
            }
            // References are dropped so that a pooled meeting does not keep colliders or listeners
            // alive.
            meeting.Told.Clear();
            (meeting.Own, meeting.Other) = (null!, null!);
            meeting.IsLeaving = meeting.HasEnded = false;
            spare.Push(meeting);
        }
        running.RemoveRange(kept, running.Count - kept);
    }

    static float MarginOf(Collider own) => own.IsTrigger ? 0 : ContactMargin;

    static bool Reports(Collider collider) => collider.GetComponent<IContactReporter>() is not null;

    static bool Knows(Collider own, Collider other)
    {
        // The list holds meetings of both directions, so the owner has to be compared as well.
        foreach (var meeting in own.Meetings)
            if (meeting.Own == own && meeting.Other == other)
                return true;
        return false;
    }

    static bool IsUnloading(SceneObject thing)
    {
        // The scene is read from the topmost parent. A root without a scene does not count as
        // unloading.
        while (thing.Parent is { } parent)
            thing = parent;
        return thing.Scene is { IsLoaded: false };
    }
}
