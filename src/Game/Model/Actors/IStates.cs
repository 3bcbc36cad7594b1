using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

public delegate void StateHandler(IState state);

public delegate void StatesHandler(IStates states);

public interface IStateDescription : ITypedDescription
{
    /// <summary>True if the state is saved and its changes also raise <see cref="IStates.Changed"/>.</summary>
    bool Serialized { get; }

    bool ActivateOnCreate { get; }
}

/// <summary>A boolean character state, such as busy, stunned or hidden.</summary>
public interface IState : IModel
{
    event StateHandler? Changed;

    IStateDescription Description { get; }

    bool Activated { get; }

    void Activate(IEntity entity);

    void Deactivate(IEntity entity);
}

/// <summary>A character's states by id.</summary>
public interface IStates : IModel
{
    event StatesHandler? Changed;

    /// <summary>Throws if the state is missing.</summary>
    IState this[string id] { get; }

    bool ContainsKey(string id);

    void Activate(string id);

    void Deactivate(string id);

    bool TryGetValue(string id, [MaybeNullWhen(false)] out IState state);

    /// <summary>Throws on a duplicate id.</summary>
    void AddState(IState state);

    void RemoveState(string id);
}
