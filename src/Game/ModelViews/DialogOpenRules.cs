/*
 * Lets game rules depend on whether a dialog is open. A requirement computes the answer on demand
 * from the dialog models, while the observer listens to the same model that its requirement reads
 * and reports when the answer may have changed. The type tables register both under one name, so a
 * rename must be made in both.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>Met while the given screen dialog is open.</summary>
public sealed class DialogOpenIsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "dialogs")]
    public string DialogId { get; } = node.GetString("dialog_id");

    /// <summary>Selects the current scene's dialogs ("main") or the application's ("modal").</summary>
    [DslAllowedValues("main", "modal")]
    readonly string dialogScope = node.GetString("dialog_scope", "main");

    /// <summary>
    /// Ignores case, so "Modal" also selects the application's dialogs; values other than "modal"
    /// select the scene's.
    /// </summary>
    public DialogModelView GetDialogModelView(IEntity entity) =>
        dialogScope.Equals("modal", StringComparison.OrdinalIgnoreCase)
            ? entity.Context.ModelView.ModalDialogModelView
            : entity.Context.ModelView.DialogsModel;

    /// <summary>
    /// An empty id is never met, nor is any id while no dialog host is bound. The ids must match
    /// exactly, including case.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        DialogId != ""
        && GetDialogModelView(entity).Dialogs?.CurrentDialog is { IsShow: true } dialog
        && dialog.Exists()
        && dialog.DialogId == DialogId;
}

public sealed class AnyDialogOpenRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => entity.Context.ModelView.IsAnyDialogOpen;
}

/// <summary>Raises a change when the dialog opens or closes.</summary>
public sealed class DialogOpenIsRequirementObserver(IEntity player, DialogOpenIsRequirement requirement)
    : RequirementObserver<DialogOpenIsRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        // Kept in a local so that unsubscribing reaches the same model. The model outlives its
        // hosts and relays their events, so the subscription survives a change of host.
        var dialogs = Requirement.GetDialogModelView(Player);
        dialogs.OnDialogShow += OnShow;
        dialogs.OnDialogHide += OnHide;
        // Replacing or clearing the host can change the answer without a show or hide event being
        // relayed.
        dialogs.OnDialogsChanged += NotifyIfChanged;
        return () =>
        {
            dialogs.OnDialogShow -= OnShow;
            dialogs.OnDialogHide -= OnHide;
            dialogs.OnDialogsChanged -= NotifyIfChanged;
        };
    }

    void OnShow(IScreenDialog dialog)
    {
        if (dialog.DialogId == Requirement.DialogId)
            NotifyIfChanged(true);
    }

    /// <summary>
    /// Hiding another dialog is ignored, since it says nothing about the one required.
    /// </summary>
    void OnHide(IScreenDialog dialog)
    {
        if (dialog.DialogId == Requirement.DialogId)
            NotifyIfChanged(false);
    }
}

sealed class DialogRequirementTypes : TypeTable<IRequirement>
{
    public DialogRequirementTypes()
    {
        Add<DialogOpenIsRequirement>("ui_is_dialog_opened");
        Add<AnyDialogOpenRequirement>("ui_is_any_dialog_opened");
    }
}

sealed class DialogRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public DialogRequirementObserverTypes() => Add<DialogOpenIsRequirementObserver>("ui_is_dialog_opened");
}
