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
    const float Touching = 1e-5f;

    /// <summary>Floating-point error per metre travelled.</summary>
    const float Rounding = 2e-7f;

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
    public Vector3 Face =>
        isTriangle && Vector3.Cross(second, third) is var face && face != Vector3.Zero
            ? Vector3.Normalize(face)
            : Vector3.Zero;

    public Convex Moved(Vector3 way) => this with { Center = Center + way };

    /// <summary>Transforms the shape into the local space of the given pose.</summary>
    public Convex SeenFrom(Vector3 position, Quaternion turn)
    {
        var back = Quaternion.Conjugate(turn);
        var center = Vector3.Transform(Center - position, back);
        return isTriangle
            ? new Convex(center, center + Vector3.Transform(second, back), center + Vector3.Transform(third, back))
            : new Convex(center, back * rotation, extents, Radius);
    }

    /// <summary>Support mapping: the furthest point in a direction.</summary>
    public Vector3 Furthest(Vector3 way)
    {
        var core = Vector3.Transform(FurthestOfCore(Vector3.Transform(way, Quaternion.Conjugate(rotation))), rotation);
        var length = way.Length();
        return Center + core + (length > 0 ? way * (Radius / length) : Vector3.Zero);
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
            var turned =
                Vector3.Abs(Vector3.Transform(Vector3.UnitX * extents.X, rotation))
                + Vector3.Abs(Vector3.Transform(Vector3.UnitY * extents.Y, rotation))
                + Vector3.Abs(Vector3.Transform(Vector3.UnitZ * extents.Z, rotation));
            return new Bounds(Center, turned + new Vector3(Radius));
        }
    }

    /// <summary>Returns the point itself if it is inside.</summary>
    public Vector3 Nearest(Vector3 point)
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
    public float GapTo(in Convex other, out Vector3 direction)
    {
        if (other.IsPoint && !IsPoint)
        {
            var gap = other.GapTo(this, out direction);
            direction = -direction;
            return gap;
        }
        var between = Center - other.Center;
        float distance;
        if (IsPoint)
        {
            direction = between - other.NearestOfCore(between);
            distance = direction.Length();
            direction = distance > 0 ? direction / distance : Vector3.Zero;
        }
        else
        {
            var back = Quaternion.Conjugate(other.rotation);
            var turn = back * rotation;
            var place = Vector3.Transform(between, back);
            var apart = NarrowPhase.Distance(
                other,
                this,
                new JQuaternion(turn.X, turn.Y, turn.Z, turn.W),
                new JVector(place.X, place.Y, place.Z),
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
    public bool Cast(Vector3 way, float reach, in Convex other, out float distance, out Vector3 direction)
    {
        if (other.isTriangle && IsPoint && Radius == 0)
            return other.IsPierced(Center, way, reach, out distance, out direction);
        distance = 0;
        var gap = GapTo(other, out direction);
        if (gap <= 0)
        {
            distance = -1;
            return true;
        }
        // The gap is convex in the distance, so a Newton step never overshoots.
        for (var steps = 0; steps < 32; steps++)
        {
            var pace = -Vector3.Dot(direction, way);
            if (pace <= 1e-6f)
                return false;
            distance += gap / pace;
            if (distance > reach)
                return false;
            gap = Moved(way * distance).GapTo(other, out var next);
            if (gap <= Touching + distance * Rounding)
                return true;
            direction = next;
        }
        return true;
    }

    /// <summary>
    /// Möller-Trumbore ray-triangle test, with a small edge tolerance so that rays cannot slip between neighbours.
    /// </summary>
    bool IsPierced(Vector3 from, Vector3 way, float reach, out float distance, out Vector3 direction)
    {
        const float hair = 1e-4f;
        from -= Center;
        var across = Vector3.Cross(way, third);
        var along = Vector3.Cross(from, second);
        // Zero for a parallel ray; the resulting NaN or infinity fails the test below.
        var slant = Vector3.Dot(second, across);
        var b = Vector3.Dot(from, across) / slant;
        var c = Vector3.Dot(way, along) / slant;
        distance = Vector3.Dot(third, along) / slant;
        direction = Vector3.Dot(Face, way) > 0 ? -Face : Face;
        if (!(b >= -hair && c >= -hair && b + c <= 1 + hair && distance >= 0 && distance <= reach))
            return false;
        if (distance == 0)
            distance = -1;
        return true;
    }

    void ISupportMappable.SupportMap(in JVector direction, out JVector result)
    {
        var furthest = FurthestOfCore(new Vector3(direction.X, direction.Y, direction.Z));
        result = new JVector(furthest.X, furthest.Y, furthest.Z);
    }

    void ISupportMappable.GetCenter(out JVector point)
    {
        var middle = (second + third) / 3;
        point = new JVector(middle.X, middle.Y, middle.Z);
    }

    Vector3 FurthestOfCore(Vector3 way)
    {
        if (!isTriangle)
            return Vector3.CopySign(extents, way);
        var (alongSecond, alongThird) = (Vector3.Dot(way, second), Vector3.Dot(way, third));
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
