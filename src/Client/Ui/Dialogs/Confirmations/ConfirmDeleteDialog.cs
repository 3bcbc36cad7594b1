using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;

namespace Emberhold.Client.Ui.Dialogs.Confirmations;

/// <summary>Confirms destroying an item or a structure. Only the caller that opened it receives the answer.</summary>
public sealed class ConfirmDeleteDialog : YesNowNotifyDialog
{
    public CustomText QuestionLabel { get; set; } = null!;

    public override bool IsIrreversible => true;

    /// <summary>Shows the question. Returns false, and drops the callback, if the dialog is busy.</summary>
    /// <param name="name">The translated name of the thing to destroy.</param>
    public bool Ask(string name, Action<bool> onClose)
    {
        if (!CanBeUsed)
            return false;
        QuestionLabel.Text = World.Texts.Translate("ui_delete_dialog_question", name);
        AddOnConfirm(onClose);
        Show();
        return true;
    }
}
