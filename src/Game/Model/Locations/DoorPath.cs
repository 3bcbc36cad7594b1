using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Game.Model.Locations;

/// <summary>
/// Finds paths for the player through a closed door, which blocks all others. At home it opens ahead of the player; elsewhere
/// it has to be broken.
/// </summary>
public static class DoorPath
{
    /// <summary>Distance of the way points before and behind a door, in metres.</summary>
    const float Clearance = 0.9f;

    /// <param name="findRest">Returns the path from a point behind the door to the target, or null.</param>
    public static Vector3[]? Find(LocationModel location, Vector3 source, Func<Vector3, Vector3[]?> findRest)
    {
        foreach (var door in location.Builder.Walls)
        {
            if (door.Id != GradeableBuilding.DoorId)
                continue;
            var center = location.GetWallWorldPosition(door.X, door.Y);
            var across = (door.Y % 2 == 0 ? Vector3.UnitZ : Vector3.UnitX) * Clearance;
            // Try the door in both directions.
            foreach (var side in (ReadOnlySpan<Vector3>)[across, -across])
                if (
                    findRest(center + side) is { } behind
                    && NavMeshHelper.FindPath(source, center - side, Clearance / 2) is { } before
                )
                    return [.. before, .. behind];
        }
        return null;
    }
}
