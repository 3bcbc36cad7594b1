using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Kinematic character controller. Moves synchronously, slides along the colliders that block its layer and snaps to
/// the ground below. Without ground it keeps its height; there is no gravity.
/// </summary>
public sealed class CharacterMover : CapsuleCollider
{
    /// <summary>Penetration tolerance.</summary>
    const float Tolerance = 1e-4f;

    const int MaxSteps = 200;

    /// <summary>Sine of the angle of incidence below which a walker does not slide faster.</summary>
    const float MinSlide = 0.01f;

    readonly List<Collider> near = [];

    /// <summary>Candidate obstacles for the current step.</summary>
    readonly List<Convex> pieces = [];

    bool slidesFast;

    /// <summary>In degrees; steeper ground blocks uphill movement.</summary>
    public float SlopeLimit { get; set; } = 45;

    /// <summary>Mask of layers to pass through.</summary>
    public int ExcludedLayers { get; set; }

    /// <summary>
    /// Moves by the velocity times this frame's delta time. Slides faster than <see cref="Move"/> along obstacles that are hit almost
    /// head-on: with keys, the player has only eight directions to get around them.
    /// </summary>
    public void Walk(Vector3 velocity)
    {
        slidesFast = true;
        Move(velocity * World.Time.Delta);
        slidesFast = false;
    }

    /// <summary>
    /// Moves horizontally as far as possible; the height comes from the ground. Does nothing while disabled.
    /// </summary>
    public void Move(Vector3 displacement)
    {
        displacement.Y = 0;
        if (!IsOn || !float.IsFinite(displacement.LengthSquared()))
            return;
        // Substeps are shorter than the radius so that no bump is skipped. Very long moves take longer substeps; the
        // sweep still stops at walls.
        var steps = (int)Math.Clamp(MathF.Ceiling(displacement.Length() / MathF.Max(Shape.Radius, 0.1f)), 1, MaxSteps);
        for (var i = 0; i < steps; i++)
            if (!Step(displacement / steps))
                return;
    }

    /// <summary>Returns false when blocked.</summary>
    bool Step(Vector3 displacement)
    {
        var from = Transform.Position;
        CollectPieces(Bounds.Expanded(displacement.Length() + Shape.Radius));
        var moved = Slide(Vector3.Zero, Depenetrate());
        var free = moved;
        moved = Slide(moved, displacement);
        if (!FindGround(from + moved, out var ground))
        {
            Transform.Position = from + moved;
            return moved != Vector3.Zero;
        }
        if (IsTooSteep(ground, from.Y))
        {
            // Try sliding along the foot of the slope.
            moved = Slide(free, ProjectOnWall(displacement, ground.Normal));
            if (FindGround(from + moved, out ground) && IsTooSteep(ground, from.Y))
                return false;
        }
        Transform.Position = (from + moved) with { Y = ground.Point.Y };
        return moved != Vector3.Zero;
    }

    void CollectPieces(Bounds area)
    {
        near.Clear();
        pieces.Clear();
        World.Physics.CollectSolids(area, Layers.BlockingMask(Object.Layer) & ~ExcludedLayers, near);
        foreach (var collider in near)
            if (!collider.Object.IsWithin(Object))
                collider.CollectPieces(area, pieces);
    }

    /// <summary>Horizontal depenetration from the deepest overlap; zero if there is none.</summary>
    Vector3 Depenetrate()
    {
        var push = Vector3.Zero;
        var deepest = -Tolerance;
        foreach (var piece in pieces)
        {
            var gap = Shape.DistanceTo(piece, out var normal);
            if (gap >= deepest || !IsWall(normal))
                continue;
            deepest = gap;
            var sideways = new Vector3(normal.X, 0, normal.Z);
            push = sideways * (-gap / sideways.LengthSquared());
        }
        return push;
    }

    /// <summary>Collide-and-slide. The start offset and the result are relative to the current position.</summary>
    Vector3 Slide(Vector3 moved, Vector3 displacement)
    {
        var (wall, wanted) = (Vector3.Zero, displacement);
        for (var iteration = 0; iteration < 4; iteration++)
        {
            var reach = displacement.Length();
            if (reach < 1e-6f)
                break;
            var direction = displacement / reach;
            var blocked = SweepWalls(Shape.Translated(moved), direction, ref reach, out var normal);
            moved += direction * reach;
            if (!blocked)
                break;
            displacement -= direction * reach;
            var rest = displacement.Length();
            displacement = ProjectOnWall(displacement, normal);
            // The sine of the angle of incidence. Its square root leaves an exactly head-on walker in place.
            if (slidesFast && displacement.Length() / rest is > MinSlide and var slide)
                displacement /= MathF.Sqrt(slide);
            // Wedged between two walls. In a wide corner, each would send the body back along the other.
            if (Vector3.Dot(displacement, wall) < -1e-6f || Vector3.Dot(displacement, wanted) <= 0)
                break;
            wall = normal with { Y = 0 };
        }
        return moved;
    }

    bool SweepWalls(Convex body, Vector3 direction, ref float reach, out Vector3 normal)
    {
        normal = default;
        var found = false;
        foreach (var piece in pieces)
        {
            if (!body.Cast(direction, reach, piece, out var distance, out var hitNormal) || !IsWall(hitNormal))
                continue;
            // An existing contact only blocks movement into it.
            if (Vector3.Dot(hitNormal, direction) > -1e-4f)
                continue;
            reach = MathF.Max(distance, 0);
            normal = hitNormal;
            found = true;
        }
        return found;
    }

    bool FindGround(Vector3 position, out Hit ground)
    {
        var top = position with { Y = position.Y + MathF.Max(Bounds.Max.Y - Transform.Position.Y, 0.1f) };
        return World.Physics.Raycast(
            top,
            -Vector3.UnitY,
            float.PositiveInfinity,
            Layers.Mask(Layers.Ground),
            out ground
        );
    }

    bool IsTooSteep(in Hit ground, float height) => ground.Point.Y > height + Tolerance && !IsWalkable(ground.Normal);

    /// <summary>Walkable surfaces, ceilings and colliders that fully contain the capsule do not block.</summary>
    bool IsWall(Vector3 normal) => normal != Vector3.Zero && !IsWalkable(normal) && normal.Y > -0.999f;

    bool IsWalkable(Vector3 normal) => normal.Y >= MathF.Cos(SlopeLimit * MathF.PI / 180) - 1e-4f;

    static Vector3 ProjectOnWall(Vector3 displacement, Vector3 normal)
    {
        var wall = Vector3.Normalize(normal with { Y = 0 });
        return displacement - wall * MathF.Min(0, Vector3.Dot(displacement, wall));
    }
}
