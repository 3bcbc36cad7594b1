using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Kit;
using Emberhold.Game.Core;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// Shows the screen dialogs of a scene, one at a time, and hides the rest of the interface meanwhile. Nobody calls it to
/// open one: that is asked of the <see cref="DialogModelView"/> which it is bound to.
/// </summary>
public sealed class DialogsController : ControllerBase, IScreenDialogs
{
    readonly Dictionary<string, DialogController> byId = [];

    public event Action<IScreenDialog>? OnDialogShow;
    public event Action<IScreenDialog>? OnDialogHide;

    /// <summary>Told of the next hiding, whatever is hidden, and then forgotten.</summary>
    public event Action<DialogController>? OnCurrentDialogHide;

    public SceneObject? DialogsCanvas { get; set; }

    /// <summary>Its own; other scenes may lend it theirs.</summary>
    public List<DialogController> Dialogs { get; set; } = [];

    /// <summary>None for the dialogs that belong to the game itself.</summary>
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
            // Whoever heard of that opened another one, which was asked for last.
            if (CurrentDialog.Exists())
                return;
        }
        SetMainUiVisibility(false);
        CurrentDialog = dialog;
        dialog.Show(prevName, param);
        // One that finds nothing to show closes itself at once.
        if (CurrentDialog == dialog)
            OnDialogShow?.Invoke(dialog);
    }

    public void HideDialog()
    {
        var dialog = CurrentDialog;
        // Whoever hears of it may open another one at once.
        CurrentDialog = null;
        if (!dialog.Exists())
            return;
        dialog.Hide();
        var hidden = OnCurrentDialogHide;
        OnCurrentDialogHide = null;
        hidden?.Invoke(dialog);
        OnDialogHide?.Invoke(dialog);
        if (CurrentDialog is null)
            SetMainUiVisibility(true);
    }

    public void SetMainUiVisibility(bool visibility) => SceneController?.UiController?.EnableUi(visibility);

    /// <summary>
    /// Lends it dialogs of a scene that was loaded beside its own, which begins and ends them itself. An id that is taken
    /// is a fault.
    /// </summary>
    public void AddExternalDialogs(IEnumerable<DialogController> dialogs)
    {
        foreach (var dialog in dialogs)
            byId.Add(dialog.DialogId, dialog);
    }

    /// <summary>One that must be there, and of this class.</summary>
    public T GetDialogController<T>(string dialogName)
        where T : DialogController => (T)byId[dialogName];

    public override void Dispose()
    {
        OnDialogHide = null;
        OnCurrentDialogHide = null;
        foreach (var dialog in Dialogs)
            dialog.Dispose();
        byId.Clear();
        CurrentDialog = null;
        CallDispose();
    }
}
