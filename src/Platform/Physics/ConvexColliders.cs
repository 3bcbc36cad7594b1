/*
 * Box, sphere and capsule colliders, each reduced to one world-space Convex that answers the
 * closest-point, cast and touch queries. A changed setting goes through Set, which marks the shape
 * outdated; the next read of Shape or Bounds then rebuilds it through UpdateShape and the
 * subclass's Build.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>A collider with a single convex shape.</summary>
public abstract class ConvexCollider : Collider
{
    Vector3 center;
    /// <summary>
    /// Read it through Shape, which rebuilds it first if it is outdated.
    /// </summary>
    Convex shape;

    /// <summary>Centre in local space.</summary>
    public Vector3 Center
    {
        get => center;
        set => Set(ref center, value);
    }

    internal Convex Shape
    {
        get
        {
            EnsureShape();
            return shape;
        }
    }

    public override Vector3 ClosestPoint(Vector3 point) => Shape.ClosestPoint(point);

    /// <summary>
    /// Stores the shape and returns its bounds, so both always come from the same transform. Scale
    /// signs are dropped, as mirroring does not alter these symmetric shapes.
    /// </summary>
    private protected sealed override Bounds UpdateShape()
    {
        var scale = Vector3.Abs(Transform.WorldScale);
        shape = Build(Transform.PointToWorld(center), Transform.Rotation, scale);
        return shape.Bounds;
    }

    private protected abstract Convex Build(Vector3 middle, Quaternion rotation, Vector3 scale);

    private protected void Set<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        // An equal value returns early, which spares the shape rebuild and the notice to the body.
        if (field.Equals(value))
            return;
        field = value;
        SizeChanged();
    }

    internal sealed override bool Cast(in Convex sphere, Vector3 direction, float maxDistance, out Hit hit)
    {
        var isHit = sphere.Cast(direction, maxDistance, Shape, out var distance, out var normal);
        // Filled in on a miss too, so only the return value tells whether there was a hit.
        hit = new Hit(this, Shape.ClosestPoint(sphere.Center + direction * distance), normal, distance);
        return isHit;
    }

    /// <summary>
    /// Adds its single piece without testing the area, so callers may get a piece that lies outside
    /// it.
    /// </summary>
    internal sealed override void CollectPieces(Bounds area, List<Convex> pieces) => pieces.Add(Shape);

    internal sealed override bool Touches(in Convex body, float margin) => Shape.DistanceTo(body, out _) <= margin;

    /// <summary>
    /// Passes its own shape to the other collider, whose override knows how to test its own
    /// geometry.
    /// </summary>
    internal sealed override bool Touches(Collider other, float margin) => other.Touches(Shape, margin);
}

public sealed class BoxCollider : ConvexCollider
{
    Vector3 size = Vector3.One;

    public Vector3 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    /// <summary>
    /// Convex takes half extents: size (2, 1, 1) at scale (1, 3, 1) gives (1, 1.5, 0.5).
    /// </summary>
    private protected override Convex Build(Vector3 middle, Quaternion rotation, Vector3 scale) =>
        new(middle, rotation, Vector3.Abs(size) * scale / 2, 0);
}

public sealed class SphereCollider : ConvexCollider
{
    float radius = 0.5f;

    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    /// <summary>
    /// A sphere cannot stretch, so the largest axis wins: radius 0.5 at scale (1, 2, 3) gives 1.5.
    /// </summary>
    private protected override Convex Build(Vector3 middle, Quaternion rotation, Vector3 scale) =>
        Convex.Sphere(middle, radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
}

/// <summary>A capsule along the local y axis.</summary>
public class CapsuleCollider : ConvexCollider
{
    float radius = 0.5f;
    float height = 2;

    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    /// <summary>Total height, effectively at least twice the radius.</summary>
    public float Height
    {
        get => height;
        set => Set(ref height, value);
    }

    private protected override Convex Build(Vector3 middle, Quaternion rotation, Vector3 scale)
    {
        var grown = radius * MathF.Max(scale.X, scale.Z);
        // Half the core segment, without the round caps. Height 2 and radius 0.5 give 0.5; height
        // 0.5 would give -0.25, so it is clamped to 0 and leaves a sphere.
        var half = MathF.Max(0, height * scale.Y / 2 - grown);
        return new Convex(middle, rotation, new Vector3(0, half, 0), grown);
    }
}
