using System.Numerics;
using Emberhold.Platform.Scenes;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Emberhold.Platform.Physics;

/// <summary>
/// A convex shape: a core inflated by a radius. The core is a point (sphere), segment (capsule), box or mesh triangle.
/// The distance between two such shapes is convex along a straight path, which makes <see cref="Cast"/> exact.
/// </summary>
readonly struct Convex : ISupportMappable
{
    /// <summary>Contact tolerance.</summary>
    const float ContactTolerance = 1e-5f;

    /// <summary>Floating-point error per metre travelled.</summary>
    const float RelativeError = 2e-7f;

    readonly Quaternion rotation;
    readonly Vector3 extents;
    readonly Vector3 second;
    readonly Vector3 third;
    readonly bool isTriangle;

    public Convex(Vector3 center, Quaternion rotation, Vector3 extents, float radius)
    {
        Center = center;
        this.rotation = rotation;
        this.extents = extents;
        Radius = radius;
    }

    Convex(Vector3 a, Vector3 b, Vector3 c)
    {
        Center = a;
        rotation = Quaternion.Identity;
        second = b - a;
        third = c - a;
        isTriangle = true;
    }

    public static Convex Sphere(Vector3 center, float radius) => new(center, Quaternion.Identity, Vector3.Zero, radius);

    public static Convex Triangle(Vector3 a, Vector3 b, Vector3 c) => new(a, b, c);

    public Vector3 Center { get; private init; }

    public float Radius { get; private init; }

    /// <summary>An interior point.</summary>
    public Vector3 Middle => Center + (second + third) / 3;

    /// <summary>The triangle's normal; zero for other shapes.</summary>
    public Vector3 FaceNormal =>
        isTriangle && Vector3.Cross(second, third) is var face && face != Vector3.Zero
            ? Vector3.Normalize(face)
            : Vector3.Zero;

    bool IsUprightSegment => !isTriangle && extents is { X: 0, Z: 0 } && rotation is { X: 0, Z: 0 };

    public Convex Translated(Vector3 offset) => this with { Center = Center + offset };

    /// <summary>Transforms the shape into the local space of the given pose.</summary>
    public Convex ToLocal(Vector3 position, Quaternion frameRotation)
    {
        var inverse = Quaternion.Conjugate(frameRotation);
        var center = Vector3.Transform(Center - position, inverse);
        return isTriangle
            ? new Convex(
                center,
                center + Vector3.Transform(second, inverse),
                center + Vector3.Transform(third, inverse)
            )
            : new Convex(center, inverse * rotation, extents, Radius);
    }

    /// <summary>Support mapping: the furthest point in a direction.</summary>
    public Vector3 Support(Vector3 direction)
    {
        var core = Vector3.Transform(
            CoreSupport(Vector3.Transform(direction, Quaternion.Conjugate(rotation))),
            rotation
        );
        var length = direction.Length();
        return Center + core + (length > 0 ? direction * (Radius / length) : Vector3.Zero);
    }

    public Bounds Bounds
    {
        get
        {
            if (isTriangle)
            {
                var min = Vector3.Min(Vector3.Zero, Vector3.Min(second, third));
                var max = Vector3.Max(Vector3.Zero, Vector3.Max(second, third));
                return Bounds.Between(Center + min, Center + max);
            }
            var rotatedExtents =
                Vector3.Abs(Vector3.Transform(Vector3.UnitX * extents.X, rotation))
                + Vector3.Abs(Vector3.Transform(Vector3.UnitY * extents.Y, rotation))
                + Vector3.Abs(Vector3.Transform(Vector3.UnitZ * extents.Z, rotation));
            return new Bounds(Center, rotatedExtents + new Vector3(Radius));
        }
    }

    /// <summary>Returns the point itself if it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        var onCore = NearestOfCore(point - Center);
        var outward = point - Center - onCore;
        var distance = outward.Length();
        return distance <= Radius ? point : Center + onCore + outward * (Radius / distance);
    }

    /// <summary>
    /// Signed distance (negative when overlapping) and the normal from the other shape to this one. Normal and depth
    /// are unknown once the cores overlap.
    /// </summary>
    public float DistanceTo(in Convex other, out Vector3 direction)
    {
        if (other.IsPoint && !IsPoint)
        {
            var gap = other.DistanceTo(this, out direction);
            direction = -direction;
            return gap;
        }
        var between = Center - other.Center;
        float distance;
        if (IsPoint || (IsUprightSegment && other.IsUprightSegment))
        {
            // Two standing capsules are as far apart as a point is from one of their summed height.
            var reach = extents.Y + other.extents.Y;
            direction =
                between
                - (IsPoint ? other.NearestOfCore(between) : Vector3.UnitY * Math.Clamp(between.Y, -reach, reach));
            distance = direction.Length();
            direction = distance > 0 ? direction / distance : Vector3.Zero;
        }
        else
        {
            var inverse = Quaternion.Conjugate(other.rotation);
            var relativeRotation = inverse * rotation;
            var relativePosition = Vector3.Transform(between, inverse);
            var apart = NarrowPhase.Distance(
                other,
                this,
                new JQuaternion(relativeRotation.X, relativeRotation.Y, relativeRotation.Z, relativeRotation.W),
                new JVector(relativePosition.X, relativePosition.Y, relativePosition.Z),
                out _,
                out _,
                out var normal,
                out distance
            );
            direction = apart
                ? Vector3.Transform(new Vector3(normal.X, normal.Y, normal.Z), other.rotation)
                : Vector3.Zero;
        }
        return distance - Radius - other.Radius;
    }

    /// <summary>
    /// Shape cast along a unit direction by conservative advancement. The distance is negative for an initial overlap.
    /// The contact normal points from the other shape to this one.
    /// </summary>
    public bool Cast(
        Vector3 castDirection,
        float maxDistance,
        in Convex other,
        out float distance,
        out Vector3 direction
    )
    {
        if (other.isTriangle && IsPoint && Radius == 0)
            return other.RaycastTriangle(Center, castDirection, maxDistance, out distance, out direction);
        distance = 0;
        var gap = DistanceTo(other, out direction);
        if (gap <= 0)
        {
            distance = -1;
            return true;
        }
        // The gap is convex in the distance, so a Newton step never overshoots.
        for (var steps = 0; steps < 32; steps++)
        {
            var closingSpeed = -Vector3.Dot(direction, castDirection);
            if (closingSpeed <= 1e-6f)
                return false;
            distance += gap / closingSpeed;
            if (distance > maxDistance)
                return false;
            gap = Translated(castDirection * distance).DistanceTo(other, out var next);
            if (gap <= ContactTolerance + distance * RelativeError)
                return true;
            direction = next;
        }
        return true;
    }

    /// <summary>
    /// Möller-Trumbore ray-triangle test, with a small edge tolerance so that rays cannot slip between neighbours.
    /// </summary>
    bool RaycastTriangle(
        Vector3 from,
        Vector3 rayDirection,
        float maxDistance,
        out float distance,
        out Vector3 direction
    )
    {
        const float epsilon = 1e-4f;
        from -= Center;
        var across = Vector3.Cross(rayDirection, third);
        var along = Vector3.Cross(from, second);
        // Zero for a parallel ray; the resulting NaN or infinity fails the test below.
        var determinant = Vector3.Dot(second, across);
        var b = Vector3.Dot(from, across) / determinant;
        var c = Vector3.Dot(rayDirection, along) / determinant;
        distance = Vector3.Dot(third, along) / determinant;
        direction = Vector3.Dot(FaceNormal, rayDirection) > 0 ? -FaceNormal : FaceNormal;
        if (!(b >= -epsilon && c >= -epsilon && b + c <= 1 + epsilon && distance >= 0 && distance <= maxDistance))
            return false;
        if (distance == 0)
            distance = -1;
        return true;
    }

    void ISupportMappable.SupportMap(in JVector direction, out JVector result)
    {
        var furthest = CoreSupport(new Vector3(direction.X, direction.Y, direction.Z));
        result = new JVector(furthest.X, furthest.Y, furthest.Z);
    }

    void ISupportMappable.GetCenter(out JVector point)
    {
        var middle = (second + third) / 3;
        point = new JVector(middle.X, middle.Y, middle.Z);
    }

    Vector3 CoreSupport(Vector3 direction)
    {
        if (!isTriangle)
            return Vector3.CopySign(extents, direction);
        var (alongSecond, alongThird) = (Vector3.Dot(direction, second), Vector3.Dot(direction, third));
        if (alongSecond > 0 && alongSecond >= alongThird)
            return second;
        return alongThird > 0 ? third : Vector3.Zero;
    }

    bool IsPoint => !isTriangle && extents == Vector3.Zero;

    /// <summary>Input and result are relative to the centre.</summary>
    Vector3 NearestOfCore(Vector3 point)
    {
        if (isTriangle)
            return NearestOfTriangle(point);
        if (rotation.IsIdentity)
            return Vector3.Clamp(point, -extents, extents);
        var local = Vector3.Transform(point, Quaternion.Conjugate(rotation));
        return Vector3.Transform(Vector3.Clamp(local, -extents, extents), rotation);
    }

    Vector3 NearestOfTriangle(Vector3 point)
    {
        var normal = Vector3.Cross(second, third);
        var size = normal.LengthSquared();
        if (size > 0)
        {
            // Barycentric coordinates of the point's projection onto the plane.
            var b = Vector3.Dot(Vector3.Cross(point, third), normal) / size;
            var c = Vector3.Dot(Vector3.Cross(second, point), normal) / size;
            if (b >= 0 && c >= 0 && b + c <= 1)
                return second * b + third * c;
        }
        var nearest = NearestOfLine(point, Vector3.Zero, second);
        Take(NearestOfLine(point, Vector3.Zero, third), point, ref nearest);
        Take(NearestOfLine(point, second, third), point, ref nearest);
        return nearest;

        static void Take(Vector3 candidate, Vector3 point, ref Vector3 nearest)
        {
            if (Vector3.DistanceSquared(candidate, point) < Vector3.DistanceSquared(nearest, point))
                nearest = candidate;
        }
    }

    static Vector3 NearestOfLine(Vector3 point, Vector3 from, Vector3 to)
    {
        var line = to - from;
        var length = line.LengthSquared();
        return length > 0 ? from + line * Math.Clamp(Vector3.Dot(point - from, line) / length, 0, 1) : from;
    }
}
