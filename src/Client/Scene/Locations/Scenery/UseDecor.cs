/*
 * Gives scenery a place among the targets of the use button and implements several such pieces: a
 * generator, a collection stand and a watch tower's terminal. The shared base extends the decor's
 * Init with a use point, and each controller answers through CheckUse whether it can be used at
 * the moment. State lives in the location's triggers, the player's collections and resources, or
 * properties on the location object. Overrides of Init call the base first, since it creates that
 * object and sets View.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Scenery;

public class UseLocationDecorContainer : LocationDecorContainer
{
    /// <summary>The player's position while using the decor; null for the decor's own.</summary>
    public Transform? UseTransform { get; set; }
}

/// <summary>Decor that the use button can target. Its tag is also the id of its location object.</summary>
public abstract class UseDecorControllerBase : LocationDecorController, IUseTargetController
{
    public abstract float Radius { get; }

    public abstract string ControllerTag { get; }

    public virtual bool CheckUse => true;

    /// <summary>
    /// Decor of this kind needs a collider in its container, though the container itself allows
    /// null.
    /// </summary>
    public Collider Collider => Container.Collider!;

    protected override string LocationObjectId => ControllerTag;

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        // The cast may yield null: the terminal's container is a plain LocationDecorContainer, so
        // its use point falls back to the decor's own transform.
        var usePoint = (Container as UseLocationDecorContainer)?.UseTransform ?? Transform;
        DecorObject.SetProperty(PropertyKeys.UsePoint, new ActualProperty<Vector3>(default));
        // Captures the transform instead of its position, so a read after SetPosition gives the
        // moved point.
        UntilDisposed.Provide(LocationObject, PropertyKeys.UsePoint, () => usePoint.Position);
    }

    protected void SetText(string key, string value) => DecorObject.SetProperty(key, new StringProperty(value));
}

/// <summary>The generator of a wave event, usable once it is repaired.</summary>
public sealed class GeneratorSettlementController : UseDecorControllerBase
{
    public const string TriggerId = "generator_repair";

    public override float Radius => 1;

    public override string ControllerTag => "wave_event_generator";

    /// <summary>
    /// Reads the trigger at each call, so a repair takes effect without any event handling here.
    /// </summary>
    public override bool CheckUse => LocationModel.CheckTrigger(TriggerId);

    /// <summary>
    /// Goes back to the view's id, as in plain decor, because the base class would use the tag.
    /// </summary>
    protected override string LocationObjectId => View.Id;
}

public sealed class LocationDecorCollectionContainer : UseLocationDecorContainer
{
    public float UseCircleRadius { get; set; } = 0.7f;

    public SceneObject CollectionInconpleteGo { get; set; } = null!;

    public SceneObject CollectionConpleteGo { get; set; } = null!;

    /// <summary>Plays once when the last item has been handed in.</summary>
    public Particles? CompletionEffect { get; set; }
}

/// <summary>A stand where the player hands in the items of one of their collections.</summary>
public sealed class LocationDecorCollectionController : UseDecorControllerBase, ICollectionCompleteFx
{
    public BuildingCollection Collection { get; private set; } = null!;

    /// <summary>The stand is a bunker door's access panel.</summary>
    public bool UnlocksDoor { get; init; }

    public override float Radius => Stand.UseCircleRadius;

    public override string ControllerTag => "decor_collection";

    public override bool CheckUse => !Collection.IsCompleted;

    LocationDecorCollectionContainer Stand => (LocationDecorCollectionContainer)Container;

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        // The view record does not name the collection; the id is looked up in the parameters of
        // the content view with the same id.
        var id = location.Manager.References.ContentViews[view.Id].ParamsNode.GetString("collection_id");
        Collection = location.BattleContext.Player.Collections[id];
        UpdateLook();
    }

    public void CompleteFx(List<string> completedItems)
    {
        // Expects the collection to be marked complete already, because the look is taken from
        // Collection.IsCompleted and not from the argument.
        UpdateLook();
        Stand.CompletionEffect?.Play();
        if (UnlocksDoor)
            Location.Manager.AnalyticsManager.BunkerDoorOpened();
        Location.PlaySound(UnlocksDoor ? "sounds_other_bunker_unlock" : "sounds_other_hard_craft_complete");
    }

    /// <summary>
    /// Exactly one of the two objects is active after this call.
    /// </summary>
    void UpdateLook() =>
        (Stand.CollectionConpleteGo.Active, Stand.CollectionInconpleteGo.Active) = (
            Collection.IsCompleted,
            !Collection.IsCompleted
        );
}

public sealed class TerminalWatchTowerDecorContainer : LocationDecorContainer
{
    /// <summary>Progress bars that grow along z.</summary>
    public List<ScaleAnimation> TerminalProgress { get; } = [];
}

/// <summary>A terminal that becomes usable and slowly fills its bars when the player's tier changes.</summary>
public sealed class TerminalWatchTowerDecorController : UseDecorControllerBase
{
    const float TerminalDuration = 120;

    readonly BoolProperty usable = new(false);
    readonly BoolProperty loadingComplete = new(false);
    readonly BoolProperty disableUse = new(false);

    public override float Radius => 1;

    public override string ControllerTag => "terminal_watch_tower";

    public override bool CheckUse => usable.Value;

    public bool LoadingComplete => loadingComplete.Value;

    List<ScaleAnimation> Bars => ((TerminalWatchTowerDecorContainer)Container).TerminalProgress;

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        DecorObject.SetProperty(PropertyKeys.Usable, usable);
        DecorObject.SetProperty(PropertyKeys.LoadingComplete, loadingComplete);
        DecorObject.SetProperty(PropertyKeys.DisableUse, disableUse);
        // Reacts to a change in either direction: setting disableUse back to false does not
        // restore usable. The next change of tier does.
        disableUse.Changed += _ => usable.Value = false;
        var tier = location.BattleContext.Player.Resources["tier"];
        tier.AmountChanged += OnTierChanged;
        // The resource belongs to the player and not to this decor, so without this step it would
        // keep calling a disposed controller.
        UntilDisposed.Add(() => tier.AmountChanged -= OnTierChanged);
        // A tier of 1 or more at load shows the bars full without the animation. This restores the
        // look alone; usable and loadingComplete still start as false.
        if (tier.GetAmount() >= 1)
            foreach (var bar in Bars)
                bar.Transform.LocalScale = bar.Transform.LocalScale with { Z = 1 };
    }

    /// <summary>
    /// Runs on each change of the amount, whatever its direction or size, since neither amount is
    /// checked.
    /// </summary>
    void OnTierChanged(IResource tier, double oldAmount, double amount)
    {
        usable.Value = true;
        StartRoutine(Fill());
    }

    /// <summary>
    /// The bars start together and share one duration, so a single wait of 120 seconds covers them
    /// however many there are.
    /// </summary>
    IEnumerator Fill()
    {
        foreach (var bar in Bars)
        {
            bar.Duration = TerminalDuration;
            bar.Play(immediately: false);
        }
        yield return Wait.Seconds(TerminalDuration);
        // Set after the wait, so it turns true about when the bars are full, while usable was
        // already true from the start of the filling.
        loadingComplete.Value = true;
    }
}

/// <summary>A tower whose terminal is a target of its own.</summary>
public sealed class WatchTowerDecorController : LocationDecorController
{
    public required TerminalWatchTowerDecorController Terminal { get; init; }

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        // The terminal is disposed with the tower and shares its view. Their location objects
        // still differ, as the tower takes view.Id and the terminal its tag.
        UntilDisposed.Add(Terminal).Init(location, view);
    }
}
