/*
 * Data-driven rules that switch and test the named states of an entity. The rewards look states up
 * by id through the entity's States() and activate or deactivate them, while the requirements read
 * the Activated flag. The observer holds a subscription to the Changed event of one state and
 * re-runs its requirement on each event. The type tables bind these classes to the type names used
 * in data, with "state" naming both a requirement and, in its own table, the observer for it.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Rules;

public sealed class ActivateStateReward(DataNode node) : Reward(node)
{
    [DslField(type: "states")]
    readonly string state = node.GetString("state");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.States().Activate(state);
        return EmptyResult();
    }
}

public sealed class DeactivateStateReward(DataNode node) : Reward(node)
{
    [DslField(type: "states")]
    readonly string state = node.GetString("state");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.States().Deactivate(state);
        return EmptyResult();
    }
}

/// <summary>Activates or deactivates several states, in data order.</summary>
public sealed class ResetPlayerCharacterDefaultStatesReward(DataNode node) : Reward(node)
{
    /// <summary>
    /// Each key is a state id and its bool says whether to switch that state on. The map keeps the
    /// order of the data because handlers of one state's change may depend on states switched
    /// before it.
    /// </summary>
    [DslField(type: "states")]
    readonly OrderedDictionary<string, bool> states = node.GetNode("states")
        .ToMap(static (states, id) => states.GetBool(id));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // With entries default: true and busy: false, "default" is activated first and "busy"
        // deactivated second. Both branches call straight through, even if the state is already as
        // wanted.
        foreach (var (id, isOn) in states)
            if (isOn)
                entity.States().Activate(id);
            else
                entity.States().Deactivate(id);
        return EmptyRewardResult.Instance;
    }
}

public sealed class StateRequirement(DataNode node) : Requirement(node)
{
    [DslField("state", "states")]
    public string StateId { get; } = node.GetString("state");

    public override bool Check(IEntity entity, IArguments arguments) => entity.States()[StateId].Activated;
}

/// <summary>Checks a state of the "target" character.</summary>
[DslRequiresArgument("target")]
public sealed class TargetStateRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "states"), DslEntityScope(EntityScope.Character)]
    readonly string state = node.GetString("state");

    /// <summary>
    /// The entity passed in is ignored. The null-forgiving operator relies on the caller to supply
    /// "target", as the class attribute declares.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity("target")!.States()[state].Activated;
}

/// <summary>Observes a state of the player's character and reports on every change.</summary>
public sealed class StateRequirementObserver(IEntity player, StateRequirement requirement)
    : RequirementObserver<StateRequirement>(player, requirement)
{
    IEntity Character => Player.CharacterEntity();

    /// <summary>
    /// The state belongs to the character, so the check runs on that entity and not on the observed
    /// player.
    /// </summary>
    public override bool Check() => Requirement.Check(Character, Arguments.None);

    protected override Action? Subscribe()
    {
        // Captured in a local so that the returned action unsubscribes from the same state object,
        // even if Character resolves to another entity by then.
        var state = Character.States()[Requirement.StateId];
        state.Changed += OnChanged;
        return () => state.Changed -= OnChanged;
    }

    void OnChanged(IState state) => Notify(Check());
}

sealed class StateRewardTypes : TypeTable<IReward>
{
    public StateRewardTypes()
    {
        Add<ActivateStateReward>("activate_state");
        Add<DeactivateStateReward>("deactivate_state");
        Add<ResetPlayerCharacterDefaultStatesReward>("reset_player_character_default_states");
    }
}

sealed class StateRequirementTypes : TypeTable<IRequirement>
{
    public StateRequirementTypes()
    {
        Add<StateRequirement>("state");
        Add<TargetStateRequirement>("target_state");
    }
}

sealed class StateRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public StateRequirementObserverTypes() => Add<StateRequirementObserver>("state");
}
