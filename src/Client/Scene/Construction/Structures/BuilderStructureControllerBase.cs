using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>The parts of a structure's template.</summary>
public sealed class BuilderStructureContainer
{
    const int RotationCount = 4;

    /// <summary>Parent of everything that turns with the structure.</summary>
    public required BuilderRotationController RotatorController { get; init; }

    /// <summary>Encloses the body. Used for picking and distances even while it is disabled.</summary>
    public required Collider Collider { get; init; }

    /// <summary>The trigger by which the player finds the structure; null if it is never a target.</summary>
    public SphereCollider? UseCollider { get; init; }

    /// <summary>The objects that block movement, paths or shots while the structure is whole.</summary>
    public required List<SceneObject> Solids { get; init; }

    /// <summary>The intact look.</summary>
    public required List<MeshRenderer> Renderers { get; init; }

    public required MeshRenderer BrokenRenderer { get; init; }

    public required Material DefaultMaterial { get; init; }

    /// <summary>Used while the structure cannot be selected.</summary>
    public required Material DisabledMaterial { get; init; }

    public required Vector2 SelectorSize { get; init; }

    public SceneObject? MiniMapIconLive { get; init; }

    /// <summary>Takes the place of the live icon while the structure is broken. Initially inactive.</summary>
    public SceneObject? MiniMapIconBroken { get; init; }

    /// <summary>The debris effect; see <see cref="SfxDissolveController"/>.</summary>
    public string SfxDestroyId { get; init; } = "";

    /// <summary>Active while the structure works: flames, light, sound and tool motion.</summary>
    public SceneObject? WorkEffects { get; init; }

    /// <summary>Quarter turns.</summary>
    public int RotationIndex { get; set; }

    public float Angle => RotationIndex * 360f / RotationCount;

    /// <summary>Starts turning to the next rotation index.</summary>
    public void Turn()
    {
        RotationIndex = (RotationIndex + 1) % RotationCount;
        RotatorController.SetRotation(Angle, instant: false);
    }

    public void SetMaterial(Material material)
    {
        BrokenRenderer.Material = material;
        foreach (var renderer in Renderers)
            renderer.Material = material;
    }
}

/// <summary>
/// The view of a floor, wall or piece of furniture. A placed structure is initialised and then attached to its building; a
/// draft is never attached.
/// </summary>
public abstract class BuilderStructureControllerBase : ControllerBase, ILocationObjectViewController
{
    public BuilderStructureContainer Container { get; set; } = null!;

    /// <summary>Null for a draft.</summary>
    public IBuilding? Building { get; private set; }

    public StructureView StructureView { get; private set; } = null!;

    protected BuilderController BuilderController { get; private set; } = null!;

    protected BattleController BattleController => BuilderController.BattleController;

    protected GameManager Manager => BuilderController.Manager;

    /// <summary>Fixed when the view is created.</summary>
    protected bool IsSiege { get; private set; }

    public void Init(BuilderController builder, StructureView view)
    {
        (BuilderController, StructureView) = (builder, view);
        IsSiege = builder.LocationModel.IsSiege;
        CallInited();
    }

    /// <summary>Makes the view a ghost that blocks nothing.</summary>
    public void SetDraft()
    {
        Container.Solids.ForEach(static solid => solid.Active = false);
        Container.UseCollider?.Enabled = false;
        Container.MiniMapIconLive?.Active = false;
    }

    public void Attach(IBuilding building)
    {
        Building = building;
        UntilDisposed.Provide(building, "position", () => Transform.Position);
        UntilDisposed.Provide(building, "bounds", () => Container.Collider.Bounds);
        UntilDisposed.ForwardContacts(building, Object.GetComponentsInChildren<PhysicalCollisionController>());
        building.BrokenStateChanged += OnBrokenStateChanged;
        UntilDisposed.Add(() => building.BrokenStateChanged -= OnBrokenStateChanged);
        OnAttach();
        UpdateState(building.IsBroken);
    }

    public void SetDimmed(bool dimmed) =>
        Container.SetMaterial(dimmed ? Container.DisabledMaterial : Container.DefaultMaterial);

    /// <summary>The view after the next upgrade; null if there is none.</summary>
    public StructureView? GetNextStructureView() =>
        Building is GradeableBuilding { NextGradeDescription: { } next }
            ? Manager.References.GradesViews[next.Id]
            : null;

    /// <param name="useSfx">Ignored for a broken structure, whose effects played when it broke.</param>
    public void DestroyObject(bool useSfx)
    {
        if (useSfx && Building is { IsBroken: false })
            PlayDestruction();
        Dispose();
        Object.Active = false;
        Object.Destroy();
    }

    protected override void OnDispose() => CallDispose();

    protected virtual void OnAttach() { }

    /// <summary>Applies the whole or broken look. A broken structure no longer blocks.</summary>
    protected virtual void UpdateState(bool isBroken)
    {
        Container.BrokenRenderer.Enabled = isBroken;
        foreach (var renderer in Container.Renderers)
            renderer.Enabled = !isBroken;
        foreach (var solid in Container.Solids)
            solid.Active = !isBroken;
        Container.MiniMapIconLive?.Active = !isBroken;
        Container.MiniMapIconBroken?.Active = isBroken;
    }

    void OnBrokenStateChanged(IBuilding building, bool isBroken)
    {
        UpdateState(isBroken);
        // The use button shows whether it uses or repairs the structure.
        Manager.Player!.Character.UseTarget.Refresh(building);
        if (!isBroken)
            return;
        BuilderController.Tool.Release(this);
        PlayDestruction();
    }

    void PlayDestruction()
    {
        SfxDissolveController.Create(
            Container.SfxDestroyId,
            Container.RotatorController.Transform,
            explode: false,
            BuilderController.BuilderContainer.Structures.Transform
        );
        if (StructureView.DestroySound is { Count: > 0 } sounds)
            Manager.SoundManager?.PlaySound(sounds[RandomSource.Cosmetic.Range(0, sounds.Count)], Transform);
    }
}

/// <summary>A structure with no behaviour of its own, such as a floor or a bed.</summary>
public sealed class PlainStructureController : BuilderStructureControllerBase;

/// <summary>A structure that the player can target. What using it does is up to its building's resolvers.</summary>
public abstract class UsableStructureController : BuilderStructureControllerBase, IUseTargetController
{
    public event Action<ITargetController>? OnDestroyObject;

    public ILocationObject? LocationObject => Building;

    public bool IsInitialized => InitedController && Building is not null;

    /// <summary>During a siege, furniture can only be smashed, not used.</summary>
    public virtual bool CheckUse => !IsSiege || CanBeDamaged;

    public abstract string ControllerTag { get; }

    public float Radius => Container.UseCollider!.Radius;

    public Collider Collider => Container.Collider;

    /// <summary>The middle of the structure, whose own transform stands on its first cell.</summary>
    Transform ITargetController.Transform => Container.RotatorController.Transform;

    protected bool IsBroken => Building!.IsBroken;

    protected Arguments LocationArguments => field ??= new() { ["location"] = BuilderController.LocationModel };

    /// <summary>Whether this furniture is whole and raiders can smash it with some tool.</summary>
    protected bool CanBeDamaged =>
        Building is IFurnitureBuilding { IsBroken: false, FurnitureDescription: var furniture }
        && furniture.DestructTools.Count > 0
        && furniture.DamageRequirement.Check(Building, LocationArguments);

    public override void Dispose()
    {
        base.Dispose();
        OnDestroyObject?.Invoke(this);
    }

    protected string GetTag(string wholeTag) => IsBroken ? "repair_furniture" : wholeTag;
}
