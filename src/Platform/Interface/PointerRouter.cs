using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Dispatches mouse and touch input to widgets as pointer events.</summary>
sealed class PointerRouter(World world, UserInterface widgets)
{
    /// <summary>Distance in density-independent pixels that a pointer must move to start a drag. A shorter movement is still a click.</summary>
    const float DragThreshold = 8;

    readonly List<PointerEvent> events = [];
    readonly List<Hover> hovers = [];

    /// <summary>A pointer's position and the chain of hovered objects, innermost first.</summary>
    sealed class Hover(int pointer)
    {
        public readonly int Pointer = pointer;
        public List<SceneObject> Chain = [];
        public List<SceneObject> Next = [];
        public SceneObject? Over;
        public Vector2 Position;
    }

    /// <summary>Processes this frame's input in order, coalescing consecutive moves.</summary>
    public void Run()
    {
        // Drop fingers lifted in the previous frame: their ids may be reused.
        events.RemoveAll(static e => e.Pointer != Input.Mouse && !e.IsHeld);
        foreach (var change in world.Input.Pointers)
        {
            var hover = HoverOf(change.Pointer);
            hover.Position = change.Position;
            if (change.Phase == PointerPhase.Moved)
                continue;
            Move(hover);
            if (change.Phase == PointerPhase.Pressed)
                Press(hover, EventOf(change.Pointer, change.Button), change.Age);
            else if (change.Phase == PointerPhase.Scrolled)
                Scroll(hover, change.Wheel);
            else
            {
                Release(
                    hover,
                    EventOf(change.Pointer, change.Button),
                    change.Phase == PointerPhase.Released,
                    change.Age
                );
                if (change.Pointer != Input.Mouse)
                    Lift(hover);
            }
        }
        // Widgets may have moved under a stationary pointer.
        for (var i = 0; i < hovers.Count; i++)
            Move(hovers[i]);
    }

    /// <summary>
    /// Latched at the press and held until the end of the release frame, so a click that closes a panel does not reach
    /// the world behind it.
    /// </summary>
    public bool IsOverInterface(int pointer)
    {
        foreach (var e in events)
            if (e.Pointer == pointer && (e.IsHeld || e.ReleaseFrame == world.Time.Frame))
                return e.BeganOnInterface;
        foreach (var hover in hovers)
            if (hover.Pointer == pointer)
                return IsWidget(hover.Over);
        return false;
    }

    static bool IsWidget(SceneObject? over) => over?.Transform is RectTransform;

    void Move(Hover hover)
    {
        var e = EventOf(hover.Pointer, PointerButton.Primary);
        if (!e.IsHeld)
            (e.Delta, e.Position) = (hover.Position - e.Position, hover.Position);
        SetOver(hover, widgets.FindTop(hover.Position), e);
        for (var i = 0; i < events.Count; i++)
            if (events[i].Pointer == hover.Pointer && events[i].IsHeld && events[i].Position != hover.Position)
                Drag(events[i], hover.Position);
    }

    void Drag(PointerEvent e, Vector2 position)
    {
        var delta = position - e.Position;
        e.Position = position;
        e.ExceedsThreshold |= Vector2.Distance(position, e.PressPosition) >= DragThreshold * world.Screen.Density;
        // Do not start a drag on an object that was disabled since the press.
        if (!e.IsDragging && e.Dragged.Exists() && UserInterface.HasHandler<IDrag>(e.Dragged))
        {
            if (e.UsesDragThreshold && !e.ExceedsThreshold)
                return;
            e.Delta = position - e.PressPosition;
            e.IsDragging = true;
            Send<IBeginDrag>(e.Dragged, e, static (handler, e) => handler.BeginDrag(e));
        }
        e.Delta = delta;
        if (e.IsDragging)
            Send<IDrag>(e.Dragged, e, static (handler, e) => handler.Drag(e));
    }

    void Press(Hover hover, PointerEvent e, double age)
    {
        if (e.IsHeld)
            return;
        var over = hover.Over;
        e.IsHeld = true;
        e.BeganOnInterface = IsWidget(over);
        e.UsesDragThreshold = true;
        e.ExceedsThreshold = false;
        e.Position = e.PressPosition = hover.Position;
        e.Delta = default;
        e.Time = e.PressTime = world.Time.RealNow - age;
        // Pressing elsewhere takes focus from a text field.
        if (widgets.Selected is { } selected && UserInterface.FindHandler<ISelect>(over) != selected)
            widgets.Select(null);

        e.Clickable = UserInterface.FindHandler<IPointerClick>(over);
        e.Dragged = UserInterface.FindHandler<IDrag>(over);
        e.Origin = UserInterface.FindHandler<IDrop>(over);
        e.Pressed = UserInterface.FindHandler<IPointerDown>(over) ?? e.Clickable;
        Send<IPointerDown>(e.Pressed, e, static (handler, e) => handler.PointerDown(e));
        Send<IPotentialDrag>(e.Dragged, e, static (handler, e) => handler.PotentialDrag(e));
    }

    /// <summary>Sends the closing events, even to objects disabled since the press.</summary>
    void Release(Hover hover, PointerEvent e, bool completed, double age)
    {
        if (!e.IsHeld)
            return;
        e.IsHeld = false;
        e.ReleaseFrame = world.Time.Frame;
        e.Time = world.Time.RealNow - age;
        Send<IPointerUp>(e.Pressed, e, static (handler, e) => handler.PointerUp(e), always: true);
        // A drag that began without the threshold and stayed within it is a click by an unsteady hand.
        var isClick = completed && !(e.IsDragging && e.ExceedsThreshold);
        if (e.IsDragging)
        {
            var target = UserInterface.FindHandler<IDrop>(hover.Over);
            if (completed && target != e.Origin)
                Send<IDrop>(target, e, static (handler, e) => handler.Drop(e));
            Send<IEndDrag>(e.Dragged, e, static (handler, e) => handler.EndDrag(e), always: true);
            e.IsDragging = false;
        }
        if (isClick && UserInterface.FindHandler<IPointerClick>(hover.Over) == e.Clickable)
            Send<IPointerClick>(e.Clickable, e, static (handler, e) => handler.PointerClick(e));
        e.Pressed = e.Dragged = e.Clickable = e.Origin = null;
    }

    /// <summary>Clears the hover state of a lifted finger.</summary>
    void Lift(Hover hover)
    {
        SetOver(hover, null, EventOf(hover.Pointer, PointerButton.Primary));
        hovers.Remove(hover);
    }

    void Scroll(Hover hover, Vector2 notches)
    {
        var e = EventOf(hover.Pointer, PointerButton.Primary);
        e.Scroll = notches;
        Send<IScroll>(UserInterface.FindHandler<IScroll>(hover.Over), e, static (handler, e) => handler.Scroll(e));
        e.Scroll = default;
    }

    /// <summary>Sends exit events, then enter events, each innermost first.</summary>
    void SetOver(Hover hover, SceneObject? over, PointerEvent e)
    {
        e.Over = over;
        if (hover.Over == over)
            return;
        hover.Over = over;
        var (before, now) = (hover.Chain, hover.Next);
        now.Clear();
        for (var at = over; at is not null; at = at.Parent)
            now.Add(at);
        (hover.Chain, hover.Next) = (now, before);
        foreach (var left in before)
            if (!now.Contains(left))
                Send<IPointerExit>(left, e, static (handler, e) => handler.PointerExit(e), always: true);
        for (var i = 0; i < now.Count; i++)
            if (before.Contains(now[i]))
                continue;
            else if (UserInterface.HasHandler<IPointerEnter>(now[i]) || UserInterface.HasHandler<IPointerExit>(now[i]))
                Send<IPointerEnter>(now[i], e, static (handler, e) => handler.PointerEnter(e));
            else
                // An object that gets no enter must get no exit.
                now.RemoveAt(i--);
    }

    void Send<T>(SceneObject? to, PointerEvent e, Action<T, PointerEvent> call, bool always = false)
        where T : class
    {
        to?.RunStarts();
        widgets.Send(to, e, call, always);
    }

    Hover HoverOf(int pointer)
    {
        foreach (var hover in hovers)
            if (hover.Pointer == pointer)
                return hover;
        hovers.Add(new Hover(pointer));
        return hovers[^1];
    }

    PointerEvent EventOf(int pointer, PointerButton button)
    {
        foreach (var e in events)
            if (e.Pointer == pointer && e.Button == button)
                return e;
        events.Add(new PointerEvent(pointer, button));
        return events[^1];
    }
}
