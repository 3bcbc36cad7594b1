using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>Geometry of a charge: its direction and how far it can go.</summary>
public static class ChargeLane
{
    public const float ProbeHeight = 0.6f;
    public const int ObstacleLayerMask = 1 << Layers.Obstacle;
    public const int CharacterLayerMask = 1 << Layers.Character | 1 << Layers.CharacterNonCollision;

    /// <summary>Returns a horizontal unit vector. A small bias gives coincident points a direction too.</summary>
    public static Vector3 ResolveDirection(Vector3 from, Vector3 to) =>
        (to - from + Vector3.UnitZ * 0.01f).Normalized().OnGround().Normalized();

    /// <summary>Returns the free distance ahead, or infinity if nothing is in the way.</summary>
    public static float ResolveObstacleDistance(
        Vector3 position,
        Vector3 direction,
        float sweepRadius,
        float maximumDistance,
        int layerMask
    )
    {
        var origin = position + Vector3.UnitY * ProbeHeight;
        var physics = World.Current.Physics;
        if (physics.Overlaps(origin, sweepRadius, layerMask))
            return 0;
        return physics.SphereCast(origin, sweepRadius, direction, maximumDistance, layerMask, out var hit)
            ? hit.Distance
            : float.PositiveInfinity;
    }

    public static float ResolveBoundsDistance(Bounds bounds, Vector3 position, Vector3 direction) =>
        Math.Max(
            0,
            Math.Min(
                AxisDistanceToEdge(bounds.Min.X, bounds.Max.X, position.X, direction.X),
                AxisDistanceToEdge(bounds.Min.Z, bounds.Max.Z, position.Z, direction.Z)
            )
        );

    public static float ResolveReach(float obstacleDistance, float boundsDistance, float authoredDistance) =>
        Math.Min(Math.Min(obstacleDistance, boundsDistance), authoredDistance);

    static float AxisDistanceToEdge(float min, float max, float position, float direction) =>
        direction == 0 ? float.PositiveInfinity : ((direction > 0 ? max : min) - position) / direction;
}
