using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Points;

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
