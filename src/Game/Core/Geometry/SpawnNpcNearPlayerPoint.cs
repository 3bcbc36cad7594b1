using System.Numerics;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

/// <summary>Finds a spawn point next to the player that is reachable and not behind a wall.</summary>
public static class SpawnNpcNearPlayerPoint
{
    const float BodyRadius = 0.3f;

    static readonly Vector3[] Directions = [-Vector3.UnitX, Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ];

    /// <summary>Returns the first free side, or the player's position if all are blocked.</summary>
    public static Vector3 GetSpawnPoint(Vector3 playerPosition, float distance)
    {
        var world = World.Current;
        var path = new NavigationPath();
        foreach (var direction in Directions)
        {
            var point = playerPosition + direction * distance;
            if (
                world.Navigation.FindPath(playerPosition, point, path, tolerance: 0)
                && path.Status == PathStatus.Complete
                && !world.Physics.SphereCast(
                    playerPosition,
                    BodyRadius,
                    direction,
                    distance,
                    1 << Layers.Obstacle,
                    out _
                )
            )
                return point;
        }
        return playerPosition;
    }
}
