using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>Passes if the owner is horizontally near a point of the target.</summary>
public abstract class DistanceCheckerBase(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    readonly float sqrDistance = node.GetFloat("sqr_distance", 0.1f);

    protected abstract Vector3 GetSourcePosition(Vector3 ownerPosition, ILocationObject target);

    protected override bool OnCheck(in CheckArgs args)
    {
        var position = args.Owner.GetPosition();
        return (GetSourcePosition(position, args.RequiredTarget) - position).OnGround().LengthSquared() <= sqrDistance;
    }
}

public sealed class PositionDistanceChecker(string id, DataNode node) : DistanceCheckerBase(id, node)
{
    protected override Vector3 GetSourcePosition(Vector3 ownerPosition, ILocationObject target) => target.GetPosition();
}

/// <summary>Passes near the edge of the target's bounds, but not deep inside them.</summary>
public class BoundsEdgeChecker(string id, DataNode node) : DistanceCheckerBase(id, node)
{
    public const float SourceOffsetBeyondEdge = 0.1f;

    protected sealed override Vector3 GetSourcePosition(Vector3 ownerPosition, ILocationObject target) =>
        target.GetBounds().GetXZApproachPoint(ownerPosition, SourceOffsetBeyondEdge);
}

/// <summary>Passes near the edge of the target's bounds or anywhere inside them.</summary>
public class BoundsDistanceChecker(string id, DataNode node) : BoundsEdgeChecker(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        if (base.OnCheck(args))
            return true;
        var position = args.Owner.GetPosition();
        var center = args.RequiredTarget.GetBounds().Center;
        return center.GroundDistance(position)
            <= center.GroundDistance(GetSourcePosition(position, args.RequiredTarget));
    }
}

/// <summary>Passes near a campfire that is not burning.</summary>
public sealed class UseLocationCampfireChecker(string id, DataNode node) : BoundsDistanceChecker(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Target is not null && base.OnCheck(args) && !args.TargetAs<LocationCampfire>().Check();
}

/// <summary>Passes if the target is within weapon range and the owner is not freezing.</summary>
public sealed class AttackTargetChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => !args.IsOwnerIn(StateIds.Freezing) && IsInRange(args);

    internal static bool IsInRange(in CheckArgs args) =>
        AttackRangeCheck.IsTargetInRange(
            args.Character.Position,
            args.RequiredTarget.GetPosition(),
            args.RequiredTarget.GetBounds(),
            args.Character.GetAttackRange(args.RequiredTarget)
        );
}

/// <summary>Passes while the owner is free to move and the target is out of weapon range.</summary>
public sealed class FollowTargetPathChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Target is not null
        && !args.IsOwnerIn(StateIds.Freezing)
        && !args.IsOwnerIn(StateIds.Busy)
        && !AttackTargetChecker.IsInRange(args);
}

public sealed class HasTargetAttackChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Target is not null;
}

/// <summary>Line of sight: passes if a raycast from the owner to the target hits no obstacle.</summary>
public sealed class WallCheckChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>In metres above the ground. By default, low walls and the sills of windows are obstacles too.</summary>
    readonly float height = node.GetFloat("height", 0.2f);

    [DslField("obstacle_layers")]
    readonly int layerMask = node.GetStringList("obstacle_layers")
        .Aggregate(0, (mask, layer) => mask | 1 << Layers.Named(layer));

    protected override bool OnCheck(in CheckArgs args)
    {
        var position = args.Owner.GetPosition();
        var offset = args.RequiredTarget.GetPosition() - position;
        return !World.Current.Physics.Raycast(
            position + Vector3.UnitY * height,
            offset.Normalized(),
            offset.Length(),
            layerMask,
            out _
        );
    }

    protected override void AddSpeech(in CheckArgs args, string term) => args.Reasoner.AddSpeech(term, args.Owner);
}

sealed class DistanceCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public DistanceCheckerTypes()
    {
        Add<PositionDistanceChecker>("position_distance");
        Add<BoundsEdgeChecker>("on_bounds_edge");
        Add<BoundsDistanceChecker>("bounds_distance_checker");
        Add<UseLocationCampfireChecker>("use_location_campfire");
        Add<AttackTargetChecker>("attack_target");
        Add<FollowTargetPathChecker>("follow_target_path", "follow_bounced_target");
        Add<HasTargetAttackChecker>("has_target");
        Add<WallCheckChecker>("wall_check");
    }
}
