using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>Slides the map's camera rig over the ground: by dragging, with inertia, by the movement keys, or gliding to a target.</summary>
public sealed class CameraDrag : ControllerBase, ILateUpdate
{
    const float FocusSpeed = 100;
    const float RayLength = 200;
    const float MinSlideSquared = 0.01f;

    /// <summary>Fraction of the screen along each edge in which a place's buttons are cut off or lie under the HUD.</summary>
    const float EdgeMargin = 0.18f;

    /// <summary>The same at the top, where a place's Enter button needs room below the name of the destination.</summary>
    const float TopMargin = 0.26f;

    GameManager manager = null!;
    Vector3? focusTarget;
    Vector3 grabbed;
    Vector3 panVelocity;

    /// <summary>Map units per frame.</summary>
    Vector3 velocity;
    int? dragPointer;
    Vector2 pointerPosition;
    bool isEnabled = true;

    /// <summary>Keys still held from before must not pan the map: those that led over the border, or that closed a dialog.</summary>
    bool awaitsKeyRelease = true;

    public required Camera Camera { get; init; }

    /// <summary>The ground that the pointer grabs.</summary>
    public required Collider Collider { get; init; }

    /// <summary>Minimum and maximum of the rig's x.</summary>
    public Vector2 ClampX { get; init; }

    public Vector2 ClampZ { get; init; }

    /// <summary>Map units per second at full deflection of the movement keys.</summary>
    public float PanSpeed { get; init; } = 30;

    public bool IsFocusing => focusTarget is not null;

    public void Init(GameManager gameManager)
    {
        manager = gameManager;
        var frame = manager.ModelView.UiFrameModelView;
        frame.OnDrawOnlyUpperUi += DisableCamera;
        UntilDisposed.Add(() => frame.OnDrawOnlyUpperUi -= DisableCamera);
        frame.OnDrawAll += EnableCamera;
        UntilDisposed.Add(() => frame.OnDrawAll -= EnableCamera);
        SetEnable(true);
        CallInited();
    }

    public void SetEnable(bool enable)
    {
        isEnabled = enable;
        if (enable)
            Move(Vector3.Zero);
        else
            Stop();
    }

    /// <summary>Glides to the point, or as near as the bounds allow. Dragging is off until then.</summary>
    public void Focus(Vector3 point)
    {
        Stop();
        focusTarget = Clamp(point);
    }

    /// <summary>Glides to the point, but keeps another one in view and clear of the HUD's top row if both fit on the screen.</summary>
    public void Focus(Vector3 point, Vector3 kept)
    {
        var (lowest, highest) = (GroundDepthAt(EdgeMargin), GroundDepthAt(1 - TopMargin));
        var z = Math.Clamp(point.Z, kept.Z - highest, kept.Z - lowest);
        Focus(point.Z - z >= lowest && point.Z - z <= highest ? point with { Z = z } : point);
    }

    /// <summary>Glides to the point if it is off screen or near an edge, unless the player is dragging the map.</summary>
    public void Reveal(Vector3 point)
    {
        if (dragPointer is null && !IsClear(point))
            Focus(point);
    }

    /// <summary>Moves at once, as little as brings the point away from the edges, if another one stays clear of them too.</summary>
    public void Include(Vector3 point, Vector3 kept)
    {
        var displacement = point - Camera.ScreenToGround(ClampToClearArea(Camera.WorldToScreen(point).AsVector2()));
        if (!IsClear(point) && IsClear(kept - displacement))
            Move(displacement);
    }

    public void Stop() => (dragPointer, velocity) = (null, Vector3.Zero);

    public void LateUpdate()
    {
        if (!InitedController)
            return;
        if (focusTarget is { } target)
        {
            Transform.Position = Transform.Position.MoveTowards(target, FocusSpeed * World.Time.Delta);
            if (Vector3.DistanceSquared(Transform.Position, target) < 1e-10f)
                focusTarget = null;
            return;
        }
        if (!isEnabled)
            return;
        ReadPointer();
        if (dragPointer is not null)
        {
            var before = Transform.Position;
            if (TryRaycast(out var point))
                Move(grabbed - point);
            velocity = Transform.Position - before;
        }
        else if (velocity.LengthSquared() > MinSlideSquared)
        {
            Move(velocity);
            velocity *= 1 - Math.Min(World.Time.Delta, 1);
        }
        Pan();
    }

    void ReadPointer()
    {
        foreach (var change in World.Input.Pointers)
        {
            if (change.Button != PointerButton.Primary || (dragPointer ?? change.Pointer) != change.Pointer)
                continue;
            pointerPosition = change.Position;
            if (change.Phase is PointerPhase.Released or PointerPhase.Cancelled)
                dragPointer = null;
            else if (
                change.Phase == PointerPhase.Pressed
                && !World.Interface.IsPointerOver(change.Pointer)
                && TryRaycast(out grabbed)
            )
                dragPointer = change.Pointer;
        }
    }

    void Pan()
    {
        var (input, dialogs) = (manager.InputController.InputContext, manager.ModelView.DialogsModel);
        var axes = input.MainDpadAxesEventSource;
        if (dialogs.Dialogs is null || dialogs.IsAnyOpen)
            awaitsKeyRelease = true;
        else
            awaitsKeyRelease &= World.Input.IsAnythingHeld || axes.AxesActivated;
        if (awaitsKeyRelease || !axes.AxesActivated || input.VirtualCursorMode)
        {
            panVelocity = Vector3.Zero;
            return;
        }
        panVelocity = Vector3.Lerp(
            panVelocity,
            new Vector3(axes.AxesState.X, 0, axes.AxesState.Y),
            Math.Min(World.Time.Delta * 10, 1)
        );
        Move(panVelocity * PanSpeed * World.Time.Delta);
    }

    bool TryRaycast(out Vector3 point)
    {
        var (origin, direction) = Camera.ScreenToRay(pointerPosition);
        var isHit = Collider.Raycast(origin, direction, RayLength, out var hit);
        point = hit.Point;
        return isHit;
    }

    /// <summary>Distance in z from the rig to the ground at a height on the screen, as a fraction from the bottom.</summary>
    float GroundDepthAt(float height) =>
        Camera.ScreenToGround(Camera.PixelSize * new Vector2(0.5f, height)).Z - Transform.Position.Z;

    bool IsClear(Vector3 point)
    {
        var pixel = Camera.WorldToScreen(point).AsVector2();
        return ClampToClearArea(pixel) == pixel;
    }

    Vector2 ClampToClearArea(Vector2 pixel) =>
        Vector2.Clamp(
            pixel,
            Camera.PixelSize * EdgeMargin,
            Camera.PixelSize * new Vector2(1 - EdgeMargin, 1 - TopMargin)
        );

    void Move(Vector3 displacement) => Transform.Position = Clamp(Transform.Position + displacement);

    Vector3 Clamp(Vector3 point) =>
        new(Math.Clamp(point.X, ClampX.X, ClampX.Y), 0, Math.Clamp(point.Z, ClampZ.X, ClampZ.Y));

    void EnableCamera() => Camera.Enabled = true;

    void DisableCamera() => Camera.Enabled = false;
}
