using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Finds the path that guidance draws.</summary>
static class GuidancePath
{
    /// <summary>Distance of the way points before and behind a door, in metres.</summary>
    const float DoorClearance = 0.9f;

    /// <summary>
    /// Returns the path to a walkable point near the target, or null. A closed door blocks paths but opens for the player at home, so
    /// one may lead through it.
    /// </summary>
    public static Vector3[]? Find(
        LocationModel location,
        bool isHome,
        Vector3 source,
        Vector3 target,
        float maxOffsetFromTarget
    )
    {
        var direct = NavMeshHelper.FindPathToReachablePoint(source, target, maxOffsetFromTarget);
        if (direct is not null || !isHome)
            return direct;
        foreach (var door in location.Builder.Walls)
        {
            if (door.Id != GradeableBuilding.DoorId)
                continue;
            var center = location.GetWallWorldPosition(door.X, door.Y);
            var across = (door.Y % 2 == 0 ? Vector3.UnitZ : Vector3.UnitX) * DoorClearance;
            if (Vector3.Dot(source - center, across) > 0)
                across = -across;
            if (
                NavMeshHelper.FindPath(source, center - across, DoorClearance / 2) is { } before
                && NavMeshHelper.FindPathToReachablePoint(center + across, target, maxOffsetFromTarget) is { } behind
            )
                return [.. before, .. behind];
        }
        return null;
    }
}
