using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// The part of the world that the shadow map covers: the ground in view, in a box as wide as it is deep. It moves
/// and grows in steps: the edges of shadows stand still while the camera moves, and what rests is seldom drawn anew.
/// </summary>
static class ShadowBox
{
    /// <summary>Between these heights things are shadowed that a level camera looks at.</summary>
    const float Lowest = -3;
    const float Highest = 9;
    const float GrowthStep = 2;
    const float MoveStep = 3;

    /// <summary>Casters may stand this far towards the sun from what is in view.</summary>
    const float Reach = 60;

    /// <summary>Around a thing and the shadow that it throws on the ground.</summary>
    public static Bounds Below(in Bounds box, Vector3 way)
    {
        var height = box.Max.Y - Lowest;
        var length = way.Y < 0 ? Math.Min(height / -way.Y, Reach) : Reach;
        return box.With(box with { Center = box.Center + way * length });
    }

    /// <summary>
    /// From the world into the map's picture, and how many metres a pixel of it covers; none when no ground is in view.
    /// </summary>
    public static (Matrix4x4 ToMap, float Pixel)? Fit(Camera camera, Quaternion light, Shadows shadows)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        var count = 0;
        var size = camera.PixelSize;
        for (var i = 0; i < 4; i++)
        {
            var (origin, way) = camera.ScreenToRay(new Vector2((i & 1) * size.X, (i >> 1) * size.Y));
            var (from, to) = (0f, shadows.Distance);
            if (MathF.Abs(way.Y) > 1e-4f)
            {
                var (first, second) = ((Lowest - origin.Y) / way.Y, (Highest - origin.Y) / way.Y);
                from = Math.Max(from, Math.Min(first, second));
                to = Math.Min(to, Math.Max(first, second));
            }
            else if (origin.Y is < Lowest or > Highest)
                continue;
            if (from >= to)
                continue;
            corners[count++] = origin + way * from;
            corners[count++] = origin + way * to;
        }
        if (count == 0)
            return null;

        var box = Bounds.Of(corners[..count]);
        var radius = 0f;
        foreach (var corner in corners[..count])
            radius = Math.Max(radius, Vector3.Distance(box.Center, corner));
        // Room for the way that the view goes before the box follows.
        radius = MathF.Ceiling((radius + MoveStep * 0.71f) / GrowthStep) * GrowthStep;

        var toLight = Quaternion.Inverse(light);
        var center = Vector3.Transform(box.Center, toLight);
        var pixel = 2 * radius / shadows.Size;
        // Whole pixels of the map, so that its picture of a thing never changes.
        var step = MathF.Ceiling(MoveStep / pixel) * pixel;
        center = new Vector3(Round(center.X, step), Round(center.Y, step), Round(center.Z, step));
        var depth = radius + Reach;
        var toMap =
            Matrix4x4.CreateFromQuaternion(toLight)
            * Matrix4x4.CreateTranslation(-center.X, -center.Y, -center.Z + depth)
            * Camera.Orthographic(2 * radius, 2 * radius, 0, depth + radius);
        return (toMap, pixel);
    }

    static float Round(float value, float step) => MathF.Round(value / step) * step;
}
