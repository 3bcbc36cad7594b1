/*
 * Measures a body for the solver and presents its convex pieces to it. The record gathers the
 * solid colliders in the body's space and derives centre, radius and inertia from their common
 * box. The adapter then answers the solver's support queries for one piece, thickened behind its
 * face.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Emberhold.Platform.Physics;

/// <summary>A rigid body's convex pieces, centre of mass and inertia.</summary>
sealed record BodyShape(Vector3 Center, float Radius, Vector3 Inertia, IReadOnlyList<Convex> Pieces)
{
    /// <summary>Collects the body's colliders in its local space. Inertia is that of their bounding box.</summary>
    public static BodyShape Of(Body body)
    {
        var (position, rotation) = (body.Transform.Position, body.Transform.Rotation);
        var pieces = new List<Convex>();
        // Colliders below a nested body belong to that body and are left out.
        foreach (var collider in body.Object.GetComponentsInChildren<Collider>())
            if (collider.IsOn && !collider.IsTrigger && Body.Of(collider) == body)
                collider.CollectPieces(collider.Bounds, pieces);
        var box = new Bounds(Vector3.Zero, new Vector3(0.1f));
        for (var i = 0; i < pieces.Count; i++)
        {
            pieces[i] = pieces[i].ToLocal(position, rotation);
            // The first piece replaces the placeholder box, which only counts for a body without
            // pieces.
            box = i == 0 ? pieces[i].Bounds : box.With(pieces[i].Bounds);
        }
        // The floor keeps the inertia of flat or thin bodies above zero; angular impulses are
        // divided by it.
        var squares = Vector3.Max(box.Extents * box.Extents, new Vector3(1e-4f));
        var inertia = new Vector3(squares.Y + squares.Z, squares.X + squares.Z, squares.X + squares.Y);
        // Solid box formula on half extents: mass 3 with 1, 0.5, 0.5 gives 0.5, 1.25, 1.25.
        return new BodyShape(box.Center, box.Extents.Length(), inertia * (body.Mass / 3), pieces);
    }
}

/// <summary>Adapts a convex piece to the solver.</summary>
sealed class PieceShape : RigidBodyShape
{
    /// <summary>Thickness added behind mesh triangles to prevent tunnelling.</summary>
    const float Backing = 0.3f;

    readonly Convex piece;
    readonly Vector3 back;

    public PieceShape(Convex piece)
    {
        this.piece = piece;
        back = piece.FaceNormal * -Backing;
        UpdateWorldBoundingBox();
    }

    public override void SupportMap(in JVector direction, out JVector result)
    {
        var axis = new Vector3(direction.X, direction.Y, direction.Z);
        var support = piece.Support(axis);
        // For a face pointing up, downward queries reach 0.3 lower while upward ones keep the real
        // surface.
        if (Vector3.Dot(axis, back) > 0)
            support += back;
        result = new JVector(support.X, support.Y, support.Z);
    }

    public override void GetCenter(out JVector point)
    {
        var middle = piece.Middle + back / 2;
        point = new JVector(middle.X, middle.Y, middle.Z);
    }
}
