using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Finds the path that guidance draws.</summary>
static class GuidancePath
{
    /// <summary>Distance of the way points before and behind a door, in metres.</summary>
    const float DoorClearance = 0.9f;

    /// <summary>Farther points near the target may lie behind a wall, where the shortest path would end.</summary>
    const float CloseOffset = 1;

    /// <summary>The rest of the way from the path's end to the target's centre may lead through the target itself.</summary>
    const float MaxBlockedFraction = 0.5f;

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
        var direct = FindOpen(source, target, maxOffsetFromTarget);
        if (direct is not null || !isHome)
            return direct;
        foreach (var door in location.Builder.Walls)
        {
            if (door.Id != GradeableBuilding.DoorId)
                continue;
            var center = location.GetWallWorldPosition(door.X, door.Y);
            var across = (door.Y % 2 == 0 ? Vector3.UnitZ : Vector3.UnitX) * DoorClearance;
            // Whoever stands beside the house may have to go round it to either side of the door.
            foreach (var side in (ReadOnlySpan<Vector3>)[across, -across])
                if (
                    FindOpen(center + side, target, maxOffsetFromTarget) is { } behind
                    && NavMeshHelper.FindPath(source, center - side, DoorClearance / 2) is { } before
                )
                    return [.. before, .. behind];
        }
        return null;
    }

    /// <summary>Returns a path whose end no wall separates from the target.</summary>
    static Vector3[]? FindOpen(Vector3 source, Vector3 target, float maxOffsetFromTarget)
    {
        for (var offset = Math.Min(CloseOffset, maxOffsetFromTarget); ; offset = maxOffsetFromTarget)
        {
            var path = NavMeshHelper.FindPathToReachablePoint(source, target, offset);
            if (
                path is not null
                && !WeaponStrike.IsBlocked(path[^1], Vector3.Lerp(path[^1], target, MaxBlockedFraction))
            )
                return path;
            if (offset == maxOffsetFromTarget)
                return null;
        }
    }
}
