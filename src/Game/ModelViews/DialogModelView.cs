using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>A request to open a screen dialog: its id and parameters.</summary>
public sealed record DialogParams(string IdDialog, IReadOnlyDictionary<string, object?>? Param = null);

/// <summary>
/// Scene-independent entry point for opening dialogs. A scene binds its dialog hosts on load and unbinds them on
/// unload; requests made between scenes are dropped.
/// </summary>
public sealed class DialogModelView : IDisposable
{
    /// <summary>Template paths of dialogs that belong to no scene and are instantiated on demand.</summary>
    static readonly Dictionary<string, string> PathsByNames = new()
    {
        ["lift_dialog"] = "Prefabs/Ui/LiftDialog",
        ["daily_login_supply_dialog"] = "Prefabs/Ui/DailyLoginDialog/DailyLoginSupplyDialog",
    };

    readonly OrderedDictionary<string, InstantiatedDialog> instantiated = [];
    readonly List<InstantiatedDialog> open = [];

    sealed class InstantiatedDialog(Component view, Action? released)
    {
        public readonly Component View = view;
        public readonly Action? Released = released;
        public Action? RequestClose;
        public bool CloseOnBack;
        public bool IsOpen;
    }

    public DialogModelView() => Selection.Selected += Open;

    public event Action<IScreenDialog>? OnDialogShow;
    public event Action<IScreenDialog>? OnDialogHide;

    /// <summary>Raised when the screen dialog host is replaced or cleared.</summary>
    public event Action? OnDialogsChanged;
    public event Action? OnInstantiatedDialogShown;

    public Selection<DialogParams> Selection { get; } = new();

    public IScreenDialogs? Dialogs { get; private set; }

    public IOverlayDialogs? OverlayDialogsController { get; private set; }

    /// <summary>Open overlay dialogs, topmost last. The dialogs add and remove themselves.</summary>
    public List<IOverlayDialog> CurrentOverlayDialogs { get; } = [];

    public bool HasOpenInstantiatedDialog => open.Count > 0;

    public bool IsAnyOpen =>
        Dialogs?.CurrentDialog is not null || CurrentOverlayDialogs.Count > 0 || HasOpenInstantiatedDialog;

    /// <summary>
    /// Real time in seconds at which something other than the back key last closed a dialog or build mode, or a dialog was closed
    /// empty.
    /// </summary>
    public double LastSelfClose { get; set; } = double.NegativeInfinity;

    /// <summary>Parent object for dialogs instantiated at run time.</summary>
    public SceneObject? InstantiatedDialogParent =>
        OverlayDialogsController?.DialogsCanvas is { } overlay && overlay.Exists() ? overlay
        : Dialogs?.DialogsCanvas is { } screen && screen.Exists() ? screen
        : null;

    public void Open(string dialogId, IReadOnlyDictionary<string, object?>? parameters = null) =>
        Selection.Item = new DialogParams(dialogId, parameters);

    public void SetDialogs(IScreenDialogs? dialogs)
    {
        if (Dialogs == dialogs)
            return;
        StopRelaying();
        Dialogs = dialogs;
        if (dialogs is not null)
        {
            dialogs.OnDialogShow += RelayShow;
            dialogs.OnDialogHide += RelayHide;
        }
        OnDialogsChanged?.Invoke();
    }

    public void ClearDialogs() => SetDialogs(null);

    public void SetOverlayDialogs(IOverlayDialogs? dialogs)
    {
        if (OverlayDialogsController is not null && OverlayDialogsController != dialogs)
            ClearInstantiatedDialogs();
        OverlayDialogsController = dialogs;
    }

    /// <summary>Unbinds the unloading scene's instantiated and screen dialogs.</summary>
    public void ClearOverlayDialogs()
    {
        ClearInstantiatedDialogs();
        ClearDialogs();
    }

    /// <summary>Hides every dismissible overlay dialog, topmost first.</summary>
    public void HideAllOverlayDialogs()
    {
        for (var i = CurrentOverlayDialogs.Count - 1; i >= 0; i--)
            if (
                i < CurrentOverlayDialogs.Count
                && CurrentOverlayDialogs[i] is { IsShow: true, CanBeDismissedExternally: true } dialog
            )
                dialog.Hide();
    }

    public void SetMainUiVisibility(bool visibility) => Dialogs?.SetMainUiVisibility(visibility);

    /// <summary>Returns the dialog with this id, instantiating it hidden if needed; null if that fails.</summary>
    /// <param name="preparationParent">Its parent until it is shown.</param>
    /// <param name="released">Called once when the dialog is released.</param>
    public T? InstantiateDialog<T>(string dialogId, SceneObject preparationParent, Action? released = null)
        where T : Component
    {
        if (string.IsNullOrEmpty(dialogId))
            throw new ArgumentException("Dialog id is empty.", nameof(dialogId));
        ArgumentNullException.ThrowIfNull(preparationParent);
        if (Find(dialogId) is { } existing)
            return existing.View as T
                ?? throw new InvalidOperationException(
                    $"Instantiated dialog '{dialogId}' is owned as '{existing.View.GetType().Name}', not '{typeof(T).Name}'."
                );
        if (
            !PathsByNames.TryGetValue(dialogId, out var path)
            || World.Current.Assets.Find<Template>(path) is not { } template
        )
            return null;
        var instance = template.Create(preparationParent);
        if (instance.GetComponent<T>() is not { } view)
        {
            instance.Destroy();
            return null;
        }
        instance.Name = dialogId;
        instance.Active = false;
        instantiated.Add(dialogId, new InstantiatedDialog(view, released));
        return view;
    }

    public bool HasInstantiatedDialog(string dialogId) => Find(dialogId) is not null;

    public Component? GetInstantiatedDialog(string dialogId) => Find(dialogId)?.View;

    /// <summary>Returns false if the dialog is already open or cannot be shown.</summary>
    /// <param name="requestClose">Asks the dialog's owner to close it.</param>
    public bool ShowInstantiatedDialog(string dialogId, bool closeOnBack, Action? requestClose = null)
    {
        if (Find(dialogId) is not { IsOpen: false } dialog || InstantiatedDialogParent is not { } parent)
            return false;
        dialog.View.Object.SetParent(parent);
        (dialog.RequestClose, dialog.CloseOnBack, dialog.IsOpen) = (requestClose, closeOnBack, true);
        open.Add(dialog);
        dialog.View.Object.Active = true;
        AnalyticsService.RunIsolated(() => OnInstantiatedDialogShown?.Invoke());
        return true;
    }

    /// <summary>Hides the dialog but keeps it for reuse.</summary>
    public bool HideInstantiatedDialog(string dialogId)
    {
        if (Find(dialogId) is not { } dialog)
            return false;
        Close(dialog);
        dialog.View.Object.Active = false;
        return true;
    }

    public bool ReleaseInstantiatedDialog(string dialogId)
    {
        if (Find(dialogId) is not { } dialog)
            return false;
        instantiated.Remove(dialogId);
        Release(dialog);
        return true;
    }

    /// <summary>Routes the back key to the last opened dialog, which consumes it even if it does not close.</summary>
    public bool TryHandleInstantiatedDialogBack()
    {
        if (open.Count == 0)
            return false;
        if (open[^1] is { CloseOnBack: true } dialog)
            dialog.RequestClose?.Invoke();
        return true;
    }

    public void Dispose()
    {
        StopRelaying();
        ClearInstantiatedDialogs();
        Selection.Selected -= Open;
    }

    void Open(Selection<DialogParams> selection, DialogParams? oldItem, DialogParams? newItem)
    {
        if (newItem is not null)
            Dialogs?.ShowDialog(newItem.IdDialog, newItem.Param);
    }

    void RelayShow(IScreenDialog dialog) => OnDialogShow?.Invoke(dialog);

    void RelayHide(IScreenDialog dialog) => OnDialogHide?.Invoke(dialog);

    void StopRelaying()
    {
        if (Dialogs is null)
            return;
        Dialogs.OnDialogShow -= RelayShow;
        Dialogs.OnDialogHide -= RelayHide;
    }

    /// <summary>Also releases an entry whose view was destroyed elsewhere.</summary>
    InstantiatedDialog? Find(string dialogId)
    {
        if (!instantiated.TryGetValue(dialogId, out var dialog))
            return null;
        if (dialog.View.Exists())
            return dialog;
        instantiated.Remove(dialogId);
        Release(dialog);
        return null;
    }

    void Close(InstantiatedDialog dialog)
    {
        open.Remove(dialog);
        (dialog.RequestClose, dialog.CloseOnBack, dialog.IsOpen) = (null, false, false);
    }

    void Release(InstantiatedDialog dialog)
    {
        Close(dialog);
        AnalyticsService.RunIsolated(() => dialog.Released?.Invoke());
        if (!dialog.View.Exists())
            return;
        dialog.View.Object.Active = false;
        dialog.View.Object.Destroy();
    }

    void ClearInstantiatedDialogs()
    {
        var released = instantiated.Values.ToArray();
        instantiated.Clear();
        foreach (var dialog in released)
            Release(dialog);
    }
}
