using System.Numerics;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Finds the path that guidance draws.</summary>
static class GuidancePath
{
    /// <summary>Metres that the nearest walkable point may be from a lever or an exit.</summary>
    public const float LeverOffset = 2;

    /// <summary>Weight of the distance to the followed target. Below 1, so that the trail does not alternate between two.</summary>
    public const float SwitchFactor = 0.5f;

    /// <summary>Preferred distance from the target; a path that ends farther away may end behind a wall.</summary>
    const float CloseOffset = 1;

    /// <summary>Fraction of the line from the path's end to the target that must be free of walls.</summary>
    const float MaxBlockedFraction = 0.5f;

    /// <summary>Returns the path to a walkable point near the target, or null. It may lead through a closed door.</summary>
    public static Vector3[]? Find(LocationModel location, Vector3 source, Vector3 target, float maxOffsetFromTarget) =>
        FindOpen(source, target, maxOffsetFromTarget)
        ?? DoorPath.Find(location, source, behind => FindOpen(behind, target, maxOffsetFromTarget));

    /// <summary>Whether the path leads through enemies that hold the usual way out.</summary>
    public static bool IsBarred(LocationModel location, Vector3[] path) =>
        location.Description.BarredWay?.Bars(location, path) == true;

    /// <summary>Returns the levers and gates that are still to be used, because they may bar the way.</summary>
    public static IEnumerable<(Vector3 Position, string TriggerId, bool LeadsOut)> FindClosedGates(
        LocationModel location
    )
    {
        var references = location.Context.References;
        var levers = location
            .LocationObjects.OfType<TriggerReferenceLocationObjectModel>()
            .Select(static lever => (lever.Position, lever.TriggerId, lever.Description));
        var gates = references
            .LocationsView[location.Id]
            .DecorPlaces.SelectMany(decor =>
                references.LocationDecorObjectViews[decor.Key] is LocationDoorView { LocationObjectId: not "" } gate
                    ? decor.Value.Select(place =>
                        (
                            Position: place.OnGround(),
                            gate.TriggerId,
                            Description: references.LocationObjectDescriptions[gate.LocationObjectId]
                        )
                    )
                    : []
            );
        return levers
            .Concat(gates)
            .Where(gate => gate.Description.OpensWay && !location.CheckTrigger(gate.TriggerId))
            .Select(static gate => (gate.Position, gate.TriggerId, gate.Description.WaysOut.Contains(gate.TriggerId)));
    }

    /// <summary>Returns a path that does not end behind a wall.</summary>
    static Vector3[]? FindOpen(Vector3 source, Vector3 target, float maxOffsetFromTarget)
    {
        for (var offset = Math.Min(CloseOffset, maxOffsetFromTarget); ; offset = maxOffsetFromTarget)
        {
            var path = NavMeshHelper.FindPathToReachablePoint(source, target, offset);
            if (
                path is not null
                && !WeaponStrike.IsBlocked(
                    path[^1],
                    Vector3.Lerp(path[^1], target, MaxBlockedFraction),
                    TargetReach.RayHeight
                )
            )
                return path;
            if (offset == maxOffsetFromTarget)
                return null;
        }
    }
}
