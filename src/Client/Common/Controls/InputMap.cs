using System.Numerics;
using Emberhold.Platform.Hosting;

namespace Emberhold.Client.Common.Controls;

/// <summary>Maps the game's named inputs to physical keys and gamepad buttons.</summary>
public sealed class InputMap(Input input)
{
    public const string Attack = "Fire";
    public const string Submit = "Submit";
    public const string Cancel = "Cancel";

    const float StickDeadZone = 0.2f;

    static readonly Dictionary<string, (Key[] Keys, PadButton? Pad)> Buttons = new()
    {
        [Attack] = ([Key.Space], PadButton.South),
        ["Use"] = ([Key.E], PadButton.West),
        ["Sneak"] = ([Key.LeftControl, Key.RightControl], PadButton.LeftStick),
        ["Auto"] = ([Key.P], PadButton.RightStick),
        ["Inventory"] = ([Key.Tab], PadButton.North),
        ["Recipes"] = ([Key.V], PadButton.Up),
        ["Shop"] = ([Key.Z], PadButton.Right),
        ["Builder"] = ([Key.B], PadButton.Left),
        ["QuickSlot"] = ([Key.Q], PadButton.RightShoulder),
        ["SecondQuickSlot"] = ([Key.T], null),
        ["Crossbow"] = ([Key.R], null),
        [Submit] = ([Key.F, Key.Enter, Key.KeypadEnter, Key.Space], PadButton.South),
        [Cancel] = ([Key.Backspace], PadButton.East),
        ["Delete"] = ([Key.Delete], null),
        ["Split"] = ([Key.S], null),
        ["Tabulate"] = ([Key.Tab], PadButton.LeftShoulder),
        ["Chat"] = ([Key.C], null),
        ["Spell 1"] = ([Key.R], null),
        ["Spell 2"] = ([Key.T], null),
        ["Spell 3"] = ([Key.Y], null),
        ["Left"] = ([Key.A, Key.Left], null),
        ["Right"] = ([Key.D, Key.Right], null),
        ["Forward"] = ([Key.W, Key.Up], null),
        ["Break"] = ([Key.S, Key.Down], null),
    };

    /// <summary>Keys that confirm in windows and in build mode, but must not attack.</summary>
    static readonly Key[] ConfirmKeys = [Key.F, Key.Enter, Key.KeypadEnter];

    readonly HashSet<Key> ignoredKeys = [];

    /// <summary>While a text field owns the keyboard, only the gamepad counts.</summary>
    public bool IsTyping { get; set; }

    /// <summary>Everything except submit and cancel reads as released.</summary>
    public bool IsSuspended { get; set; }

    /// <summary>Movement keys and left stick, each component from -1 to 1.</summary>
    public Vector2 Axes
    {
        get
        {
            if (IsSuspended)
                return Vector2.Zero;
            var axes = new Vector2(input.Axis(PadAxis.LeftX), input.Axis(PadAxis.LeftY));
            if (axes.Length() <= StickDeadZone)
                axes = Vector2.Zero;
            axes += new Vector2(Axis("Left", "Right"), Axis("Break", "Forward"));
            return Vector2.Clamp(axes, -Vector2.One, Vector2.One);
        }
    }

    /// <summary>
    /// Ignores a confirm key that was pressed in play or in a text field until it is pressed again. Call once per frame.
    /// </summary>
    public void Update(bool isInPlay)
    {
        foreach (var key in ConfirmKeys)
        {
            if (!input.Pressed.Contains(key))
                continue;
            if (isInPlay || IsTyping)
                ignoredKeys.Add(key);
            else
                ignoredKeys.Remove(key);
        }
    }

    /// <summary>A tap shorter than a frame counts as held for that frame.</summary>
    public bool IsHeld(string name) => IsDown(name, countsNew: true);

    /// <summary>
    /// True if the input has been held since the last frame. False if it was released and pressed again in between, which
    /// <see cref="IsHeld"/> does not show.
    /// </summary>
    public bool IsStillHeld(string name) => IsDown(name, countsNew: false);

    /// <param name="countsNew">Whether keys that went down in this frame count.</param>
    bool IsDown(string name, bool countsNew)
    {
        if (IsSuspended && name is not (Submit or Cancel))
            return false;
        var (keys, pad) = Buttons[name];
        if (pad is { } button && (input.PadPressed.Contains(button) ? countsNew : input.IsHeld(button)))
            return true;
        if (!IsTyping)
            foreach (var key in keys)
                if ((input.Pressed.Contains(key) ? countsNew : input.IsHeld(key)) && !ignoredKeys.Contains(key))
                    return true;
        return false;
    }

    float Axis(string negative, string positive) => (IsHeld(positive) ? 1 : 0) - (IsHeld(negative) ? 1 : 0);
}
