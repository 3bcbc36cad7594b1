/*
 * Holds the states of one entity by id and passes that entity to them whenever they are switched.
 * The constructor builds a state per description, handing each its saved node. Changes of
 * serialized states are forwarded through one Changed event, and Serialize writes those that are
 * active.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

public sealed class States : IStates
{
    readonly IEntity entity;
    readonly OrderedDictionary<string, IState> states = [];

    public States(IEntity entity, Descriptions<IStateDescription> descriptions, DataNode saved)
    {
        this.entity = entity;
        foreach (var (id, description) in descriptions)
            AddState(FactoryManager.Factory.Build<IState>(description.Type, entity, description, saved.TryGetNode(id)));
    }

    public event StatesHandler? Changed;

    /// <summary>
    /// Throws for an unknown id, as do Activate and Deactivate. Use TryGetValue for a state the
    /// entity may lack.
    /// </summary>
    public IState this[string id] => states[id];

    public bool ContainsKey(string id) => states.ContainsKey(id);

    public bool TryGetValue(string id, [MaybeNullWhen(false)] out IState state) => states.TryGetValue(id, out state);

    public void Activate(string id) => states[id].Activate(entity);

    public void Deactivate(string id) => states[id].Deactivate(entity);

    public void AddState(IState state)
    {
        states.Add(state.Description.Id, state);
        if (state.Description.Serialized)
            state.Changed += OnStateChanged;
    }

    public void RemoveState(string id)
    {
        // Unsubscribing is harmless for a state that was never subscribed because it is not
        // serialized. An unknown id throws here, before anything is removed.
        states[id].Changed -= OnStateChanged;
        states.Remove(id);
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        // Inactive states are left out, so a missing key in the save means the state was not
        // active.
        foreach (var (id, state) in states)
            if (state.Description.Serialized && state.Activated)
                writer.WriteKeyValue(id, state);
        writer.WriteDictionaryEnd();
    }

    void OnStateChanged(IState state) => Changed?.Invoke(this);
}
