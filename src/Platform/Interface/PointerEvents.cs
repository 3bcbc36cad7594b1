using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>One button of the mouse, or one finger, from press to release. The same object goes with all events of it.</summary>
public sealed class PointerEvent(int pointer, PointerButton button = PointerButton.Primary)
{
    /// <summary><see cref="Input.Mouse"/>, or the number of a finger.</summary>
    public int Pointer { get; } = pointer;

    public PointerButton Button { get; } = button;

    /// <summary>In pixels from the lower left corner of the screen.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The way since the last frame; when a drag begins, the whole way since the press.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Notches of the wheel, up and right positive.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>When it was pressed and when it clicked, in seconds since the program began: two clicks close together are for the widget to notice.</summary>
    public double Time { get; set; }

    /// <summary>Off, a drag begins with the first pixel. A widget sets it when it is pressed; every press switches it on again.</summary>
    public bool WaitsForWay { get; set; } = true;

    /// <summary>Something follows the pointer.</summary>
    public bool IsDragging { get; set; }

    /// <summary>The topmost widget below the pointer, or a thing of the world that listens.</summary>
    public SceneObject? Over { get; set; }

    /// <summary>What took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>What would take or has taken the drag.</summary>
    public SceneObject? Dragged { get; set; }

    internal SceneObject? Clickable { get; set; }

    /// <summary>Where a drop would mean nothing: the drag began there.</summary>
    internal SceneObject? Origin { get; set; }

    internal bool IsHeld { get; set; }

    internal bool BeganOnInterface { get; set; }

    internal long ReleaseFrame { get; set; } = -1;
}

// What a component can be told about the pointer. An event goes to the topmost widget below the pointer or, where that
// does not listen for it, to the nearest object above it that does. Things of the world are told too, by their colliders,
// where no widget is in the way.

/// <summary>All who listen for any of this.</summary>
public interface IPointerListener;

/// <summary>Takes the press; the release comes to the same object, wherever the pointer is by then.</summary>
public interface IPointerDown : IPointerListener
{
    void PointerDown(PointerEvent e);
}

public interface IPointerUp : IPointerListener
{
    void PointerUp(PointerEvent e);
}

/// <summary>Pressed and released here, and nothing was dragged meanwhile.</summary>
public interface IPointerClick : IPointerListener
{
    void PointerClick(PointerEvent e);
}

/// <summary>The pointer came onto the object or anything below it, whether or not something is held.</summary>
public interface IPointerEnter : IPointerListener
{
    void PointerEnter(PointerEvent e);
}

public interface IPointerExit : IPointerListener
{
    void PointerExit(PointerEvent e);
}

/// <summary>Pressed on something that can be dragged: the moment to change how the drag begins.</summary>
public interface IPotentialDrag : IPointerListener
{
    void PotentialDrag(PointerEvent e);
}

public interface IBeginDrag : IPointerListener
{
    void BeginDrag(PointerEvent e);
}

/// <summary>What can be dragged. Comes with every frame in which the pointer moved.</summary>
public interface IDrag : IPointerListener
{
    void Drag(PointerEvent e);
}

public interface IEndDrag : IPointerListener
{
    void EndDrag(PointerEvent e);
}

/// <summary>Something that was dragged from elsewhere was let go here; its own end of the drag comes after this.</summary>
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
