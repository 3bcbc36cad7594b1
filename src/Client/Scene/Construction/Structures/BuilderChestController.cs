using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Markers;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>A chest in its paint, with a token of what it mostly holds. A chest that was broken into stands open.</summary>
public class BuilderChestController : UsableStructureController
{
    /// <summary>Seconds by which the recount is delayed, so that moving many stacks costs only one.</summary>
    const float RecountDelay = 0.25f;

    static readonly Vector3 MarkerOffset = new(-45, 130, 0);

    NotifyMarkerController? hackedMarker;
    bool isRecountPending;

    public Transform? Lid { get; init; }

    /// <summary>Euler angles.</summary>
    public Vector3 LidOpenRotation { get; init; }

    /// <summary>Shows the content category; null for chests without one.</summary>
    public MeshRenderer? ContentToken { get; init; }

    /// <summary>Returns the token of a content category, or null.</summary>
    public Func<string, Mesh?>? FindToken { get; init; }

    public ContainerFurnitureBuilding Chest => (ContainerFurnitureBuilding)Building!;

    /// <summary>During a siege too, because raiders also open chests that they cannot smash.</summary>
    public override bool CheckUse => true;

    public override string ControllerTag =>
        Chest is SafeContainerFurnitureBuilding ? "safe"
        : !IsSiege ? GetTag("chest")
        : CanBeDamaged ? "furniture"
        : "chest";

    /// <summary>The category with the most stacks; the first one wins a tie. Empty if no stack has a category.</summary>
    public string GetContentCategory() =>
        Chest
            .Inventories.Cells.Select(cell => cell.Stack?.GetDescription().ContentCategoryTag ?? "")
            .Where(tag => tag != "")
            .CountBy(tag => tag)
            .DefaultIfEmpty(new("", 0))
            .MaxBy(count => count.Value)
            .Key;

    protected override void OnAttach()
    {
        Chest.Changed += OnChanged;
        (Chest as GradableContainerFurnitureBuilding)?.OnGradeUp += OnGradeUp;
        UntilDisposed.Add(() =>
        {
            Chest.Changed -= OnChanged;
            (Chest as GradableContainerFurnitureBuilding)?.OnGradeUp -= OnGradeUp;
            ShowHackedMarker(false);
        });
        UpdateLook();
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        UpdateToken();
    }

    // Deactivation, as during a move, ends a pending recount.
    protected override void OnEnabled()
    {
        if (IsInitialized)
            UpdateToken();
    }

    void OnChanged(IBuilding building)
    {
        UpdateLook();
        if (isRecountPending || !IsOn)
            return;
        isRecountPending = true;
        this.After(RecountDelay, UpdateToken);
    }

    void UpdateLook()
    {
        if (Manager.References.ChestPaintViews.TryGetValue(Chest.ColorId, out var paint))
            Container.Renderers.ForEach(renderer => renderer.Tint = paint.Color32);
        Lid?.LocalAngles = Chest.UnlockModel.IsUnlocked ? LidOpenRotation : Vector3.Zero;
        ShowHackedMarker(Chest.UnlockModel.IsUnlocked && BattleController.IsHome);
    }

    void UpdateToken()
    {
        isRecountPending = false;
        ContentToken?.Mesh = BattleController.IsHome && !IsBroken ? FindToken?.Invoke(GetContentCategory()) : null;
    }

    void ShowHackedMarker(bool show)
    {
        if (!show)
        {
            hackedMarker?.Dispose();
            hackedMarker = null;
        }
        else if (hackedMarker is null)
        {
            hackedMarker = Manager.CacheManager.Take<NotifyMarkerController>(
                CacheType.Object,
                NotifyMarkerController.ChestHackedKey
            );
            hackedMarker.Init(BattleController.LocationCamera);
            hackedMarker.Show(Transform, 1, MarkerOffset);
        }
    }

    /// <summary>Re-adding the building gives it its new footprint and, through the model's events, its new view.</summary>
    void OnGradeUp()
    {
        var model = BuilderController.LocationModel.Builder;
        model.UnsetFurniture(Chest, sendEvent: true, useFx: false);
        model.AddExistingFurnitureBuilding(Chest, Chest.X, Chest.Y, sendEvent: true);
    }
}

/// <summary>The festive tree. Gifts lie under it while it holds something, or once it is due to be refilled.</summary>
public sealed class ChristmasTreeChestController : BuilderChestController, IUpdate
{
    const string Tag = "chest_christmas_tree";
    const float CheckInterval = 1;

    float untilCheck;

    public required SceneObject GiftsGo { get; init; }

    public override string ControllerTag => Tag;

    public void Update()
    {
        if (!IsInitialized || (untilCheck -= World.Time.Delta) > 0)
            return;
        untilCheck = CheckInterval;
        if (!IsBroken && Manager.References.Requirements[Tag].Check(Manager.Player!))
            GiftsGo.Active = true;
    }

    protected override void OnAttach()
    {
        base.OnAttach();
        Chest.Inventories.InventoryChanged += ShowGifts;
        UntilDisposed.Add(() => Chest.Inventories.InventoryChanged -= ShowGifts);
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        ShowGifts(Chest.Inventories);
    }

    void ShowGifts(IInventories contents) => GiftsGo.Active = !IsBroken && !contents.IsEmpty;
}
