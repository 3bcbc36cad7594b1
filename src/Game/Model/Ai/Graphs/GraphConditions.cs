/*
 * Answers the yes-or-no questions that a behaviour graph asks about an NPC's surroundings, its
 * target and its requirements. WaitForCondition, for one, calls IsTrue on its conditions, which
 * read their field values anew each time. An entity, trigger id or requirement that is missing
 * makes the condition false instead of raising an error. EntityChoice is shared with ApplyReward,
 * so both pick their subject by the same rules.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai.Nodes;

namespace Emberhold.Game.Model.Ai.Graphs;

/// <summary>
/// LessOrEqual is the zero value and also what the fallback arm in DistanceToEntityCondition
/// computes, so the two should stay in step.
/// </summary>
public enum DistanceComparison
{
    LessOrEqual,
    Less,
    GreaterOrEqual,
    Greater,
}

/// <summary>The "target_entity" and "target" fields of a node.</summary>
sealed class EntityChoice(GraphFields fields)
{
    readonly Field<TargetEntityType> targetEntity = fields.Get<TargetEntityType>("target_entity");
    readonly Field<CharacterModel?> target = fields.GetTarget();

    /// <summary>
    /// The stored target matters only for TargetEntityType.Target, and the result is null if that
    /// type is chosen while no target is set.
    /// </summary>
    public IEntity? Resolve(Agent npc) => TargetEntityResolver.Resolve(npc, targetEntity.Value, target.Value);
}

/// <summary>Compares the entity's distance from a point of interest, or from the NPC itself if none is given.</summary>
public sealed class DistanceToEntityCondition(GraphFields fields) : IGraphCondition
{
    readonly Field<string> pointId = fields.GetText("point_id");
    readonly EntityChoice entity = new(fields);
    readonly Field<float> distance = fields.Get<float>("distance");
    readonly Field<DistanceComparison> comparison = fields.Get<DistanceComparison>("comparison");

    public bool IsTrue(Agent npc)
    {
        var resolved = entity.Resolve(npc);
        var isFromPoint = pointId.Value != "";
        // A Player is an entity of its own, so its character is taken in its place. A location or
        // a null has no character to measure to and gives false, as does a named point that the
        // owner lacks.
        if (
            (resolved is Player player ? player.Character : resolved) is not CharacterModel character
            || isFromPoint && !npc.Owner.CheckPointOfInterest(pointId.Value)
        )
            return false;
        var from = isFromPoint ? npc.Owner.GetPointOfInterest(pointId.Value) : npc.Position;
        var actual = from.GroundDistance(character.Position);
        // Equality decides between the pairs: at a distance of exactly 5 against a limit of 5,
        // LessOrEqual and GreaterOrEqual hold, Less and Greater do not.
        return comparison.Value switch
        {
            DistanceComparison.Less => actual < distance.Value,
            DistanceComparison.GreaterOrEqual => actual >= distance.Value,
            DistanceComparison.Greater => actual > distance.Value,
            _ => actual <= distance.Value,
        };
    }
}

public sealed class HasTarget(GraphFields fields) : IGraphCondition
{
    readonly Field<CharacterModel?> target = fields.GetTarget();

    /// <summary>
    /// A dead character counts as no target, although the variable still holds it until something
    /// clears or replaces it.
    /// </summary>
    public bool IsTrue(Agent npc) => target.Value is { IsDead: false };
}

public sealed class LocationTriggerCondition(GraphFields fields) : IGraphCondition
{
    readonly Field<string> triggerId = fields.GetText("trigger_id");
    readonly Field<bool> expectedValue = fields.Get("expected_value", true);

    /// <summary>
    /// The empty id is tested apart from the value, so it is false even when the expected value is
    /// false.
    /// </summary>
    public bool IsTrue(Agent npc) =>
        triggerId.Value != ""
        && npc.Location.CheckTrigger(npc.Owner.GetTrigger(triggerId.Value)) == expectedValue.Value;
}

public sealed class PointOfInterestDistanceCondition(GraphFields fields) : IGraphCondition
{
    readonly Field<string> pointId = fields.GetText("point_id");
    readonly Field<float> distance = fields.Get<float>("distance");

    /// <summary>
    /// Measures the NPC itself against the point and leaves the lookup of the id to IsNearPoint.
    /// </summary>
    public bool IsTrue(Agent npc) => npc.IsNearPoint(npc.Position, pointId.Value, distance.Value);
}

public sealed class RequirementCondition(GraphFields fields) : IGraphCondition
{
    readonly Field<string> requirementId = fields.GetText("requirement_id", "requirements");
    readonly EntityChoice entity = new(fields);
    /// <summary>
    /// Created at the first check that gets as far as needing them and kept for later ones; Between
    /// is still applied on each check, because the subject may have changed.
    /// </summary>
    Arguments? arguments;

    public bool IsTrue(Agent npc) =>
        npc.References.Requirements.TryGetValue(requirementId.Value, out var requirement)
        && entity.Resolve(npc) is { } subject
        && requirement.Check(subject, (arguments ??= npc.CreateArguments()).Between(npc.Owner, subject));
}

/// <summary>
/// Links condition type names in graph data to classes; a new condition needs an entry here.
/// </summary>
sealed class GraphConditionTypes : TypeTable<IGraphCondition>
{
    public GraphConditionTypes()
    {
        Add<NotCondition>("not");
        Add<AtLeastCondition>("at_least");
        Add<DistanceToEntityCondition>("distance_to_entity");
        Add<HasTarget>("has_target");
        Add<LocationTriggerCondition>("location_trigger");
        Add<PointOfInterestDistanceCondition>("point_of_interest_distance");
        Add<RequirementCondition>("requirement");
    }
}
