using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>The widgets that every full screen has around its panels.</summary>
public sealed class ScreenFrameContainer : Component
{
    public required SceneObject Root { get; set; }

    public required Button CloseButton { get; set; }

    public required LabelNotifyController Notice { get; set; }

    public CurrencyController? CurrencyController { get; set; }
}

/// <summary>
/// A screen dialog in a <see cref="ScreenFrameContainer"/>. The close button, the back key and the cancel key all close
/// it, and the scene behind it is not drawn while it is open.
/// </summary>
public abstract class FramedDialog : DialogController
{
    public ScreenFrameContainer Frame { get; set; } = null!;

    /// <summary>Whether it shows 3D models and needs the UI light.</summary>
    protected virtual bool UsesUiLight => false;

    /// <summary>The key that opens it from the HUD, and therefore also closes it.</summary>
    protected virtual KeyboardUiButtonEventSource? ToggleKey => null;

    /// <summary>The screen that shares this one's tab bar, and the key that switches to it.</summary>
    protected virtual (KeyboardUiButtonEventSource Key, string DialogId)? OtherTab => null;

    /// <summary>
    /// Released in reverse order when the dialog closes or the scene ends, even if <see cref="OnOpen"/> has failed.
    /// </summary>
    protected Cleanup UntilClosed { get; } = new();

    protected abstract void OnOpen();

    /// <summary>Undoes what <see cref="UntilClosed"/> does not.</summary>
    protected virtual void OnClose() { }

    /// <summary>Handles the submit key. Returns whether it acted.</summary>
    protected virtual bool OnSubmit() => false;

    protected virtual void OnCloseClick()
    {
        Manager.PlaySound(UiSounds.Click);
        DialogsController!.HideDialog();
    }

    protected override void OnInit() { }

    protected sealed override SceneObject GetRoot() => Frame.Root;

    protected sealed override void OnShow()
    {
        Frame.Root.Active = true;
        UntilClosed.Add(() => Frame.Root.Active = false);
        UntilClosed.Add(() => UiController?.TooltipService?.HideTooltip());
        UntilClosed.Add(Frame.Notice);
        if (Frame.CurrencyController is { } currency)
            UntilClosed.Add(currency).Init(Manager);
        UntilClosed.OnClick(Frame.CloseButton, OnCloseClick);
        UntilClosed.OnKey(Input.Cancel, OnCancel);
        UntilClosed.OnKey(ToggleKey, OnCancel);
        UntilClosed.OnKey(OtherTab?.Key, OnOtherTabKey);
        UntilClosed.OnSubmit(Input, () => HasFocus, () => HasFocus && OnSubmit());
        Manager.ModelView.UiFrameModelView.SetFrameMode(true, UsesUiLight);
        UntilClosed.Add(Manager.ModelView.UiFrameModelView.ResetFrameMode);
        UntilClosed.Add(OnClose);
        OnOpen();
    }

    protected sealed override void OnHide()
    {
        StopRoutines();
        UntilClosed.Dispose();
    }

    protected sealed override void OnNativeReturn() => OnCloseClick();

    protected override void OnDispose() => OnHide();

    void OnCancel(PointerEvent? e)
    {
        if (HasFocus && !Input.IsCancelCommited)
            OnCloseClick();
    }

    void OnOtherTabKey(PointerEvent? e)
    {
        if (HasFocus && OtherTab is { DialogId: var id })
            Manager.ModelView.DialogsModel.Open(id);
    }
}
