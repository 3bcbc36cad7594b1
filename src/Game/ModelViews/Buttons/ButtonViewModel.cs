using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.ModelViews.Buttons;

/// <summary>An action button's states, and the triggers that make it pick among them again.</summary>
public class ButtonViewModelDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>In evaluation order.</summary>
    [DslField(type: "button_model_states")]
    public List<string> States { get; } = node.GetStringList("states");

    public Descriptions<TriggerDescription> Triggers { get; } =
        CreateTypedDescriptions<TriggerDescription>(node.TryGetNode("triggers"));
}

/// <summary>An action button's current state and input events. It outlives scenes; the first passing state wins.</summary>
public class ButtonViewModel(References references, ButtonViewModelDescription description)
{
    public event Action? OnDown;
    public event Action? OnUp;

    /// <summary>Raised every frame while the button is shown, pressed or not.</summary>
    public event Action? OnUpdate;

    public ButtonViewModelDescription Description => description;

    public IReadOnlyList<ButtonModelState> ButtonModelStates { get; } =
        description.States.ConvertAll(id => references.ButtonModelStates[id]);

    /// <summary>Empty until a state has passed its check.</summary>
    public Selection<ButtonModelState> CurrentState { get; } = new();

    public void CallDown() => OnDown?.Invoke();

    public void CallUp() => OnUp?.Invoke();

    public void CallUpdate() => OnUpdate?.Invoke();

    /// <summary>Picks the state again. If none passes, the current one stays.</summary>
    public void ChangeState(BattleContext context, CharacterModel character)
    {
        if (Pick(context, character) is { } state && state != CurrentState.Item)
            CurrentState.Item = state;
    }

    protected virtual ButtonModelState? Pick(BattleContext context, CharacterModel character)
    {
        for (var i = 0; i < ButtonModelStates.Count; i++)
            if (ButtonModelStates[i].Check(context, character))
                return ButtonModelStates[i];
        return null;
    }
}

/// <summary>Picks the passing state with the highest priority, and the earliest among equals.</summary>
public sealed class PriorityButtonViewModel : ButtonViewModel
{
    readonly PriorityButtonModelState[] states;

    public PriorityButtonViewModel(References references, ButtonViewModelDescription description)
        : base(references, description) => states = [.. ButtonModelStates.Cast<PriorityButtonModelState>()];

    protected override ButtonModelState? Pick(BattleContext context, CharacterModel character)
    {
        PriorityButtonModelState? best = null;
        foreach (var state in states)
            if (state.Priority > (best?.Priority ?? int.MinValue) && state.Check(context, character))
                best = state;
        return best;
    }
}

/// <summary>The view models of the HUD's action buttons, by button id.</summary>
public sealed class UiButtonsModelView(References references)
{
    readonly Dictionary<string, ButtonViewModel> buttons = references.ButtonModelViews.ToDictionary(
        button => button.Key,
        button => FactoryManager.Factory.Build<ButtonViewModel>(button.Value.Type, references, button.Value)
    );

    /// <summary>True from a level-up until the player opens crafting or has no research points left.</summary>
    public bool HasUnseenLevelUp { get; set; }

    /// <summary>True once the diary button has been pressed in this run.</summary>
    public bool WasDiaryOpened { get; set; }

    public ButtonViewModel GetButton(string buttonId) => buttons[buttonId];
}

sealed class ButtonViewModelTypes : TypeTable<ButtonViewModel, ButtonViewModelDescription>
{
    public ButtonViewModelTypes()
    {
        Add<ButtonViewModel, ButtonViewModelDescription>("");
        Add<PriorityButtonViewModel, ButtonViewModelDescription>("priority");
    }
}
