/*
 * Supports weapon previews in menus: a centred 3D model, its rotation by dragging, and selectable
 * icons. The model controller instantiates and scales the weapon, then hands its starting yaw and
 * tilt to the rotator, which from then on writes its root's angles every frame. The icon
 * controller reports clicks by setting itself as the item of a shared selection. Both controllers
 * can be initialised again for another weapon.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Shows a weapon's model in a panel, centred. At the default "ui_scale" it is one metre across.</summary>
public sealed class Weapon3DModelController : ControllerBase
{
    const float DefaultUiScale = 800;

    SceneObject? model;

    public SceneObject WeaponPlacer { get; set; } = null!;
    public PlacerRootRatatorController PlacerRatator { get; set; } = null!;

    public void Init(GameManager manager, IInventoryStack weapon)
    {
        // Removes the previous weapon's model, so Init can be called repeatedly.
        Dispose();
        var renderer = WeaponPlacer.Instantiate<MeshRenderer>(manager.References.InventoryStackViews[weapon.Id].Sprite);
        var view = manager.References.WeaponViews[weapon.Id];
        if (World.Assets.Has<WeaponGenerationWeaponAsset>(WeaponGenerationWeaponAsset.Folder + weapon.Id))
            Generate(renderer, weapon);
        // Read only after Generate, which may have replaced the mesh and so its bounds.
        var (bounds, angles) = (renderer.Mesh!.Bounds, view.UiRotation);
        model = renderer.Object;
        // Puts the centre of the mesh on the placer's origin, so that it turns about its middle.
        model.Transform.LocalPosition = -bounds.Center;
        // Normalises by the diagonal of the bounds. With a UiScale of 1200 and a diagonal of 2 the
        // scale is 1200 / 800 / 2 = 0.75.
        WeaponPlacer.Transform.LocalScale = new Vector3(view.UiScale / DefaultUiScale / bounds.Size.Length());
        // Only X goes here. The rotator sets its root's X to 0 each frame, so Y and Z are passed
        // to it instead.
        WeaponPlacer.Transform.LocalAngles = new Vector3(angles.X, 0, 0);
        PlacerRatator.SetRotation(angles.Y, angles.Z);
        CallInited();
    }

    protected override void OnDispose()
    {
        model?.Destroy();
        model = null;
    }

    /// <summary>Replaces the item's mesh with the one that is assembled from the weapon's modules.</summary>
    static void Generate(MeshRenderer renderer, IInventoryStack weapon)
    {
        // Inactive, because it only serves to receive a skinned mesh from the generator and should
        // not be drawn itself.
        var skinned = new SceneObject("skinned", renderer.Object) { Active = false };
        var view = new WeaponGenerationView
        {
            MeshFilter = renderer,
            SkinnedMeshRenderer = skinned.AddComponent<SkinnedRenderer>(),
        };
        WeaponGenerationController.GenerateWeapon([(view, false)], new(weapon));
        // Without a skinned result, the renderer keeps the mesh it has by now.
        renderer.Mesh = view.SkinnedMeshRenderer.Mesh ?? renderer.Mesh;
    }
}

/// <summary>Turns a model by dragging, with inertia. It turns or tilts, never both, and a tilt relaxes when it is seen end-on.</summary>
public sealed class PlacerRootRatatorController(Transform root) : Component, IPotentialDrag, IDrag, IUpdate
{
    const float Sensitivity = 0.5f;
    const float MaxTilt = 70;

    /// <summary>Degrees per frame: x turns, y tilts.</summary>
    Vector2 spin;

    /// <summary>Whether vertical drags tilt it.</summary>
    public bool YRotation { get; set; } = true;

    public float Yaw { get; private set; }
    public float Tilt { get; private set; }

    /// <summary>
    /// Clears the spin so that inertia from an earlier drag does not turn the new model. The angles
    /// reach the transform in the next Update.
    /// </summary>
    public void SetRotation(float yaw, float tilt) => (Yaw, Tilt, spin) = (yaw, tilt, Vector2.Zero);

    /// <summary>
    /// Lets even the smallest movement start a drag.
    /// </summary>
    public void PotentialDrag(PointerEvent e) => e.UsesDragThreshold = false;

    /// <summary>
    /// Replaces the spin rather than adding to it. A 10-unit horizontal drag gives 5 degrees per
    /// frame; released at a steady 60 frames per second, it coasts about 95 degrees in all.
    /// </summary>
    public void Drag(PointerEvent e) => spin = Sensitivity * new Vector2(e.Delta.X, YRotation ? e.Delta.Y : 0);

    public void Update()
    {
        var delta = World.Time.Delta;
        // Loses 5% per frame at 60 frames per second. The cap stops the spin dead, instead of
        // reversing it, when a frame lasts longer than a third of a second.
        spin *= 1 - Math.Min(1, 3 * delta);
        // Keeps only the stronger axis, so (4, 3) becomes (4, 0). A tie keeps the tilt.
        spin = Math.Abs(spin.X) > Math.Abs(spin.Y) ? spin with { Y = 0 } : spin with { X = 0 };
        Yaw -= spin.X;
        var (side, facing) = MathF.SinCos(float.DegreesToRadians(Yaw));
        // Vertical drags count by the sine of the yaw: not at all at 0 degrees, fully at 90 and
        // reversed at 270. Within about 32 degrees of 0 or 180, where the cosine exceeds 0.85 in
        // size, the tilt shrinks by up to 1.25% per frame at 60 frames per second.
        Tilt =
            Math.Clamp(Tilt - spin.Y * side, -MaxTilt, MaxTilt)
            * (1 - Math.Max(0, Math.Abs(facing) - 0.85f) * delta * 5);
        root.LocalAngles = new Vector3(0, Yaw, Tilt);
    }
}

/// <summary>A weapon's icon in a menu. A click selects it.</summary>
public sealed class MenuPanelElementController : ControllerBase, IPointerClick
{
    GameManager manager = null!;
    /// <summary>
    /// Null while the icon is not interactable or has been disposed, which makes PointerClick
    /// ignore clicks.
    /// </summary>
    Selection<MenuPanelElementController>? selection;

    public SceneObject Root { get; set; } = null!;
    public Image Icon { get; set; } = null!;
    public IInventoryStack Stack { get; private set; } = null!;

    public void Init(
        GameManager manager,
        Selection<MenuPanelElementController> selection,
        IInventoryStack stack,
        bool interactable
    )
    {
        (this.manager, this.selection, Stack) = (manager, interactable ? selection : null, stack);
        (Icon.Sprite, Root.Active) = (ItemIcons.Of(stack.Id), true);
        CallInited();
    }

    public void PointerClick(PointerEvent e)
    {
        if (selection is null)
            return;
        manager.PlaySound(UiSounds.Click);
        selection.Item = this;
    }

    protected override void OnDispose() => (selection, Root.Active) = (null, false);
}

/// <summary>The widgets of a weapon's module slot.</summary>
public sealed class ModeSlotContainer : Component
{
    public required SceneObject Root { get; set; }
    public required Image Icon { get; set; }
    public required Image Selection { get; set; }
    public required SceneObject Notify { get; set; }
    public required CustomText Description { get; set; }
}
