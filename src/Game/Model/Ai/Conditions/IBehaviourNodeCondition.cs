using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Ai.Conditions;

public interface IBehaviourNodeConditionDescription : ITyped;

public abstract class BehaviourNodeConditionDescription(DataNode node) : IBehaviourNodeConditionDescription
{
    public string Type { get; } = node.GetString("type");
}

public sealed class SimpleBehaviourNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node);

/// <summary>Guards a transition of a state machine.</summary>
public interface IBehaviourNodeCondition
{
    /// <summary>Called whenever the state is entered.</summary>
    void Init();

    bool Check(Agent npc);

    /// <summary>Called on every step before any condition is checked.</summary>
    void Update(double deltaTime, Agent npc);
}

public abstract class BehaviourNodeCondition<TDescription>(TDescription description) : IBehaviourNodeCondition
{
    protected TDescription Description => description;

    public virtual void Init() { }

    public abstract bool Check(Agent npc);

    public virtual void Update(double deltaTime, Agent npc) { }
}
