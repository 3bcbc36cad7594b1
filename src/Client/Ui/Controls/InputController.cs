using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Controls;

/// <summary>Polls the keyboard and gamepad once per frame and feeds <see cref="InputContext"/>.</summary>
public sealed class InputController : Component, IUpdate
{
    int pollingOff;

    public InputContext InputContext { get; } = new();

    /// <summary>Turned off while the player types. Counted: every false must be balanced by a true.</summary>
    public bool EnableInputPolling
    {
        get => pollingOff == 0;
        set
        {
            pollingOff += value ? -1 : 1;
            InputContext.MainDpadAxesEventSource.SetAxesState(0, 0);
        }
    }

    public void Update()
    {
        // A focused text field owns the keyboard.
        var isTyping = World.Interface.Selected?.GetComponent<TextField>() is not null;
        if (EnableInputPolling)
            Steer(isTyping ? Stick() : Keys() + Stick());
        PollSubmitAndCancel(isTyping);
    }

    void Steer(Vector2 axes)
    {
        axes = Vector2.Clamp(axes, -Vector2.One, Vector2.One);
        InputContext.MainDpadAxesEventSource.SetAxesState(axes.X, axes.Y);
    }

    /// <summary>Submit and cancel work even while movement polling is off.</summary>
    void PollSubmitAndCancel(bool isTyping)
    {
        if (WasReleased(PadButton.South, Key.F, Key.Enter, Key.KeypadEnter))
            InputContext.CallSubmit();
        if (WasReleased(PadButton.East, Key.Backspace))
            InputContext.CallCancel();
        InputContext.ResetCommits();

        bool WasReleased(PadButton button, params ReadOnlySpan<Key> keys)
        {
            foreach (var key in keys)
                if (!isTyping && World.Input.Released.Contains(key))
                    return true;
            return World.Input.PadReleased.Contains(button);
        }
    }

    Vector2 Keys() => new(KeyAxis(Key.A, Key.Left, Key.D, Key.Right), KeyAxis(Key.S, Key.Down, Key.W, Key.Up));

    Vector2 Stick()
    {
        var stick = new Vector2(World.Input.Axis(PadAxis.LeftX), World.Input.Axis(PadAxis.LeftY));
        // Dead zone against stick drift.
        return stick.Length() > 0.2f ? stick : Vector2.Zero;
    }

    float KeyAxis(Key low, Key orLow, Key high, Key orHigh) => Held(high, orHigh) - Held(low, orLow);

    float Held(Key one, Key other) => World.Input.IsHeld(one) || World.Input.IsHeld(other) ? 1 : 0;
}
