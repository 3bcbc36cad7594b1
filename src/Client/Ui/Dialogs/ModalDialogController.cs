using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Controls;
using Emberhold.Client.Ui.Kit;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Routines;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// A small dialog on top of everything. All that are shown lie on one stack; the player closes the topmost by going back,
/// and all that he may by walking off. Its own object stays on, only <see cref="Root"/> comes and goes, half a second
/// each way, in which nothing on it can be pressed.
/// </summary>
public abstract class ModalDialogController : ControllerBase, IOverlayDialog
{
    public const string ClickSound = "sounds_interface_main_click";

    const string WindowSound = "sounds_interfce_dialog_window";

    static readonly Wait Transition = Wait.Seconds(0.5);

    /// <summary>Counts showings and hidings: a wait that a later one has overtaken decides nothing any more.</summary>
    int transitions;

    /// <summary>Told once, at the end of the next hiding.</summary>
    public event Action? DialogHidden;

    public SceneObject Root { get; set; } = null!;

    public Button? ConfirmButton { get; set; }

    /// <summary>All around the window: pressing there leaves it.</summary>
    public Button? BackgroundButton { get; set; }

    public ClipPlayer? DialogAnimation { get; set; }

    /// <summary>It comes or goes.</summary>
    public bool IsAnimate { get; private set; }

    public bool IsShow { get; private set; }

    /// <summary>Goes at once.</summary>
    public bool IsFastClose { get; set; }

    /// <summary>Nobody has it on the screen: it may be filled and shown.</summary>
    public bool CanBeUsed => !IsShow && !IsAnimate;

    public virtual bool CanBeDismissedExternally => true;

    protected virtual string AppearAnimation => "Dialog_Appear";

    protected virtual string HideAnimation => "Dialog_Hide";

    protected GameManager Manager { get; private set; } = null!;

    /// <summary>Keys are for the topmost dialog only.</summary>
    bool IsOnTop => Stack is [.., var top] && top == this;

    bool IsReady => IsShow && !IsAnimate;

    InputContext Input => Manager.InputController.InputContext;

    List<IOverlayDialog> Stack => Manager.ModelView.DialogsModel.CurrentOverlayDialogs;

    public void Init(GameManager manager)
    {
        Manager = manager;
        ConfirmButton?.Clicked += CallConfirmButtonClick;
        BackgroundButton?.Clicked += CallBackgroundButtonClick;
        World.Texts.LanguageChanged += LocalizeShown;
        Root.Active = false;
        OnInit();
        CallInited();
        IsFastClose = false;
    }

    /// <summary>Means nothing while it is shown, comes or goes.</summary>
    public void Show()
    {
        if (!CanBeUsed)
            return;
        IsAnimate = IsShow = true;
        Root.Active = true;
        Object.MoveToLast();
        Stack.Add(this);
        Input.MainDpadAxesEventSource.OnAxesStartMoving += NativeReturn;
        Input.SubmitButtonUp += OnSubmit;
        Input.Cancel += OnCancel;
        OnShow();
        LocalizeShown();
        Manager.PlaySound(WindowSound);
        Play(AppearAnimation);
        Begin(Appearing(++transitions));
    }

    public void Hide()
    {
        if (!IsShow)
            return;
        // First of all: who hears of it may hide it too.
        IsAnimate = true;
        IsShow = false;
        Leave();
        OnHide();
        Play(HideAnimation);
        transitions++;
        if (IsFastClose)
            EndHiding();
        else
            Begin(Hiding(transitions));
    }

    public void NativeReturn()
    {
        if (CanBeDismissedExternally)
            OnNativeReturn();
    }

    public override void Dispose()
    {
        if (!InitedController)
            return;
        CallDispose();
        transitions++;
        StopRoutines();
        World.Texts.LanguageChanged -= LocalizeShown;
        ConfirmButton?.Clicked -= CallConfirmButtonClick;
        BackgroundButton?.Clicked -= CallBackgroundButtonClick;
        Leave();
        IsShow = false;
        if (IsAnimate)
            EndHiding();
        DialogHidden = null;
        if (Root.Exists())
            Root.Active = false;
    }

    protected void CallConfirmButtonClick()
    {
        if (IsReady)
            OnConfirmButtonClick();
    }

    protected void CallBackgroundButtonClick()
    {
        if (IsReady)
            OnBackgroundButtonClick();
    }

    /// <summary>For a button of its own that leaves it.</summary>
    protected void CallCancelButtonClick()
    {
        if (!IsReady)
            return;
        Manager.PlaySound(ClickSound);
        OnBackgroundButtonClick();
    }

    /// <summary>The player wants to go back, or walks off.</summary>
    protected abstract void OnNativeReturn();

    protected virtual void OnInit() { }

    protected virtual void OnShow() { }

    protected virtual void OnShown() { }

    protected virtual void OnHide() { }

    protected virtual void OnHidden() { }

    /// <summary>Fills in what depends on the language: when it is shown, and when that changes.</summary>
    protected virtual void Localize() { }

    protected virtual void OnConfirmButtonClick()
    {
        Manager.PlaySound(ClickSound);
        Hide();
    }

    protected virtual void OnBackgroundButtonClick() => Hide();

    /// <summary>Switched off with its scene it can wait for nothing.</summary>
    protected override void OnDisabled()
    {
        if (!IsAnimate)
            return;
        transitions++;
        if (IsShow)
            IsAnimate = false;
        else
            EndHiding();
    }

    /// <summary>The confirming key presses the button, if nobody else took it.</summary>
    void OnSubmit()
    {
        if (!IsOnTop || Input.IsSubmitCommited || ConfirmButton is not { IsUsable: true })
            return;
        Input.CommitSubmit();
        CallConfirmButtonClick();
    }

    void OnCancel()
    {
        if (IsOnTop && CanBeDismissedExternally && BackgroundButton.Exists())
            OnBackgroundButtonClick();
    }

    void LocalizeShown()
    {
        if (IsShow)
            Localize();
    }

    void Play(string clip)
    {
        if (DialogAnimation.Exists())
            DialogAnimation.Play(clip);
    }

    void Begin(IEnumerator transition)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(transition);
        else
            OnDisabled();
    }

    IEnumerator Appearing(int transition)
    {
        yield return Transition;
        OnShown();
        if (transition == transitions)
            IsAnimate = false;
    }

    IEnumerator Hiding(int transition)
    {
        yield return Transition;
        if (transition == transitions)
            EndHiding();
    }

    void Leave()
    {
        Input.MainDpadAxesEventSource.OnAxesStartMoving -= NativeReturn;
        Input.SubmitButtonUp -= OnSubmit;
        Input.Cancel -= OnCancel;
        Stack.Remove(this);
    }

    void EndHiding()
    {
        OnHidden();
        if (Root.Exists())
            Root.Active = false;
        IsAnimate = false;
        DialogHidden?.Invoke();
        DialogHidden = null;
    }
}
