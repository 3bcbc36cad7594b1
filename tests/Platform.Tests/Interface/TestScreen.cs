/*
 * Sets up a world with one canvas and turns clicks, drags and key strokes into frames of input.
 * Frame passes events to the world's input before the tick, so the same frame can handle them.
 * Click is a Drag without steps and takes three frames: move, press and release.
 */
using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Tests.Interface;

/// <summary>A headless 1920×1080 canvas with helpers that simulate input.</summary>
public sealed class TestScreen : IDisposable
{
    readonly TestWorld test = new();

    public TestScreen()
    {
        Canvas = SceneObject.Rectangle("canvas");
        Canvas.AddComponent<Canvas>();
        Canvas.MoveTo(World.Scene);
    }

    public World World => test.World;

    public SceneObject Canvas { get; }

    public void Dispose() => test.Dispose();

    /// <summary>Returns and clears the exceptions that the test expected.</summary>
    public List<Exception> TakeExceptions() => test.TakeExceptions();

    public void Run(double seconds) => test.Run(seconds);

    /// <summary>Injects input, then runs one frame.</summary>
    public void Frame(Action<Input>? sendInput = null)
    {
        sendInput?.Invoke(World.Input);
        test.Tick();
    }

    /// <summary>Drags the mouse between two points over several frames.</summary>
    public void Drag(Vector2 from, Vector2 to, int frames = 4)
    {
        Frame(input => input.Move(from));
        Frame(static input => input.Press(PointerButton.Primary));
        // Counts from 1 so that the last step lands on the end point. With 0 frames the loop is
        // skipped and the end point stays unused.
        for (var i = 1; i <= frames; i++)
            Frame(input => input.Move(Vector2.Lerp(from, to, i / (float)frames)));
        Frame(static input => input.Release(PointerButton.Primary));
    }

    public void Click(Vector2 at) => Drag(at, at, 0);

    public void Click(SceneObject widget) => Click(CenterOf(widget));

    public void Press(Key key, params ReadOnlySpan<Key> held)
    {
        // Held keys go down in the same frame as the key and come up after its release.
        foreach (var other in held)
            World.Input.Press(other);
        Frame(input => input.Press(key));
        Frame(input => input.Release(key));
        foreach (var other in held)
            World.Input.Release(other);
    }

    public Vector2 CenterOf(SceneObject widget)
    {
        var rect = widget.Rect;
        // The middle of Min and Max is the center wherever the pivot lies.
        return World.Interface.WorldToScreen(rect.PointToWorld(new Vector3((rect.Min + rect.Max) / 2, 0)));
    }
}
