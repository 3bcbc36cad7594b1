using System.Numerics;
using Emberhold.Game.Core.Geometry;

namespace Emberhold.Game.Model.Ai;

public enum MoveToPointMode
{
    /// <summary>Along a navmesh path.</summary>
    Path,

    /// <summary>In a straight line.</summary>
    Direct,

    /// <summary>Along a navmesh path, up to a box around the point.</summary>
    Indent,
}

/// <summary>Plans a walk that ends within <paramref name="Indent"/> of a point.</summary>
public readonly record struct PointApproach(Vector3 Point, float Indent, MoveToPointMode Mode)
{
    const float Epsilon = 0.001f;

    public bool HasArrived(Vector3 position)
    {
        var squared = (position - Point).OnGround().LengthSquared();
        // The corners of the box are further away than its sides.
        return (Mode == MoveToPointMode.Indent ? squared / 2 : squared) - Indent * Indent <= Epsilon;
    }

    /// <summary>Returns null if no path ends near the point.</summary>
    public Vector3[]? FindPath(Vector3 from)
    {
        var path = Mode switch
        {
            MoveToPointMode.Direct => [from, Point],
            MoveToPointMode.Indent => CutAtBox(NavMeshHelper.FindPath(from, Point, float.PositiveInfinity) ?? []),
            _ => NavMeshHelper.FindPathToReachablePoint(from, Point, Indent),
        };
        return path is [.., var last] && HasArrived(last) ? path : null;
    }

    /// <summary>Replaces the last corners near the point with the spot where the path enters the box.</summary>
    public Vector3[] CutAtBox(Vector3[] path)
    {
        List<Vector3> corners = [.. path];
        Vector3? removed = null;
        for (var i = corners.Count - 1; i >= 0; i--)
        {
            var corner = corners[i].OnGround();
            if (corner.GroundDistance(Point) < Indent - Epsilon)
            {
                removed = corner;
                corners.RemoveAt(i);
            }
            else if (removed is { } inside)
            {
                var step = inside - corner;
                var entry = Math.Max(Entry(corner.X - Point.X, step.X), Entry(corner.Z - Point.Z, step.Z));
                if (entry > 0)
                    corners.Add(corner + step * entry);
                break;
            }
        }
        return [.. corners];
    }

    /// <summary>Returns the fraction of the step after which the offset is within the indent on one axis.</summary>
    float Entry(float offset, float step) =>
        Math.Abs(offset) <= Indent ? 0 : (Math.Abs(offset) - Indent) / Math.Abs(step);
}
