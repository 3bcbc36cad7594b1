/*
 * Walks a character through the waypoints that OnInit takes from Character.Path. Each Update makes
 * one Step: avoidance picks and bends the target, PathWalker moves the character, and the intended
 * and achieved distances go to the stall detector. The action completes when the index passes the
 * last waypoint or the detector trips, and Completed then stops the character and gives back the
 * Default state.
 */
using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>
/// Walks the character along its "path" property, which a set-path action must have written before. It gives up if
/// the character is stuck.
/// </summary>
public class MovePathLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    readonly PathWalker walker = new(owner);
    readonly MovementStallDetector stallDetector = new();
    readonly CharacterAvoidance avoidance = new(context, owner);
    Vector3[] waypoints = [];
    int nextWaypoint;
    double elapsed;
    bool isPaused;

    /// <summary>True once the character was stuck and gave up.</summary>
    public bool Stalled => stallDetector.Stalled;

    /// <summary>Follows the path through characters that stand on it.</summary>
    public bool IgnoresCollisions { get; init; }

    public void Pause() => isPaused = true;

    public void Resume() => isPaused = false;

    public override void Update(double deltaTime)
    {
        // A pause also freezes the ramp time and the stall window, so standing still here is not
        // counted as being stuck.
        if (isPaused)
            return;
        // An empty path skips Step, because SkipOccupied and the indexing after it need a
        // waypoint, and completes on the first unpaused tick.
        if (nextWaypoint < waypoints.Length)
            Step(deltaTime);
        if (nextWaypoint >= waypoints.Length || Stalled)
            Complete();
    }

    protected virtual float GetSpeedModifier() => 1;

    protected override void OnInit()
    {
        CompleteOnChange(StateIds.CancelAction);
        Deactivate(StateIds.Default);
        waypoints = Character.Path.Value;
    }

    protected override void Completed()
    {
        Character.ClearDpadSpeed();
        FaceTarget();
        Activate(StateIds.Default);
    }

    void Step(double deltaTime)
    {
        nextWaypoint = avoidance.SkipOccupied(waypoints, nextWaypoint);
        var waypoint = waypoints[nextWaypoint];
        var from = Character.Position;
        var position = walker.NextPosition(avoidance.Steer(waypoint), GetSpeedModifier(), elapsed, deltaTime);
        // The yaw stays as it is on a straight leg and follows the motion only after a detour. The
        // position check avoids taking a direction from a zero vector.
        var yaw = avoidance.HasLeftPath && position != from ? Angles.YawOf(position - from) : Character.Rotation.Y;
        // The index advances only on arrival. With three waypoints, reaching index 1 turns the
        // character to waypoint 2; reaching index 2 makes the index 3, keeps the yaw and lets
        // Update complete.
        if (position.GroundDistance(waypoint) == 0 && ++nextWaypoint < waypoints.Length)
            yaw = Angles.YawOf(waypoints[nextWaypoint] - position);
        var (intended, achieved) = walker.MoveTo(position, yaw, IgnoresCollisions);
        stallDetector.Tick(deltaTime, intended, achieved);
        if (!IsPlayer)
            avoidance.Tick(deltaTime, intended, achieved, waypoint);
        // Added after the move, so the first step sees 0 and the acceleration begins from a
        // standstill.
        elapsed += deltaTime;
        CallOnUpdate(deltaTime);
    }
}

/// <summary>An NPC's path walk with a speed factor.</summary>
public sealed class AIMovePathLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target,
    float speedModifier
) : MovePathLocationAction(description, context, owner, target)
{
    protected override float GetSpeedModifier() => speedModifier;
}
