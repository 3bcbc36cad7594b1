using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Controls;

/// <summary>
/// Closes the screen dialog for the cancel key. In virtual cursor mode it also moves the mouse pointer with the movement axes, so
/// widgets need no second input path.
/// </summary>
public sealed class VirtualCursorController : ControllerBase, IUpdate
{
    /// <summary>Canvas units per second at full deflection.</summary>
    const float CursorSpeed = 650;

    InputController input = null!;
    DialogModelView dialogs = null!;
    Vector2 position;

    /// <summary>The cursor sprite, on a canvas above all dialogs.</summary>
    public SceneObject CursorImage { get; set; } = null!;

    InputContext Context => input.InputContext;

    (KeyboardUiButtonEventSource Source, Action<PointerEvent?> Handler)[] Handlers =>
        [
            (Context.VirtualPointerDown, OnPointerDown),
            (Context.VirtualPointerUp, OnPointerUp),
            (Context.Cancel, OnCancel),
            (Context.InventoryButtonUp, TurnOnCursor),
            (Context.BuilderButtonUp, TurnOnCursor),
            (Context.RecipesButtonUp, TurnOnCursor),
            (Context.ShopButtonUp, TurnOnCursor),
        ];

    public void Init(GameManager manager)
    {
        input = manager.InputController;
        dialogs = manager.ModelView.DialogsModel;
        position = World.Screen.Size / 2;
        foreach (var (source, handler) in Handlers)
            UntilDisposed.OnKey(source, handler);
        Context.VirtualModeChanged += ShowCursor;
        UntilDisposed.Add(() => Context.VirtualModeChanged -= ShowCursor);
        ShowCursor(Context.VirtualCursorMode);
        CallInited();
    }

    public void Update()
    {
        if (!InitedController || !Context.VirtualCursorMode)
            return;
        if (Context.MainDpadAxesEventSource.AxesActivated && input.CursorCanMove)
        {
            var step =
                Context.MainDpadAxesEventSource.AxesState
                * (CursorSpeed * World.Interface.PixelsPerUnit * World.Time.Delta);
            position = Vector2.Clamp(position + step, Vector2.Zero, World.Screen.Size);
            World.Input.Move(position);
        }
        CursorImage.Transform.Position = World.Interface.ScreenToWorld(position);
    }

    void ShowCursor(bool isOn) => CursorImage.Active = isOn;

    void TurnOnCursor(PointerEvent? pointer) => Context.SetVirtualCursorMode(true);

    void OnPointerDown(PointerEvent? pointer)
    {
        World.Input.Move(position);
        World.Input.Press(PointerButton.Primary);
    }

    void OnPointerUp(PointerEvent? pointer) => World.Input.Release(PointerButton.Primary);

    /// <summary>The topmost modal dialog handles cancel itself.</summary>
    void OnCancel(PointerEvent? pointer)
    {
        if (World.Interface.OpenDropdown is { } dropdown)
        {
            dropdown.Close();
            Context.CommitCancel();
            return;
        }
        if (
            dialogs.CurrentOverlayDialogs.Count > 0
            || dialogs.TryHandleInstantiatedDialogBack()
            || Context.DisableBattleInput
        )
            return;
        if (dialogs.Dialogs?.CurrentDialog is not { } dialog)
            return;
        dialog.NativeReturn();
        if (!dialogs.IsAnyOpen)
            Context.SetVirtualCursorMode(false);
    }
}
