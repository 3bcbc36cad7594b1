/*
 * Runs actions that stay open with an overlay dialog until the player answers, the dialog is
 * hidden or a watched state changes. The base class finds a free dialog, lets the subclass fill
 * it, shows it and blocks the character if asked to. An answer arrives in OnAnswer, which calls
 * the subclass's OnConfirmed for a confirmation. Completion only ends the action; Disposed then
 * frees the character and hides a dialog that is still open. Subclasses supply the content and
 * what a confirmation does.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Actions.Dialogs;

/// <summary>
/// Shows one of the scene's shared overlay dialogs and waits for the answer. If the dialog is in use, the action
/// completes without touching it or the character.
/// </summary>
public abstract class OverlayDialogLocationActionBase<TDescription, TDialog>(
    TDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<TDescription>(description, context, owner, target)
    where TDescription : LocationActionDescriptionBase
    where TDialog : class, IConfirmDialog
{
    // Non-null only if this action has shown the dialog.
    TDialog? dialog;
    /// <summary>
    /// True once an answer has ended the action. A confirmation that keeps the dialog open leaves
    /// it false, so Disposed still hides the dialog later.
    /// </summary>
    bool isAnswered;

    /// <summary>Whether the character is busy while the dialog is open.</summary>
    protected virtual bool HoldsCharacter => true;

    /// <summary>False for a dialog that stays open and can be confirmed again.</summary>
    protected virtual bool CompletesOnConfirm => true;

    protected TDialog? Dialog => dialog;

    /// <summary>
    /// The dialog is not null here: OnStart either stores it or completes the action, and a
    /// completed action gets no more updates.
    /// </summary>
    public override void Update(double deltaTime)
    {
        if (HoldsCharacter)
            Character.ClearDpadSpeed();
        // Hiding the dialog from code gives no answer.
        if (!dialog!.IsShow)
            Complete();
    }

    /// <summary>Overridden if several dialogs have the interface.</summary>
    protected virtual TDialog? GetDialog(IOverlayDialogs dialogs) => dialogs.Find<TDialog>();

    /// <summary>
    /// Runs before the dialog is shown and before the Dialog property is set, so use the parameter
    /// here.
    /// </summary>
    protected abstract void SetupDialog(TDialog dialog);

    protected virtual void OnConfirmed() { }

    protected override void OnStart()
    {
        FaceTarget();
        // No controller, no matching dialog and a dialog in use all end here. The field stays
        // null, which tells Disposed that there is nothing to undo.
        if (
            Context.DialogModelView.OverlayDialogsController is not { } dialogs
            || GetDialog(dialogs) is not { CanBeUsed: true } free
        )
        {
            Complete();
            return;
        }
        SetupDialog(free);
        dialog = free;
        // Subscribed before Show, so no answer can come too early.
        dialog.AddOnConfirm(OnAnswer);
        dialog.Show();
        // Applies even when the character is not held. The states changed below are not among the
        // watched ones, so the action does not complete itself.
        CompleteOnChange(StateIds.CancelAction, StateIds.Auto);
        if (!HoldsCharacter)
            return;
        Deactivate(StateIds.Stealth, StateIds.Default);
        Activate(StateIds.Busy);
    }

    /// <summary>
    /// Undoes what OnStart did to Default and Busy. Stealth stays off, since whether it was on
    /// before is not recorded.
    /// </summary>
    protected override void Disposed()
    {
        if (dialog is null)
            return;
        if (HoldsCharacter)
        {
            Activate(StateIds.Default);
            Deactivate(StateIds.Busy);
        }
        if (!isAnswered && dialog.IsShow)
            dialog.Hide();
    }

    /// <summary>
    /// A refusal completes without OnConfirmed. A confirmation runs it, then completes only if
    /// CompletesOnConfirm is true; otherwise the dialog can be confirmed again. A confirmation that
    /// arrives after a state change has completed the action has no effect, so nothing is charged.
    /// </summary>
    void OnAnswer(bool confirmed)
    {
        isAnswered = !confirmed || CompletesOnConfirm;
        if (confirmed && !IsComplete)
            OnConfirmed();
        if (isAnswered)
            Complete();
    }
}

public class OverlayDialogLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    [DslField("content_view_id", "content_view", Required = true)]
    public string ContentId { get; } = node.GetString("content_view_id");
}

public sealed class CustomNotifyDialogLocationAction(
    OverlayDialogLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : OverlayDialogLocationActionBase<OverlayDialogLocationActionDescription, IContentDialog>(
        description,
        context,
        owner,
        target
    )
{
    protected override IContentDialog? GetDialog(IOverlayDialogs dialogs) => dialogs.CustomNotifyDialog;

    protected override void SetupDialog(IContentDialog dialog) => dialog.Setup(Description.ContentId);
}

public sealed class ActionStacksPayLocationActionDescription(string id, DataNode node)
    : OverlayDialogLocationActionDescription(id, node)
{
    [DslField(type: "actions", Required = true)]
    public string ActionId { get; } = node.GetString("action_id");
}

/// <summary>Offers a configured action for its price in items.</summary>
public sealed class ActionStacksPayLocationAction(
    ActionStacksPayLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : OverlayDialogLocationActionBase<ActionStacksPayLocationActionDescription, IStacksPayDialog>(
        description,
        context,
        owner,
        target
    )
{
    /// <summary>
    /// One object supplies both the price shown and the action made on confirmation, so the two
    /// cannot come from different entries.
    /// </summary>
    readonly ActionDescription action = context.References.Actions[description.ActionId];

    protected override void SetupDialog(IStacksPayDialog dialog) =>
        dialog.Setup(Character, action.Price, Description.ContentId, requirementCheck: true);

    protected override void OnConfirmed() => action.TryMake(Context.Player, CreateRuleArguments());
}

/// <summary>Offers to open a door for the price that it names.</summary>
public sealed class OpenLockedLocationDoorLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
)
    : OverlayDialogLocationActionBase<SimpleLocationActionDescription, IStacksPayDialog>(
        description,
        context,
        owner,
        target
    )
{
    /// <summary>
    /// The price id is read from the door itself, so this action needs a target, unlike the others
    /// here.
    /// </summary>
    readonly IPrice price = context.References.Prices[target.GetValue<string>(PropertyKeys.PriceId)];

    /// <summary>
    /// The character can move while the dialog is open, and its Stealth, Default and Busy states
    /// are left as they are.
    /// </summary>
    protected override bool HoldsCharacter => false;

    protected override void SetupDialog(IStacksPayDialog dialog) =>
        dialog.Setup(Character, price, "open_locked_location_door", requirementCheck: true);

    protected override void OnConfirmed()
    {
        // Checked again because the player's means may have changed while the dialog was open. The
        // trigger is set only after payment, so an unaffordable price leaves the door's trigger
        // alone.
        if (!price.Check(Context.Player, Arguments.None))
            return;
        price.Pay(Context.Player, Arguments.None);
        Context.LocationModel.SetTrigger(Target!.GetValue<string>(PropertyKeys.TriggerId), true);
    }
}
