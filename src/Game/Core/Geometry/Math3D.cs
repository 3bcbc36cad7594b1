/*
 * Finds where a segment leaves or enters a four-cornered shape by solving a line-line intersection
 * against one edge after another.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

public static class Math3D
{
    const float Tolerance = 0.0001f;

    /// <summary>Finds where a segment crosses the edge of a coplanar quad.</summary>
    /// <param name="offset">Added to the crossing's squared distance, so that one close to the end does not count.</param>
    public static bool LineRectIntersection(
        out Vector3 intersection,
        Vector3 start,
        Vector3 end,
        ReadOnlySpan<Vector3> corners,
        float offset
    )
    {
        intersection = default;
        // Tests edges 1-2, 2-3, 3-0, 0-1; the first hit wins, even if another lies nearer to the
        // start.
        for (var i = 1; i <= 4; i++)
            if (CrossesEdge(out intersection, corners[i % 4], corners[(i + 1) % 4], start, end, offset))
                return true;
        return false;
    }

    static bool CrossesEdge(out Vector3 point, Vector3 from, Vector3 to, Vector3 start, Vector3 end, float offset)
    {
        point = default;
        var (edge, direction) = ((to - from).Normalized(), (end - start).Normalized());
        var normal = Vector3.Cross(edge, direction);
        // The squared normal is the squared sine of the angle between the lines; near zero they
        // are parallel and the division below would blow up.
        if (MathF.Abs(Vector3.Dot(start - from, normal)) >= Tolerance || normal.LengthSquared() <= Tolerance)
            return false;
        var along = Vector3.Dot(Vector3.Cross(start - from, direction), normal) / normal.LengthSquared();
        point = from + edge * along;
        // With offset 1 and a segment 2 long, a crossing at 1.5 counts (3.25 <= 4), one at 1.8
        // does not (4.24).
        return along > 0
            && along <= Vector3.Distance(from, to)
            && Vector3.Dot(point - start, direction) > 0
            && Vector3.DistanceSquared(point, start) + offset <= Vector3.DistanceSquared(end, start);
    }
}
