using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.WorldMap;

public sealed class GlobalMapPointsDescription(DataNode node)
{
    /// <summary>Map positions; a point's id is its index.</summary>
    public List<Vector2> Points { get; } = node.GetVector2List("points");

    /// <summary>Point ids by group. An event is placed on a free point of its group.</summary>
    public OrderedDictionary<string, List<int>> Groups { get; } =
        node.GetNode("groups").ToMap(static (groups, id) => groups.GetIntList(id));

    public bool Contains(int pointId) => pointId >= 0 && pointId < Points.Count;
}

/// <summary>Tracks the point that each event location occupies, so that no two share one.</summary>
public sealed class GlobalMapPointsModel(GlobalMapPointsDescription description, SavedFields saved) : IModel
{
    readonly OrderedDictionary<string, int> associations = saved
        .IntMap("location_associations")
        .Corrected(loaded => new(loaded.Where(entry => description.Contains(entry.Value))))
        .Value;

    public event Action<GlobalMapPointsModel>? Changed;

    public void AssociateLocation(GlobalMapLocationDescription location, int pointId)
    {
        associations[location.Id] = pointId;
        Changed?.Invoke(this);
    }

    public void FreeLocation(GlobalMapLocationDescription location)
    {
        if (associations.Remove(location.Id))
            Changed?.Invoke(this);
    }

    public bool HasPoint(GlobalMapLocationDescription location) =>
        !location.IsEvent || associations.ContainsKey(location.Id);

    /// <summary>Returns 0 for an event location that is not placed.</summary>
    public int GetAssociatedPointId(GlobalMapLocationDescription location)
    {
        if (!HasPoint(location))
            Log.Debug($"Location association not found = {location.Id}");
        return location.IsEvent ? associations.GetValueOrDefault(location.Id) : location.PointId;
    }

    public Vector2 GetPosition(int pointId) => description.Points[pointId];

    public Vector2 GetPosition(GlobalMapLocationDescription location) => GetPosition(GetAssociatedPointId(location));

    public Vector3 GetV3Position(int pointId) => new(GetPosition(pointId).X, 0, GetPosition(pointId).Y);

    public Vector3 GetV3Position(GlobalMapLocationDescription location) =>
        GetV3Position(GetAssociatedPointId(location));

    public List<int> GetFreePoints(string groupId) => description.Groups[groupId].FindAll(CheckEnable);

    public bool CheckEnable(int pointId) => !associations.ContainsValue(pointId);

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    /// <summary>Frees the points of all other locations.</summary>
    internal void Retain(IEnumerable<string> locationIds)
    {
        foreach (var id in associations.Keys.Except(locationIds).ToList())
            associations.Remove(id);
    }
}
