using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

/// <summary>
/// Projects positions onto the ground with a vertical raycast. The input height is ignored: all ground lies within 2.5
/// m of y = 0.
/// </summary>
public static class GroundProjectionHelper
{
    public const float RaycastOriginY = 2.5f;
    public const float RaycastDistance = 5;

    public static readonly int GroundLayerMask = 1 << Layers.Ground;

    /// <summary>Returns false and the unchanged position if the raycast finds no ground.</summary>
    public static bool TryProject(Vector3 position, out Vector3 grounded)
    {
        var origin = position with { Y = RaycastOriginY };
        var found = World.Current.Physics.Raycast(
            origin,
            -Vector3.UnitY,
            RaycastDistance,
            GroundLayerMask,
            out var hit
        );
        grounded = found ? hit.Point : position;
        return found;
    }
}
