using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>Asks for a screen dialog, by its id and with what that dialog reads.</summary>
public sealed record DialogParams(string IdDialog, IReadOnlyDictionary<string, object?>? Param = null);

/// <summary>
/// Where everybody asks for dialogs, whichever scene shows them. A scene binds what it shows them with when it begins and
/// unbinds it when it ends; what is asked for between two scenes is not shown later.
/// </summary>
public sealed class DialogModelView : IDisposable
{
    /// <summary>Those that no scene has: they are made when they are first needed.</summary>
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

    /// <summary>Another scene shows the screen dialogs, or none does.</summary>
    public event Action? OnDialogsChanged;
    public event Action? OnInstantiatedDialogShown;

    /// <summary>Write here what is to be opened.</summary>
    public Selection<DialogParams> Selection { get; } = new();

    public IScreenDialogs? Dialogs { get; private set; }

    public IOverlayDialogs? OverlayDialogsController { get; private set; }

    /// <summary>Those that are shown, the topmost last. They keep the list themselves.</summary>
    public List<IOverlayDialog> CurrentOverlayDialogs { get; } = [];

    public bool HasOpenInstantiatedDialog => open.Count > 0;

    /// <summary>What dialogs made at run time hang below.</summary>
    public SceneObject? InstantiatedDialogParent =>
        OverlayDialogsController?.DialogsCanvas is { } overlay && overlay.Exists() ? overlay
        : Dialogs?.DialogsCanvas is { } screen && screen.Exists() ? screen
        : null;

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

    /// <summary>The scene ends, and its screen dialogs with it.</summary>
    public void ClearOverlayDialogs()
    {
        ClearInstantiatedDialogs();
        ClearDialogs();
    }

    /// <summary>All that the player may leave unanswered, the topmost first.</summary>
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

    /// <summary>The dialog of this id, made hidden if there is none yet. None when it cannot be made.</summary>
    /// <param name="preparationParent">Where it waits until it is shown.</param>
    /// <param name="released">Called once, when it is gone.</param>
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
        var made = template.Create(preparationParent);
        if (made.GetComponent<T>() is not { } view)
        {
            made.Destroy();
            return null;
        }
        made.Name = dialogId;
        made.Active = false;
        instantiated.Add(dialogId, new InstantiatedDialog(view, released));
        return view;
    }

    public bool HasInstantiatedDialog(string dialogId) => Find(dialogId) is not null;

    /// <summary>False when it is open already, or cannot be shown.</summary>
    /// <param name="requestClose">Asks its owner to close it.</param>
    public bool ShowInstantiatedDialog(string dialogId, bool closeOnBack, Action? requestClose = null)
    {
        if (Find(dialogId) is not { IsOpen: false } dialog || InstantiatedDialogParent is not { } parent)
            return false;
        dialog.View.Object.SetParent(parent);
        (dialog.RequestClose, dialog.CloseOnBack, dialog.IsOpen) = (requestClose, closeOnBack, true);
        open.Add(dialog);
        dialog.View.Object.Active = true;
        Guard(OnInstantiatedDialogShown);
        return true;
    }

    /// <summary>It can be shown again.</summary>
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

    /// <summary>The player wants to go back: the dialog opened last takes that, even if it does not close.</summary>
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

    /// <summary>One that somebody else destroyed is released here.</summary>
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
        Guard(dialog.Released);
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

    static void Guard(Action? call)
    {
        try
        {
            call?.Invoke();
        }
        catch (Exception fault)
        {
            AnalyticsService.TrackException(fault);
        }
    }
}
