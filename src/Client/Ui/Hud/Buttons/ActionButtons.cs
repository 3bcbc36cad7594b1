using Emberhold.Client.Common.Controls;
using Emberhold.Client.Scene.Play;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews.Buttons;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>
/// An action button: forwards its input to a view model, whose current state decides what happens. A key that goes down during a
/// stun or in a window presses it afterwards, if it is still held.
/// </summary>
public abstract class UiSwithButtonController : UiButtonControllerBase, IUpdate
{
    /// <summary>True if the bound key has pressed the button since it went down.</summary>
    bool hasKeyPressed;

    public ButtonViewModel ViewModel { get; private set; } = null!;

    /// <summary>Whether a held key presses the button again after something has released it.</summary>
    protected virtual bool RepeatsHeldKey => false;

    public void Update()
    {
        if (!InitedController)
            return;
        if (!IsKeyDown)
            hasKeyPressed = false;
        else if (!IsPressed && (RepeatsHeldKey || !hasKeyPressed))
            PressByKey();
        ViewModel.CallUpdate();
    }

    protected override void OnInit() => ViewModel = Manager.ModelView.UiButtonsModelView.GetButton(KeyId);

    /// <summary>Returns false to ignore the press, until the button is pressed again.</summary>
    protected virtual bool Accepts() => true;

    protected sealed override void OnDown()
    {
        hasKeyPressed = true;
        if (Accepts())
            ViewModel.CallDown();
    }

    protected override void OnUp() => ViewModel.CallUp();
}

/// <summary>A stun or a window releases the button; a key that is still down presses it again afterwards.</summary>
public sealed class AttackController : UiSwithButtonController
{
    public override string KeyId => "attack_button";

    protected override bool RepeatsHeldKey => true;

    protected override void OnBecameUnusable() => UnPress();
}

/// <summary>
/// A press that finds nothing in reach waits until the player stands at a target. A held button goes on from a depleted resource to
/// the next of its kind. A surplus press after the fall of a wall is ignored, so that it does not lead the player through the breach.
/// </summary>
public sealed class UseController : UiSwithButtonController
{
    /// <summary>Seconds after the last blow at a wall for which a press counts as surplus if the wall has fallen.</summary>
    const double BreachPause = 1;

    /// <summary>The target of the last press; null if there was none.</summary>
    ILocationObject? used;

    /// <summary>Whether that target was a structure that still stood.</summary>
    bool wasIntact;

    /// <summary>The last time at which the player was using something.</summary>
    double usedTs;

    public override string KeyId => "use_button";

    /// <summary>The kind of resource that the held button gathers; null if there is none.</summary>
    public string? HeldKind => IsPressed && used is ResourceObjectModel ? used.LocationObjectId : null;

    protected override bool Accepts()
    {
        var target = Player.Character.UseTarget.Item;
        var hasFallen = wasIntact && used is IBuilding { IsBroken: true };
        if (hasFallen && used != target && Manager.TsNow.Now < usedTs + BreachPause)
            return false;
        SetUsed(target);
        return true;
    }

    protected override void OnUpdateState()
    {
        if (Player.Character.States[StateIds.Using].Activated)
            usedTs = Manager.TsNow.Now;
        if (!IsPressed || Player.Character.UseTarget.Item is not { } target || !GoesOnTo(target))
            return;
        var states = Player.Character.States;
        if (
            !states[StateIds.Default].Activated
            || states[StateIds.ManualMove].Activated
            || states[StateIds.Using].Activated
        )
            return;
        SetUsed(target);
        ViewModel.CallDown();
    }

    protected override void OnBecameUnusable() => UnPress();

    void SetUsed(ILocationObject? target) => (used, wasIntact) = (target, target is IBuilding { IsBroken: false });

    bool GoesOnTo(ILocationObject target) =>
        used is null
        || used is ResourceObjectModel { CanUse: false }
            && target is ResourceObjectModel { CanUse: true }
            && target.LocationObjectId == HeldKind;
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
