using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.ModelViews.Buttons;

/// <summary>The conditions under which a HUD button can be pressed and is shown.</summary>
public sealed class ButtonDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "button_model_states")]
    public List<string> States { get; } = node.GetStringList("states");

    [DslField("status_checkers")]
    public List<EnableStatusDescription> StatusDescriptions { get; } =
        node.GetDescriptionList<EnableStatusDescription>("status_checkers");

    [DslField("visible_status_checkers")]
    public List<EnableStatusDescription> VisibleStatusDescriptions { get; } =
        node.GetDescriptionList<EnableStatusDescription>("visible_status_checkers");

    /// <summary>True if the button accepts a press.</summary>
    public bool IsEnabled(Player player) => CheckAll(StatusDescriptions, player, onlyUiBlock: false);

    /// <summary>True unless the button is greyed out. It may refuse presses nevertheless.</summary>
    public bool IsUiEnabled(Player player) => CheckAll(StatusDescriptions, player, onlyUiBlock: true);

    public bool IsVisible(Player player) => CheckAll(VisibleStatusDescriptions, player, onlyUiBlock: false);

    static bool CheckAll(List<EnableStatusDescription> checkers, Player player, bool onlyUiBlock)
    {
        foreach (var checker in checkers)
            if ((checker.UiBlock || !onlyUiBlock) && !checker.Check(player))
                return false;
        return true;
    }
}

/// <summary>One condition of a HUD button. Polled every frame, so it must not allocate.</summary>
public abstract class EnableStatusDescription(DataNode node)
{
    /// <summary>The value that the condition must have.</summary>
    [DslField("require_state")]
    public bool RequirementState { get; } = node.GetBool("require_state", true);

    /// <summary>Whether a failure also greys the button out.</summary>
    public bool UiBlock { get; } = node.GetBool("ui_block", true);

    public abstract bool Check(Player player);
}

/// <summary>Tests that the character is busy, and in none of the excepted states.</summary>
public class UnbrokenCharacterActionEnableStatusDescription(DataNode node) : EnableStatusDescription(node)
{
    [DslField("except", "states")]
    public List<string> ExceptStates { get; } = node.GetStringList("except");

    protected virtual string StateId => StateIds.Busy;

    public sealed override bool Check(Player player)
    {
        var states = player.Character.States;
        var isActive = states[StateId].Activated;
        foreach (var id in ExceptStates)
            isActive &= !states[id].Activated;
        return isActive == RequirementState;
    }
}

/// <summary>Tests that the character is in one state, and in none of the excepted ones.</summary>
public sealed class CharacterStateEnableStatusDescription(DataNode node)
    : UnbrokenCharacterActionEnableStatusDescription(node)
{
    [DslField(type: "states")]
    public string State { get; } = node.GetString("state");

    protected override string StateId => State;
}

public class PlayerRequirementEnableStatusDescription(DataNode node) : EnableStatusDescription(node)
{
    [DslField(type: "requirements")]
    public string RequirementId { get; } = node.GetString("requirement_id");

    public sealed override bool Check(Player player) =>
        player.References.Requirements[RequirementId].Check(GetEntity(player)) == RequirementState;

    protected virtual IEntity GetEntity(Player player) => player;
}

sealed class EnableStatusDescriptionTypes : TypeTable<EnableStatusDescription>
{
    public EnableStatusDescriptionTypes()
    {
        Add<CharacterStateEnableStatusDescription>("character_state");
        Add<PlayerRequirementEnableStatusDescription>("player_requirement");
        Add<UnbrokenCharacterActionEnableStatusDescription>("action_unbroken");
    }
}
