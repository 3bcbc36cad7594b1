using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>
/// Runs one action button for the life of a play scene: picks its state whenever a trigger fires, keeps a controller
/// for that state and forwards input to it.
/// </summary>
public sealed class ButtonViewModelController : IDisposable
{
    readonly ButtonViewModel viewModel;
    readonly PushButtonContainer container;
    readonly BattleController scene;
    readonly CharacterModel character;
    Action? detachTriggers;
    bool isPressed;
    bool isBuilding;
    bool wasHudToggled;

    public ButtonViewModelController(ButtonViewModel viewModel, PushButtonContainer container, BattleController scene)
    {
        (this.viewModel, this.container, this.scene) = (viewModel, container, scene);
        character = scene.BattleContext.Player.Character;
        ChangeState();
        ChangeStateController(viewModel.CurrentState.Item);
        foreach (var trigger in viewModel.Description.Triggers.Values)
            detachTriggers += trigger.Attach(character, ChangeState);
        viewModel.OnDown += OnDown;
        viewModel.OnUp += OnUp;
        viewModel.OnUpdate += OnUpdate;
        viewModel.CurrentState.Selected += OnStateSelected;
        scene.BattleUiController.UiEnableChanged += OnHudToggled;
    }

    /// <summary>Null until a state has passed its check; the button is hidden until then.</summary>
    public ButtonStateController? CurrentStateController { get; private set; }

    public void Dispose()
    {
        if (isPressed)
            OnUp();
        viewModel.OnDown -= OnDown;
        viewModel.OnUp -= OnUp;
        viewModel.OnUpdate -= OnUpdate;
        viewModel.CurrentState.Selected -= OnStateSelected;
        scene.BattleUiController.UiEnableChanged -= OnHudToggled;
        detachTriggers?.Invoke();
        ChangeStateController(null);
    }

    void ChangeState() => viewModel.ChangeState(scene.BattleContext, character);

    void OnStateSelected(Selection<ButtonModelState> selection, ButtonModelState? old, ButtonModelState? state) =>
        ChangeStateController(state);

    void OnHudToggled(bool isEnabled) => wasHudToggled = true;

    void OnDown()
    {
        isPressed = true;
        CurrentStateController?.Push();
    }

    void OnUp()
    {
        isPressed = false;
        CurrentStateController?.Up();
    }

    void OnUpdate()
    {
        if (wasHudToggled)
        {
            wasHudToggled = false;
            var previous = viewModel.CurrentState.Item;
            ChangeState();
            if (viewModel.CurrentState.Item == previous)
                ChangeStateController(previous);
        }
        CurrentStateController?.Update();
    }

    /// <summary>A state change that the controllers cause meanwhile is not followed, which prevents recursion.</summary>
    void ChangeStateController(ButtonModelState? state)
    {
        if (isBuilding)
            return;
        isBuilding = true;
        try
        {
            var previous = CurrentStateController;
            CurrentStateController = null;
            previous?.Dispose();
            container.Root.Active = state is not null;
            if (state is null)
                return;
            var binding = new ButtonBinding(state, container, scene);
            CurrentStateController = FactoryManager.Factory.Build<ButtonStateController>(state.Type, binding);
            CurrentStateController.Init();
        }
        finally
        {
            isBuilding = false;
        }
    }
}
