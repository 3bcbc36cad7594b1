using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Ai;

public interface IBehaviourDescription : ITypedDescription;

public class BehaviourDescription : TypedDescription, IBehaviourDescription
{
    public BehaviourDescription(string id, DataNode node)
        : base(id, node) => FactoryManager.Factory.Demand<IBehaviour>(Type);
}

/// <summary>A character's AI. Each character has its own instance.</summary>
public interface IBehaviour
{
    IBehaviourDescription Description { get; }

    /// <summary>Restarts the behaviour.</summary>
    void Reset();

    /// <summary>Aborts the current activity.</summary>
    void Skip();
}

/// <summary>No-op behaviour for player-controlled and idle characters.</summary>
public sealed class NullBehaviour(BehaviourDescription description) : IBehaviour
{
    public IBehaviourDescription Description => description;

    public void Reset() { }

    public void Skip() { }
}

sealed class BehaviourTypes : TypeTable<IBehaviour>
{
    public BehaviourTypes() => Add<NullBehaviour>("null");
}

sealed class BehaviourDescriptionTypes : TypeTable<IBehaviourDescription>
{
    public BehaviourDescriptionTypes() => Add<BehaviourDescription>("null");
}
