/*
 * Gathers presses on the steering buttons and passes their combined direction on at each update.
 * Every button keeps its own Pressed flag from pointer events, and the panel only reads those
 * flags, so the two meet nowhere else but in Reset. Init supplies the producer and the saved
 * layout; Show and Hide then switch the feed on and off.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Settings;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vehicles;

/// <summary>A steering button. A finger can slide onto it and off it.</summary>
/// <param name="key">The key binding and "buttons_view" record.</param>
public sealed class TransportControlButtonController(string key) : UiButtonControllerBase, IPointerEnter, IPointerExit
{
    public override string KeyId => key;

    public bool Pressed { get; private set; }

    /// <summary>
    /// Ends a press without waiting for an up or exit event, which may not come once the panel is
    /// hidden.
    /// </summary>
    public void Reset() => Pressed = false;

    // A mouse that merely hovers must not steer.
    public void PointerEnter(PointerEvent e) =>
        Pressed |= e.Pointer != Input.Mouse || World.Input.IsHeld(PointerButton.Primary);

    /// <summary>
    /// Leaving counts as letting go, so a finger that slides to the next button hands the press
    /// over without lifting.
    /// </summary>
    public void PointerExit(PointerEvent e) => Pressed = false;

    protected override void OnDown() => Pressed = true;

    protected override void OnUp() => Pressed = false;
}

/// <summary>
/// Ties a button to the direction it adds while pressed. Holding (-1, 0) and (0, 1) together gives
/// (-1, 1), and opposite directions cancel out.
/// </summary>
public sealed record ControlButtonGroup(Vector2 Direction, TransportControlButtonController Controller);

/// <summary>The panel of steering buttons. While shown, it feeds their summed direction to a d-pad producer.</summary>
public sealed class TransportControlButtonsController : ControllerBase, IUpdate
{
    IDpadProducer? producer;
    bool isShown;

    public required List<ControlButtonGroup> ButtonsControllers { get; init; }

    public required SpeedLimitController SpeedLimitController { get; init; }

    /// <summary>One state per layout.</summary>
    public required StateGroup State { get; init; }

    public void Init(GameManager manager, BattleController scene, IDpadProducer dpadProducer)
    {
        producer = dpadProducer;
        foreach (var group in ButtonsControllers)
            UntilDisposed.Add(group.Controller).Init(manager);
        UntilDisposed.Add(SpeedLimitController).Init(manager);
        UntilDisposed.Add(
            new ButtonViewModelController(SpeedLimitController.ViewModel, SpeedLimitController.Container, scene)
        );
        // Starts with the layout saved in the preferences; UpdatePanel can change it later without
        // another Init.
        UpdatePanel(World.Preferences.GetInt(BikeControlsButtonController.Preference));
        CallInited();
    }

    public void UpdatePanel(int layout) => State.State = layout;

    public void Show() => isShown = true;

    public void Hide()
    {
        isShown = false;
        // Without this, a button held while hiding would still steer when the panel is shown
        // again.
        ButtonsControllers.ForEach(static group => group.Controller.Reset());
    }

    public void Update()
    {
        if (!isShown)
            return;
        var direction = Vector2.Zero;
        foreach (var group in ButtonsControllers)
            if (group.Controller.Pressed)
                direction += group.Direction;
        // Sends zero as well when no button is pressed. Before Init and after disposal there is no
        // producer, and nothing is sent.
        producer?.Add(direction, 0);
    }

    protected override void OnDispose() => producer = null;
}
