using Emberhold.Client.Common.Controls;
using Emberhold.Client.Scene.Play;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.ModelViews.Buttons;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>An action button: forwards its input to a view model, whose current state decides what happens.</summary>
public abstract class UiSwithButtonController : UiButtonControllerBase, IUpdate
{
    public ButtonViewModel ViewModel { get; private set; } = null!;

    public void Update()
    {
        if (InitedController)
            ViewModel.CallUpdate();
    }

    protected override void OnInit() => ViewModel = Manager.ModelView.UiButtonsModelView.GetButton(KeyId);

    protected override void OnDown() => ViewModel.CallDown();

    protected override void OnUp() => ViewModel.CallUp();
}

/// <summary>A stun releases the button; a key that is still down presses it again when the stun ends.</summary>
public sealed class AttackController : UiSwithButtonController
{
    public override string KeyId => "attack_button";

    protected override void OnBecameUnusable() => UnPress();

    protected override void OnBecameUsable()
    {
        if (IsKeyDown)
            OnPointerDown(null);
    }
}

/// <summary>A press that finds nothing in reach waits until the player stands at a target.</summary>
public sealed class UseController : UiSwithButtonController
{
    bool isWaiting;

    public override string KeyId => "use_button";

    protected override void OnDown()
    {
        isWaiting = Player.Character.UseTarget.Item is null;
        base.OnDown();
    }

    protected override void OnUpdateState()
    {
        if (!isWaiting || !IsPressed || Player.Character.UseTarget.Item is null)
            return;
        var states = Player.Character.States;
        if (!states[StateIds.Default].Activated || states[StateIds.ManualMove].Activated)
            return;
        isWaiting = false;
        ViewModel.CallDown();
    }

    protected override void OnBecameUnusable() => UnPress();
}

public sealed class AutoUseController : UiSwithButtonController
{
    public override string KeyId => "left_perk_button";
}

public sealed class SneakController : UiSwithButtonController
{
    public override string KeyId => "right_perk_button";
}

public sealed class SpeedLimitController : UiSwithButtonController
{
    public override string KeyId => "speed_limit";
}

/// <summary>The button of a quick slot. Starting to walk releases it.</summary>
/// <param name="slot">"quick", "second_quick" or "crossbow".</param>
public sealed class QuickButtonController(string slot) : UiSwithButtonController
{
    IState manualMove = null!;

    public override string KeyId { get; } = $"{slot}_button";

    DpadController Dpad => ((QuickButtonContainer)Container).DpadController;

    protected override void OnInit()
    {
        base.OnInit();
        manualMove = Player.Character.States[StateIds.ManualMove];
        manualMove.Changed += OnManualMoveChanged;
        UntilDisposed.Add(() => manualMove.Changed -= OnManualMoveChanged);
        UntilDisposed.Add(Dpad).Init(Manager, new QuickButtonDpadProducer(Manager, slot));
    }

    void OnManualMoveChanged(IState state)
    {
        if (state.Activated)
            UnPress();
    }
}
