using Emberhold.Client.App;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Controls;

/// <summary>Owns the input context, polls the input source once per frame and tracks which devices are in use.</summary>
public sealed class InputController : Component, IUpdate
{
    /// <summary>0 turns keyboard mode on, 1 off.</summary>
    const string KeyboardPreference = "keyboard";

    InputMap map = null!;
    int pollingLocks;
    bool isAttackPressed;
    bool wasInPlay;

    /// <summary>Raised with the new <see cref="KeyboardEnabled"/>.</summary>
    public event Action<bool>? EnabledKeyboardDevicesChanged;

    public event Action<bool>? EnabledGamepadDevicesChanged;

    public event Action<bool>? OnKeyboardFounded;

    public InputContext InputContext { get; } = new();

    public AbstractInputEventsSource InputSource { get; set; } = null!;

    /// <summary>Keyboard mode: buttons show key tips and the touch d-pads are hidden.</summary>
    public bool KeyboardEnabled { get; private set; }

    public bool GamepadEnabled { get; private set; }

    public bool KeyboardFounded { get; private set; }

    /// <summary>True on a desktop, where a keyboard turns keyboard mode on regardless of the preference.</summary>
    public bool FullScreenEnabled { get; private set; }

    public bool CursorCanMove { get; private set; } = true;

    /// <summary>
    /// Turned off while the player types; submit and cancel keep working. Counted: every false must be balanced by a true.
    /// </summary>
    public bool EnableInputPolling
    {
        get => pollingLocks == 0;
        set
        {
            pollingLocks += value ? -1 : 1;
            InputSource.ResetAxes();
        }
    }

    /// <summary>False while a window, the death screen or build mode takes the confirm keys.</summary>
    public bool IsInPlay =>
        !InputContext.DisableBattleInput
        && GameManager.Instance is { ModelView: var view } manager
        && view is { DialogsModel.Dialogs: not null, IsAnyDialogOpen: false }
        && manager.Player?.Character.IsDead != true;

    /// <summary>Before the game manager's tick engine, so that a key acts in the frame in which it arrives.</summary>
    public int UpdateOrder => -1100;

    /// <summary>Applies the result of the device probe and chooses the keyboard mode.</summary>
    public void Init(bool hasKeyboard, bool isDesktop)
    {
        FullScreenEnabled = isDesktop;
        var previous = KeyboardFounded;
        KeyboardFounded = hasKeyboard;
        CallKeyboardFounded(previous);
        SetKeyboardEnable(GetCurrentKeyboardState() == 0);
    }

    /// <summary>Returns 0 if keyboard mode should be on, 1 if off.</summary>
    public int GetCurrentKeyboardState() =>
        !KeyboardFounded ? 1
        : FullScreenEnabled ? 0
        : World.Preferences.GetInt(KeyboardPreference, 1);

    public void SetKeyboardEnable(bool enabled)
    {
        if (KeyboardEnabled != enabled)
        {
            KeyboardEnabled = enabled;
            CallEnabledKeyboardDevicesChanged();
        }
        World.Preferences.SetInt(KeyboardPreference, KeyboardEnabled ? 0 : 1);
    }

    public void UpdateGamepadEnable(bool enabled)
    {
        if (GamepadEnabled == enabled)
            return;
        GamepadEnabled = enabled;
        CallGamepadEnableChange(enabled);
    }

    /// <summary>Raises <see cref="OnKeyboardFounded"/> if a keyboard has appeared or gone.</summary>
    public void CallKeyboardFounded(bool previous)
    {
        if (KeyboardFounded != previous)
            OnKeyboardFounded?.Invoke(KeyboardFounded);
    }

    public void CallGamepadEnableChange(bool enabled) => EnabledGamepadDevicesChanged?.Invoke(enabled);

    public void CallEnabledKeyboardDevicesChanged() => EnabledKeyboardDevicesChanged?.Invoke(KeyboardEnabled);

    public void FreezeCursor() => CursorCanMove = false;

    public void UnfreezeCursor() => CursorCanMove = true;

    public void Update()
    {
        UpdateGamepadEnable(World.Input.HasGamepad);
        map.IsTyping = World.Interface.Selected?.GetComponent<TextField>() is not null;
        map.IsSuspended = !EnableInputPolling;
        map.Update(IsInPlay);
        InputSource.Update();
        UpdateAttack();
    }

    /// <summary>
    /// Presses the attack button as soon as the attack key is held in play, also if a window or the loading screen was open when
    /// it went down. A window that opens later does not release it.
    /// </summary>
    void UpdateAttack()
    {
        var (hasStayedInPlay, isInPlay, isHeld) = (wasInPlay, IsInPlay, map.IsHeld(InputMap.Attack));
        wasInPlay = isInPlay;
        if (!isHeld)
            InputContext.IsSubmitUsed = false;
        if (isAttackPressed && !map.IsStillHeld(InputMap.Attack))
        {
            InputContext.FireButtonUp.CallDefault();
            isAttackPressed = false;
        }
        if (!isHeld || !isInPlay || isAttackPressed && hasStayedInPlay || InputContext.IsSubmitUsed)
            return;
        isAttackPressed = true;
        InputContext.FireButtonDown.CallDefault();
    }

    protected override void OnAwake()
    {
        map = new InputMap(World.Input);
        InputSource ??= new KeyboardMouseInputEventsSource(InputContext, map);
        Init(hasKeyboard: true, isDesktop: true);
    }
}
