using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// State of one mouse button or finger from press to release. The same instance is passed to all of its events.
/// </summary>
public sealed class PointerEvent(int pointer, PointerButton button = PointerButton.Primary)
{
    /// <summary><see cref="Input.Mouse"/> or a finger id.</summary>
    public int Pointer { get; } = pointer;

    public PointerButton Button { get; } = button;

    /// <summary>In pixels from the lower left corner of the screen.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Movement since the last frame; at drag begin, the total since the press.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Wheel notches; up and right are positive.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>
    /// Time of the press or click in seconds since start-up. Widgets detect double clicks themselves.
    /// </summary>
    public double Time { get; set; }

    /// <summary>Time of the last press, in the same seconds.</summary>
    public double PressTime { get; set; }

    /// <summary>
    /// Clear it in a press handler to start dragging at the first pixel. A drag that stays within the threshold is followed
    /// by a click all the same. Reset to true on every press.
    /// </summary>
    public bool UsesDragThreshold { get; set; } = true;

    public bool IsDragging { get; set; }

    /// <summary>True once the pointer has been farther from the press than the drag threshold, whether or not that is used.</summary>
    internal bool ExceedsThreshold { get; set; }

    /// <summary>The topmost widget under the pointer, or a world object with a pointer handler.</summary>
    public SceneObject? Over { get; set; }

    /// <summary>The object that received the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The current or potential drag target.</summary>
    public SceneObject? Dragged { get; set; }

    internal SceneObject? Clickable { get; set; }

    /// <summary>The drop handler where the drag began; it receives no drop.</summary>
    internal SceneObject? Origin { get; set; }

    internal bool IsHeld { get; set; }

    internal bool BeganOnInterface { get; set; }

    internal long ReleaseFrame { get; set; } = -1;
}

// Pointer event handlers. An event goes to the topmost widget under the pointer and bubbles up to the nearest ancestor
// that handles it. World objects receive events through their colliders where no widget blocks them.

/// <summary>Marker interface of all pointer handlers.</summary>
public interface IPointerListener;

/// <summary>Receives the press; the release goes to the same object wherever the pointer is.</summary>
public interface IPointerDown : IPointerListener
{
    void PointerDown(PointerEvent e);
}

public interface IPointerUp : IPointerListener
{
    void PointerUp(PointerEvent e);
}

/// <summary>Press and release on the same object without a drag.</summary>
public interface IPointerClick : IPointerListener
{
    void PointerClick(PointerEvent e);
}

/// <summary>The pointer entered the object or a descendant, whether or not a button is held.</summary>
public interface IPointerEnter : IPointerListener
{
    void PointerEnter(PointerEvent e);
}

public interface IPointerExit : IPointerListener
{
    void PointerExit(PointerEvent e);
}

/// <summary>A draggable object was pressed; the handler may configure how the drag starts.</summary>
public interface IPotentialDrag : IPointerListener
{
    void PotentialDrag(PointerEvent e);
}

public interface IBeginDrag : IPointerListener
{
    void BeginDrag(PointerEvent e);
}

/// <summary>Makes an object draggable. Called in every frame in which the pointer moves.</summary>
public interface IDrag : IPointerListener
{
    void Drag(PointerEvent e);
}

public interface IEndDrag : IPointerListener
{
    void EndDrag(PointerEvent e);
}

/// <summary>A drag from elsewhere was released here. Called before the source's end-drag.</summary>
public interface IDrop : IPointerListener
{
    void Drop(PointerEvent e);
}

public interface IScroll : IPointerListener
{
    void Scroll(PointerEvent e);
}

public interface ISelect
{
    void Select();
}

public interface IDeselect
{
    void Deselect();
}
