/*
 * Holds the event sources for button edges and movement axes, together with the flags that settle
 * who may act on a press. InputController owns an instance and hands it to the default input
 * source, which binds the button sources to named inputs. A handler that acts on submit or cancel
 * claims it through the commit methods, and InputController reads IsSubmitUsed after the poll to
 * keep the same press from attacking. ResetCommits has to run between polls, or an old claim would
 * block the next press. The battle input locks feed InputController.IsInPlay.
 */
using System.Numerics;

namespace Emberhold.Client.Common.Controls;

/// <summary>Device-independent play input. The input source writes it once per frame; the HUD and dialogs subscribe.</summary>
public sealed class InputContext
{
    /// <summary>
    /// A count rather than a flag, so that closing one window cannot unblock input that another
    /// still blocks. Two calls with true give 2; one false leaves 1, and DisableBattleInput stays
    /// true. A surplus false would give -1, and the next true would then reach only 0 and block
    /// nothing.
    /// </summary>
    int battleInputLocks;

    /// <summary>Raised with the new <see cref="VirtualCursorMode"/>.</summary>
    public event Action<bool>? VirtualModeChanged;

    public DpadAxesEventSource MainDpadAxesEventSource { get; } = new();

    public DpadAxesEventSource QuickButtonDpadAxesEventSource { get; } = new();

    /// <summary>
    /// InputController.UpdateAttack raises this pair, because an attack also depends on
    /// IsSubmitUsed and on being in play.
    /// </summary>
    public KeyboardUiButtonEventSource FireButtonDown { get; } = new();
    public KeyboardUiButtonEventSource FireButtonUp { get; } = new();
    public KeyboardUiButtonEventSource QuickSlotButtonDown { get; } = new();
    public KeyboardUiButtonEventSource QuickSlotButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SecondQuickSlotButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SecondQuickSlotButtonUp { get; } = new();
    public KeyboardUiButtonEventSource CrossbowButtonDown { get; } = new();
    public KeyboardUiButtonEventSource CrossbowButtonUp { get; } = new();
    public KeyboardUiButtonEventSource UseButtonDown { get; } = new();
    public KeyboardUiButtonEventSource UseButtonUp { get; } = new();
    public KeyboardUiButtonEventSource RightPerkButtonDown { get; } = new();
    public KeyboardUiButtonEventSource RightPerkButtonUp { get; } = new();
    public KeyboardUiButtonEventSource VirtualPointerDown { get; } = new();
    public KeyboardUiButtonEventSource VirtualPointerUp { get; } = new();
    public KeyboardUiButtonEventSource InventoryButtonDown { get; } = new();
    public KeyboardUiButtonEventSource InventoryButtonUp { get; } = new();
    public KeyboardUiButtonEventSource ShopButtonDown { get; } = new();
    public KeyboardUiButtonEventSource ShopButtonUp { get; } = new();
    public KeyboardUiButtonEventSource BuilderButtonDown { get; } = new();
    public KeyboardUiButtonEventSource BuilderButtonUp { get; } = new();
    public KeyboardUiButtonEventSource LeftPerkButtonDown { get; } = new();
    public KeyboardUiButtonEventSource LeftPerkButtonUp { get; } = new();
    public KeyboardUiButtonEventSource RecipesButtonDown { get; } = new();
    public KeyboardUiButtonEventSource RecipesButtonUp { get; } = new();
    /// <summary>
    /// Has no press counterpart: the default bindings pass null where paired buttons pass their
    /// Down source, and this source where they pass Up.
    /// </summary>
    public KeyboardUiButtonEventSource DeleteButtonClick { get; } = new();
    public KeyboardUiButtonEventSource SplitButtonClick { get; } = new();
    public KeyboardUiButtonEventSource SettingButtonClick { get; } = new();
    public KeyboardUiButtonEventSource TabulateButtonClick { get; } = new();
    public KeyboardUiButtonEventSource SubmitButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SubmitButtonDown { get; } = new();
    public KeyboardUiButtonEventSource Cancel { get; } = new();
    public KeyboardUiButtonEventSource ChatButtonDown { get; } = new();
    public KeyboardUiButtonEventSource ChatButtonUp { get; } = new();
    /// <summary>
    /// Bound to the same input as FireButtonDown, but raised through its binding instead of by
    /// UpdateAttack.
    /// </summary>
    public KeyboardUiButtonEventSource SyncFireButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SyncFireButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SyncUseButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SyncUseButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SyncFirstSpellButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SyncFirstSpellButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SyncSecondSpellButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SyncSecondSpellButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SyncThirdSpellButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SyncThirdSpellButtonUp { get; } = new();
    public KeyboardUiButtonEventSource LeftSteerButtonDown { get; } = new();
    public KeyboardUiButtonEventSource LeftSteerButtonUp { get; } = new();
    public KeyboardUiButtonEventSource RightSteerButtonDown { get; } = new();
    public KeyboardUiButtonEventSource RightSteerButtonUp { get; } = new();
    public KeyboardUiButtonEventSource GasButtonDown { get; } = new();
    public KeyboardUiButtonEventSource GasButtonUp { get; } = new();
    public KeyboardUiButtonEventSource BreakButtonDown { get; } = new();
    public KeyboardUiButtonEventSource BreakButtonUp { get; } = new();
    public KeyboardUiButtonEventSource SpeedLimitButtonDown { get; } = new();
    public KeyboardUiButtonEventSource SpeedLimitButtonUp { get; } = new();

    /// <summary>Held state at the last poll, by binding name.</summary>
    public Dictionary<string, bool> InputStates { get; } = [];

    /// <summary>True once a handler has claimed this poll's submit; later handlers must ignore it.</summary>
    public bool IsSubmitCommited { get; private set; }

    /// <summary>
    /// Handlers must test this before acting on cancel and call CommitCancel when they do, so that
    /// one press is not handled twice.
    /// </summary>
    public bool IsCancelCommited { get; private set; }

    /// <summary>True from a claimed submit until the key is released: the same press must not attack as well.</summary>
    public bool IsSubmitUsed { get; set; }

    /// <summary>True while the movement axes steer the virtual cursor instead of the character.</summary>
    public bool VirtualCursorMode { get; private set; }

    /// <summary>
    /// Read only when SetVirtualCursorMode runs, so clearing it does not end a cursor mode that is
    /// already on.
    /// </summary>
    public bool CursorModeAllowed { get; set; }

    /// <summary>True while the play bindings (use, sneak, auto and the menu keys) are ignored.</summary>
    public bool DisableBattleInput => battleInputLocks > 0;

    /// <summary>
    /// Sets both flags because they end at different times: IsSubmitCommited with the poll,
    /// IsSubmitUsed with the release of the attack input.
    /// </summary>
    public void CommitSubmit() => IsSubmitCommited = IsSubmitUsed = true;

    public void CommitCancel() => IsCancelCommited = true;

    /// <summary>
    /// Leaves IsSubmitUsed set on purpose. If Space closes a window and is still down in the next
    /// frame, the commits are gone, but UpdateAttack must still refuse to fire until Space is
    /// released.
    /// </summary>
    public void ResetCommits() => IsSubmitCommited = IsCancelCommited = false;

    /// <summary>Counted: every true must be balanced by a false.</summary>
    public void SetDisableBattleInput(bool state) => battleInputLocks += state ? 1 : -1;

    public void SetVirtualCursorMode(bool mode)
    {
        // A request for true without permission stores false, so it also switches off a mode that
        // was on.
        VirtualCursorMode = mode && CursorModeAllowed;
        // Passes on the stored value, not the requested one, and does so even if nothing changed;
        // subscribers must tolerate repeats.
        CallCursorModeChanged(VirtualCursorMode);
    }

    public void CallCursorModeChanged(bool mode) => VirtualModeChanged?.Invoke(mode);

    /// <summary>
    /// Send zero axes too when the keys are released: the source raises its start event only on
    /// leaving rest, so it must see the rest position first.
    /// </summary>
    public void SetDpadsAxesState(Vector2 axes) => MainDpadAxesEventSource.SetAxesState(axes.X, axes.Y);
}
