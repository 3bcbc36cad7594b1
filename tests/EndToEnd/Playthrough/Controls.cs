/*
 * Carries out the scripted player's keyboard and mouse actions in one of two ways. The base class
 * writes them directly into the game's input, so they take effect without a window. The derived
 * class overrides each action to run xdotool against a real window, then pumps that window until
 * the same input object shows the new state. Callers can therefore use either class and rely on an
 * action having arrived when the call returns.
 */
using System.Diagnostics;
using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Window;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>The scripted player's keyboard and mouse, fed straight into the game's input.</summary>
class Controls(Input input)
{
    public Vector2 Position => input.Position;

    public bool IsHeld(Key key) => input.IsHeld(key);

    public virtual void Press(Key key) => input.Press(key);

    public virtual void Release(Key key) => input.Release(key);

    public virtual void Press(PointerButton button) => input.Press(button);

    public virtual void Release(PointerButton button) => input.Release(button);

    public virtual void Move(Vector2 position) => input.Move(position);

    public virtual void Scroll(Vector2 notches) => input.Scroll(notches);
}

/// <summary>Sends input through the X server to a real window, and waits until the game has received each event.</summary>
sealed class WindowControls(World world, GameWindow window) : Controls(world.Input)
{
    static readonly TimeSpan Timeout = TimeSpan.FromMinutes(1);

    public override void Press(Key key) => Send(() => IsHeld(key), "keydown", GetKeysym(key));

    public override void Release(Key key) => Send(() => !IsHeld(key), "keyup", GetKeysym(key));

    public override void Press(PointerButton button) =>
        Send(() => world.Input.IsHeld(button), "mousedown", $"{(int)button}");

    public override void Release(PointerButton button) =>
        Send(() => !world.Input.IsHeld(button), "mouseup", $"{(int)button}");

    public override void Move(Vector2 position)
    {
        var size = world.Screen.Size;
        // Whole pixels at least one unit inside the edges let the exact comparison below come
        // true. On a 1280×720 screen, (10.4, 0) becomes (10, 1) and is sent as "10" and "719",
        // because X counts rows from the top.
        var pixel = Vector2.Round(Vector2.Clamp(position, Vector2.One, size - Vector2.One));
        Send(() => Position == pixel, "mousemove", $"{pixel.X}", $"{size.Y - pixel.Y}");
    }

    /// <summary>X11 reports the wheel as buttons 4 and 5.</summary>
    public override void Scroll(Vector2 notches)
    {
        Xdotool("click", notches.Y > 0 ? "4" : "5");
        // A wheel click leaves no held state to poll, so a single pump after xdotool has exited
        // takes the place of Send's wait.
        window.Pump(world);
    }

    /// <summary>
    /// xdotool expects X keysym names, which are case-sensitive: Key.A must go out as "a" and
    /// Key.Space as "space". Keys without a case of their own go out under their enum name.
    /// </summary>
    static string GetKeysym(Key key) =>
        key switch
        {
            Key.LeftControl => "Control_L",
            Key.Enter => "Return",
            Key.Space or (>= Key.A and <= Key.Z) => key.ToString().ToLowerInvariant(),
            _ => key.ToString(),
        };

    static void Xdotool(params string[] arguments)
    {
        using var process = Process.Start("xdotool", arguments);
        process.WaitForExit();
    }

    void Send(Func<bool> hasArrived, params string[] command)
    {
        // A state that already holds would end the wait at once, so pressing a held key starts no
        // process.
        if (hasArrived())
            return;
        Xdotool(command);
        for (var watch = Stopwatch.StartNew(); !hasArrived(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed < Timeout, $"The window did not receive '{string.Join(' ', command)}'");
            window.Pump(world);
        }
    }
}
