using System.Collections;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Dialogs.Startup;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>Owns the system dialogs, which exist before any scene and outlive them all.</summary>
public sealed class ModalDialogsManager : Component, IConnectionDialogs, ISocialDialogs, IPurchaseDialogs
{
    public const string TemplatePath = "Ui/SystemDialogs";

    readonly Queue<(string Caption, string Text)> messages = [];

    public LoadProgressDialogController LoadProgressDialog { get; set; } = null!;

    public CloseAppDialogController CloseAppDialog { get; set; } = null!;

    public ConnectionLostDialogController ConnectionLostDialog { get; set; } = null!;

    public ConnectionWaitDialogController ConnectionWaitDialogController { get; set; } = null!;

    public ServerSelectionDialogController ServerSelectionDialogController { get; set; } = null!;

    public LicenseDialogController LicenseDialogController { get; set; } = null!;

    public PatchNoteDialogContoller PatchNoteDialogContoller { get; set; } = null!;

    public UpdateGameDialogController UpdateGameDialogController { get; set; } = null!;

    public ActionInProgressDialog ActionInProgressDialog { get; set; } = null!;

    public SystemRequirementsDialogController SystemRequirementsDialogController { get; set; } = null!;

    public YesNowNotifyDialog ResetGameProgressDialog { get; set; } = null!;

    public RestoreProgressDialog RestoreProgressDialog { get; set; } = null!;

    public NotifyAndQuitDialog NotifyAndQuitDialog { get; set; } = null!;

    public RenameDialogController RenameDialog { get; set; } = null!;

    public SystemNotificationDialog SystemNotificationDialog { get; set; } = null!;

    public ShowMessageNotifyDialog ShowMessageNotifyDialog { get; set; } = null!;

    public StartupSounds? StartupSounds { get; set; }

    ModalDialogController[] Dialogs =>
        [
            CloseAppDialog,
            LoadProgressDialog,
            ConnectionLostDialog,
            ServerSelectionDialogController,
            LicenseDialogController,
            PatchNoteDialogContoller,
            UpdateGameDialogController,
            ActionInProgressDialog,
            SystemRequirementsDialogController,
            ResetGameProgressDialog,
            RestoreProgressDialog,
            RenameDialog,
            ConnectionWaitDialogController,
            ShowMessageNotifyDialog,
            NotifyAndQuitDialog,
        ];

    /// <summary>Must be called before any dialog is shown.</summary>
    public void Init(GameManager manager)
    {
        foreach (var dialog in Dialogs)
            dialog.Init(manager);
    }

    public void Dispose()
    {
        foreach (var dialog in Dialogs)
            dialog.Dispose();
    }

    /// <summary>Shows the fatal "server unreachable" dialog, which only offers to quit.</summary>
    public void ShowConnectionNotFoundDialog(string? failCode) =>
        ShowFatal("ui_connection_lost_dialog_caption", "ui_connection_lost_dialog_message", failCode);

    /// <summary>Shows the fatal internal error dialog.</summary>
    public void ShowProcessingErrorDialog(string? failCode) =>
        ShowFatal("system_requirements_dialog_title", "ui_processing_error_dialog_text", failCode);

    void IConnectionDialogs.Follow(IBtlConnectManager btlConnectManager)
    {
        ConnectionLostDialog.InitBtlConnect(btlConnectManager);
        ConnectionWaitDialogController.InitBtlConnect(btlConnectManager);
    }

    void IConnectionDialogs.ShowConnectionNotFound(string failCode) => ShowConnectionNotFoundDialog(failCode);

    void IConnectionDialogs.ShowUpdateGame() => UpdateGameDialogController.Show();

    void IConnectionDialogs.ShowMessage(string caption, string text)
    {
        messages.Enqueue((caption, text));
        if (messages.Count == 1)
            StartRoutine(ShowMessages());
    }

    void IPurchaseDialogs.SetPurchaseInProgress(bool isInProgress)
    {
        if (isInProgress)
            ActionInProgressDialog.Show();
        else
            ActionInProgressDialog.Hide();
    }

    void IPurchaseDialogs.ShowPurchaseMessage(string captionTerm, string textTerm) =>
        ((IConnectionDialogs)this).ShowMessage(TextHelper.Translate(captionTerm), TextHelper.Translate(textTerm));

    Task<bool> ISocialDialogs.AskToLoadProgress()
    {
        var completion = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        LoadProgressDialog.OnHideDialog = completion.SetResult;
        LoadProgressDialog.Show();
        return completion.Task;
    }

    async Task<bool> ISocialDialogs.ConfirmRestore(string playerName, string uid)
    {
        var isConfirmed = false;
        var hidden = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        RestoreProgressDialog.AddOnConfirm(answer => isConfirmed = answer);
        RestoreProgressDialog.DialogHidden += hidden.SetResult;
        RestoreProgressDialog.Setup(playerName, uid);
        RestoreProgressDialog.Show();
        await hidden.Task;
        return isConfirmed;
    }

    /// <summary>Shows the queued messages one at a time.</summary>
    IEnumerator ShowMessages()
    {
        while (messages.TryPeek(out var message))
        {
            while (!ShowMessageNotifyDialog.CanBeUsed)
                yield return null;
            messages.Dequeue();
            ShowMessageNotifyDialog.SetText(message.Caption, message.Text);
            ShowMessageNotifyDialog.Show();
        }
    }

    void ShowFatal(string caption, string text, string? failCode)
    {
        // The boot may have failed before the dialogs were initialized.
        NotifyAndQuitDialog.Init(GameManager.Instance!);
        NotifyAndQuitDialog.SetTerm(caption, text);
        NotifyAndQuitDialog.SetFailCode(failCode);
        NotifyAndQuitDialog.Show();
    }
}
