/*
 * Implements the on/off states of an entity and the table of names for their classes. Activate and
 * Deactivate lead to SetActivated, which ignores a call that changes nothing or that Check
 * refuses, runs the matching hook, stores the new value and raises Changed. Subclasses change
 * steps of that path: CountedState filters the calls, RequirementState supplies the check and
 * ColdState alters a stat in the hooks. TriggerState goes its own way and only raises Changed.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors;

/// <summary>An on/off character state. Loading an active state does not reapply its stat changes.</summary>
public abstract class State<T> : IState
    where T : StateDescription
{
    readonly T description;

    protected State(IEntity entity, T description, DataNode saved)
    {
        // Set first, because Check and the hooks can be reached from this constructor and read the
        // description.
        this.description = description;
        // Assigned directly, not through SetActivated, so the hook does not run and a saved stat
        // change is not applied twice.
        Activated = saved.GetBool("activated");
        // Also on load: the action that deactivated the state is not saved and would never reactivate it.
        if (description.ActivateOnCreate)
            SetActivated(entity, true);
    }

    public event StateHandler? Changed;

    public bool Activated { get; private set; }

    IStateDescription IState.Description => description;

    public T Description => description;

    public virtual void Activate(IEntity entity) => SetActivated(entity, true);

    public virtual void Deactivate(IEntity entity) => SetActivated(entity, false);

    /// <summary>
    /// A state whose description is not marked Serialized writes an empty map, which leaves no
    /// "activated" value to load.
    /// </summary>
    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        if (description.Serialized)
            writer.WriteKeyValue("activated", Activated);
        writer.WriteDictionaryEnd();
    }

    /// <summary>
    /// Asked before switching on and before switching off. False leaves the state as it is and
    /// raises no event.
    /// </summary>
    protected virtual bool Check(IEntity entity) => true;

    protected virtual void OnActivate(IEntity entity) { }

    protected virtual void OnDeactivate(IEntity entity) { }

    /// <summary>
    /// The hook runs while Activated still has the old value; Changed is raised after the new one
    /// is stored, so its handlers read the new state.
    /// </summary>
    void SetActivated(IEntity entity, bool value)
    {
        if (value == Activated || !Check(entity))
            return;
        if (value)
            OnActivate(entity);
        else
            OnDeactivate(entity);
        Activated = value;
        Changed?.Invoke(this);
    }
}

public sealed class SimpleState(IEntity entity, StateDescription description, DataNode saved)
    : State<StateDescription>(entity, description, saved);

/// <summary>Counts activations, such as by two fires, and ends with the last.</summary>
public sealed class CountedState(IEntity entity, StateDescription description, DataNode saved)
    : State<StateDescription>(entity, description, saved)
{
    /// <summary>
    /// Activations not yet matched by a deactivation. Two activations and one deactivation leave 1,
    /// and the state stays on.
    /// </summary>
    int count;

    public override void Activate(IEntity entity)
    {
        if (count++ == 0)
            base.Activate(entity);
    }

    public override void Deactivate(IEntity entity)
    {
        // The first test keeps a surplus call from pushing the count below zero, which would make
        // a later activation go unnoticed.
        if (count > 0 && --count == 0)
            base.Deactivate(entity);
    }
}

public abstract class RequirementState<T>(IEntity entity, T description, DataNode saved)
    : State<T>(entity, description, saved)
    where T : RequirementStateDescription
{
    /// <summary>
    /// Evaluated only when a switch is attempted; a requirement that changes in between does not
    /// switch the state by itself.
    /// </summary>
    protected override bool Check(IEntity entity) => Description.Requirement.Check(entity);
}

/// <summary>Movement code applies the speed factor while this state is active.</summary>
public sealed class SpeedModifierState(IEntity entity, SpeedModifierStateDescription description, DataNode saved)
    : RequirementState<SpeedModifierStateDescription>(entity, description, saved);

public sealed class ColdState(IEntity entity, ColdStateDescription description, DataNode saved)
    : State<ColdStateDescription>(entity, description, saved)
{
    // Multiplying by 0 could not be undone.
    bool CanUndo => Description.AttackSpeedModifier != 0;

    protected override void OnActivate(IEntity entity)
    {
        var speed = entity.Stat("attack_speed_modifier");
        if (CanUndo)
            speed.SetAmount(speed.GetAmount() * Description.AttackSpeedModifier);
    }

    /// <summary>
    /// Divides by the factor instead of restoring a remembered value, so changes made meanwhile
    /// survive. With a factor of 0.5, 1 becomes 0.5; if something else doubles it to 1, the
    /// division gives 2.
    /// </summary>
    protected override void OnDeactivate(IEntity entity)
    {
        var speed = entity.Stat("attack_speed_modifier");
        if (CanUndo)
            speed.SetAmount(speed.GetAmount() / Description.AttackSpeedModifier);
    }
}

/// <summary>A signal: never active, but raises Changed on every activation.</summary>
public sealed class TriggerState : IState
{
    /// <summary>
    /// The entity and the saved node are not used; the parameters match those of the other state
    /// classes.
    /// </summary>
    public TriggerState(IEntity _, StateDescription description, DataNode __) => Description = description;

    public event StateHandler? Changed;

    public IStateDescription Description { get; }

    public bool Activated => false;

    public void Activate(IEntity entity) => Changed?.Invoke(this);

    public void Deactivate(IEntity entity) { }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteDictionaryEnd();
    }
}

sealed class StateTypes : TypeTable<IState, IStateDescription>
{
    public StateTypes()
    {
        // The names are the keys of the table, so data that selects a state by name depends on
        // their exact spelling.
        Add<SimpleState>("simple");
        Add<CountedState>("counted");
        Add<TriggerState, StateDescription>("trigger");
        Add<ColdState>("cold");
        Add<SpeedModifierState>("speed_modifier");
    }
}
