using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Ui.Hud;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

/// <summary>The animation, sound and interface of one running action. It never decides the action's outcome.</summary>
public interface ILocationActionView : IDisposable
{
    void Init();
}

/// <summary>Base of all action views. It has no action yet in a constructor; work starts in <see cref="OnInit"/>.</summary>
public abstract class LocationActionView<TAction, TViewDescription> : ILocationActionView, IInjected
    where TAction : ILocationAction
    where TViewDescription : LocationActionViewDescriptionBase
{
    bool isCompleted;

    protected GameManager Manager { get; private set; } = null!;

    protected BattleController BattleController { get; private set; } = null!;

    protected TAction Action { get; private set; } = default!;

    protected TViewDescription ViewDescription { get; private set; } = null!;

    /// <summary>Runs once: after completion, or on disposal if the action never completes.</summary>
    protected Cleanup UntilEnd { get; } = new();

    /// <summary>Runs when the action leaves its runner, one update after completion.</summary>
    protected Cleanup UntilDisposed { get; } = new();

    protected BattleUiController Ui => BattleController.BattleUiController;

    protected LocationControllerObjectsCollection Objects => BattleController.LocationController.ObjectsCollection;

    public virtual bool Inject(ReadOnlySpan<object?> arguments)
    {
        if (arguments is not [GameManager manager, BattleController battleController, TAction action])
            return false;
        (Manager, BattleController, Action) = (manager, battleController, action);
        ViewDescription = (TViewDescription)manager.References.LocationActionsView[action.GetDescription().Id];
        return true;
    }

    public void Init()
    {
        Action.OnComplete += Complete;
        OnInit();
    }

    public void Dispose()
    {
        Action.OnComplete -= Complete;
        if (!isCompleted)
            UntilDisposed.Add(OnAborted);
        UntilEnd.Dispose();
        UntilDisposed.Dispose();
    }

    protected virtual void OnInit() { }

    /// <summary>Not called when the location is left while the action runs.</summary>
    protected virtual void OnActionComplete() { }

    /// <summary>Called on disposal instead of <see cref="OnActionComplete"/> if the action never completed.</summary>
    protected virtual void OnAborted() { }

    /// <summary>Calls the handler with the elapsed seconds on every update of the Action.</summary>
    protected void ObserveUpdate(Action<double> handler)
    {
        Action.OnUpdate += handler;
        UntilEnd.Add(() => Action.OnUpdate -= handler);
    }

    /// <summary>Plays a sound without a position. An empty id plays nothing.</summary>
    protected ISoundUnit? PlaySound(string? id) =>
        string.IsNullOrEmpty(id) ? null : Manager.SoundManager?.PlaySound(id);

    protected string Translate(string term) => BattleController.World.Texts.Translate(term);

    /// <summary>Tells the player why something did not work.</summary>
    protected void NotifyBad(string term, bool isLimited = true) =>
        Ui.FollowNotify(Translate(term), NotifyHudType.Bad, isLimited);

    protected void NotifyToolBroken(ITool tool)
    {
        var name = Translate(Manager.References.InventoryStackViews[tool.ItemId].Name);
        var text = BattleController.World.Texts.Translate("notify_tool_broken", name);
        Ui.FollowNotify(text, NotifyHudType.Bad, isLimited: false);
    }

    protected void OpenDialog(string dialogId, Dictionary<string, object?>? parameters = null)
    {
        PlaySound(UiSounds.Window);
        BattleController.OpenDialog(dialogId, parameters);
    }

    /// <summary>Takes an item from the play scene's pools.</summary>
    protected T Take<T>(string poolKey)
        where T : PoolItemController => Manager.CacheManager.Take<T>(CacheType.Object, poolKey);

    /// <summary>Plays a sound that fades out when the action ends.</summary>
    protected void PlayUntilEnd(string? soundId)
    {
        if (PlaySound(soundId) is { } sound)
            UntilEnd.Add(() => sound.Stop(fadeTime: 0.1f));
    }

    /// <summary>Shows a progress bar over a scene object until the action ends.</summary>
    /// <param name="offset">In interface units.</param>
    protected LootChestProgressBarController ShowProgress(
        Transform target,
        double seconds,
        float scale,
        System.Numerics.Vector3 offset
    )
    {
        var bar = UntilEnd.Add(Take<LootChestProgressBarController>(LootChestProgressBarController.PoolKey));
        bar.Init(Manager.TsNow.PlayClock, BattleController.LocationCamera);
        // A bar that released itself could already belong to another view when this one ends.
        bar.IsAutoDispose = false;
        bar.Show(target, seconds, scale, offset);
        return bar;
    }

    void Complete(ILocationAction completed)
    {
        isCompleted = true;
        try
        {
            OnActionComplete();
        }
        finally
        {
            UntilEnd.Dispose();
        }
    }
}

/// <summary>The view of an action that a character performs.</summary>
public abstract class CharacterActionView<TAction, TViewDescription> : LocationActionView<TAction, TViewDescription>
    where TAction : ICharacterLocationAction
    where TViewDescription : LocationActionViewDescriptionBase
{
    protected CharacterController Character { get; private set; } = null!;

    protected CharacterModel Model => Character.Model;

    protected CharacterAnimatorController AnimatorController => Character.AnimatorController;

    public override bool Inject(ReadOnlySpan<object?> arguments)
    {
        if (!base.Inject(arguments))
            return false;
        Character = BattleController.Characters[Action.Character];
        return true;
    }

    /// <summary>Keeps the locomotion blend in step with the model while the action runs.</summary>
    protected void FollowSpeed() => ObserveUpdate(_ => Character.UpdateSpeed());

    /// <summary>Shows a progress bar over the character until the action ends.</summary>
    protected LootChestProgressBarController ShowProgress(double seconds) =>
        ShowProgress(Character.Transform, seconds, 1, new System.Numerics.Vector3(0, 160, 0));

    /// <summary>Tells the player that a quick slot has run out, and what is left of the item in the bag.</summary>
    protected void NotifyIfUsedUp(string slotId, string itemId)
    {
        if (!Character.IsPlayer || Model.TaggedEquip[slotId].Stack is not null)
            return;
        var (name, rest) = (Manager.References.InventoryStackViews[itemId].Name, Model.Inventories.StackAmount(itemId));
        Ui.FollowNotify(
            BattleController.World.Texts.Translate(
                rest > 0 ? "notify_quick_slot_refill" : "notify_quick_slot_used_up",
                Translate(name),
                rest
            ),
            rest > 0 ? NotifyHudType.Neutral : NotifyHudType.Bad,
            isLimited: false
        );
    }

    protected override void OnAborted() => AnimatorController.StopActionStance();

    protected void StopPoseAtEnd() => UntilEnd.Add(() => AnimatorController.StopActionStance());
}

/// <summary>A character action's view that reads no settings.</summary>
public abstract class CharacterActionView<TAction> : CharacterActionView<TAction, SimpleLocationActionViewDescription>
    where TAction : ICharacterLocationAction;
