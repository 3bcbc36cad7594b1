using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core;

/// <summary>Puts positions onto the ground. All ground lies within 2.5 m of height 0, so any height may be given.</summary>
public static class GroundProjectionHelper
{
    public const float RaycastOriginY = 2.5f;
    public const float RaycastDistance = 5;

    public static readonly int GroundLayerMask = 1 << Layers.Ground;

    /// <summary>False leaves the position as it is: there is no ground above or below it.</summary>
    public static bool TryProject(Vector3 position, out Vector3 grounded)
    {
        var origin = position with { Y = RaycastOriginY };
        var found = World.Current.Physics.Ray(origin, -Vector3.UnitY, RaycastDistance, GroundLayerMask, out var hit);
        grounded = found ? hit.Point : position;
        return found;
    }
}
