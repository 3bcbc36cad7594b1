/*
 * Changes character states, and takes characters out of a location, as actions that complete as
 * soon as they start. The actions that set states do so in OnInit and only complete in OnStart, so
 * the new states are in place before the runner attaches the view. The leave action does
 * everything in OnStart instead. The table at the end binds each data key to its class.
 */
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
    /// <summary>
    /// Gets the current value, so a subclass could toggle the state. The two subclasses here ignore
    /// it and return a constant.
    /// </summary>
    protected abstract bool GetNewValue(bool isActive);

    /// <summary>
    /// Reads the states through Owner, not through a character, so the owner can be any location
    /// object whose GetStates has the configured id.
    /// </summary>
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

public sealed class ResetCharacterDefaultStatesLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>
    /// Maps a state id to its wanted value. With a = true and b = false, the action activates a,
    /// then deactivates b, and leaves states that are not listed alone.
    /// </summary>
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
        // Completes first, so the action has already ended when the state change and the removal
        // cause reactions elsewhere.
        Complete();
        Activate(StateIds.LeaveLocation);
        // Looked up only after the state change, so the index is current when it is used. A
        // character that is no longer in the list is skipped.
        if (Context.LocationModel.Characters.TryGetIndex(Character, out var index))
            Context.LocationModel.Characters.RemoveItem(index);
    }
}

sealed class StateActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public StateActionTypes()
    {
        // This key and the next share one description class, so the key alone decides whether the
        // state goes on or off.
        Add<CharacterStateActivateLocationAction>("character_state_activate");
        Add<CharacterStateDeactivateLocationAction>("character_state_deactivate");
        Add<ResetCharacterDefaultStatesLocationAction>("reset_player_character_default_states");
        Add<CharacterLeaveLocationAction>("character_leave_location");
    }
}
