using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Points;

// Places that lie somewhere with regard to others.

/// <summary>Straight ahead of the character.</summary>
public sealed class DirectionPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float length = node.GetFloat("length");

    public override Vector3 Generate(in PointQuery query) => query.Owner.Position + query.Owner.Forward * length;
}

/// <summary>On the way from one place to another, that much farther.</summary>
public sealed class LineContinuationPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest startPoint = node.GetDescription<IPointOfInterest>("start_point");
    readonly IPointOfInterest endPoint = node.GetDescription<IPointOfInterest>("end_point");
    readonly float continuationLength = node.GetFloat("continuation_length");

    public override Vector3 Generate(in PointQuery query)
    {
        var untold = query with { Arguments = Arguments.None };
        var start = startPoint.Generate(untold);
        var end = endPoint.Generate(untold);
        return end + (end - start).Unit() * continuationLength;
    }
}

/// <summary>On the other side of the middle of the location.</summary>
public sealed class LocationMirrorPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    public override Vector3 Generate(in PointQuery query)
    {
        var position = point.Generate(query);
        return new Vector3(-position.X, position.Y, -position.Z);
    }
}

/// <summary>Beside the place at the western edge of the location; from there, at the southern one.</summary>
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

/// <summary>Somewhere around a place, more often near it.</summary>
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

/// <summary>That far from the character, within the location.</summary>
public sealed class RandomPointOnRadiusPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float radius = node.GetFloat("radius");

    public override Vector3 Generate(in PointQuery query) =>
        query.Location.Description.KeepInsideWorkingArea(
            query.Owner.Position + Angles.Direction(RandomSource.World.Range(0f, 360)) * radius
        );
}

/// <summary>That far from the player; at the edge of the location where there is less room.</summary>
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

/// <summary>Anywhere in the location.</summary>
public sealed class RandomPointInDistantionPointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override Vector3 Generate(in PointQuery query)
    {
        var ground = query.Location.Description;
        var x = RandomSource.World.Range(ground.MinBorderX, ground.MaxBorderX);
        return new Vector3(x, 0, RandomSource.World.Range(ground.MinBorderZ, ground.MaxBorderZ));
    }
}

/// <summary>Beside the player, where somebody can come to him.</summary>
public sealed class SpawnPointNearPlayerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly float distance = node.GetFloat("distance", 2.5f);

    public override Vector3 Generate(in PointQuery query) =>
        SpawnNpcNearPlayerPoint.GetSpawnPoint(query.PlayerPosition, distance);
}

/// <summary>Where the character can work on one of the things that are left to gather.</summary>
public abstract class ResourcePointOfInterest(DataNode node) : PointOfInterest(node)
{
    [DslField(type: "resource_objects")]
    readonly HashSet<string> resources = node.GetHashSetList("resources");

    /// <summary>The places, each with the distance of its thing.</summary>
    protected List<(Vector3 Place, float Distance)> FindPlaces(PointQuery query)
    {
        var places = new List<(Vector3, float)>();
        var position = query.Owner.Position;
        foreach (var thing in query.Location.ResourceObjects)
            if (thing.CanUse && resources.Contains(thing.LocationObjectId))
            {
                var way = thing.Position - position;
                var place = position + way.Unit() * (way.Length() - thing.Description.Radius);
                places.Add((place, way.Length()));
            }
        return places;
    }
}

/// <summary>The nearest one; the middle of the location when nothing is left.</summary>
public sealed class ClosestResourcePointOfInterest(DataNode node) : ResourcePointOfInterest(node)
{
    public override Vector3 Generate(in PointQuery query) =>
        FindPlaces(query).DefaultIfEmpty().MinBy(found => found.Distance).Place;
}

/// <summary>Any that is not too near; where the character stands when there is none.</summary>
public sealed class RandomDistanceResourcePointOfInterest(DataNode node) : ResourcePointOfInterest(node)
{
    readonly double minDistance = node.GetDouble("min_distance");

    public override Vector3 Generate(in PointQuery query)
    {
        var places = FindPlaces(query).FindAll(found => found.Distance >= minDistance);
        return places.Count == 0 ? query.Owner.Position : places[RandomSource.World.Range(0, places.Count)].Place;
    }
}
