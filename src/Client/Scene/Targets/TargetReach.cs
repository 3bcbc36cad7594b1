using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>Line-of-sight and path check that excludes use targets behind walls.</summary>
static class TargetReach
{
    /// <summary>Below the sill of a window, through which nothing can be used.</summary>
    public const float RayHeight = 0.3f;

    const float StandOff = 0.5f;
    const float PathTolerance = 0.6f;

    /// <summary>Passes if no wall stands between the target and the character, or the place from which they would use it.</summary>
    public static bool CanReach(CharacterModel character, ITargetController target)
    {
        var (position, bounds) = (character.Position, target.LocationObject!.GetBounds());
        var edge = bounds.GetXZApproachPoint(position, BoundsEdgeChecker.SourceOffsetBeyondEdge);
        return !IsBehindWall(position, edge, target)
            || NavMeshHelper.FindPath(position, bounds.GetXZApproachPoint(position, StandOff), PathTolerance)
                is [.., var end]
                && !IsBehindWall(end, edge, target);
    }

    static bool IsBehindWall(Vector3 origin, Vector3 end, ITargetController target)
    {
        var toEnd = (end - origin).OnGround();
        var mask = 1 << Layers.AttackCollider;
        origin.Y = RayHeight;
        return World.Current.Physics.Raycast(origin, toEnd.Normalized(), toEnd.Length(), mask, out var hit)
            && hit.Collider.Object.GetComponentInParents<ITargetController>() != target;
    }
}
