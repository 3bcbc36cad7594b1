namespace Emberhold.Replication.Geometry;

public static class MathsUtils
{
    /// <summary>A point on the border is inside.</summary>
    public static bool IsPointOutsideArea(Vector2D point, float minX, float maxX, float minY, float maxY) =>
        point.x < minX || point.x - minX > maxX - minX || point.y < minY || point.y - minY > maxY - minY;

    public static Vector2D ClampPosition(Vector2D position, float minX, float maxX, float minY, float maxY) =>
        new(Math.Max(Math.Min(position.x, maxX), minX), Math.Max(Math.Min(position.y, maxY), minY));

    /// <summary>Returns the point of segment ab that is nearest to p.</summary>
    public static Vector2D ClosestPointOnLine(Vector2D a, Vector2D b, Vector2D p)
    {
        CalculateBarycentricCoordinatesOnLine(a, b, p, out var v, out var u);
        if ((b - a).Magnitude == 0 || v <= 0)
            return a;
        return u <= 0 ? b : a + (b - a) * v;
    }

    /// <param name="v">0 at a and 1 at b.</param>
    /// <param name="u">1 at a and 0 at b.</param>
    public static void CalculateBarycentricCoordinatesOnLine(
        Vector2D a,
        Vector2D b,
        Vector2D p,
        out float v,
        out float u
    )
    {
        var (length, direction) = ((b - a).Magnitude, (b - a).Normalized);
        v = Vector2D.Dot(p - a, direction) / length;
        u = Vector2D.Dot(b - p, direction) / length;
    }

    public static Vector2D ClosestPointOnTriangle(Vector2D a, Vector2D b, Vector2D c, Vector2D p)
    {
        var area = SignedTriangleArea(a, b, c);
        (Vector2D From, Vector2D To)[] edges = [(a, b), (b, c), (c, a)];
        // Beyond an obtuse corner a point is outside two edges, so take the nearest candidate.
        return edges
            .Where(edge => !(SignedTriangleArea(p, edge.From, edge.To) / area > 0))
            .Select(edge => ClosestPointOnLine(edge.From, edge.To, p))
            .DefaultIfEmpty(p)
            .MinBy(point => Vector2D.SqrDistance(point, p));
    }

    /// <summary>Positive if the corners run counter-clockwise.</summary>
    public static float SignedTriangleArea(Vector2D a, Vector2D b, Vector2D c) => Vector2D.Cross(b - a, c - a) * 0.5f;

    public static Vector2D AvgVector3(Vector2D a, Vector2D b, Vector2D c) => (a + b + c) / 3;

    public static float AvgFloat3(float a, float b, float c) => (a + b + c) / 3;

    /// <summary>The lines meet at a + t(b - a) = c + u(d - c); the segments meet if both are in [0, 1].</summary>
    public static void FindSegmentsIntersection(
        Vector2D a,
        Vector2D b,
        Vector2D c,
        Vector2D d,
        out float t,
        out float u,
        out bool collinear
    )
    {
        var denominator = Vector2D.Cross(b - a, d - c);
        collinear = denominator == 0;
        t = collinear ? 0 : Vector2D.Cross(c - a, d - c) / denominator;
        u = collinear ? 0 : Vector2D.Cross(c - a, b - a) / denominator;
    }

    public static bool IsPointInsideRect(
        Vector2D position,
        Vector2D lengthVectorStart,
        Vector2D lengthVector,
        Vector2D widthVectorStart,
        Vector2D widthVector,
        float sqrLength,
        float sqrWidth
    )
    {
        var along = Vector2D.Dot(position - lengthVectorStart, lengthVector);
        var across = Vector2D.Dot(position - widthVectorStart, widthVector);
        return along >= 0 && along <= sqrLength && across >= 0 && across <= sqrWidth;
    }

    /// <summary>Describes a band centred on a ray, for <see cref="IsPointInsideRect"/>.</summary>
    public static void GetWideLineVectors(
        Vector2D position,
        Vector2D direction,
        float range,
        float width,
        out Vector2D vectorsStart,
        out Vector2D lengthVector,
        out Vector2D widthVector
    )
    {
        lengthVector = direction.Normalized * range;
        widthVector = Vector2D.Rotation90CounterClockwise(direction.Normalized) * width;
        vectorsStart = position - widthVector * 0.5f;
    }
}
