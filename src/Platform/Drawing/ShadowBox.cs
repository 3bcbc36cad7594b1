using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Fits the shadow map's orthographic volume to the visible ground. It moves and grows in steps, which prevents
/// shimmering and keeps the static map valid.
/// </summary>
static class ShadowBox
{
    /// <summary>Height range of shadow receivers.</summary>
    const float MinHeight = -3;
    const float MaxHeight = 9;
    const float GrowthStep = 2;
    const float MoveStep = 3;

    /// <summary>Maximum caster distance towards the sun.</summary>
    const float MaxCasterDistance = 60;

    /// <summary>Bounds of a caster together with its shadow on the ground.</summary>
    public static Bounds WithShadow(in Bounds box, Vector3 direction)
    {
        var height = box.Max.Y - MinHeight;
        var length = direction.Y < 0 ? Math.Min(height / -direction.Y, MaxCasterDistance) : MaxCasterDistance;
        return box.With(box with { Center = box.Center + direction * length });
    }

    /// <summary>
    /// Returns the world-to-shadow matrix and the texel size in metres, or null when no ground is in view.
    /// </summary>
    public static (Matrix4x4 ToMap, float Pixel)? Fit(Camera camera, Quaternion light, Shadows shadows)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        var count = 0;
        var size = camera.PixelSize;
        for (var i = 0; i < 4; i++)
        {
            var (origin, direction) = camera.ScreenToRay(new Vector2((i & 1) * size.X, (i >> 1) * size.Y));
            var (from, to) = (0f, shadows.Distance);
            if (MathF.Abs(direction.Y) > 1e-4f)
            {
                var (first, second) = ((MinHeight - origin.Y) / direction.Y, (MaxHeight - origin.Y) / direction.Y);
                from = Math.Max(from, Math.Min(first, second));
                to = Math.Min(to, Math.Max(first, second));
            }
            else if (origin.Y is < MinHeight or > MaxHeight)
                continue;
            if (from >= to)
                continue;
            corners[count++] = origin + direction * from;
            corners[count++] = origin + direction * to;
        }
        if (count == 0)
            return null;

        var box = Bounds.Of(corners[..count]);
        var radius = 0f;
        foreach (var corner in corners[..count])
            radius = Math.Max(radius, Vector3.Distance(box.Center, corner));
        // Margin for camera movement between steps.
        radius = MathF.Ceiling((radius + MoveStep * 0.71f) / GrowthStep) * GrowthStep;

        var toLight = Quaternion.Inverse(light);
        var center = Vector3.Transform(box.Center, toLight);
        var pixel = 2 * radius / shadows.Size;
        // Snap to whole texels to prevent shimmering.
        var step = MathF.Ceiling(MoveStep / pixel) * pixel;
        center = new Vector3(Round(center.X, step), Round(center.Y, step), Round(center.Z, step));
        var depth = radius + MaxCasterDistance;
        var toMap =
            Matrix4x4.CreateFromQuaternion(toLight)
            * Matrix4x4.CreateTranslation(-center.X, -center.Y, -center.Z + depth)
            * Camera.Orthographic(2 * radius, 2 * radius, 0, depth + radius);
        return (toMap, pixel);
    }

    static float Round(float value, float step) => MathF.Round(value / step) * step;
}
