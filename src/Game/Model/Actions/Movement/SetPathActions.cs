using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>Finds a navmesh path and writes it into the character's "path" property; empty if there is none.</summary>
public abstract class SetPathLocationAction<TDescription>(
    TDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<TDescription>(description, context, owner, target)
    where TDescription : LocationActionDescriptionBase
{
    Vector3[]? path;

    /// <summary>The farthest that the path may end from the goal, in metres.</summary>
    protected virtual float Indent => SimplePathLocationActionDescription.DefaultIndent;

    /// <summary>Computes the path without writing the property. Init reuses the result.</summary>
    public Vector3[]? FindPath() => path = FindPathTo(GetGoal());

    public override void Update(double deltaTime) => Complete();

    protected abstract Vector3 GetGoal();

    protected virtual Vector3[]? FindPathTo(Vector3 goal) => NavMeshHelper.FindPath(Character.Position, goal, Indent);

    protected override void OnInit() => Character.Path.Value = path ?? FindPath() ?? [];
}

public sealed class SimplePathLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public const float DefaultIndent = 0.5f;

    /// <summary>The farthest that the path may end from the goal, in metres.</summary>
    public float Indent { get; } = node.GetFloat("indent", DefaultIndent);
}

/// <summary>
/// A path to just outside the target's bounds, on the side facing the character; on another side if that one is blocked.
/// </summary>
public sealed class BoundsPathLocationAction(
    SimplePathLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : SetPathLocationAction<SimplePathLocationActionDescription>(description, context, owner, target)
{
    const float OffsetBeyondEdge = 0.5f;

    protected override float Indent => Description.Indent;

    protected override Vector3 GetGoal() => GetGoal(Character.Position);

    /// <summary>Auto mode also leaves the player's house through its door.</summary>
    protected override Vector3[]? FindPathTo(Vector3 goal)
    {
        var direct = base.FindPathTo(goal) ?? FindPathToAnySide();
        return direct is null && IsActive(StateIds.Auto) && Context.Player.GlobalMapMovement.InsideHomeLocation
            ? DoorPath.Find(
                Context.LocationModel,
                Character.Position,
                door => NavMeshHelper.FindPath(door, goal, Indent)
            )
            : direct;
    }

    Vector3 GetGoal(Vector3 side) => Target!.GetBounds().GetXZApproachPoint(side, OffsetBeyondEdge);

    Vector3[]? FindPathToAnySide()
    {
        var (position, bounds) = (Character.Position, Target!.GetBounds());
        var (center, edge) = (bounds.Center, bounds.Nearest(position).OnGround());
        var (x, z) = (position.X - center.X, position.Z - center.Z);
        // The nearest point of a long wall can be free when the one towards its middle is not.
        var straightAhead = edge + OffsetBeyondEdge * (position.OnGround() - edge).Normalized();
        return ((Vector3[])[new(-z, 0, x), new(z, 0, -x), new(-x, 0, -z)])
            .Select(side => GetGoal(center + side))
            .Prepend(straightAhead)
            .Select(base.FindPathTo)
            .OfType<Vector3[]>()
            .MinBy(NavMeshHelper.ComputePathLength);
    }
}

public sealed class TargetAvatarPathLocationAction(
    SimplePathLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : SetPathLocationAction<SimplePathLocationActionDescription>(description, context, owner, target)
{
    protected override float Indent => Description.Indent;

    protected override Vector3 GetGoal() => Target!.GetPosition();
}

public sealed class SetUsePointPathLocationAction(
    SimplePathLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : SetPathLocationAction<SimplePathLocationActionDescription>(description, context, owner, target)
{
    protected override Vector3 GetGoal() => Target!.GetValue<Vector3>(PropertyKeys.UsePoint);
}

public sealed class IndentPointPathLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>World-space offset from the target.</summary>
    public Vector3 IndentPoint { get; } = node.GetVector3("indent_point", Vector3.UnitZ);
}

public sealed class IndentPointPathLocationAction(
    IndentPointPathLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : SetPathLocationAction<IndentPointPathLocationActionDescription>(description, context, owner, target)
{
    protected override Vector3 GetGoal() => Target!.GetPosition().OnGround() + Description.IndentPoint;
}

public sealed class PathToPointOfInterestLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField("key")]
    public string PointId { get; } = node.GetString("key");
}

/// <summary>A path to a point stored in the character's blackboard.</summary>
public sealed class PathToPointOfInterestLocationAction(
    PathToPointOfInterestLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : SetPathLocationAction<PathToPointOfInterestLocationActionDescription>(description, context, owner, target)
{
    protected override Vector3 GetGoal() => Character.GetPointOfInterest(Description.PointId);
}

public sealed class RandomRadiusPathLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public float Radius { get; } = node.GetFloat("radius");
}

/// <summary>A path to a random point near the character, clamped to the walkable area.</summary>
public sealed class RandomRadiusPathLocationAction(
    RandomRadiusPathLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : SetPathLocationAction<RandomRadiusPathLocationActionDescription>(description, context, owner, target)
{
    protected override Vector3 GetGoal()
    {
        var direction = Angles.Direction(RandomSource.World.Range(0f, 360));
        var goal = Character.Position + direction * RandomSource.World.Range(0, Description.Radius);
        var area = Context.LocationModel.Description;
        var corner = new Vector3(area.MaxBorderX, 0, area.MaxBorderZ);
        return Vector3.Clamp(goal, -corner, corner);
    }
}
