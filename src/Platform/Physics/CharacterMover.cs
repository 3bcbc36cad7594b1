using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// The body of somebody who walks. It moves inside the call and the next line reads where it got: it slides along what
/// stops its layer, and stands on the ground below. Where there is no ground it keeps its height. It never falls.
/// </summary>
public sealed class CharacterMover : CapsuleCollider
{
    /// <summary>Overlaps below this are rounding.</summary>
    const float Overlap = 1e-4f;

    const int MostSteps = 200;

    readonly List<Collider> near = [];

    /// <summary>What may stop the present step.</summary>
    readonly List<Convex> pieces = [];

    /// <summary>Degrees; steeper ground is a wall to whoever comes from below.</summary>
    public float SlopeLimit { get; set; } = 45;

    /// <summary>A mask of layers that it walks through although they would stop it.</summary>
    public int ExcludedLayers { get; set; }

    /// <summary>Walks for the time of this frame.</summary>
    public void Walk(Vector3 velocity) => Move(velocity * World.Time.Delta);

    /// <summary>Goes this way as far as it can; its height follows from the ground. Switched off it stays.</summary>
    public void Move(Vector3 way)
    {
        way.Y = 0;
        if (!IsOn || !float.IsFinite(way.LengthSquared()))
            return;
        // A step is shorter than the body is thick, so that no hump of the ground is stepped over. Who is sent across the
        // whole world takes longer ones: walls stop him all the same.
        var steps = (int)Math.Clamp(MathF.Ceiling(way.Length() / MathF.Max(Shape.Radius, 0.1f)), 1, MostSteps);
        for (var i = 0; i < steps; i++)
            if (!Step(way / steps))
                return;
    }

    /// <summary>False once it cannot move on.</summary>
    bool Step(Vector3 way)
    {
        var from = Transform.Position;
        CollectPieces(Bounds.Grown(way.Length() + Shape.Radius));
        var moved = Slide(Vector3.Zero, PushOut());
        var free = moved;
        moved = Slide(moved, way);
        if (!FindGround(from + moved, out var ground))
        {
            Transform.Position = from + moved;
            return moved != Vector3.Zero;
        }
        if (IsTooSteep(ground, from.Y))
        {
            // Along the foot of the slope, if that leads anywhere.
            moved = Slide(free, AlongWall(way, ground.Normal));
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
        World.Physics.CollectSolids(area, Layers.ThatStop(Object.Layer) & ~ExcludedLayers, near);
        foreach (var collider in near)
            if (!collider.Object.IsWithin(Object))
                collider.CollectPieces(area, pieces);
    }

    /// <summary>Out of the walls and bodies that have come over it, sideways; zero when it stands free.</summary>
    Vector3 PushOut()
    {
        var push = Vector3.Zero;
        var deepest = -Overlap;
        foreach (var piece in pieces)
        {
            var gap = Shape.GapTo(piece, out var normal);
            if (gap >= deepest || !IsWall(normal))
                continue;
            deepest = gap;
            var sideways = new Vector3(normal.X, 0, normal.Z);
            push = sideways * (-gap / sideways.LengthSquared());
        }
        return push;
    }

    /// <summary>Where it gets from a place (both seen from where it stands) when it goes on along what stops it.</summary>
    Vector3 Slide(Vector3 moved, Vector3 way)
    {
        var wall = Vector3.Zero;
        for (var turns = 0; turns < 4; turns++)
        {
            var reach = way.Length();
            if (reach < 1e-6f)
                break;
            var direction = way / reach;
            var met = FirstWall(Shape.Moved(moved), direction, ref reach, out var normal);
            moved += direction * reach;
            if (!met)
                break;
            way = AlongWall(way - direction * reach, normal);
            // Between two walls there is no way on.
            if (Vector3.Dot(way, wall) < -1e-6f)
                break;
            wall = normal with { Y = 0 };
        }
        return moved;
    }

    bool FirstWall(Convex body, Vector3 direction, ref float reach, out Vector3 normal)
    {
        normal = default;
        var found = false;
        foreach (var piece in pieces)
        {
            if (!body.Cast(direction, reach, piece, out var distance, out var met) || !IsWall(met))
                continue;
            // What it touches already only stops the way into it.
            if (Vector3.Dot(met, direction) > -1e-4f)
                continue;
            reach = MathF.Max(distance, 0);
            normal = met;
            found = true;
        }
        return found;
    }

    bool FindGround(Vector3 place, out Hit ground)
    {
        var top = place with { Y = place.Y + MathF.Max(Bounds.Max.Y - Transform.Position.Y, 0.1f) };
        return World.Physics.Ray(top, -Vector3.UnitY, float.PositiveInfinity, Layers.Mask(Layers.Ground), out ground);
    }

    bool IsTooSteep(in Hit ground, float height) => ground.Point.Y > height + Overlap && !IsWalkable(ground.Normal);

    /// <summary>Low edges and floors that it can step on stop nobody; neither does what it is wholly inside of.</summary>
    bool IsWall(Vector3 normal) => normal != Vector3.Zero && !IsWalkable(normal) && normal.Y > -0.999f;

    bool IsWalkable(Vector3 normal) => normal.Y >= MathF.Cos(SlopeLimit * MathF.PI / 180) - 1e-4f;

    static Vector3 AlongWall(Vector3 way, Vector3 normal)
    {
        var wall = Vector3.Normalize(normal with { Y = 0 });
        return way - wall * MathF.Min(0, Vector3.Dot(way, wall));
    }
}
