/*
 * Holds a mesh as separate world-space triangles and answers closest-point, cast and touch queries
 * on them. SetTriangles only stores copies of the input; UpdateShape builds the triangle list and
 * a bounding-box tree from them with the current transform. Each query calls EnsureShape before it
 * reads these. Except for ClosestPoint, which scans the whole list, queries let the tree pick
 * candidates and then test each triangle exactly.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>A two-sided triangle mesh collider without an interior.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Keeps rays along a leaf's face from missing it.</summary>
    const float TreeMargin = 1e-3f;

    readonly List<Convex> triangles = [];
    /// <summary>
    /// Leaves store indices into triangles, so the tree and the list must be rebuilt together.
    /// </summary>
    DynamicAabbTree<int> tree = new();
    Vector3[] vertices = [];
    int[] indices = [];

    /// <summary>Takes three indices per triangle.</summary>
    public void SetTriangles(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        (this.vertices, this.indices) = (vertices.ToArray(), indices.ToArray());
        SizeChanged();
    }

    public override Vector3 ClosestPoint(Vector3 point)
    {
        EnsureShape();
        // A mesh without triangles answers with the centre of its bounds.
        var nearest = triangles.Count > 0 ? triangles[0].ClosestPoint(point) : Bounds.Center;
        foreach (var triangle in triangles)
            if (
                triangle.ClosestPoint(point) is var candidate
                && Vector3.DistanceSquared(candidate, point) < Vector3.DistanceSquared(nearest, point)
            )
                nearest = candidate;
        return nearest;
    }

    private protected override Bounds UpdateShape()
    {
        triangles.Clear();
        tree = new DynamicAabbTree<int>();
        var toWorld = Transform.LocalToWorld;
        // Used only if there are no triangles: an empty box at the object's position. The first
        // triangle replaces it, so the position does not stretch the bounds.
        var totalBounds = new Bounds(toWorld.Translation, Vector3.Zero);
        // An incomplete last triangle is ignored: seven indices give triangles at 0 and 3, and the
        // seventh is unused.
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var triangle = Convex.Triangle(
                Vector3.Transform(vertices[indices[i]], toWorld),
                Vector3.Transform(vertices[indices[i + 1]], toWorld),
                Vector3.Transform(vertices[indices[i + 2]], toWorld)
            );
            totalBounds = i == 0 ? triangle.Bounds : totalBounds.With(triangle.Bounds);
            // The count before the triangle is appended is its index, so this line must precede
            // the Add below.
            tree.Add(triangles.Count, triangle.Bounds, TreeMargin);
            triangles.Add(triangle);
        }
        return totalBounds;
    }

    internal override bool Cast(in Convex sphere, Vector3 direction, float maxDistance, out Hit hit)
    {
        EnsureShape();
        hit = default;
        var found = false;
        var query = tree.Sweep(sphere.Bounds, direction, maxDistance);
        // The default hit has distance 0, so the loop starts. A negative distance ends it at once,
        // as PhysicsSpace discards such a hit and no other triangle could change that.
        while (hit.Distance >= 0 && query.Next(out var index))
        {
            if (!sphere.Cast(direction, query.MaxDistance, triangles[index], out var distance, out var normal))
                continue;
            // Shortens both the tree sweep and the following casts, so a later hit replaces this
            // one only within that distance.
            query.MaxDistance = distance;
            hit = new Hit(this, triangles[index].ClosestPoint(sphere.Center + direction * distance), normal, distance);
            found = true;
        }
        return found;
    }

    internal override void CollectPieces(Bounds area, List<Convex> pieces)
    {
        EnsureShape();
        var query = tree.Overlap(area);
        while (query.Next(out var index))
            pieces.Add(triangles[index]);
    }

    internal override bool Touches(in Convex body, float margin)
    {
        EnsureShape();
        // The box grows by the margin, or triangles within reach but outside the body's bounds
        // would be missed.
        var query = tree.Overlap(body.Bounds.Expanded(margin));
        while (query.Next(out var index))
            if (triangles[index].DistanceTo(body, out _) <= margin)
                return true;
        return false;
    }

    internal override bool Touches(Collider other, float margin)
    {
        EnsureShape();
        var query = tree.Overlap(other.Bounds.Expanded(margin));
        // Hands each candidate triangle to the other collider's convex test. If that is a mesh
        // too, it searches its own tree for each one.
        while (query.Next(out var index))
            if (other.Touches(triangles[index], margin))
                return true;
        return false;
    }
}
