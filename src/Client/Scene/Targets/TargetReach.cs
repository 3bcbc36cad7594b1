using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Scene.Targets;

/// <summary>Keeps things behind walls from being marked for use.</summary>
static class TargetReach
{
    const float ReachSquared = 1;
    const float StandOff = 0.5f;
    const float PathTolerance = 0.6f;

    /// <summary>Passes if the target is at hand, if no wall stands between, or if a way leads round it.</summary>
    public static bool CanReach(CharacterModel character, ITargetController target)
    {
        var (position, bounds) = (character.Position, target.LocationObject!.GetBounds());
        var edge = bounds.GetXZApproachPoint(position, BoundsEdgeChecker.SourceOffsetBeyondEdge);
        return (edge - position).OnGround().LengthSquared() <= ReachSquared
            || !WeaponStrike.IsBlocked(position, edge with { Y = position.Y })
            || NavMeshHelper.FindPath(position, bounds.GetXZApproachPoint(position, StandOff), PathTolerance)
                is not null;
    }
}
