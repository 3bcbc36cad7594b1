/*
 * Keeps the kennel's pen, gate and use points in step with one PetWorkbench. On attach the
 * controller sets up the gate, hands the workbench to the trough and the egg incubator, and draws
 * the pets. Later workbench changes are gathered into one delayed redraw, which rebuilds the
 * animals only if the list of looks differs. The two use points don't listen for changes but poll
 * the workbench once a second. The trapper's post works apart from all this and checks its box in
 * every update.
 */
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Locations;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>The kennel: shows some of its pets, and owns the use points for feeding and for the egg.</summary>
public sealed class PetEnclosureStructureController : WorkbenchStructureController
{
    const int MaxShownAdults = 2;
    const int MaxShownPuppies = 3;

    /// <summary>
    /// The looks last passed to the view. Their order counts in the comparison, and the list starts
    /// empty, so an empty kennel never calls the view's Init on attach.
    /// </summary>
    List<PetLook> shown = [];
    /// <summary>
    /// True from the first change until the redraw runs, so several changes in between cost one
    /// redraw.
    /// </summary>
    bool isRedrawScheduled;

    public required PetEnclosureFeedStructureController FeedUseController { get; init; }

    public required EggIncubatorStructureController EggIncubatorUseController { get; init; }

    public required PetEnclosureViewController PetEnclosureViewController { get; init; }

    /// <summary>The pen's gate.</summary>
    public required BuilderHatchController Hatch { get; init; }

    public override string ControllerTag => GetTag("dogs");

    public override bool CheckUse => BattleController.IsHome;

    protected override void OnAttach()
    {
        base.OnAttach();
        var kennel = (PetWorkbench)Workbench;
        Hatch.Init(Manager, isLocked: !BattleController.IsHome);
        if (BattleController.IsHome)
            Hatch.StartWatching(BattleController.Character);
        // Add hands back its argument, so each use point is registered for disposal and
        // initialised in one statement.
        UntilDisposed.Add(FeedUseController).Init(BattleController, kennel, Building!);
        UntilDisposed.Add(EggIncubatorUseController).Init(BattleController, kennel, Building!);
        kennel.Started += OnFed;
        UntilDisposed.Add(() => kennel.Started -= OnFed);
        UpdateDogsView();
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        Hatch.SetBroken(isBroken);
        FeedUseController.Object.Active = EggIncubatorUseController.Object.Active = !isBroken;
    }

    // A new pet gets its colour only after it has been added, so the redraw waits.
    protected override void OnWorkbenchChanged(IWorkbench workbench)
    {
        // A change that arrives while the object is off is not lost, because OnEnabled asks for a
        // redraw again.
        if (isRedrawScheduled || !IsOn)
            return;
        isRedrawScheduled = true;
        this.After(0.01f, UpdateDogsView);
    }

    // Deactivation, as during a move, ends a scheduled redraw.
    protected override void OnEnabled()
    {
        // Left true after its redraw was ended, the flag would make OnWorkbenchChanged return
        // every time and the pen would stay outdated.
        isRedrawScheduled = false;
        if (IsInitialized)
            OnWorkbenchChanged(Workbench);
    }

    void OnFed(IWorkbench workbench) => PetEnclosureViewController.FeedPuppies();

    void UpdateDogsView()
    {
        isRedrawScheduled = false;
        List<PetLook> looks =
        [
            .. LooksOf<PetInventoryStack>(MaxShownAdults, "Adult"),
            .. LooksOf<ChildPetInventoryStack>(MaxShownPuppies, "Child"),
        ];
        // Init destroys and recreates the animals, so an equal list is skipped to let them carry
        // on. A third adult stored behind two others, for example, changes nothing here.
        if (!looks.SequenceEqual(shown))
            PetEnclosureViewController.Init(Manager, shown = looks);
    }

    /// <summary>
    /// Takes the first pets in cell order, and creates looks only for those within the limit.
    /// </summary>
    IEnumerable<PetLook> LooksOf<T>(int limit, string kind)
        where T : IPetInventoryStackBase =>
        Workbench
            .OutputInventories.Cells.Select(static cell => cell.Stack)
            .OfType<T>()
            .Take(limit)
            .Select(pet =>
                PetLook.Of(Manager.References, pet, $"PetEnclosureStructureController.AddPetToEnclosure.{kind}")
            );
}

/// <summary>A use point of the kennel, redrawn every second.</summary>
public abstract class PetEnclosureUsePoint(string objectId) : StructureUsePoint(objectId), IUpdate
{
    long lastTs;

    protected PetWorkbench PetWorkbench { get; private set; } = null!;

    public void Init(BattleController battle, PetWorkbench workbench, IBuilding building)
    {
        // Set before Redraw, whose overrides read it.
        PetWorkbench = workbench;
        Attach(battle, workbench, building);
        Redraw();
    }

    public void Update()
    {
        // Compares whole seconds: 100.2 and 100.9 both give 100 and redraw once, then 101.0
        // redraws again.
        if (!InitedController || lastTs == (long)Battle.Manager.TsNow.Now)
            return;
        lastTs = (long)Battle.Manager.TsNow.Now;
        Redraw();
    }

    protected abstract void Redraw();
}

/// <summary>The trough: shows the food level, and an icon while the pets wait for food.</summary>
public sealed class PetEnclosureFeedStructureController() : PetEnclosureUsePoint("workbench_pet_enclosure_feeding")
{
    public required SceneObject FoodGo { get; init; }

    public required Transform FoodMeshTransform { get; init; }

    /// <summary>Seconds of food at which the trough is full.</summary>
    public int MaximumFoodTime { get; init; } = 2000;

    public float MinimumHeight { get; init; }

    public float MaximumHeight { get; init; } = 0.5f;

    public override string ControllerTag => "feeding";

    protected override void Redraw()
    {
        // Without consumption there is no end time, so the trough looks full.
        var endTs = PetWorkbench.GetFeedEndTs();
        // With 500 seconds left of 2000 the fill is 0.25, which at the default heights puts the
        // mesh at 0.125. Food beyond the maximum still counts as 1, and a past end time as 0.
        var fill =
            endTs > 0 ? (float)Math.Clamp((endTs - Battle.Manager.TsNow.Now) / MaximumFoodTime, 0, 1)
            : PetWorkbench.Working ? 1
            : 0;
        FoodMeshTransform.LocalPosition = FoodMeshTransform.LocalPosition with
        {
            Y = float.Lerp(MinimumHeight, MaximumHeight, fill),
        };
        FoodMeshTransform.Object.Active = PetWorkbench.Working;
        // Needs a workbench that is not working, so the icon and the food mesh are never active
        // together.
        FoodGo.Active = Battle.IsHome && !PetWorkbench.Working && PetWorkbench.HasAnyPets(Battle.Manager.Player!);
    }
}

/// <summary>Keeps the egg up to date and shows its state.</summary>
public sealed class EggIncubatorStructureController() : PetEnclosureUsePoint("workbench_pet_enclosure_egg_incubator")
{
    public required SceneObject Egg { get; init; }

    /// <summary>The warming light.</summary>
    public required SceneObject Projector { get; init; }

    public required SceneObject BreakEggEffect { get; init; }

    public override string ControllerTag => "egg_incubator";

    protected override void Redraw()
    {
        // Runs before the reads below, so that they show the egg as of this second.
        PetWorkbench.CalculateEggTime();
        var hasEgg = PetWorkbench.CheckEgg();
        // The egg itself stays visible under the break effect. Without an egg all three objects
        // are off.
        BreakEggEffect.Active = hasEgg && PetWorkbench.EggDurabilityTime <= 0;
        Egg.Active = hasEgg;
        Projector.Active = hasEgg && PetWorkbench.EggFeedTime > 0;
    }
}

/// <summary>The trapper's post. Signals when a catch is waiting.</summary>
public sealed class BuilderHunterBoxController : UsableStructureController, IUpdate
{
    /// <summary>
    /// Null until OnAttach, which Update allows for.
    /// </summary>
    HunterBox? box;

    public override string ControllerTag => GetTag("hunter_box");

    public void Update()
    {
        // Set anew in each update, so a change in either condition shows without an event.
        if (box is not null && InitedController)
            Container.WorkEffects!.Active = !IsBroken && box.IsReady;
    }

    protected override void OnAttach() => box = new HunterBox(Manager.Player!);
}
