using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>Shows a perk's icon and cooldown.</summary>
public class PerkButtonStateController(ButtonBinding binding) : ButtonStateController(binding)
{
    protected PerkButtonModelState Perk => (PerkButtonModelState)State;

    protected PerkButtonContainer PerkContainer => (PerkButtonContainer)Container;

    public override void Init()
    {
        Container.Icon.Sprite = GetSprite(Perk.Icon);
        Container.SetHighlighted(false);
    }

    public override void Update()
    {
        base.Update();
        PerkContainer.Cooldown.FillAmount = GetCooldownProgress();
    }

    protected virtual float GetCooldownProgress()
    {
        var slot = Perk.GetSlot(Context.Player);
        var remaining = slot.CooldownTs - Context.PlayClock.Now;
        return remaining > 0 ? 1 - (float)(remaining / slot.Description.Cooldown) : 1;
    }
}

/// <summary>A perk that switches a character state on and off.</summary>
/// <param name="analyticsId">Reported on every press.</param>
public abstract class TogglePerkButtonStateController(ButtonBinding binding, string stateId, string analyticsId)
    : PerkButtonStateController(binding)
{
    public override void Init()
    {
        base.Init();
        Character.States[stateId].Changed += OnStateChanged;
        OnStateChanged(Character.States[stateId]);
    }

    public override void Push()
    {
        base.Push();
        Scene.Manager.AnalyticsManager.PerkClick(analyticsId);
    }

    protected abstract void Show(bool isOn);

    protected override void OnDispose()
    {
        Character.States[stateId].Changed -= OnStateChanged;
        Show(false);
    }

    void OnStateChanged(IState state)
    {
        if (IsDisposed)
            return;
        Container.SetHighlighted(state.Activated);
        Show(state.Activated);
    }
}

public sealed class AutoButtonStateController(ButtonBinding binding)
    : TogglePerkButtonStateController(binding, StateIds.Auto, "auto")
{
    protected override void Show(bool isOn)
    {
        PerkContainer.RotateAnimation.StopAndReset();
        if (isOn)
            PerkContainer.RotateAnimation.Play(false);
    }
}

/// <summary>
/// Sneaking, or a dodge roll while an enemy hunts the player: the icon shows which one the key does. The roll ends work in progress.
/// One that is still refused, as during the cooldown, starts as soon as it can if the key is held or was pressed just before.
/// </summary>
public sealed class SneakButtonStateController(ButtonBinding binding)
    : TogglePerkButtonStateController(binding, StateIds.Stealth, "sneak")
{
    /// <summary>Seconds for which a tap waits for the roll.</summary>
    const double TapBuffer = 0.3;

    readonly IRequirement isHunted = binding.Scene.Manager.References.Requirements["is_hunted"];
    bool rolls;
    bool isHeld;
    bool isRollPending;
    double pushTs;

    public override void Push()
    {
        if (rolls && Character.States[StateIds.Busy].Activated)
            Character.States.Activate(StateIds.DisableActions);
        base.Push();
        (isHeld, isRollPending, pushTs) = (true, rolls && IsPushRefused, Context.PlayClock.Now);
    }

    public override void Up()
    {
        base.Up();
        isHeld = false;
    }

    public override void Update()
    {
        base.Update();
        if (rolls != isHunted.Check(Context.LocationModel))
        {
            rolls = !rolls;
            Show(Character.States[StateIds.Stealth].Activated);
        }
        isRollPending =
            isRollPending
            && rolls
            && (isHeld || Context.PlayClock.Now < pushTs + TapBuffer)
            && !State.Resolve(Context, Character, State.PushResolverIds, EmptyReasoner.Default);
    }

    protected override float GetCooldownProgress() => rolls ? base.GetCooldownProgress() : 1;

    protected override void Show(bool isOn) =>
        Container.Icon.Sprite = GetSprite(
            rolls ? "UI/Icon_Somersault"
            : isOn ? "UI/Icon_SneakingOff"
            : Perk.Icon
        );
}
