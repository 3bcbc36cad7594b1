using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene;
using Emberhold.Game.Core;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// Shows a scene's screen dialogs one at a time and hides the main UI meanwhile. Dialogs are opened through the
/// <see cref="DialogModelView"/> it is bound to, not by calling it directly.
/// </summary>
public sealed class DialogsController : ControllerBase, IScreenDialogs
{
    readonly Dictionary<string, DialogController> byId = [];

    public event Action<IScreenDialog>? OnDialogShow;
    public event Action<IScreenDialog>? OnDialogHide;

    /// <summary>Raised when any dialog is next hidden, then cleared.</summary>
    public event Action<DialogController>? OnCurrentDialogHide;

    public SceneObject? DialogsCanvas { get; set; }

    /// <summary>The dialogs it owns; other scenes can add external ones.</summary>
    public List<DialogController> Dialogs { get; set; } = [];

    /// <summary>Null for the application-wide dialogs.</summary>
    public IMainSceneController? SceneController { get; private set; }

    public DialogController? CurrentDialog { get; private set; }

    IScreenDialog? IScreenDialogs.CurrentDialog => CurrentDialog;

    public void Init(GameManager manager, IMainSceneController? sceneController)
    {
        SceneController = sceneController;
        foreach (var dialog in Dialogs)
        {
            dialog.Init(manager, this);
            byId[dialog.DialogId] = dialog;
        }
        CallInited();
    }

    public void ShowDialog(string nameDialog, IReadOnlyDictionary<string, object?>? param)
    {
        if (!byId.TryGetValue(nameDialog, out var dialog))
        {
            AnalyticsService.TrackClientError($"Dialog controller not found: '{nameDialog}'");
            return;
        }
        var prevName = "";
        if (CurrentDialog.Exists())
        {
            prevName = CurrentDialog.DialogId;
            HideDialog();
            // A hide handler opened another dialog; the later request wins.
            if (CurrentDialog.Exists())
                return;
        }
        SetMainUiVisibility(false);
        CurrentDialog = dialog;
        dialog.Show(prevName, param);
        // A dialog may close itself from OnShow.
        if (CurrentDialog == dialog)
            OnDialogShow?.Invoke(dialog);
    }

    public bool Contains(string dialogId) => byId.ContainsKey(dialogId);

    public void HideDialog()
    {
        var dialog = CurrentDialog;
        // Cleared first, because a handler may open another dialog.
        CurrentDialog = null;
        if (!dialog.Exists())
            return;
        try
        {
            dialog.Hide();
            var hidden = OnCurrentDialogHide;
            OnCurrentDialogHide = null;
            hidden?.Invoke(dialog);
            OnDialogHide?.Invoke(dialog);
        }
        finally
        {
            if (CurrentDialog is null)
                SetMainUiVisibility(true);
        }
    }

    public void SetMainUiVisibility(bool visibility) => SceneController?.UiController?.EnableUi(visibility);

    /// <summary>
    /// Adds the dialogs of an additively loaded scene, which initialises and disposes them itself. Throws on a
    /// duplicate id.
    /// </summary>
    public void AddExternalDialogs(IEnumerable<DialogController> dialogs)
    {
        foreach (var dialog in dialogs)
            byId.Add(dialog.DialogId, dialog);
    }

    /// <summary>Throws if the dialog is missing or has another type.</summary>
    public T GetDialogController<T>(string dialogName)
        where T : DialogController => (T)byId[dialogName];

    protected override void OnDispose()
    {
        OnDialogHide = null;
        OnCurrentDialogHide = null;
        foreach (var dialog in Dialogs)
            dialog.Dispose();
        byId.Clear();
        CurrentDialog = null;
    }
}
