using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>
/// Leads an NPC round a mate that blocks its path, because paths avoid obstacles but not characters. Searches only while the NPC
/// is blocked.
/// </summary>
/// <param name="target">The character that is followed, if any. Close to it, mates wait behind each other for their turn.</param>
sealed class CharacterAvoidance(BattleContext context, CharacterModel character, CharacterModel? target = null)
{
    /// <summary>Well below the window of <see cref="MovementStallDetector"/>, which ends the walk.</summary>
    const double MaxBlockedSeconds = 0.15;

    /// <summary>The part of the commanded step below which the NPC counts as blocked.</summary>
    const float ProgressRatio = 0.25f;

    /// <summary>Metres between two bodies that pass each other.</summary>
    const float Clearance = 0.1f;

    /// <summary>Cosine of the angle from the direction of the waypoint within which a mate blocks the path.</summary>
    const float MinCosine = 0.2f;

    /// <summary>Metres from the target within which mates are left in the way.</summary>
    const float MeleeDistance = 3.5f;

    CharacterModel? obstacle;
    Vector3? detour;
    double blockedSeconds;
    int side = 1;

    /// <summary>True once the NPC has left its path, so that it no longer faces along it.</summary>
    public bool HasLeftPath { get; private set; }

    /// <summary>Returns the point to walk to: the waypoint, or one beside the mate in front of it.</summary>
    public Vector3 Steer(Vector3 waypoint) => detour ?? waypoint;

    /// <summary>Returns the index of the next waypoint on which the mate does not stand. The last one always counts.</summary>
    public int SkipOccupied(Vector3[] path, int waypoint)
    {
        while (waypoint < path.Length - 1 && IsOccupied(path[waypoint]))
            waypoint++;
        return waypoint;
    }

    public void Tick(double deltaTime, float intendedStep, float achievedStep, Vector3 waypoint)
    {
        if (detour is { } point && character.Position.GroundDistance(point) < Clearance)
            detour = null;
        blockedSeconds = achievedStep < ProgressRatio * intendedStep ? blockedSeconds + deltaTime : 0;
        if (blockedSeconds < MaxBlockedSeconds)
            return;
        if (detour is not null)
            side = -side;
        detour = null;
        obstacle = FindObstacle(waypoint);
        // An occupied waypoint is skipped first.
        if (obstacle is null || IsOccupied(waypoint))
            return;
        var across = Vector3.Cross(Vector3.UnitY, obstacle.Position - character.Position).Normalized();
        detour = FindDetour(obstacle, across * side) ?? FindDetour(obstacle, across * -side);
        HasLeftPath |= detour is not null;
        blockedSeconds = 0;
    }

    /// <summary>Returns the mate in contact that is most directly ahead.</summary>
    CharacterModel? FindObstacle(Vector3 waypoint)
    {
        if (target is not null && character.Position.GroundDistance(target.Position) < MeleeDistance)
            return null;
        var direction = (waypoint - character.Position).OnGround().Normalized();
        var (found, best) = (default(CharacterModel), MinCosine);
        foreach (var other in context.LocationModel.Characters)
            if (
                other != character
                && !other.IsDead
                && other.Attitude == character.Attitude
                && Touches(other)
                && Vector3.Dot((other.Position - character.Position).OnGround().Normalized(), direction) is var cosine
                && cosine > best
            )
                (found, best) = (other, cosine);
        return found;
    }

    Vector3? FindDetour(CharacterModel mate, Vector3 direction)
    {
        var point = mate.Position + direction * (ContactDistance(mate) + Clearance);
        return NavMeshHelper.IsPointOnNavMesh(point, Clearance) ? point : null;
    }

    bool IsOccupied(Vector3 waypoint) =>
        obstacle is { IsDead: false } && waypoint.GroundDistance(obstacle.Position) < ContactDistance(obstacle);

    bool Touches(CharacterModel other) =>
        other.Position.GroundDistance(character.Position) < ContactDistance(other) + Clearance;

    /// <summary>The colliders are round.</summary>
    float ContactDistance(CharacterModel other) => character.Bounds.Extents.X + other.Bounds.Extents.X;
}
