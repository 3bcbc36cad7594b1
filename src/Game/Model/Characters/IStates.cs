using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Characters;

public delegate void StateHandler(IState state);

public delegate void StatesHandler(IStates states);

public interface IStateDescription : ITypedDescription
{
    /// <summary>It is saved, and its changes are told by <see cref="IStates.Changed"/> too.</summary>
    bool Serialized { get; }

    bool ActivateOnCreate { get; }
}

/// <summary>Something that a character is or is not at the moment: busy, stunned, hidden.</summary>
public interface IState : IModel
{
    event StateHandler? Changed;

    IStateDescription Description { get; }

    bool Activated { get; }

    void Activate(IEntity entity);

    void Deactivate(IEntity entity);
}

/// <summary>All states of a character by their ids.</summary>
public interface IStates : IModel
{
    event StatesHandler? Changed;

    /// <summary>The state, which has to be there.</summary>
    IState this[string id] { get; }

    bool ContainsKey(string id);

    void Activate(string id);

    void Deactivate(string id);

    bool TryGetValue(string id, [MaybeNullWhen(false)] out IState state);

    /// <summary>Its id must be new.</summary>
    void AddState(IState state);

    void RemoveState(string id);
}
