/*
 * Sets the contract for a character's AI and lists the kinds that exist. A description holds the
 * data, and the behaviour made from it is driven through Update with the elapsed time and the
 * agent it controls. Behaviour<TDescription> keeps the typed description and supplies empty Reset
 * and Skip methods.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai.Behaviours;
using Emberhold.Game.Model.Ai.Graphs;

namespace Emberhold.Game.Model.Ai;

public interface IBehaviourDescription : ITypedDescription;

public class BehaviourDescription(string id, DataNode node) : TypedDescription(id, node), IBehaviourDescription;

/// <summary>A character's AI. Each character has its own instance.</summary>
public interface IBehaviour
{
    IBehaviourDescription Description { get; }

    void Update(double deltaTime, Agent npc);

    /// <summary>Restarts the behaviour.</summary>
    void Reset();

    /// <summary>Aborts the current activity.</summary>
    void Skip();
}

public abstract class Behaviour<TDescription>(TDescription description) : IBehaviour
    where TDescription : IBehaviourDescription
{
    /// <summary>
    /// Implemented explicitly so that the protected property can share the name and still give
    /// subclasses the narrower type; both return the same object.
    /// </summary>
    IBehaviourDescription IBehaviour.Description => description;

    protected TDescription Description => description;

    public abstract void Update(double deltaTime, Agent npc);

    /// <summary>
    /// Does nothing by default, so a behaviour that keeps progress between updates has to override
    /// this and Skip for those calls to have any effect.
    /// </summary>
    public virtual void Reset() { }

    public virtual void Skip() { }
}

/// <summary>No-op behaviour for player-controlled and idle characters.</summary>
public sealed class NullBehaviour(BehaviourDescription description) : Behaviour<BehaviourDescription>(description)
{
    public override void Update(double deltaTime, Agent npc) { }
}

/// <summary>
/// Links behaviour type names in data to classes; a new behaviour needs an entry here.
/// </summary>
sealed class BehaviourTypes : TypeTable<IBehaviour, IBehaviourDescription>
{
    public BehaviourTypes()
    {
        Add<NullBehaviour>("null");
        Add<StateMachineBehaviour>("state_machine");
        Add<RequirementElseBehaviour>("requirement_else");
        Add<ExternalBehaviour>("external");
        Add<BtBehaviour>("graph_behavior_tree");
    }
}
