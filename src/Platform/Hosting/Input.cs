using System.Numerics;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Hosting;

public enum PointerPhase
{
    Moved,
    Pressed,
    Released,

    /// <summary>Cancelled by the system: neither a release nor a click.</summary>
    Cancelled,
    Scrolled,
}

/// <summary>
/// One mouse or touch event. Positions are in pixels from the bottom left. <paramref name="Wheel"/> is in notches,
/// positive up and right. <paramref name="Age"/> is the time since the event in seconds, which matters at a low frame rate.
/// </summary>
public readonly record struct PointerChange(
    int Pointer,
    PointerPhase Phase,
    Vector2 Position,
    PointerButton Button = PointerButton.Primary,
    Vector2 Wheel = default,
    double Age = 0
);

/// <summary>
/// Mouse, touch, keyboard and gamepad state, fed by the window or a test before each frame and readable until the frame
/// ends. Pointer events injected during a frame apply to the next one, which lets a gamepad drive the mouse.
/// </summary>
public sealed class Input
{
    /// <summary>Pointer id of the mouse; touch ids start at 0.</summary>
    public const int Mouse = int.MaxValue;

    List<PointerChange> pointers = [];
    List<PointerChange> next = [];
    readonly List<Key> pressed = [];
    readonly List<Key> released = [];
    readonly List<PadButton> padPressed = [];
    readonly HashSet<Key> held = [];
    readonly HashSet<PointerButton> heldButtons = [];
    readonly HashSet<PadButton> padHeld = [];
    readonly float[] axes = new float[6];

    public ReadOnlySpan<PointerChange> Pointers => CollectionsMarshal.AsSpan(pointers);

    /// <summary>Mouse position.</summary>
    public Vector2 Position { get; private set; }

    public IReadOnlyList<Key> Pressed => pressed;

    public IReadOnlyList<Key> Released => released;

    public IReadOnlyList<PadButton> PadPressed => padPressed;

    /// <summary>Text typed this frame, in the player's keyboard layout.</summary>
    public string Text { get; private set; } = "";

    /// <summary>Auto-repeated keys of this frame, for text fields.</summary>
    public List<Key> Repeated { get; } = [];

    public bool HasGamepad { get; set; }

    /// <summary>Returns what the player's keyboard layout prints on a key.</summary>
    public Func<Key, string> NameOf { get; set; } = static key => key.ToString();

    public bool IsAnythingHeld => held.Count + heldButtons.Count + padHeld.Count > 0;

    public bool IsHeld(Key key) => held.Contains(key);

    public bool IsHeld(PointerButton button) => heldButtons.Contains(button);

    public bool IsHeld(PadButton button) => padHeld.Contains(button);

    /// <summary>-1 to 1; up and right are positive.</summary>
    public float Axis(PadAxis axis) => axes[(int)axis];

    public void Press(Key key)
    {
        if (held.Add(key))
            pressed.Add(key);
        else
            Repeated.Add(key);
    }

    public void Release(Key key)
    {
        if (held.Remove(key))
            released.Add(key);
    }

    public void Type(string text) => Text += text;

    public void Move(Vector2 position)
    {
        Position = position;
        next.Add(new PointerChange(Mouse, PointerPhase.Moved, position));
    }

    /// <param name="age">Seconds since the button was pressed.</param>
    public void Press(PointerButton button, double age = 0)
    {
        if (heldButtons.Add(button))
            next.Add(new PointerChange(Mouse, PointerPhase.Pressed, Position, button, Age: age));
    }

    public void Release(PointerButton button, double age = 0)
    {
        if (heldButtons.Remove(button))
            next.Add(new PointerChange(Mouse, PointerPhase.Released, Position, button, Age: age));
    }

    public void Scroll(Vector2 notches) =>
        next.Add(new PointerChange(Mouse, PointerPhase.Scrolled, Position, Wheel: notches));

    public void Touch(int finger, PointerPhase phase, Vector2 position) =>
        next.Add(new PointerChange(finger, phase, position));

    public void Press(PadButton button)
    {
        if (padHeld.Add(button))
            padPressed.Add(button);
    }

    public void Release(PadButton button) => padHeld.Remove(button);

    public void SetAxis(PadAxis axis, float value) => axes[(int)axis] = value;

    /// <summary>
    /// Releases everything when the window loses focus. Held mouse buttons are cancelled instead of released.
    /// </summary>
    public void ReleaseAll()
    {
        foreach (var key in held.ToArray())
            Release(key);
        foreach (var button in heldButtons)
            next.Add(new PointerChange(Mouse, PointerPhase.Cancelled, Position, button));
        heldButtons.Clear();
        ReleaseGamepad();
    }

    /// <summary>Releases the gamepad's buttons and centres its sticks, after unplugging or focus loss.</summary>
    public void ReleaseGamepad()
    {
        foreach (var button in padHeld.ToArray())
            Release(button);
        Array.Clear(axes);
    }

    internal void BeginFrame() => (pointers, next) = (next, pointers);

    internal void EndFrame()
    {
        pointers.Clear();
        pressed.Clear();
        released.Clear();
        padPressed.Clear();
        Repeated.Clear();
        Text = "";
    }
}
