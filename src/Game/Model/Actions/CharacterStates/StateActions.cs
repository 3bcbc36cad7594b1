using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.CharacterStates;

public class CharacterStateChangeLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField("state", "states")]
    public string StateId { get; } = node.GetString("state");
}

/// <summary>Changes one state of the owner and completes.</summary>
public abstract class CharacterStateChangeLocationAction(
    CharacterStateChangeLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<CharacterStateChangeLocationActionDescription>(description, context, owner, target)
{
    protected abstract bool GetNewValue(bool isActive);

    protected override void OnInit()
    {
        var states = Owner.GetStates();
        if (GetNewValue(states[Description.StateId].Activated))
            states.Activate(Description.StateId);
        else
            states.Deactivate(Description.StateId);
    }

    protected override void OnStart() => Complete();
}

public sealed class CharacterStateActivateLocationAction(
    CharacterStateChangeLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : CharacterStateChangeLocationAction(description, context, owner, target)
{
    protected override bool GetNewValue(bool isActive) => true;
}

public sealed class CharacterStateDeactivateLocationAction(
    CharacterStateChangeLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : CharacterStateChangeLocationAction(description, context, owner, target)
{
    protected override bool GetNewValue(bool isActive) => false;
}

public sealed class CharacterStateSwitchLocationAction(
    CharacterStateChangeLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : CharacterStateChangeLocationAction(description, context, owner, target)
{
    protected override bool GetNewValue(bool isActive) => !isActive;
}

public sealed class ChracterActivateDelayDeactivateLocationActionDescription(string id, DataNode node)
    : CharacterStateChangeLocationActionDescription(id, node)
{
    /// <summary>The amount that gives the duration in seconds; a negative result means no time limit.</summary>
    [DslField("delay_amount", "amounts")]
    public string Delay { get; } = node.GetString("delay_amount");
}

/// <summary>Holds a state active for a time, or until something else changes it.</summary>
public class CharacterStateActivateDelayDeactivateLocationAction(
    ChracterActivateDelayDeactivateLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : CharacterLocationAction<ChracterActivateDelayDeactivateLocationActionDescription>(
        description,
        context,
        owner,
        target
    )
{
    readonly double delay = context.References.Amounts[description.Delay].Generate(owner);
    double elapsed;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (delay >= 0 && elapsed >= delay)
            Complete();
    }

    protected override void OnInit()
    {
        Activate(Description.StateId);
        CompleteOnChange(Description.StateId);
    }

    protected override void Disposed() => Deactivate(Description.StateId);
}

public sealed class ResetCharacterDefaultStatesLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField("states", "states")]
    public OrderedDictionary<string, bool> StateNodes { get; } =
        node.GetNode("states").ToMap(static (states, id) => states.GetBool(id));
}

/// <summary>Activates or deactivates several states, in data order.</summary>
public sealed class ResetCharacterDefaultStatesLocationAction(
    ResetCharacterDefaultStatesLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<ResetCharacterDefaultStatesLocationActionDescription>(description, context, owner, target)
{
    protected override void OnInit()
    {
        foreach (var (id, isActive) in Description.StateNodes)
            if (isActive)
                Activate(id);
            else
                Deactivate(id);
    }

    protected override void OnStart() => Complete();
}

/// <summary>Removes an NPC that has walked out of the location.</summary>
public sealed class CharacterLeaveLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public CharacterModel LeavingCharacter => Character;

    protected override void OnStart()
    {
        Complete();
        Activate(StateIds.LeaveLocation);
        if (Context.LocationModel.Characters.TryGetIndex(Character, out var index))
            Context.LocationModel.Characters.RemoveItem(index);
    }
}

/// <summary>Suspends the target's AI for a delay.</summary>
public sealed class DisableCharacterBehaviourLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    CharacterModel target
) : LocationObjectAction<DelayLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    public new CharacterModel Target => (CharacterModel)base.Target!;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed < Description.Delay)
            return;
        Target.Behaviour.Skip();
        Complete();
    }

    protected override void OnInit() => Target.IsAiDriven.Value = false;

    protected override void Completed() => Target.IsAiDriven.Value = true;
}

/// <summary>Keeps a rider's weapon drawn for a delay after an attack.</summary>
/// <param name="remaining">Seconds of the delay that are left.</param>
public sealed class OnBikeHideWeaponDelayLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target,
    float remaining
) : CharacterLocationAction<DelayLocationActionDescription>(description, context, owner, target)
{
    public OnBikeHideWeaponDelayLocationAction(
        DelayLocationActionDescription description,
        BattleContext context,
        CharacterModel owner,
        ILocationObject? target
    )
        : this(description, context, owner, target, description.Delay) { }

    /// <summary>Falls from 1 to 0.</summary>
    public float GetProgress() => Description.Delay > 0 ? remaining / Description.Delay : 0;

    public override void Update(double deltaTime)
    {
        CallOnUpdate(deltaTime);
        remaining -= (float)deltaTime;
        if (remaining <= 0)
            Complete();
    }

    protected override void OnInit() => CompleteOnChange(StateIds.AttackPressed);

    protected override void Completed() => Deactivate(StateIds.Attacking);
}

sealed class StateActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public StateActionTypes()
    {
        Add<CharacterStateActivateLocationAction>("character_state_activate");
        Add<CharacterStateDeactivateLocationAction>("character_state_deactivate");
        Add<CharacterStateSwitchLocationAction>("character_state_switch");
        Add<CharacterStateActivateDelayDeactivateLocationAction>("character_state_activate_delay_deactivate");
        Add<ResetCharacterDefaultStatesLocationAction>("reset_player_character_default_states");
        Add<CharacterLeaveLocationAction>("character_leave_location");
        Add<DisableCharacterBehaviourLocationAction>("temporary_disable_character_behaviour");
        Add<OnBikeHideWeaponDelayLocationAction>("on_bike_hide_weapon_delay");
    }
}
