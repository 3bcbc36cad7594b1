using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// Base class of modal dialogs. Open dialogs form a stack: the back key closes the topmost, and moving closes all
/// dismissable ones. The component's object stays active while <see cref="Root"/> is shown and hidden; input is ignored
/// during the half-second transitions.
/// </summary>
public abstract class ModalDialogController : ControllerBase, IOverlayDialog
{
    public const string ClickSound = UiSounds.Click;

    static readonly Wait Transition = Wait.Seconds(0.5);

    /// <summary>Transition counter that invalidates the waits of superseded transitions.</summary>
    int transitions;

    double shownAt;
    PauseHandle pause;

    readonly Cleanup untilHidden = new();

    /// <summary>Raised when the next hide completes, then cleared.</summary>
    public event Action? DialogHidden;

    public SceneObject Root { get; set; } = null!;

    public Button? ConfirmButton { get; set; }

    /// <summary>The backdrop; clicking it dismisses the dialog.</summary>
    public Button? BackgroundButton { get; set; }

    public ClipPlayer? DialogAnimation { get; set; }

    /// <summary>True during the appear and hide transitions.</summary>
    public bool IsAnimate { get; private set; }

    public bool IsShow { get; private set; }

    /// <summary>Skips the hide transition.</summary>
    public bool IsFastClose { get; set; }

    /// <summary>True when fully hidden, so that it can be set up and shown.</summary>
    public bool CanBeUsed => !IsShow && !IsAnimate;

    public bool ShowsConfirmButton
    {
        get => ConfirmButton is { Object.Active: true };
        set => ConfirmButton?.Object.Active = value;
    }

    public virtual bool CanBeDismissedExternally => true;

    public virtual bool BlockingDpad => true;

    public virtual bool IsDecorativeNotification => false;

    /// <summary>True if confirming cannot be undone.</summary>
    public virtual bool IsIrreversible => false;

    /// <summary>Whether gameplay is paused until the dialog is hidden.</summary>
    protected virtual bool PausesGame => false;

    /// <summary>Submit keys that do not confirm. Space is also the attack key.</summary>
    public virtual Key[] IgnoredSubmitKeys => IsIrreversible ? [Key.Space] : [];

    /// <summary>Seconds during which starting to move does not dismiss it.</summary>
    protected virtual double MoveGrace => 0;

    protected virtual string AppearAnimation => "Dialog_Appear";

    protected virtual string HideAnimation => "Dialog_Hide";

    protected GameManager Manager { get; private set; } = null!;

    /// <summary>True while clicks count: a double click that opens the dialog must not press the button under it.</summary>
    protected bool IsReady => IsShow && !IsAnimate;

    /// <summary>Only the topmost dialog handles keys.</summary>
    bool IsOnTop => Stack is [.., var top] && top == this;

    /// <summary>What the submit key does: it presses the confirm button. Null for nothing.</summary>
    protected virtual Action? SubmitAction => ConfirmButton is { IsUsable: true } ? CallConfirmButtonClick : null;

    InputContext Input => Manager.InputController.InputContext;

    List<IOverlayDialog> Stack => Manager.ModelView.DialogsModel.CurrentOverlayDialogs;

    /// <summary>Does nothing if already initialised, so that a dialog can be initialised before its holder.</summary>
    public void Init(GameManager manager)
    {
        if (InitedController)
            return;
        Manager = manager;
        UntilDisposed.OnClick(ConfirmButton, CallConfirmButtonClick);
        UntilDisposed.OnClick(BackgroundButton, CallBackgroundButtonClick);
        World.Texts.LanguageChanged += LocalizeShown;
        UntilDisposed.Add(() => World.Texts.LanguageChanged -= LocalizeShown);
        Root.Active = false;
        OnInit();
        CallInited();
        IsFastClose = false;
    }

    /// <summary>Ignored while shown or in transition. A dialog that throws while it opens is hidden again.</summary>
    public void Show()
    {
        if (!InitedController)
            throw new InvalidOperationException($"{GetType().Name} is not initialised.");
        if (!CanBeUsed)
            return;
        IsAnimate = IsShow = true;
        Root.Active = true;
        Object.MoveToLast();
        Stack.Add(this);
        untilHidden.Add(() => Stack.Remove(this));
        MarkShown();
        Input.MainDpadAxesEventSource.OnAxesStartMoving += OnMoveStarted;
        untilHidden.Add(() => Input.MainDpadAxesEventSource.OnAxesStartMoving -= OnMoveStarted);
        untilHidden.OnSubmit(Input, AcceptsSubmit, TrySubmit);
        untilHidden.OnKey(Input.Cancel, OnCancel);
        try
        {
            OnShow();
            LocalizeShown();
            if (PausesGame)
                pause = Manager.PauseService.Acquire();
        }
        catch
        {
            Hide();
            throw;
        }
        Manager.PlaySound(UiSounds.Window);
        Play(AppearAnimation);
        StartTransition(Appearing(++transitions));
    }

    public void Hide()
    {
        if (!IsShow)
            return;
        // Set first, because handlers may call Hide again.
        IsAnimate = true;
        IsShow = false;
        untilHidden.Dispose();
        try
        {
            OnHide();
        }
        finally
        {
            Play(HideAnimation);
            transitions++;
            if (IsFastClose)
                EndHiding();
            else
                StartTransition(Hiding(transitions));
        }
    }

    public void NativeReturn()
    {
        if (CanBeDismissedExternally)
            OnNativeReturn();
    }

    public sealed override void Dispose()
    {
        if (!InitedController)
            return;
        CallDispose();
        base.Dispose();
        transitions++;
        StopRoutines();
        untilHidden.Dispose();
        IsShow = false;
        if (IsAnimate)
            EndHiding();
        Manager.PauseService.Release(pause);
        DialogHidden = null;
        if (Root.Exists())
            Root.Active = false;
    }

    /// <summary>Lets gameplay go on before the dialog is hidden.</summary>
    protected void EndPause() => Manager.PauseService.Release(pause);

    /// <summary>Restarts <see cref="MoveGrace"/>.</summary>
    protected void MarkShown() => shownAt = World.Time.RealNow;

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

    /// <summary>Click handler for a subclass's cancel button.</summary>
    protected void CallCancelButtonClick()
    {
        if (!IsReady)
            return;
        Manager.PlaySound(ClickSound);
        OnBackgroundButtonClick();
    }

    /// <summary>Handles the back key or the start of movement.</summary>
    protected abstract void OnNativeReturn();

    protected virtual void OnInit() { }

    protected virtual void OnShow() { }

    protected virtual void OnShown() { }

    protected virtual void OnHide() { }

    protected virtual void OnHidden() { }

    /// <summary>Fills in translated texts; called on show and when the language changes.</summary>
    protected virtual void Localize() { }

    protected virtual void OnConfirmButtonClick()
    {
        Manager.PlaySound(ClickSound);
        Hide();
    }

    protected virtual void OnBackgroundButtonClick() => Hide();

    /// <summary>Routines stop on an inactive object, so a running transition completes immediately.</summary>
    protected override void OnDisabled() => EndTransition();

    /// <summary>Completes a running transition immediately.</summary>
    protected void EndTransition()
    {
        if (!IsAnimate)
            return;
        transitions++;
        if (IsShow)
            IsAnimate = false;
        else
            EndHiding();
    }

    bool AcceptsSubmit() =>
        IsOnTop
        && IsReady
        && !IgnoredSubmitKeys.Any(key => World.Input.IsHeld(key) || World.Input.Pressed.Contains(key));

    bool TrySubmit()
    {
        if (!IsOnTop || SubmitAction is not { } submit)
            return false;
        submit();
        return true;
    }

    void OnMoveStarted()
    {
        if (World.Time.RealNow - shownAt >= MoveGrace)
            NativeReturn();
    }

    void OnCancel(PointerEvent? pointer)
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

    void StartTransition(IEnumerator transition)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(transition);
        else
            EndTransition();
    }

    IEnumerator Appearing(int transition)
    {
        yield return Transition;
        try
        {
            OnShown();
        }
        finally
        {
            if (transition == transitions)
                IsAnimate = false;
        }
    }

    IEnumerator Hiding(int transition)
    {
        yield return Transition;
        if (transition == transitions)
            EndHiding();
    }

    void EndHiding()
    {
        try
        {
            OnHidden();
        }
        finally
        {
            Manager.PauseService.Release(pause);
            if (Root.Exists())
                Root.Active = false;
            IsAnimate = false;
            // Cleared first, because a handler may wait for the next hide.
            var hidden = DialogHidden;
            DialogHidden = null;
            hidden?.Invoke();
        }
    }
}

public static class InstantiatedDialogs
{
    /// <summary>Returns the modal dialog with this id, created on the dialog canvas if needed; null if that fails.</summary>
    public static ModalDialogController? InstantiateDialog(this DialogModelView dialogs, string dialogId)
    {
        if (dialogs.GetInstantiatedDialog(dialogId) is { } existing)
            return existing as ModalDialogController;
        if (dialogs.InstantiatedDialogParent is not { } parent)
            return null;
        ModalDialogController? dialog = null;
        dialog = dialogs.InstantiateDialog<ModalDialogController>(dialogId, parent, () => dialog?.Dispose());
        dialog?.Object.Active = true;
        dialog?.Init((GameManager)GameRoot.Current);
        return dialog;
    }
}
