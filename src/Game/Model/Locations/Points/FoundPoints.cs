using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Points;

// Points computed relative to characters, other points or the location.

/// <summary>A point straight ahead of the character.</summary>
public sealed class DirectionPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float length = node.GetFloat("length");

    public override Vector3 Generate(in PointQuery query) => query.Owner.Position + query.Owner.Forward * length;
}

/// <summary>Extends the line between two points by a length.</summary>
public sealed class LineContinuationPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest startPoint = node.GetDescription<IPointOfInterest>("start_point");
    readonly IPointOfInterest endPoint = node.GetDescription<IPointOfInterest>("end_point");
    readonly float continuationLength = node.GetFloat("continuation_length");

    public override Vector3 Generate(in PointQuery query)
    {
        var withoutArguments = query with { Arguments = Arguments.None };
        var start = startPoint.Generate(withoutArguments);
        var end = endPoint.Generate(withoutArguments);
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
        return position.Z != south ? new Vector3(west, 0, position.Z)
            : position.X != west ? new Vector3(position.X, 0, south)
            : Vector3.Zero;
    }
}

/// <summary>A random point within a radius, biased towards the centre.</summary>
public sealed class RandomShiftPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");
    readonly float radius = node.GetFloat("radius");

    public override Vector3 Generate(in PointQuery query)
    {
        var position = point.Generate(query);
        var direction = Angles.Direction(RandomSource.World.Range(0f, 360));
        return position + direction * RandomSource.World.Range(0, radius);
    }
}

/// <summary>A random point at a radius from the character, reflected into the location.</summary>
public sealed class RandomPointOnRadiusPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float radius = node.GetFloat("radius");

    public override Vector3 Generate(in PointQuery query) =>
        query.Location.Description.KeepInsideWorkingArea(
            query.Owner.Position + Angles.Direction(RandomSource.World.Range(0f, 360)) * radius
        );
}

/// <summary>A random point at a radius from the player, clamped to the location.</summary>
public sealed class RandomPointOnRadiusPlayerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float radius = node.GetFloat("radius");

    public override Vector3 Generate(in PointQuery query)
    {
        var ground = query.Location.Description;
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
        var x = RandomSource.World.Range(ground.MinBorderX, ground.MaxBorderX);
        return new Vector3(x, 0, RandomSource.World.Range(ground.MinBorderZ, ground.MaxBorderZ));
    }
}

/// <summary>A reachable point next to the player.</summary>
public sealed class SpawnPointNearPlayerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float distance = node.GetFloat("distance", 2.5f);

    public override Vector3 Generate(in PointQuery query) =>
        SpawnNpcNearPlayerPoint.GetSpawnPoint(query.PlayerPosition, distance);
}

/// <summary>Base class for approach points of gatherable resources.</summary>
public abstract class ResourcePointOfInterest(DataNode node) : PointOfInterest(node)
{
    [DslField(type: "resource_objects")]
    readonly HashSet<string> resources = node.GetHashSetList("resources");

    /// <summary>Returns each approach point with the distance to its resource.</summary>
    protected List<(Vector3 Place, float Distance)> FindApproachPoints(PointQuery query)
    {
        var points = new List<(Vector3, float)>();
        var position = query.Owner.Position;
        foreach (var resource in query.Location.ResourceObjects)
            if (resource.CanUse && resources.Contains(resource.LocationObjectId))
            {
                var offset = resource.Position - position;
                var point = position + offset.Normalized() * (offset.Length() - resource.Description.Radius);
                points.Add((point, offset.Length()));
            }
        return points;
    }
}

/// <summary>The approach point of the nearest resource, or the origin if none is left.</summary>
public sealed class ClosestResourcePointOfInterest(DataNode node) : ResourcePointOfInterest(node)
{
    public override Vector3 Generate(in PointQuery query) =>
        FindApproachPoints(query).DefaultIfEmpty().MinBy(found => found.Distance).Place;
}

/// <summary>
/// The approach point of a random resource beyond a minimum distance, or the character's position if there is none.
/// </summary>
public sealed class RandomDistanceResourcePointOfInterest(DataNode node) : ResourcePointOfInterest(node)
{
    readonly double minDistance = node.GetDouble("min_distance");

    public override Vector3 Generate(in PointQuery query)
    {
        var points = FindApproachPoints(query).FindAll(found => found.Distance >= minDistance);
        return points.Count == 0 ? query.Owner.Position : points[RandomSource.World.Range(0, points.Count)].Place;
    }
}
