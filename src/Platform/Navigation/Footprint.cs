using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// An obstacle's convex ground outline, inflated by the agent radius. Points are (x, z), counter-clockwise, at most
/// eight.
/// </summary>
sealed class Footprint
{
    public const int MaxCorners = 8;

    /// <summary>Distance of path corners from the outline, so that rounding never puts them inside.</summary>
    public const float Clearance = 0.01f;

    Footprint(Vector2[] outline, Vector2[] corners)
    {
        Outline = outline;
        Corners = corners;
        (Min, Max) = (corners[0], corners[0]);
        foreach (var point in corners)
            (Min, Max) = (Vector2.Min(Min, point), Vector2.Max(Max, point));
    }

    public Vector2[] Outline { get; }

    /// <summary>Path corners around the obstacle.</summary>
    public Vector2[] Corners { get; }

    /// <summary>The bounds include the path corners, so that a change reaches everything that sees only a corner.</summary>
    public Vector2 Min { get; }

    public Vector2 Max { get; }

    /// <summary>Slot in the graph, which stores its corners consecutively.</summary>
    public int Slot { get; set; }

    /// <summary>Id of the last search that visited it.</summary>
    public int LastSearch { get; set; }

    /// <summary>An oriented rectangle; the axis must be normalised.</summary>
    public static Footprint Box(Vector2 center, Vector2 axis, Vector2 half, float margin)
    {
        return new Footprint(Around(margin), Around(margin + Clearance));

        Vector2[] Around(float by)
        {
            var along = axis * (half.X + by);
            var across = new Vector2(-axis.Y, axis.X) * (half.Y + by);
            return [center - along - across, center + along - across, center + along + across, center - along + across];
        }
    }

    /// <summary>A circle, or a capsule stretched along the axis.</summary>
    public static Footprint Round(Vector2 center, Vector2 axis, float half, float radius, float margin)
    {
        return new Footprint(Around(margin), Around(margin + Clearance));

        Vector2[] Around(float by)
        {
            var points = new Vector2[MaxCorners];
            var across = new Vector2(-axis.Y, axis.X);
            for (var i = 0; i < MaxCorners; i++)
            {
                var (sin, cos) = MathF.SinCos((i + 0.5f) * 2 * MathF.PI / MaxCorners);
                // Circumscribed polygon.
                var reach = (radius + by) / MathF.Cos(MathF.PI / MaxCorners);
                points[i] = center + axis * (MathF.Sign(cos) * half + cos * reach) + across * (sin * reach);
            }
            return points;
        }
    }

    public bool Contains(Vector2 point)
    {
        if (point.X <= Min.X || point.Y <= Min.Y || point.X >= Max.X || point.Y >= Max.Y)
            return false;
        var last = Outline[^1];
        foreach (var next in Outline)
        {
            if (Cross(next - last, point - last) <= 0)
                return false;
            last = next;
        }
        return true;
    }

    /// <summary>Clips a segment against the outline, giving parameters from 0 to 1. Returns false on a miss.</summary>
    public bool ClipSegment(Vector2 from, Vector2 to, out float enter, out float leave)
    {
        (enter, leave) = (0, 1);
        var low = Vector2.Min(from, to);
        var high = Vector2.Max(from, to);
        if (low.X >= Max.X || low.Y >= Max.Y || high.X <= Min.X || high.Y <= Min.Y)
            return false;
        var delta = to - from;
        var last = Outline[^1];
        foreach (var next in Outline)
        {
            var side = next - last;
            var distance = Cross(side, from - last);
            var rate = Cross(side, delta);
            if (rate > 0)
                enter = MathF.Max(enter, -distance / rate);
            else if (rate < 0)
                leave = MathF.Min(leave, -distance / rate);
            else if (distance <= 0)
                return false;
            if (enter >= leave)
                return false;
            last = next;
        }
        return true;
    }

    /// <summary>Indices of the left and right tangent corners, seen from an outside point.</summary>
    public (int Left, int Right) TangentsFrom(Vector2 point)
    {
        var (left, right) = (0, 0);
        for (var i = 1; i < Outline.Length; i++)
        {
            if (Cross(Outline[left] - point, Outline[i] - point) > 0)
                left = i;
            if (Cross(Outline[right] - point, Outline[i] - point) < 0)
                right = i;
        }
        return (left, right);
    }

    /// <summary>Lower bound of the distance to the footprint.</summary>
    public float MinDistance(Vector2 point) => Vector2.Distance(point, Vector2.Clamp(point, Min, Max));

    /// <summary>Upper bound of the distance to its farthest corner.</summary>
    public float MaxDistance(Vector2 point) => Vector2.Max(Vector2.Abs(point - Min), Vector2.Abs(point - Max)).Length();

    /// <summary>Positive when the second vector points left of the first.</summary>
    public static float Cross(Vector2 first, Vector2 second) => first.X * second.Y - first.Y * second.X;
}
