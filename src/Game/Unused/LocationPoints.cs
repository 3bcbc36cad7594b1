/*
 * Computes positions in a location and applies them. A point of interest turns a PointQuery, which
 * carries the owner, location, player and arguments, into a position; some wrap another point and
 * transform its result. X and Z span the ground and Y is the height. The random points draw afresh
 * on each Generate call, so a caller that needs a stable position must keep the result. The
 * rewards store a named point or teleport the character through TeleportExtensions, which builds
 * the query for them.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Unused;

/// <summary>A point on the location edge in a random direction.</summary>
public sealed class RandomEscapePointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override Vector3 Generate(in PointQuery query)
    {
        var position = query.Owner.Position;
        // Integer bounds give whole degrees from 0 to 359, while
        // RandomPointOnRadiusPlayerPointOfInterest passes 0f and gets fractions as well.
        var direction = Angles.Direction(RandomSource.World.Range(0, 360));
        // Stretches the direction exactly to the border: from X 2, heading along +X to a border at
        // 10, the distance is 8 and the point lies at X 10.
        return position + direction * query.Location.DistanceToEdge(position, direction);
    }
}

// Points computed relative to characters, other points or the location.

/// <summary>A point straight ahead of the character.</summary>
public sealed class DirectionPointOfInterest(DataNode node) : PointOfInterest(node)
{
    /// <summary>
    /// A negative length gives a point behind the character.
    /// </summary>
    readonly float length = node.GetFloat("length");

    public override Vector3 Generate(in PointQuery query) => query.Owner.Position + query.Owner.Forward * length;
}

/// <summary>Extends the line between two points by a length.</summary>
public sealed class LineContinuationPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest startPoint = node.GetDescription<IPointOfInterest>("start_point");
    readonly IPointOfInterest endPoint = node.GetDescription<IPointOfInterest>("end_point");
    /// <summary>
    /// Measured from the end point, not from the start.
    /// </summary>
    readonly float continuationLength = node.GetFloat("continuation_length");

    public override Vector3 Generate(in PointQuery query)
    {
        // The inner points get the same owner and location but no arguments, so they cannot depend
        // on any given to this point.
        var withoutArguments = query with { Arguments = Arguments.None };
        var start = startPoint.Generate(withoutArguments);
        var end = endPoint.Generate(withoutArguments);
        // With start (0, 0, 0), end (3, 0, 4) and length 5, the direction is (0.6, 0, 0.8) and the
        // result (6, 0, 8).
        return end + (end - start).Normalized() * continuationLength;
    }
}

/// <summary>Mirrors a point through the location's centre.</summary>
public sealed class LocationMirrorPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    public override Vector3 Generate(in PointQuery query)
    {
        var position = point.Generate(query);
        // Negating X and Z mirrors through the origin, which serves as the location's centre. The
        // height is kept, so (4, 1, -7) becomes (-4, 1, 7).
        return new Vector3(-position.X, position.Y, -position.Z);
    }
}

/// <summary>Projects a point onto the west edge; a point on the south edge stays there.</summary>
public sealed class LocationFarEdgeCornerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    public override Vector3 Generate(in PointQuery query)
    {
        var position = point.Generate(query);
        var (west, south) = (query.Location.Description.MinBorderX, query.Location.Description.MinBorderZ);
        // Three cases, with west -50 and south -40: (10, 0, 5) is off the south edge and goes to
        // (-50, 0, 5); (10, 0, -40) stays; the corner (-50, 0, -40) gives the origin. The
        // comparisons are exact, and the height becomes 0.
        return position.Z != south ? new Vector3(west, 0, position.Z)
            : position.X != west ? new Vector3(position.X, 0, south)
            : Vector3.Zero;
    }
}

/// <summary>A random point at a radius from the player, clamped to the location.</summary>
public sealed class RandomPointOnRadiusPlayerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float radius = node.GetFloat("radius");

    public override Vector3 Generate(in PointQuery query)
    {
        var ground = query.Location.Description;
        // Lies on the full circle at first. Each axis is then clamped by itself, so near a border
        // the result can be closer than radius: from X 45 with radius 10 and a border at 50,
        // heading along +X, 55 becomes 50.
        var point = query.PlayerPosition + Angles.Direction(RandomSource.World.Range(0f, 360)) * radius;
        return new Vector3(
            Math.Clamp(point.X, ground.MinBorderX, ground.MaxBorderX),
            point.Y,
            Math.Clamp(point.Z, ground.MinBorderZ, ground.MaxBorderZ)
        );
    }
}

/// <summary>A uniformly random point in the location.</summary>
public sealed class RandomPointInDistantionPointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override Vector3 Generate(in PointQuery query)
    {
        var ground = query.Location.Description;
        // X and Z are drawn independently, each between its own two borders, which spreads the
        // points evenly over the rectangle. The height is 0.
        var x = RandomSource.World.Range(ground.MinBorderX, ground.MaxBorderX);
        return new Vector3(x, 0, RandomSource.World.Range(ground.MinBorderZ, ground.MaxBorderZ));
    }
}

/// <summary>
/// The approach point of a random resource beyond a minimum distance, or the character's position if there is none.
/// </summary>
public sealed class RandomDistanceResourcePointOfInterest(DataNode node) : ResourcePointOfInterest(node)
{
    /// <summary>
    /// Inclusive: a resource at exactly this distance still counts.
    /// </summary>
    readonly double minDistance = node.GetDouble("min_distance");

    public override Vector3 Generate(in PointQuery query)
    {
        // With resources at 4, 9 and 12 and a minimum of 9, two remain and the index drawn is 0 or
        // 1. The empty case must be tested before the draw, as there would be nothing to index.
        var points = FindApproachPoints(query).FindAll(found => found.Distance >= minDistance);
        return points.Count == 0 ? query.Owner.Position : points[RandomSource.World.Range(0, points.Count)].Place;
    }
}

/// <summary>A named point stored in the character's blackboard.</summary>
public sealed class OwnerSavedPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly string key = node.GetString("key");

    /// <summary>
    /// The position is read back from storage, not computed, so it stays the same until the stored
    /// entry changes.
    /// </summary>
    public override bool IsPositionFixed => true;

    public override Vector3 Generate(in PointQuery query) => query.Owner.GetPointOfInterest(key);
}

/// <summary>Stores a named point in the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationPointOfInterestReward(DataNode node) : Reward(node)
{
    [DslField(Required = true)]
    readonly string name = node.GetString("name");

    /// <summary>
    /// Fixed in the data, so each award stores the same position under the same name.
    /// </summary>
    readonly Vector3 position = node.GetFloatList("position").GetVector3();

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ((LocationModel)entity).AddPointOfInterest(name, position);
        return EmptyResult();
    }
}

/// <summary>Teleports the player's character to a point in the "location" argument.</summary>
[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("location")]
public sealed class PlayerSetPositionReward(DataNode node) : Reward(node)
{
    public IPointOfInterest Point { get; } = node.GetDescription<IPointOfInterest>("point");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The entity is the player. The location is taken from the arguments inside Teleport.
        entity.Character().Teleport(Point, entity, arguments);
        return EmptyResult();
    }
}

/// <summary>Teleports the player's character or its corpse.</summary>
[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("location")]
public sealed class TeleportPlayerReward(DataNode node) : Reward(node)
{
    /// <summary>
    /// Defaults to true, so data that should move the living character has to set it to false.
    /// </summary>
    readonly bool isDead = node.GetBool("is_dead", true);
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The dead case searches the location for the character "player", and the living case asks
        // the player entity. If the search finds nobody, the next line does nothing.
        var character = isDead ? arguments.GetEntity("location")!.FindCharacter("player") : entity.Character();
        character?.Teleport(point, entity, arguments);
        return EmptyRewardResult.Instance;
    }
}

/// <summary>
/// The teleport step shared by both rewards, so that they build the query in the same way.
/// </summary>
static class TeleportExtensions
{
    public static void Teleport(
        this CharacterModel character,
        IPointOfInterest point,
        IEntity player,
        IArguments arguments
    )
    {
        // The "location" argument must be present and be a LocationModel.
        var location = (LocationModel)arguments.GetEntity("location")!;
        // The point is generated before the character moves, so a point relative to the owner
        // starts from the old position. The reward's own arguments are not passed on to it.
        character.SetPosition(point.Generate(new(player, location, character, Arguments.None)), true, true);
    }
}

sealed class UnusedPointRewardTypes : TypeTable<IReward>
{
    public UnusedPointRewardTypes()
    {
        Add<LocationPointOfInterestReward>("location_point_of_interest");
        Add<PlayerSetPositionReward>("player_set_position");
        Add<TeleportPlayerReward>("teleport_player");
    }
}

/// <summary>
/// Inner points, such as the "point" of a mirror, are themselves points of interest, so these kinds
/// can be nested.
/// </summary>
sealed class UnusedPointOfInterestTypes : TypeTable<IPointOfInterest>
{
    public UnusedPointOfInterestTypes()
    {
        Add<OwnerSavedPointOfInterest>("owner_saved");
        Add<DirectionPointOfInterest>("direction");
        Add<LineContinuationPointOfInterest>("line_continuation");
        Add<LocationMirrorPointOfInterest>("location_mirror");
        Add<LocationFarEdgeCornerPointOfInterest>("location_far_edge");
        Add<RandomPointOnRadiusPlayerPointOfInterest>("random_point_on_radius_player");
        Add<RandomPointInDistantionPointOfInterest>("random_point_in_distantion");
        Add<RandomDistanceResourcePointOfInterest>("random_distance_resources");
        Add<RandomEscapePointOfInterest>("random_escape");
    }
}
