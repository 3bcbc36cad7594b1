/*
 * Tests that a behaviour tree makes on the NPC's owner character: its variables, stats, states and
 * triggers, and whether the NPC is idle. Each description reads its fields from the data node
 * once, at construction, and the matching condition compares them with live values on each Check,
 * so the conditions keep no state of their own. The stat conditions share one comparison,
 * IsAtLeast, and differ in where the threshold comes from: a fixed number, a generated amount or
 * the stat's own maximum.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Ai.Conditions;

public sealed class VarNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public string Key { get; } = node.GetString("key");

    public double Value { get; } = node.GetDouble("value");
}

public sealed class VarNodeCondition(VarNodeConditionDescription description)
    : BehaviourNodeCondition<VarNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.GetVar(Description.Key) >= Description.Value;
}

public class StatConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "stats")]
    public string Stat { get; } = node.GetString("stat");

    /// <summary>
    /// A character without the stat fails whatever the amount, even for zero. The comparison is
    /// inclusive, so a stat of 5 passes for an amount of 5.
    /// </summary>
    public bool IsAtLeast(CharacterModel character, double amount) =>
        character.Stats.TryGetValue(Stat, out var stat) && stat.GetAmount() >= amount;
}

public sealed class StatNodeConditionDescription(DataNode node) : StatConditionDescription(node)
{
    public float Amount { get; } = node.GetFloat("amount");
}

public sealed class StatNodeCondition(StatNodeConditionDescription description)
    : BehaviourNodeCondition<StatNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => Description.IsAtLeast(npc.Owner, Description.Amount);
}

public sealed class StatAmountNodeConditionDescription(DataNode node) : StatConditionDescription(node)
{
    [DslEntityScope(EntityScope.Character)]
    public IAmount Amount { get; } = node.GetAmount("amount");
}

public sealed class StatAmountNodeCondition(StatAmountNodeConditionDescription description)
    : BehaviourNodeCondition<StatAmountNodeConditionDescription>(description)
{
    /// <summary>
    /// The amount is generated again on each check, from the owner, so the threshold is not fixed
    /// when the data is read.
    /// </summary>
    public override bool Check(Agent npc) => Description.IsAtLeast(npc.Owner, Description.Amount.Generate(npc.Owner));
}

public sealed class StatMaxNodeCondition(StatConditionDescription description)
    : BehaviourNodeCondition<StatConditionDescription>(description)
{
    /// <summary>
    /// Passes when the stat is full. The maximum is an argument, so it is looked up before
    /// IsAtLeast tests whether the stat exists.
    /// </summary>
    public override bool Check(Agent npc) =>
        Description.IsAtLeast(npc.Owner, npc.Owner.Stats.Get<LimitedResource>(Description.Stat).Maximum);
}

public sealed class StateNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "states")]
    public string State { get; } = node.GetString("state");
}

public sealed class StateNodeCondition(StateNodeConditionDescription description)
    : BehaviourNodeCondition<StateNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.States[Description.State].Activated;
}

public sealed class NoActionsBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.IsIdle;
}

public sealed class TriggerNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public string Trigger { get; } = node.GetString("trigger");
}

public sealed class TriggerNodeCondition(TriggerNodeConditionDescription description)
    : BehaviourNodeCondition<TriggerNodeConditionDescription>(description)
{
    /// <summary>
    /// The owner turns the name into a trigger, and the NPC's location then decides whether that
    /// trigger holds.
    /// </summary>
    public override bool Check(Agent npc) => npc.Location.CheckTrigger(npc.Owner.GetTrigger(Description.Trigger));
}
