using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>Keeps a workbench's model up to date while it stands in the scene, and shows whether it works.</summary>
public class WorkbenchStructureController : UsableStructureController, IUpdate
{
    const float RefreshInterval = 1;

    float untilRefresh;

    public override string ControllerTag => GetTag("workbench");

    /// <summary>A fire shows for as long as fuel burns, whatever is being made.</summary>
    public bool LooksBusy => !IsBroken && (Workbench is FuelWorkbench stove ? stove.Fuel > 0 : Workbench.Working);

    protected IWorkbench Workbench { get; private set; } = null!;

    public void Update()
    {
        if (!IsInitialized || (untilRefresh -= World.Time.Delta) > 0)
            return;
        untilRefresh = RefreshInterval;
        if (Workbench.Working || LooksBusy)
            Workbench.Update(Manager.Player!);
        UpdateEffects();
    }

    protected override void OnAttach()
    {
        Workbench = Building!.Get<IWorkbench>(PropertyKeys.Workbench);
        Workbench.Update(Manager.Player!);
        Workbench.Changed += OnWorkbenchChanged;
        UntilDisposed.Add(() => Workbench.Changed -= OnWorkbenchChanged);
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        OnWorkbenchChanged(Workbench);
    }

    protected virtual void OnWorkbenchChanged(IWorkbench workbench) => UpdateEffects();

    void UpdateEffects() => Container.WorkEffects?.Active = LooksBusy;
}

/// <summary>A workbench with a second use point, at which equipment is mended.</summary>
public sealed class GunsmithWorkbenchStructureController : WorkbenchStructureController
{
    public required WeaponEnvironmentStructureController WeaponEnvironment { get; init; }

    protected override void OnAttach()
    {
        base.OnAttach();
        UntilDisposed.Add(WeaponEnvironment).Attach(BattleController, Workbench, Building!);
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        WeaponEnvironment.Object.Active = !isBroken;
    }
}

/// <summary>The gun bench's anvil.</summary>
public sealed class WeaponEnvironmentStructureController() : StructureUsePoint(Tag)
{
    const string Tag = "weapon_environment";

    public override string ControllerTag => Tag;
}

/// <summary>A totem that burns offerings.</summary>
public sealed class TotemStructureController : WorkbenchStructureController
{
    public override string ControllerTag => IsSiege ? "furniture" : GetTag("totem");
}

/// <summary>
/// A workbench that shows what it holds: one model per finished product, then one small and green per product still to
/// be made.
/// </summary>
public sealed class WorkbenchProductionController : WorkbenchStructureController
{
    const float PendingScale = 0.5f;

    static readonly Color PendingTint = new(0.55f, 0.9f, 0.6f);

    public required IReadOnlyList<MeshRenderer> Slots { get; init; }

    /// <summary>The models of the items that it takes and makes, by id.</summary>
    public required IReadOnlyDictionary<string, Mesh> ItemMeshes { get; init; }

    protected override void OnWorkbenchChanged(IWorkbench workbench)
    {
        base.OnWorkbenchChanged(workbench);
        var (input, output) = (
            workbench.InputInventories.Cells.FirstOrDefault()?.Stack,
            workbench.OutputInventories.Cells.FirstOrDefault()?.Stack
        );
        var made = output?.GetAmount() ?? 0;
        var total = made + CountPending();
        var mesh = ItemMeshes.GetValueOrDefault((output ?? input)?.Id ?? "");
        foreach (var (i, slot) in Slots.Index())
        {
            slot.Mesh = IsBroken || i >= total ? null : mesh;
            slot.Tint = i < made ? Color.White : PendingTint;
            slot.Transform.LocalScale = new Vector3(i < made ? 1 : PendingScale);
        }
    }

    int CountPending()
    {
        if (Workbench.InputInventories.Cells.FirstOrDefault()?.Stack is not { } input)
            return 0;
        foreach (var id in Workbench.Description.Recipes.Keys)
            if (
                Manager.References.WorkbenchRecipes[id] is { Price: [{ Amount: > 0 } price, ..] } recipe
                && price.StackId == input.Id
            )
                return input.GetAmount() * recipe.RewardStack.Amount / price.Amount;
        return 0;
    }
}
