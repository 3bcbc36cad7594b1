using Emberhold.Client.App;
using Emberhold.Client.Scene.Reasons;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews.Buttons;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>The button and scene that a state controller works for.</summary>
public sealed record ButtonBinding(ButtonModelState State, PushButtonContainer Container, BattleController Scene);

/// <summary>Runs the resolvers of a button's current state and explains refusals. Subclasses present the button.</summary>
public class ButtonStateController(ButtonBinding binding) : IDisposable
{
    readonly Reasoner reasoner = new();

    protected ButtonModelState State { get; } = binding.State;

    protected PushButtonContainer Container { get; } = binding.Container;

    protected BattleController Scene { get; } = binding.Scene;

    protected CharacterModel Character { get; } = binding.Scene.BattleContext.Player.Character;

    protected BattleContext Context => Scene.BattleContext;

    /// <summary>An event that was already being raised can still arrive after disposal.</summary>
    protected bool IsDisposed { get; private set; }

    /// <summary>True if no resolver accepted the last press.</summary>
    protected bool IsPushRefused { get; private set; }

    public virtual void Init() { }

    public virtual void Push() => IsPushRefused = !Resolve(State.PushResolverIds);

    public virtual void Up() => Resolve(State.UpResolverIds);

    public virtual void Update() => Resolve(State.UpdateResolverIds);

    public void Dispose()
    {
        IsDisposed = true;
        OnDispose();
        State.Resolve(Context, Character, State.DisposeResolverIds, EmptyReasoner.Default);
    }

    protected virtual void OnDispose() { }

    protected Sprite? GetSprite(string path) => Scene.Manager.LoadManager.GetSprite(path);

    protected Sprite? GetSprite(IInventoryStack stack) =>
        GetSprite(Context.References.InventoryStackViews[stack.Id].Sprite);

    bool Resolve(List<string> resolverIds)
    {
        if (resolverIds.Count == 0)
            return true;
        reasoner.Clear();
        if (State.Resolve(Context, Character, resolverIds, reasoner))
            return true;
        ReasonView.ShowPriorityReason(reasoner, Context, Scene);
        return false;
    }
}

sealed class ButtonStateControllerTypes : TypeTable<ButtonStateController>
{
    public ButtonStateControllerTypes()
    {
        Add<ButtonStateController>("speed_limit");
        Add<AttackButtonStateController>("attack", "empty_attack");
        Add<PerkButtonStateController>("healing", "hunting", "zoom_out", "roll", "speed_up");
        Add<AutoButtonStateController>("auto");
        Add<SneakButtonStateController>("sneak");
        Add<UseButtonStateController>("use_default", "use_target", "use_freezing_critical");
        Add<SiegeButtonStateController>("use_siege");
        Add<UseDefecateButtonStateController>("use_defecate_normal", "use_defecate_critical");
        Add<QuickButtonStateController>(
            "quick_empty",
            "second_quick_empty",
            "crossbow_empty",
            "quick_use_default",
            "second_quick_use_default"
        );
        Add<CrossbowButtonStateController>("crossbow_use_default");
        Add<QuickUseDpadButtonStateController>("quick_use_dpad", "second_quick_use_dpad", "crossbow_use_dpad");
    }
}
