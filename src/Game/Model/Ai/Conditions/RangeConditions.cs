/*
 * Spatial tests for an NPC's behaviour tree: whether its target can be approached, reached or
 * charged, and whether characters stand inside a box or within a distance. Each description parses
 * its shape or distance once, and the condition compares it with current positions on each Check,
 * keeping nothing between checks. Conditions about the target fail when there is none. For the
 * stuck checks, the base class decides when a path search is worth doing, and the derived class
 * overrides CanApproach to try spots around the target before it falls back on the base search.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Ai.Conditions;

public class StuckInPathToTargetBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    /// <summary>
    /// Distance at which the NPC counts as having arrived, so that it is not reported as stuck
    /// beside its target.
    /// </summary>
    public float Indent { get; } = node.GetFloat("indent", 0.2f);
}

/// <summary>Passes if no path leads to the target. Each check searches the navmesh.</summary>
public class StuckInPathToTargetBehaviourNodeCondition(StuckInPathToTargetBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<StuckInPathToTargetBehaviourNodeConditionDescription>(description)
{
    const float EndTolerance = 0.5f;

    /// <summary>
    /// The cheap tests come first, so a path is searched only for a target farther away than the
    /// indent. Both sides are squared: the default indent of 0.2 is compared as 0.04.
    /// </summary>
    public override bool Check(Agent npc) =>
        npc.Target is { } target
        && npc.SquaredDistanceTo(target) > Description.Indent * Description.Indent
        && !CanApproach(npc, target);

    protected virtual bool CanApproach(Agent npc, CharacterModel target) => HasPath(npc, target.Position);

    /// <summary>
    /// A path needs at least a start and an end, so a null result or a single point counts as no
    /// path.
    /// </summary>
    protected static bool HasPath(Agent npc, Vector3 goal) =>
        NavMeshHelper.FindPath(npc.Position, goal, EndTolerance) is { Length: >= 2 };
}

public sealed class HDStuckInPathToTargetBehaviourNodeConditionDescription(DataNode node)
    : StuckInPathToTargetBehaviourNodeConditionDescription(node)
{
    /// <summary>Number of spots tried around the target.</summary>
    public int Definition { get; } = Math.Clamp(node.GetInt("definition", 10), 1, 360);
}

/// <summary>Passes if no path leads to the target or to any spot from which the weapon would reach it.</summary>
public sealed class HDStuckInPathToTargetBehaviourNodeCondition(
    HDStuckInPathToTargetBehaviourNodeConditionDescription description
) : StuckInPathToTargetBehaviourNodeCondition(description)
{
    /// <summary>
    /// Goes from cheap to costly: already in range, then spots on a circle, then the target itself.
    /// The first path found ends the search, so an NPC that is really stuck pays for all the
    /// searches on each check.
    /// </summary>
    protected override bool CanApproach(Agent npc, CharacterModel target)
    {
        var range = npc.Owner.GetAttackRange();
        if (npc.SquaredDistanceTo(target) <= range * range)
            return true;
        // Points from the NPC to the target along the ground. The factor 0.9 keeps the spots
        // inside the weapon's range instead of on its edge: with a range of 2 they lie 1.8 from
        // the target. As the offset is subtracted, angle 0 is the spot on the NPC's side.
        var offset = (target.Position - npc.Position).OnGround().Normalized() * (0.9f * range);
        // Whole degrees, rounded down: a definition of 10 gives 36, 7 gives 51, and anything above
        // 180 gives 1. The clamp in the description keeps this from dividing by zero or becoming
        // 0, which would make the loop endless.
        var step = 360 / description.Definition;
        // The random start lets repeated checks probe different spots. With a step of 36, a start
        // of 5 tries 5, 41 and so on up to 329, which is ten spots.
        for (var angle = RandomSource.World.Range(0, step); angle <= 360; angle += step)
            if (HasPath(npc, target.Position - Vector3.Transform(offset, Angles.FromYaw(angle))))
                return true;
        return base.CanApproach(npc, target);
    }
}

public sealed class TargetInWeaponRangeBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Target is { } target && npc.CanReach(target);
}

public sealed class ChargeHasRoomBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "location_actions")]
    public string Action { get; } = node.GetString("action");

    /// <summary>
    /// Shortest free lane that counts as room, even if the target stands closer than this.
    /// </summary>
    public float MinimumDistance { get; } = node.GetFloat("minimum_distance", 4);
}

/// <summary>Passes if the lane towards the target is long enough for a charge to get there.</summary>
public sealed class ChargeHasRoomBehaviourNodeCondition(ChargeHasRoomBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<ChargeHasRoomBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc)
    {
        if (npc.Target is not { } target)
            return false;
        // The lane is measured with the sweep radius, distance and bounds of the action itself, so
        // this check follows changes to that action's data.
        var charge = npc.References.LocationActions.Get<ChargeWeaponAttackLocationActionDescription>(
            Description.Action
        );
        var direction = ChargeLane.ResolveDirection(npc.Position, target.Position);
        var reach = ChargeLane.ResolveReach(
            ChargeLane.ResolveObstacleDistance(
                npc.Position,
                direction,
                charge.SweepRadius,
                charge.Distance,
                ChargeLane.ObstacleLayerMask
            ),
            ChargeLane.ResolveBoundsDistance(charge.Bounds, npc.Position, direction),
            charge.Distance
        );
        // Both limits must hold. With a minimum of 4, a reach of 3.5 fails even for a target 3
        // away, and a reach of 5 fails for a target 6 away.
        return reach >= Description.MinimumDistance && reach >= npc.Position.GroundDistance(target.Position);
    }
}

public sealed class SpecificAvatarsInAvatarRelativeRectangleNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "avatars")]
    public HashSet<string> Avatars { get; } = node.GetHashSetList("avatars");

    /// <summary>The full length.</summary>
    public float RectForwardExtends { get; } = node.GetFloat("rect_forward_extends");

    /// <summary>The full width.</summary>
    public float RectSideExtends { get; } = node.GetFloat("rect_side_extends");

    /// <summary>
    /// Relative to the owner, as x, y and z. A list that does not have exactly three numbers gives
    /// zero, which centres the box on the owner.
    /// </summary>
    public Vector3 RectCenter { get; } =
        node.GetFloatList("rect_center") is [var x, var y, var z] ? new(x, y, z) : default;
}

/// <summary>Passes if a listed avatar stands in a box in the owner's local space.</summary>
public sealed class SpecificAvatarsInAvatarRelativeRectangleNodeCondition(
    SpecificAvatarsInAvatarRelativeRectangleNodeConditionDescription description
) : BehaviourNodeCondition<SpecificAvatarsInAvatarRelativeRectangleNodeConditionDescription>(description)
{
    const float Height = 10;

    public override bool Check(Agent npc)
    {
        // The sizes are full lengths and the box is built from halves: a width of 4 and a length
        // of 6 become 2 and 3, and the height reaches 5 above and below the centre.
        var box = new Bounds(
            Description.RectCenter,
            new Vector3(Description.RectSideExtends, Height, Description.RectForwardExtends) / 2
        );
        // Undoing the owner's rotation on each offset makes the box turn with the owner, while the
        // box itself stays aligned to the axes for Contains.
        var toLocal = Quaternion.Inverse(Angles.ToRotation(npc.Owner.Rotation));
        foreach (var other in npc.Everyone)
            if (
                Description.Avatars.Contains(other.AvatarDescription.Id)
                && box.Contains(Vector3.Transform(other.Position - npc.Position, toLocal))
            )
                return true;
        return false;
    }
}

/// <summary>
/// Four values such as 1, 2, 3, 4 cover x from 1 to 4 and z from 2 to 6. Further values are
/// ignored, and fewer than four throw at construction.
/// </summary>
public sealed class InsideBoundsNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    /// <summary>Written as minimum x, minimum z, size x and size z.</summary>
    public Bounds Bounds { get; } =
        node.GetFloatList("bounds") is [var x, var z, var sizeX, var sizeZ, ..]
            ? Bounds.Between(new Vector3(x, 0, z), new Vector3(x + sizeX, 0, z + sizeZ))
            : throw new FormatException("\"bounds\" needs four numbers.");
}

public sealed class InsideBoundsNodeCondition(InsideBoundsNodeConditionDescription description)
    : BehaviourNodeCondition<InsideBoundsNodeConditionDescription>(description)
{
    /// <summary>
    /// Both corners of the bounds lie at height 0, so the position is put on the ground first.
    /// Otherwise an NPC on raised terrain would fall outside.
    /// </summary>
    public override bool Check(Agent npc) => Description.Bounds.Contains(npc.Position.OnGround());
}

public class DistanceConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public float Distance { get; } = node.GetFloat("distance");
}

public sealed class DistanceToPlayerCondition(DistanceConditionDescription description)
    : BehaviourNodeCondition<DistanceConditionDescription>(description)
{
    /// <summary>
    /// Uses the distance along the ground, and a player exactly at the limit still passes.
    /// </summary>
    public override bool Check(Agent npc) =>
        npc.Position.GroundDistance(npc.PlayerCharacter.Position) <= Description.Distance;
}

public sealed class PointOfInterestDistanceConditionDescription(DataNode node) : DistanceConditionDescription(node)
{
    public string Key { get; } = node.GetString("key");
}

public sealed class PointOfInterestDistanceCondition(PointOfInterestDistanceConditionDescription description)
    : BehaviourNodeCondition<PointOfInterestDistanceConditionDescription>(description)
{
    /// <summary>
    /// Measures from the NPC, whereas the player variant hands the player's position to the same
    /// lookup with the same fields.
    /// </summary>
    public override bool Check(Agent npc) => npc.IsNearPoint(npc.Position, Description.Key, Description.Distance);
}

/// <summary>Passes while the player is within the distance of a point that the owner has.</summary>
public sealed class PointOfInterestPlayerDistanceCondition(PointOfInterestDistanceConditionDescription description)
    : BehaviourNodeCondition<PointOfInterestDistanceConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc.IsNearPoint(npc.PlayerCharacter.Position, Description.Key, Description.Distance);
}

public sealed class HasPointConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public string PointId { get; } = node.GetString("point_id");
}

public sealed class HasPointNodeCondition(HasPointConditionDescription description)
    : BehaviourNodeCondition<HasPointConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.CheckPointOfInterest(Description.PointId);
}
