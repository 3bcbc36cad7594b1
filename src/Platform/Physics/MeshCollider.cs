using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>A two-sided triangle mesh collider without an interior.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Keeps rays along a leaf's face from missing it.</summary>
    const float TreeMargin = 1e-3f;

    readonly List<Convex> triangles = [];
    BoxTree<int> tree = new();
    Vector3[] corners = [];
    int[] indices = [];

    /// <summary>Takes three indices per triangle.</summary>
    public void SetTriangles(ReadOnlySpan<Vector3> corners, ReadOnlySpan<int> indices)
    {
        (this.corners, this.indices) = (corners.ToArray(), indices.ToArray());
        SizeChanged();
    }

    public override Vector3 ClosestPoint(Vector3 point)
    {
        ReadPlace();
        var nearest = triangles.Count > 0 ? triangles[0].Nearest(point) : Bounds.Center;
        foreach (var triangle in triangles)
            if (
                triangle.Nearest(point) is var candidate
                && Vector3.DistanceSquared(candidate, point) < Vector3.DistanceSquared(nearest, point)
            )
                nearest = candidate;
        return nearest;
    }

    private protected override Bounds Place()
    {
        triangles.Clear();
        tree = new BoxTree<int>();
        var toWorld = Transform.LocalToWorld;
        var whole = new Bounds(toWorld.Translation, Vector3.Zero);
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var triangle = Convex.Triangle(
                Vector3.Transform(corners[indices[i]], toWorld),
                Vector3.Transform(corners[indices[i + 1]], toWorld),
                Vector3.Transform(corners[indices[i + 2]], toWorld)
            );
            whole = i == 0 ? triangle.Bounds : whole.With(triangle.Bounds);
            tree.Add(triangles.Count, triangle.Bounds, TreeMargin);
            triangles.Add(triangle);
        }
        return whole;
    }

    internal override bool Cast(in Convex sphere, Vector3 way, float reach, out Hit hit)
    {
        ReadPlace();
        hit = default;
        var found = false;
        var search = tree.Along(sphere.Bounds, way, reach);
        while (hit.Distance >= 0 && search.Next(out var index))
        {
            if (!sphere.Cast(way, search.Reach, triangles[index], out var distance, out var normal))
                continue;
            search.Reach = distance;
            hit = new Hit(this, triangles[index].Nearest(sphere.Center + way * distance), normal, distance);
            found = true;
        }
        return found;
    }

    internal override void CollectPieces(Bounds area, List<Convex> pieces)
    {
        ReadPlace();
        var search = tree.In(area);
        while (search.Next(out var index))
            pieces.Add(triangles[index]);
    }

    internal override bool Touches(in Convex body, float margin)
    {
        ReadPlace();
        var search = tree.In(body.Bounds.Grown(margin));
        while (search.Next(out var index))
            if (triangles[index].GapTo(body, out _) <= margin)
                return true;
        return false;
    }

    internal override bool Touches(Collider other, float margin)
    {
        ReadPlace();
        var search = tree.In(other.Bounds.Grown(margin));
        while (search.Next(out var index))
            if (other.Touches(triangles[index], margin))
                return true;
        return false;
    }
}
