/*
 * Supplies the behaviour graph nodes that act on an NPC at once or only wait, and the table that
 * ties type names to node classes. A node takes its fields from GraphFields when constructed but
 * reads their values on each run, so a variable that one node writes can steer a later one. Nodes
 * built on InstantGraphNode do their work in TryApply and return whether it took effect. Those
 * built on GraphNode report a status from OnUpdate, and the timed ones first record a time in
 * OnStart. GraphNodeTypes also lists the movement and attack nodes.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Points;

namespace Emberhold.Game.Model.Ai.Graphs;

public sealed class AddPointOfInterest(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> pointId = fields.GetText("point_id");
    readonly Field<string> pointType = fields.GetText("point_type");
    readonly Field<Vector3> point = fields.Get<Vector3>("point");
    /// <summary>
    /// Null means that no enemies were given, and Generate then leaves the key out of its record.
    /// </summary>
    readonly Field<List<string>?> enemies = fields.Get<List<string>?>("enemies");
    readonly Field<float> safeDistance = fields.Get<float>("safe_distance");
    readonly Field<float> radius = fields.Get<float>("radius");
    readonly Field<bool> storeInLocation = fields.Get<bool>("store_in_location");

    protected override bool TryApply(Agent npc)
    {
        // An empty id fails before Generate runs, so no position is worked out that could not be
        // stored.
        if (pointId.Value == "" || Generate(npc) is not { } position)
            return false;
        // The same flag must be kept in mind by the readers: MoveToPoint asks the owner for its
        // point, while Teleport asks the location or the owner according to its own
        // use_location_point.
        if (storeInLocation.Value)
            npc.Location.AddPointOfInterest(pointId.Value, position);
        else
            npc.Owner.SetPointOfInterest(pointId.Value, position);
        return true;
    }

    /// <summary>
    /// Returns null, and so fails the node, when the type needs a bound point and has none or when
    /// the type is unknown. An empty type counts as "point"; "player" reads the player character's
    /// current position. Other types are described in a data record and built from it.
    /// </summary>
    Vector3? Generate(Agent npc)
    {
        var type = pointType.Value;
        if (type is "" or "point")
            return point.IsBound ? point.Value : null;
        if (type == "player")
            return npc.PlayerCharacter.Position;
        // Checked before the record is built, so an unknown type name ends in a failed node and
        // never reaches BuildTypedDescription.
        if (!FactoryManager.Factory.HasVariant<IPointOfInterest>(type))
            return null;
        var record = new DataNode { ["type"] = type };
        List<object?> coordinates = [point.Value.X, point.Value.Y, point.Value.Z];
        // The "random_shift" type takes its point as a nested typed node, the others as a bare
        // list. For (1, 2, 3) it gets a "point" node that holds [1, 2, 3], while another type gets
        // [1, 2, 3] itself.
        if (point.IsBound)
            record["point"] =
                type == "random_shift" ? new DataNode { ["type"] = "point", ["point"] = coordinates } : coordinates;
        if (enemies.Value is { } ids)
            record["enemies"] = new List<object?>(ids);
        // Unbound options are left out instead of being written with a default, so the description
        // that reads the record can tell "not given" from zero.
        if (safeDistance.IsBound)
            record["safe_distance"] = safeDistance.Value;
        if (radius.IsBound)
            record["radius"] = radius.Value;
        return npc.GenerateOnGround(Description.BuildTypedDescription<IPointOfInterest>(record));
    }
}

/// <summary>
/// Gives a reward to the entity that EntityChoice resolves. An unknown reward id or an entity that
/// resolves to null fails the node before anything is awarded.
/// </summary>
public sealed class ApplyReward(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> rewardId = fields.GetText("reward_id", "rewards");
    readonly EntityChoice entity = new(fields);

    protected override bool TryApply(Agent npc)
    {
        if (
            !npc.References.Rewards.TryGetValue(rewardId.Value, out var reward)
            || entity.Resolve(npc) is not { } subject
        )
            return false;
        reward.Award(subject, npc.CreateArguments());
        return true;
    }
}

public sealed class ClearTarget(GraphFields fields) : InstantGraphNode
{
    readonly Field<CharacterModel?> target = fields.GetTarget();

    protected override bool TryApply(Agent npc)
    {
        // Succeeds even if the target was null already. A HasTarget that reads the same variable
        // is false from here on.
        target.Value = null;
        return true;
    }
}

/// <summary>Stores the best target of a profile. Keeps the previous one if there is none.</summary>
public sealed class DetectTarget(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> profileId = fields.GetText("profile_id", "target_profiles");
    readonly Field<CharacterModel?> target = fields.GetTarget();

    protected override bool TryApply(Agent npc)
    {
        if (
            !npc.References.TargetProfiles.TryGetValue(profileId.Value, out var profile)
            || TargetingService.SelectTarget(npc, profile) is not { } found
        )
            return false;
        target.Value = found;
        // An unbound field leaves no variable to hold the result, so the node reports failure even
        // though a character was found.
        return target.IsBound;
    }
}

/// <summary>
/// Waits for a span measured on the NPC's clock. The length is read on each update, so changing it
/// moves the end of a wait in progress. Started at 10 with 2.5 seconds, it is Running at 12.4 and
/// succeeds at 12.5; zero or less succeeds on the first update.
/// </summary>
public sealed class GameTimeWait(GraphFields fields) : GraphNode
{
    readonly Field<float> seconds = fields.Get<float>("seconds");
    double startTime;

    protected override void OnStart(Agent npc) => startTime = npc.Now;

    protected override NodeStatus OnUpdate(Agent npc) =>
        npc.Now - startTime < seconds.Value ? NodeStatus.Running : NodeStatus.Success;
}

public sealed class IncrementIntVariable(GraphFields fields) : InstantGraphNode
{
    readonly Field<int> counter = fields.Get<int>("counter");
    readonly Field<int> step = fields.Get<int>("step");

    protected override bool TryApply(Agent npc)
    {
        // The sum is assigned before the bindings are checked, so the result reports whether both
        // fields were bound and does not guard the assignment. A counter of 3 with a step of -1
        // becomes 2.
        counter.Value += step.Value;
        return counter.IsBound && step.IsBound;
    }
}

public sealed class LookAtPlayer : InstantGraphNode
{
    /// <summary>
    /// The argument is ignored, as the node has no fields; it gives the class the same constructor
    /// shape as the other nodes here.
    /// </summary>
    public LookAtPlayer(GraphFields _) { }

    protected override bool TryApply(Agent npc)
    {
        npc.Owner.Face(npc.PlayerCharacter.Position);
        return true;
    }
}

public sealed class LookAtPoint(GraphFields fields) : InstantGraphNode
{
    readonly Field<Vector3> point = fields.Get<Vector3>("point");

    protected override bool TryApply(Agent npc)
    {
        // Without a bound point the owner keeps its facing and the node fails, so a default value
        // is never taken for a place to look at.
        if (point.IsBound)
            npc.Owner.Face(point.Value);
        return point.IsBound;
    }
}

/// <summary>The fields of a spoken line.</summary>
sealed class Speech(GraphFields fields, float defaultDuration)
{
    readonly Field<string> phrase = fields.GetText("phrase", "terms");
    /// <summary>
    /// Held as a number and cast to NotifyHudType only when the phrase is called.
    /// </summary>
    readonly Field<int> hudType = fields.Get("hud_type", (int)NotifyHudType.Neutral);

    /// <summary>
    /// Public because SayPhraseAndWait also needs it to work out when the phrase ends.
    /// </summary>
    public Field<float> Duration { get; } = fields.Get("duration", defaultDuration);

    /// <summary>
    /// Returns false without calling anything when the phrase is empty; both phrase nodes turn that
    /// into their own failure.
    /// </summary>
    public bool TrySay(CharacterModel speaker)
    {
        if (phrase.Value != "")
            speaker.CallPhrase(phrase.Value, (NotifyHudType)hudType.Value, Duration.Value);
        return phrase.Value != "";
    }
}

public sealed class SayPhrase(GraphFields fields) : InstantGraphNode
{
    readonly Speech speech = new(fields, defaultDuration: 2);

    protected override bool TryApply(Agent npc) => speech.TrySay(npc.Owner);
}

public sealed class SayPhraseAndWait(GraphFields fields) : GraphNode
{
    /// <summary>
    /// With no duration given the end time equals the start time, so the first update already
    /// succeeds.
    /// </summary>
    readonly Speech speech = new(fields, defaultDuration: 0);
    /// <summary>
    /// Null means that the phrase was not said, which OnUpdate reports as a failure.
    /// </summary>
    double? endTime;

    /// <summary>
    /// The phrase is called once here and the end is fixed with it, so later changes to the
    /// duration have no effect on this run. Said at 20 with a duration of 3, the node is Running
    /// until the clock reaches 23.
    /// </summary>
    protected override void OnStart(Agent npc) =>
        endTime = speech.TrySay(npc.Owner) ? npc.Now + speech.Duration.Value : null;

    protected override NodeStatus OnUpdate(Agent npc) =>
        endTime is null ? NodeStatus.Failure
        : npc.Now < endTime ? NodeStatus.Running
        : NodeStatus.Success;
}

public sealed class SetAnimation(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> animation = fields.GetText("animation");
    readonly Field<int> index = fields.Get<int>("index");
    readonly Field<string> sound = fields.GetText("sound");
    readonly Field<int> fx = fields.Get("fx", -1);

    protected override bool TryApply(Agent npc)
    {
        // Only the animation name is required; index, sound and fx are passed on as they are,
        // defaults included.
        if (animation.Value == "")
            return false;
        npc.Owner.CallAnimation(TextHash.Of(animation.Value), index.Value, sound.Value, fx.Value);
        return true;
    }
}

public sealed class SetLocationTrigger(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> triggerId = fields.GetText("trigger_id");
    readonly Field<bool> value = fields.Get("value", true);

    protected override bool TryApply(Agent npc)
    {
        if (triggerId.Value == "")
            return false;
        // The id goes through the owner's GetTrigger first. LocationTriggerCondition does the
        // same, and the two must keep doing so to refer to the same trigger.
        npc.Location.SetTrigger(npc.Owner.GetTrigger(triggerId.Value), value.Value);
        return true;
    }
}

public sealed class SetStat(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> stat = fields.GetText("stat", "stats");
    readonly Field<double> amount = fields.Get<double>("amount");

    protected override bool TryApply(Agent npc)
    {
        if (!npc.Owner.Stats.TryGetValue(stat.Value, out var resource))
            return false;
        // The amount is passed as an absolute value; nothing is added to the current one here.
        resource.SetAmount(amount.Value);
        return true;
    }
}

public sealed class Teleport(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> pointId = fields.GetText("point_id");
    readonly Field<Vector3> point = fields.Get<Vector3>("point");
    readonly Field<bool> useLocationPoint = fields.Get<bool>("use_location_point");

    protected override bool TryApply(Agent npc)
    {
        if (FindDestination(npc, pointId.Value) is not { } destination)
            return false;
        npc.Owner.SetPosition(destination, true, true);
        return true;
    }

    /// <summary>
    /// A given id takes precedence, and a missing point does not fall back to the coordinates: with
    /// id "camp" unknown and the point bound to (1, 0, 2), the result is still null and the NPC
    /// stays where it is.
    /// </summary>
    Vector3? FindDestination(Agent npc, string id)
    {
        if (id == "")
            return point.IsBound ? point.Value : null;
        if (useLocationPoint.Value)
            return npc.Location.CheckPointOfInterest(id) ? npc.Location.GetPointOfInterest(id) : null;
        return npc.Owner.CheckPointOfInterest(id) ? npc.Owner.GetPointOfInterest(id) : null;
    }
}

/// <summary>
/// The statuses a graph may choose from; WaitForCondition translates them into NodeStatus.
/// </summary>
public enum WaitResultStatus
{
    Success,
    Failure,
    Running,
}

/// <summary>Reports one status until its conditions are met and another one afterwards. No conditions are never met.</summary>
public sealed class WaitForCondition(GraphFields fields) : GraphNode
{
    readonly List<IGraphCondition> conditions = fields.GetChildren<IGraphCondition>("conditions");
    readonly Field<bool> requiresAllConditions = fields.Get<bool>("requires_all_conditions");
    readonly Field<bool> invert = fields.Get<bool>("invert");
    /// <summary>
    /// Any status but Running ends the node at once, which turns the wait into a plain check.
    /// </summary>
    readonly Field<WaitResultStatus> waitStatus = fields.Get("wait_status", WaitResultStatus.Running);
    readonly Field<WaitResultStatus> resultStatus = fields.Get("result_status", WaitResultStatus.Success);

    /// <summary>
    /// The comparison flips the outcome when invert is set. With the default statuses, unmet
    /// conditions give Running, or Success if inverted. An empty list is unmet, so inverting it
    /// yields the result status on the first update.
    /// </summary>
    protected override NodeStatus OnUpdate(Agent npc) =>
        (AreMet(npc) != invert.Value ? resultStatus : waitStatus).Value switch
        {
            WaitResultStatus.Success => NodeStatus.Success,
            WaitResultStatus.Failure => NodeStatus.Failure,
            _ => NodeStatus.Running,
        };

    /// <summary>
    /// Stops at the first condition that settles the answer. If all are required, [true, false]
    /// ends at the second with false; if one is enough, [false, true] ends at the second with true.
    /// </summary>
    bool AreMet(Agent npc)
    {
        var needsAll = requiresAllConditions.Value;
        foreach (var condition in conditions)
            if (condition.IsTrue(npc) != needsAll)
                return !needsAll;
        // Reached only when nothing settled the answer: all were true in the first mode, or none
        // was in the second. The count keeps an empty list from passing as "all true".
        return needsAll && conditions.Count > 0;
    }
}

/// <summary>
/// Links the type names used in graph data to node classes. A new node needs an entry here, and
/// changing a name breaks the graphs that use it.
/// </summary>
sealed class GraphNodeTypes : TypeTable<GraphNode>
{
    public GraphNodeTypes()
    {
        Add<SequenceNode>("sequence");
        Add<SelectorNode>("selector");
        Add<WhileNode>("while");
        Add<CheckNode>("check");
        Add<SetIntVariable>("set_int_variable");
        Add<AddPointOfInterest>("add_point_of_interest");
        Add<ApplyReward>("apply_reward");
        Add<ClearTarget>("clear_target");
        Add<DetectTarget>("detect_target");
        Add<GameTimeWait>("game_time_wait");
        Add<IncrementIntVariable>("increment_int_variable");
        Add<LookAtPlayer>("look_at_player");
        Add<LookAtPoint>("look_at_point");
        Add<SayPhrase>("say_phrase");
        Add<SayPhraseAndWait>("say_phrase_and_wait");
        Add<SetAnimation>("set_animation");
        Add<SetLocationTrigger>("set_location_trigger");
        Add<SetStat>("set_stat");
        Add<Teleport>("teleport");
        Add<WaitForCondition>("wait_for_condition");
        Add<MoveToPoint>("move_to_point");
        Add<AttackTarget>("attack_target");
        Add<SwitchWeapon>("switch_weapon");
    }
}
