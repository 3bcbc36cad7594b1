/*
 * Supplies positions read from data, rule arguments or characters, and selectors that delegate to
 * nested points. Each class reads its settings from the node once, while Generate works from the
 * query on each call, so results based on characters follow their movement. The selectors pass the
 * whole query on, so nested points see the same owner, location and arguments. IsPositionFixed is
 * answered without a query, so it has to hold for whichever result Generate gives.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Points;

// Stored points, character positions and point selectors.

public sealed class SimplePointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly Vector3 point = node.GetFloatList("point").GetVector3();

    public override bool IsPositionFixed => true;

    public override Vector3 Generate(in PointQuery query) => point;
}

/// <summary>A point read from the rule arguments.</summary>
public sealed class ArgumentPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly string xArgument = node.GetString("x_argument");
    readonly string yArgument = node.GetString("y_argument");
    readonly string zArgument = node.GetString("z_argument");

    /// <summary>
    /// Reads the arguments anew on each call and narrows them from double to float. IsPositionFixed
    /// is not overridden here, so it stays false and the result counts as one that may need
    /// snapping.
    /// </summary>
    public override Vector3 Generate(in PointQuery query) =>
        new(
            (float)query.Arguments.GetDouble(xArgument),
            (float)query.Arguments.GetDouble(yArgument),
            (float)query.Arguments.GetDouble(zArgument)
        );
}

/// <summary>A named point stored in the location.</summary>
public sealed class LocationPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly string name = node.GetString("name");

    public override bool IsPositionFixed => true;

    /// <summary>
    /// The lookup happens on each call, so the name need not be stored yet when this description is
    /// built.
    /// </summary>
    public override Vector3 Generate(in PointQuery query) => query.Location.GetPointOfInterest(name);
}

/// <summary>
/// The position of the first (optionally living) character with the avatar id, or the origin if there is none.
/// </summary>
public sealed class LocationAvatarPointOfInterest(DataNode node) : PointOfInterest(node)
{
    [DslField(type: "avatars")]
    readonly string avatarId = node.GetString("avatar_id");

    public override bool IsPositionFixed => true;

    public override Vector3 Generate(in PointQuery query)
    {
        // Only the type "location_alive_avatar" skips the dead. If the first match is a corpse and
        // the second is alive, "location_avatar" returns the corpse's position and
        // "location_alive_avatar" the second one's.
        foreach (var character in query.Location.Characters)
            if (character.AvatarDescription.Id == avatarId && !(character.IsDead && Type == "location_alive_avatar"))
                return character.Position;
        return Vector3.Zero;
    }
}

public sealed class OwnerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override bool IsPositionFixed => true;

    public override Vector3 Generate(in PointQuery query) => query.Owner.Position;
}

public sealed class PlayerPointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override bool IsPositionFixed => true;

    public override Vector3 Generate(in PointQuery query) => query.PlayerPosition;
}

/// <summary>The position of the character's target, or its own position if the target is gone.</summary>
public sealed class TargetPointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override bool IsPositionFixed => true;

    public override Vector3 Generate(in PointQuery query)
    {
        // The player takes precedence: TargetIndex is not looked at while TargetPlayer is set.
        if (query.Owner.TargetPlayer)
            return query.PlayerPosition;
        // A null or empty index skips the lookup. The fallback to the owner covers both that case
        // and a lookup that gives null.
        var target = query.Owner.TargetIndex is { Length: > 0 } index ? query.Location.Characters.GetItem(index) : null;
        return (target ?? query.Owner).Position;
    }
}

/// <summary>A random one of several points.</summary>
public sealed class RandomPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly List<IPointOfInterest> points = node.GetDescriptionList<IPointOfInterest>("points");

    /// <summary>
    /// The pick is not known here, so a single nested point that is not fixed, such as a
    /// "random_shift", makes the whole false.
    /// </summary>
    public override bool IsPositionFixed => points.TrueForAll(point => point.IsPositionFixed);

    public override Vector3 Generate(in PointQuery query) =>
        points[RandomSource.World.Range(0, points.Count)].Generate(query);
}

/// <summary>Selects one of two points by a requirement on the character.</summary>
public sealed class RequirementElsePointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IRequirement requirement = node.GetDescription<IRequirement>("requirement");
    readonly IPointOfInterest requirementPoint = node.GetDescription<IPointOfInterest>("requirement_point");
    readonly IPointOfInterest requirementElsePoint = node.GetDescription<IPointOfInterest>("requirement_else_point");

    public override bool IsPositionFixed => requirementPoint.IsPositionFixed && requirementElsePoint.IsPositionFixed;

    /// <summary>
    /// The requirement is checked on each call, against the owner and not the player, so the chosen
    /// point can change between calls.
    /// </summary>
    public override Vector3 Generate(in PointQuery query) =>
        (requirement.Check(query.Owner, query.Arguments) ? requirementPoint : requirementElsePoint).Generate(query);
}
