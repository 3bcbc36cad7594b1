using System.Numerics;
using Emberhold.Client.Scene.Play;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.ModelViews;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>Shows the item in a quick slot and its amount. The button is hidden while the slot is empty.</summary>
public class QuickButtonStateController(ButtonBinding binding) : ButtonStateController(binding)
{
    protected QuickButtonContainer QuickContainer => (QuickButtonContainer)Container;

    IInventoryCell? Cell => ((QuickEmptyButtonModelState)State).GetCell(Character);

    public override void Init()
    {
        Cell?.Changed += Show;
        Show(Cell);
    }

    protected override void OnDispose() => Cell?.Changed -= Show;

    void Show(IInventoryCell? cell)
    {
        Container.Root.Active = cell?.Stack is not null;
        if (cell?.Stack is not { } stack)
            return;
        Container.Icon.Sprite = GetSprite(stack);
        QuickContainer.CountLabel.Text = stack.MaxAmount == 1 ? "" : $"{stack.GetAmount()}";
    }
}

/// <summary>The belt crossbow. A press during an attack, its reload or other work shoots afterwards.</summary>
public sealed class CrossbowButtonStateController(ButtonBinding binding) : QuickButtonStateController(binding)
{
    /// <summary>Seconds for which a shot waits: longer than any reload, but not until the end of a long fight.</summary>
    const double LongestWait = 4;

    double waitEndTs;

    bool IsOccupied => Character.States[StateIds.Busy].Activated || Context.PlayClock.Now < Character.NextAttackTs;

    public override void Init()
    {
        base.Init();
        Character.States[StateIds.Default].Changed += ShootBetweenAttacks;
    }

    public override void Push()
    {
        var isOccupied = IsOccupied;
        base.Push();
        waitEndTs = isOccupied && IsPushRefused ? Context.PlayClock.Now + LongestWait : 0;
    }

    public override void Update()
    {
        base.Update();
        TryWaitingShot();
    }

    protected override void OnDispose()
    {
        Character.States[StateIds.Default].Changed -= ShootBetweenAttacks;
        base.OnDispose();
    }

    /// <summary>A held attack key leaves no frame between two attacks.</summary>
    void ShootBetweenAttacks(IState state)
    {
        if (state.Activated)
            TryWaitingShot();
    }

    void TryWaitingShot()
    {
        if (!IsDisposed && Context.PlayClock.Now < waitEndTs && !IsOccupied && !Scene.BattleUiController.IsCovered)
            Push();
    }
}

/// <summary>Opens the aiming d-pad while a throwable item's button is held. Only one slot aims at a time.</summary>
public sealed class QuickUseDpadButtonStateController(ButtonBinding binding) : QuickButtonStateController(binding)
{
    IState OtherAimingState =>
        Character.States[State.Type == "second_quick_use_dpad" ? "using_quick_dpad" : "using_second_quick_dpad"];

    public override void Init()
    {
        base.Init();
        Context.DialogModelView.OnDialogShow += OnDialogShown;
        Scene.BattleUiModelView.UiSelection.Selected += OnUiSelected;
        Character.States[StateIds.Stun].Changed += OnImpaired;
        Character.States[StateIds.Freezing].Changed += OnImpaired;
        Character.Stats[StatIds.Defecate].AmountChanged += OnNeedChanged;
        Context.ManagerModelView.SystemEventsModelView.OnApplicationPaused += HideDpad;
    }

    public override void Push()
    {
        // Read first: the push itself starts an action that leaves the default state.
        var canAim = Character.States[StateIds.Default].Activated && !OtherAimingState.Activated;
        // Every HUD button shrinks on a press; this one must not look held when it cannot aim.
        if (!canAim)
            Container.RootTransform.LocalScale = Vector3.One;
        base.Push();
        if (canAim && !IsDisposed)
            QuickContainer.SetDpadControllerVisibility(true);
    }

    /// <summary>A release under a window, such as the question whether to quit, ends the aim instead of throwing.</summary>
    public override void Up()
    {
        if (Scene.BattleUiController.IsCovered)
            Character.States.Activate(StateIds.CancelAction);
        else
            base.Up();
        HideDpad();
    }

    protected override void OnDispose()
    {
        Context.DialogModelView.OnDialogShow -= OnDialogShown;
        Scene.BattleUiModelView.UiSelection.Selected -= OnUiSelected;
        Character.States[StateIds.Stun].Changed -= OnImpaired;
        Character.States[StateIds.Freezing].Changed -= OnImpaired;
        Character.Stats[StatIds.Defecate].AmountChanged -= OnNeedChanged;
        Context.ManagerModelView.SystemEventsModelView.OnApplicationPaused -= HideDpad;
        HideDpad();
        base.OnDispose();
    }

    void HideDpad() => QuickContainer.SetDpadControllerVisibility(false);

    void OnDialogShown(IScreenDialog dialog) => HideDpad();

    void OnUiSelected(Selection<UiState> selection, UiState? oldState, UiState? state)
    {
        if (state == UiState.Builder)
            HideDpad();
    }

    void OnImpaired(IState state)
    {
        if (state.Activated)
            HideDpad();
    }

    void OnNeedChanged(IResource need, double oldValue, double newValue)
    {
        if (need.IsNeedAtMaximum())
            HideDpad();
    }
}
