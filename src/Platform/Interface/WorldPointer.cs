using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Picks world objects and world canvases where no screen widget blocks the pointer.</summary>
sealed class WorldPointer(World world, List<Canvas> canvases)
{
    readonly List<SceneObject> widgets = [];
    readonly List<Hit> hits = [];

    /// <summary>Returns the nearest hit with a pointer handler. Solid colliders block everything behind them.</summary>
    public SceneObject? Find(Vector2 point)
    {
        if (world.Graphics.OnScreen is not { } camera)
            return null;
        var (origin, direction) = camera.ScreenToRay(point);
        var maxDistance = camera.Far;
        SceneObject? found = null;
        foreach (var canvas in canvases)
            if (canvas is { Kind: CanvasKind.World, Outer: null } && camera.Shows(canvas.Object))
            {
                var distance = DistanceTo(canvas.Rect, origin, direction);
                if (distance < 0 || distance >= maxDistance)
                    continue;
                widgets.Clear();
                canvas.FindAt(origin + direction * distance, widgets, onlyTop: true);
                if (widgets.Count > 0 && UserInterface.FindHandler<IPointerListener>(widgets[0]) is not null)
                    (found, maxDistance) = (widgets[0], distance);
            }
        world.Physics.RaycastAll(origin, direction, maxDistance, camera.Mask, hits, withTriggers: true);
        foreach (var hit in hits)
            if (UserInterface.FindHandler<IPointerListener>(hit.Collider.Object) is { } handler)
                return handler;
            else if (!hit.Collider.IsTrigger)
                return null;
        return found;
    }

    /// <summary>Intersects the ray through a screen point with a rectangle's plane.</summary>
    public static Vector3 ProjectOnto(Transform rect, Camera camera, Vector2 point)
    {
        var (origin, direction) = camera.ScreenToRay(point);
        return origin + direction * DistanceTo(rect, origin, direction);
    }

    /// <summary>Ray-plane distance; 0 if the plane is seen edge-on.</summary>
    static float DistanceTo(Transform rect, Vector3 origin, Vector3 direction)
    {
        var slope = Vector3.Dot(direction, rect.Forward);
        return MathF.Abs(slope) < 1e-5f ? 0 : Vector3.Dot(rect.Position - origin, rect.Forward) / slope;
    }
}
