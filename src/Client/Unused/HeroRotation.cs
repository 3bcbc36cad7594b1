/*
 * Lets the player spin a model by yaw. PointerDown records where and when the press began and
 * freezes the cursor, Update turns Root once per frame, and PointerUp ends the drag, unfreezes the
 * cursor and reports a short press as a click. The last drag step stays in degreesPerFrame, which
 * carries the motion on after release.
 */
using System.Numerics;
using Emberhold.Client.Common.Controls;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Turns a model by dragging. Released, it coasts and then returns to the front.</summary>
public sealed class HeroRotation(InputController input) : Component, IPointerDown, IPointerUp, IUpdate
{
    const double TapSeconds = 0.15;

    Vector2 pressPosition;
    float previousX;
    double pressTime;
    float degreesPerFrame;
    bool isDragging;

    public event Action? OnClickModel;

    public required Transform Root { get; init; }

    /// <summary>Degrees per pixel.</summary>
    public float Speed { get; init; } = 0.5f;

    /// <summary>Whether the pointer is still where it was pressed.</summary>
    public bool IsNearPress =>
        Vector2.Distance(World.Input.Position, pressPosition) < (World.Screen.PixelsPerInch < 400 ? 3 : 8);

    public void PointerDown(PointerEvent e)
    {
        (isDragging, pressPosition, previousX, pressTime) = (true, e.Position, e.Position.X, World.Time.Now);
        input.FreezeCursor();
    }

    public void PointerUp(PointerEvent e)
    {
        isDragging = false;
        input.UnfreezeCursor();
        if (World.Time.Now - pressTime <= TapSeconds)
            OnClickModel?.Invoke();
    }

    public void Update()
    {
        // At the default Speed, moving 20 pixels left turns the model by 10 degrees in that frame.
        // After release the step shrinks by twice the frame time, capped at 1 so that a slow frame
        // stops the motion instead of reversing it.
        var (x, seconds) = (World.Input.Position.X, World.Time.Delta);
        if (isDragging)
            (degreesPerFrame, previousX) = (Speed * (previousX - x + 4 * World.Input.Axis(PadAxis.LeftX)), x);
        else
            degreesPerFrame *= 1 - Math.Min(2 * seconds, 1);
        // Once released, a step of one degree or less ends the coasting and starts the blend back.
        Root.LocalRotation =
            isDragging || MathF.Abs(degreesPerFrame) > 1
                ? Root.LocalRotation * Angles.FromYaw(degreesPerFrame)
                : Quaternion.Lerp(Root.LocalRotation, Quaternion.Identity, Math.Min(seconds, 1));
    }
}
