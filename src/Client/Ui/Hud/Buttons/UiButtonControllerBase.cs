using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model;
using Emberhold.Game.ModelViews.Buttons;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>
/// Base class of HUD buttons. Turns the pointer and the bound key into one press, and greys out or hides the button by
/// its "buttons_view" record.
/// </summary>
public abstract class UiButtonControllerBase : ControllerBase, IPointerDown, IPointerUp, ILateUpdate
{
    const float DisabledAlpha = 0.3f;
    const float PressedScale = 0.9f;

    ButtonDescription description = null!;
    InputSourceLink binding = InputSourceLink.Empty;
    bool wasUsable;

    /// <summary>When false, presses are ignored.</summary>
    public bool Interactable { get; set; } = true;

    public PushButtonContainer Container { get; set; } = null!;

    /// <summary>Names both the key binding and the "buttons_view" record.</summary>
    public abstract string KeyId { get; }

    /// <summary>True between an accepted press and its release.</summary>
    public bool IsPressed { get; private set; }

    protected GameManager Manager { get; private set; } = null!;

    protected Player Player { get; private set; } = null!;

    /// <summary>False while the "buttons_view" record hides the button.</summary>
    protected bool IsVisible { get; private set; }

    /// <summary>True while the bound key is down, whether or not its press was accepted.</summary>
    protected bool IsKeyDown { get; private set; }

    /// <summary>True if a press would be accepted now.</summary>
    protected bool CanPress =>
        InitedController && Interactable && Container.Root.Active && description.IsEnabled(Player);

    public void Init(GameManager manager)
    {
        (Manager, Player) = (manager, manager.Player!);
        description = manager.References.ButtonDescriptions[KeyId];
        binding = manager.InputController.InputSource.GetBindingInfo(KeyId);
        UntilDisposed.OnKey(binding.ButtonDownEventSource, OnKeyDown);
        UntilDisposed.OnKey(binding.ButtonUpEventSource, OnKeyUp);
        manager.InputController.EnabledKeyboardDevicesChanged += ShowKeyTip;
        UntilDisposed.Add(() => manager.InputController.EnabledKeyboardDevicesChanged -= ShowKeyTip);
        World.Texts.LanguageChanged += ShowKeyName;
        UntilDisposed.Add(() => World.Texts.LanguageChanged -= ShowKeyName);
        ShowKeyTip(manager.InputController.KeyboardEnabled);
        OnInit();
        CallInited();
        ShowStatus();
    }

    /// <param name="pointer">Null for a key.</param>
    public void OnPointerDown(PointerEvent? pointer)
    {
        if (IsPressed || !IsOn || pointer is { Button: not PointerButton.Primary } || !CanPress)
            return;
        SetPressed(true);
        OnDown();
    }

    /// <param name="pointer">Null for a key.</param>
    public void OnPointerUp(PointerEvent? pointer)
    {
        if (!IsPressed || pointer is { Button: not PointerButton.Primary })
            return;
        SetPressed(false);
        OnUp();
    }

    /// <summary>Releases the button if it is held.</summary>
    public void UnPress() => OnPointerUp(null);

    public void LateUpdate()
    {
        if (InitedController)
            ShowStatus();
    }

    public override void Dispose()
    {
        if (!InitedController)
            return;
        CallDispose();
        UnPress();
        base.Dispose();
    }

    void IPointerDown.PointerDown(PointerEvent e) => OnPointerDown(e);

    void IPointerUp.PointerUp(PointerEvent e) => OnPointerUp(e);

    protected virtual void OnInit() { }

    protected virtual void OnDown() { }

    protected abstract void OnUp();

    /// <summary>Called every frame, before the button's status is shown.</summary>
    protected virtual void OnUpdateState() { }

    /// <summary>Called when the button becomes greyed out or hidden.</summary>
    protected virtual void OnBecameUnusable() { }

    /// <summary>Does nothing while a modal dialog is open: its backdrop blocks the pointer, but not keys.</summary>
    protected void PressByKey()
    {
        if (Manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count == 0)
            OnPointerDown(null);
    }

    /// <summary>Forgets a press: a hidden button must not act on its release.</summary>
    protected override void OnDisabled() => SetPressed(false);

    void OnKeyDown(PointerEvent? pointer)
    {
        IsKeyDown = true;
        PressByKey();
    }

    void OnKeyUp(PointerEvent? pointer)
    {
        IsKeyDown = false;
        OnPointerUp(pointer);
    }

    void SetPressed(bool isPressed)
    {
        IsPressed = isPressed;
        Container.RootTransform.LocalScale = new Vector3(isPressed ? PressedScale : 1);
    }

    void ShowKeyTip(bool isKeyboardMode)
    {
        Container.KeyboardTip.Active = isKeyboardMode && binding.Description != "";
        ShowKeyName();
    }

    void ShowKeyName() => Container.KeyboardTipText.Text = KeyTip.NameOf(binding.Description);

    void ShowStatus()
    {
        IsVisible = description.IsVisible(Player);
        OnUpdateState();
        var isUsable = IsVisible && description.IsUiEnabled(Player);
        Container.Group.Alpha =
            isUsable ? 1
            : IsVisible ? DisabledAlpha
            : 0;
        Container.Group.BlocksPointer = isUsable;
        if (wasUsable && !isUsable)
            OnBecameUnusable();
        wasUsable = isUsable;
    }
}
