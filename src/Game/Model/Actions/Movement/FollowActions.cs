using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>
/// Chases a character until it is within attack range, replanning ten times a second. NPCs aim at a random point
/// around the target, so that several attackers spread out, and give up when they are stuck. The player stops attacking
/// once a fleeing target has led far away.
/// </summary>
public class FollowTargetLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public const float DefaultArrivalIndent = 0.5f;

    const double ReplanPeriod = 0.1;

    /// <summary>Distance in metres from its start at which the player's chase ends.</summary>
    const float MaxPlayerChase = 8;

    readonly PathWalker walker = new(owner);
    readonly MovementStallDetector stallDetector = new();
    readonly CharacterAvoidance avoidance = new(context, owner, target);
    Vector3[] path = [];
    int nextWaypoint;
    Vector3 start;
    Vector3 goalOffset;
    double sincePlan = ReplanPeriod;
    double elapsed;

    /// <summary>True if the action ended with the target in range.</summary>
    public bool Followed { get; private set; }

    protected virtual float ArrivalIndent => DefaultArrivalIndent;

    protected virtual float SpeedModifier => 1;

    protected virtual bool AvoidsCharacters => !IsPlayer;

    CharacterModel Quarry => (CharacterModel)Target!;

    public override void Update(double deltaTime)
    {
        var range = Character.GetAttackRange(Quarry);
        sincePlan += deltaTime;
        elapsed += deltaTime;
        if (sincePlan >= ReplanPeriod && !Replan(range))
        {
            Complete();
            return;
        }

        nextWaypoint = avoidance.SkipOccupied(path, nextWaypoint);
        var waypoint = path[nextWaypoint];
        var isLast = nextWaypoint == path.Length - 1;
        var from = Character.Position;
        var position = walker.NextPosition(avoidance.Steer(waypoint), SpeedModifier, elapsed, deltaTime);
        if (!isLast && position.GroundDistance(waypoint) == 0)
            nextWaypoint++;
        var (intended, achieved) = walker.MoveTo(
            position,
            position == from ? Character.Rotation.Y : Angles.YawOf(position - from)
        );
        if (!IsPlayer)
            stallDetector.Tick(deltaTime, intended, achieved);
        if (AvoidsCharacters)
            avoidance.Tick(deltaTime, intended, achieved, waypoint);

        Followed =
            AttackRangeCheck.IsTargetInRange(Character.Position, Quarry.Position, Quarry.Bounds, range)
            && !IsShielded(Character.Position);
        var hasArrived = isLast && Character.Position.GroundDistance(waypoint) <= ArrivalIndent;
        CallOnUpdate(deltaTime);
        if (IsPlayer && !Followed && Character.Position.GroundDistance(start) > MaxPlayerChase)
            // Also ends the attack, which would start the next chase.
            Context.CancelActions(Character);
        else if (Followed || hasArrived || stallDetector.Stalled)
            Complete();
    }

    protected virtual Vector3[]? FindPath(Vector3 from, Vector3 to) => NavMeshHelper.FindPath(from, to, ArrivalIndent);

    /// <summary>Returns whether a wall between a point and the target would stop an attack.</summary>
    protected virtual bool IsShielded(Vector3 from) => false;

    protected override void OnInit()
    {
        CompleteOnChange(StateIds.CancelAction);
        start = Character.Position;
        var toTarget = Quarry.Position - Character.Position;
        var range = Character.GetAttackRange(Quarry);
        if (!IsPlayer && toTarget.Length() > range)
        {
            // 55 to 295 degrees from the approach direction: never directly behind the target.
            var angle = 5 * RandomSource.World.Range(11, 60);
            goalOffset = Vector3.Transform(toTarget.OnGround().Normalized(), Angles.FromYaw(angle)) * (0.9f * range);
        }
        Deactivate(StateIds.Default);
    }

    protected override void Completed() => Activate(StateIds.Default);

    bool Replan(float range)
    {
        var (from, goal) = (Character.Position.OnGround(), Quarry.Position.OnGround());
        var direct = FindPath(from, goal) ?? [];
        path =
            goalOffset == Vector3.Zero || IsShielded(Quarry.Position + goalOffset)
                ? direct
                : FindPath(from, goal + goalOffset) ?? [];
        // An offset point that is unreachable or a long detour away is not worth it.
        if (direct.Length >= 2 && (path.Length < 2 || Measure(path) - Measure(direct) > range * range))
            path = direct;
        nextWaypoint = 1;
        sincePlan %= ReplanPeriod;
        return path.Length >= 2;
    }

    /// <summary>Returns the sum of the squared segment lengths.</summary>
    static float Measure(Vector3[] corners)
    {
        var sum = 0f;
        for (var i = 1; i < corners.Length; i++)
            sum += Vector3.DistanceSquared(corners[i - 1], corners[i]);
        return sum;
    }
}

/// <summary>Chases in a straight line, ignoring the navmesh.</summary>
public sealed class StraightFollowLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel target
) : FollowTargetLocationAction(description, context, owner, target)
{
    bool isPaused;

    protected override bool AvoidsCharacters => false;

    public void Pause() => isPaused = true;

    public void Resume() => isPaused = false;

    public override void Update(double deltaTime)
    {
        if (!isPaused)
            base.Update(deltaTime);
    }

    protected override Vector3[] FindPath(Vector3 from, Vector3 to) => [from, to];
}
