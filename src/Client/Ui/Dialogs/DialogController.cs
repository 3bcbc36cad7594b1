using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Scene;
using Emberhold.Game.Model;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// Base class of full-screen dialogs. Subclasses show and hide their content in <see cref="OnShow"/> and
/// <see cref="OnHide"/>, and close themselves through their <see cref="DialogsController"/>.
/// </summary>
public abstract class DialogController : ControllerBase, IScreenDialog
{
    static readonly Dictionary<string, object?> NoParams = [];

    IReadOnlyDictionary<string, object?> param = NoParams;

    public bool IsShow { get; private set; }

    /// <summary>Id of the dialog that this one replaced, or empty.</summary>
    public string PrevDialogName { get; private set; } = "";

    public abstract string DialogId { get; }

    protected GameManager Manager { get; private set; } = null!;

    protected Player Player => Manager.Player!;

    protected DialogsController? DialogsController { get; private set; }

    protected IMainSceneController? SceneController { get; private set; }

    protected IUiController? UiController { get; private set; }

    protected InputContext Input => Manager.InputController.InputContext;

    /// <summary>False while a modal dialog covers it and owns the keys.</summary>
    protected bool HasFocus => IsShow && Manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count == 0;

    public void Init(GameManager manager, DialogsController dialogsController)
    {
        Manager = manager;
        SetDialogsController(dialogsController);
        SceneController = dialogsController.SceneController;
        UiController = SceneController?.UiController;
        OnInit();
        manager.World.Texts.LanguageChanged += LocalizeCallback;
        UntilDisposed.Add(() => manager.World.Texts.LanguageChanged -= LocalizeCallback);
        CallInited();
    }

    public void SetDialogsController(DialogsController dialogs) => DialogsController = dialogs;

    internal void Show(string prevName, IReadOnlyDictionary<string, object?>? param)
    {
        this.param = param ?? NoParams;
        PrevDialogName = prevName;
        IsShow = true;
        OnShow();
    }

    /// <summary>Hides the dialog without notifying its controller; for scene teardown.</summary>
    public void Hide()
    {
        IsShow = false;
        OnHide();
    }

    public void NativeReturn() => OnNativeReturn();

    public void LocalizeCallback() => Localize();

    /// <summary>Returns an opening parameter. Throws if its value has another type.</summary>
    public T GetParam<T>(string key, T defaultValue) =>
        param.TryGetValue(key, out var value) ? (T)value! : defaultValue;

    public sealed override void Dispose()
    {
        if (!InitedController)
            return;
        if (IsShow)
        {
            IsShow = false;
            if (GetRoot() is { } root && root.Exists())
                root.Active = false;
        }
        base.Dispose();
        (DialogsController, SceneController, UiController) = (null, null, null);
    }

    protected abstract void OnInit();

    protected abstract SceneObject? GetRoot();

    /// <summary>Called when the language changes, to refresh texts that code has set.</summary>
    protected virtual void Localize() { }

    protected abstract void OnShow();

    protected abstract void OnHide();

    /// <summary>Handles the back key.</summary>
    protected abstract void OnNativeReturn();
}
