using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Behaviours;

public interface IBehaviourDescription : ITypedDescription;

public class BehaviourDescription : TypedDescription, IBehaviourDescription
{
    public BehaviourDescription(string id, DataNode node)
        : base(id, node) => FactoryManager.Factory.Demand<IBehaviour>(Type);
}

/// <summary>What a character does by itself. Each character has one of its own.</summary>
public interface IBehaviour
{
    IBehaviourDescription Description { get; }

    /// <summary>Begins anew.</summary>
    void Reset();

    /// <summary>Gives up what it is at.</summary>
    void Skip();
}

/// <summary>Does nothing: for whoever is led by the player, and for those who just stand there.</summary>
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
