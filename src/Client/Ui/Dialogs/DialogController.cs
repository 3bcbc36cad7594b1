using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Kit;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// A dialog that fills the screen. It shows and hides what belongs to it in <see cref="OnShow"/> and <see cref="OnHide"/>;
/// to close itself it asks its <see cref="DialogsController"/>.
/// </summary>
public abstract class DialogController : ControllerBase, IScreenDialog
{
    static readonly Dictionary<string, object?> Nothing = [];

    IReadOnlyDictionary<string, object?> param = Nothing;

    public bool IsShow { get; private set; }

    /// <summary>The dialog that it took the place of; empty without one.</summary>
    public string PrevDialogName { get; private set; } = "";

    public abstract string DialogId { get; }

    protected GameManager Manager { get; private set; } = null!;

    protected DialogsController? DialogsController { get; private set; }

    protected IMainSceneController? SceneController { get; private set; }

    protected IUiController? UiController { get; private set; }

    public void Init(GameManager manager, DialogsController dialogsController)
    {
        Manager = manager;
        DialogsController = dialogsController;
        SceneController = dialogsController.SceneController;
        UiController = SceneController?.UiController;
        OnInit();
        CallInited();
    }

    internal void Show(string prevName, IReadOnlyDictionary<string, object?>? param)
    {
        this.param = param ?? Nothing;
        PrevDialogName = prevName;
        IsShow = true;
        OnShow();
    }

    /// <summary>For whoever ends it together with its scene: its controller hears nothing.</summary>
    public void Hide()
    {
        IsShow = false;
        OnHide();
    }

    public void NativeReturn() => OnNativeReturn();

    /// <summary>What it was opened with. A value of another type is a fault of whoever opened it.</summary>
    public T GetParam<T>(string key, T otherwise) => param.TryGetValue(key, out var value) ? (T)value! : otherwise;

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
        OnDispose();
        (DialogsController, SceneController, UiController) = (null, null, null);
        CallDispose();
    }

    protected abstract void OnInit();

    protected abstract SceneObject? GetRoot();

    protected abstract void OnShow();

    protected abstract void OnHide();

    /// <summary>The player wants to go back.</summary>
    protected abstract void OnNativeReturn();

    protected abstract void OnDispose();
}
