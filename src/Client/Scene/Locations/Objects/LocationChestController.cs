/*
 * Shows a lootable chest: it ties the loot model to the scene, poses the chest as open or closed,
 * and keeps the minimap icon in step with its lock and contents. Init must come first, because
 * LootModel and the methods built on it read what Bind stores. A chest that is already unlocked
 * opens during Init through SetOpen, which derived chests can override. The Follow methods pair
 * each subscription with its removal on disposal.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

public enum MinimapStateType
{
    Default,
    Opened,
    Empty,
}

public class LocationChestContainer : SceneObjectContainer, ILocationObjectContainer
{
    /// <summary>Its bounds give the distance to the chest.</summary>
    public Collider Collider { get; set; } = null!;

    /// <summary>The use position.</summary>
    public Transform UseTransform { get; set; } = null!;

    public SphereCollider UseCollider { get; set; } = null!;

    /// <summary>The footprint, kept free of resources and buildings.</summary>
    public BoxCollider? ResourceChecker { get; set; }

    public Transform? ChestLidTransform { get; set; }

    /// <summary>Local Euler angles of the open lid.</summary>
    public Vector3 ChestLidOpenRotation { get; set; }

    public SceneObject? OpenedGo { get; set; }

    public SceneObject? ClosedGo { get; set; }

    /// <summary>The minimap icon per state. A missing state uses the first entry.</summary>
    public OrderedDictionary<MinimapStateType, Mesh> MinimapStates { get; } = [];

    /// <summary>Takes the chunks that they touch out of random placement.</summary>
    public List<Collider> ResourceCheckers { get; } = [];

    IReadOnlyList<Collider> ILocationObjectContainer.ObjectResourceCheckers => ResourceCheckers;
}

public class LocationChestController : SceneObjectController, IUseTargetController
{
    public required LocationChestContainer Container { get; init; }

    public LootObjectModel LootModel => (LootObjectModel)LocationObject;

    /// <summary>The entity passed to unlock calls.</summary>
    public IEntity LootEntity => LocationModel;

    public virtual bool CheckUse =>
        IsInitialized && LootModel.CheckToSelect(Location.BattleContext, Location.BattleContext.Player.Character);

    public float Radius => Container.UseCollider.Radius;

    public virtual string ControllerTag => "loot";

    public Collider Collider => Container.Collider;

    public Transform TargetTransform => Transform;

    /// <summary>
    /// Explicit because the component's own Transform is the chest's root. Code that targets the
    /// chest through the interface gets the use position instead.
    /// </summary>
    Transform ITargetController.Transform => Container.UseTransform;

    public virtual void Init(LocationController location, LootObjectModel loot)
    {
        Bind(location, loot);
        UntilDisposed.Add(new ComponentObjectController(Container, loot, location)).Init();
        // SetOpen is virtual, so a derived version runs here, before the rest of the derived Init.
        // It must not rely on anything set up after base.Init.
        if (loot.UnlockModel.IsUnlocked)
            SetOpen(fromInit: true);
        else
            ShowOpen(false);
        // Passed as functions, so the position and bounds are read when they are asked for and not
        // fixed at this moment.
        UntilDisposed.Provide(loot, PropertyKeys.ActualPosition, () => Container.UseTransform.Position);
        UntilDisposed.Provide(loot, PropertyKeys.Bounds, () => Collider.Bounds);
        loot.InitRadius(Radius);
        UntilDisposed.ForwardContacts(loot, Container.PhysicalCollisionControllers);
    }

    public virtual void SetPosition(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        // The pose is set first, so that the next line reads the use position of the chest as
        // placed.
        Transform.SetWorldPose(position, rotation, scale);
        LootModel.InitUsePosition(Container.UseTransform.Position);
    }

    /// <summary>
    /// Needs a bound model, so call it after Init, and once, since each call subscribes again. The
    /// last line draws the current state, because the events report only later changes.
    /// </summary>
    public void InitMiniMapIcon()
    {
        FollowInventories(UpdateMinimapIcon);
        FollowUnlock(_ => UpdateMinimapIcon());
        UpdateMinimapIcon();
    }

    public virtual void SetOpen(bool fromInit)
    {
        // The lid takes its open angles in one step, with no animation. Chests without a lid skip
        // this.
        Container.ChestLidTransform?.LocalAngles = Container.ChestLidOpenRotation;
        ShowOpen(true);
    }

    public bool ResourceCheckerContainsPoint(Vector3 point) =>
        Container.ResourceChecker?.Bounds.Contains(point) == true;

    protected void FollowInventories(Action changed)
    {
        var inventories = LootModel.Inventories;
        inventories.InventoryChanged += OnChanged;
        UntilDisposed.Add(() => inventories.InventoryChanged -= OnChanged);

        // A named local function gives the same delegate to subscribe and unsubscribe, and drops
        // the event's argument.
        void OnChanged(object _) => changed();
    }

    protected void FollowUnlock(Action<bool> changed)
    {
        var unlock = LootModel.UnlockModel;
        unlock.OnChanged += changed;
        UntilDisposed.Add(() => unlock.OnChanged -= changed);
    }

    /// <summary>Unlocks the chest if its requirement holds.</summary>
    protected void Unlock() =>
        LootModel.UnlockModel.Unlock(
            LootEntity,
            new Arguments { ["loot"] = LootModel, ["player"] = Location.BattleContext.Player }
        );

    void ShowOpen(bool open)
    {
        Container.ClosedGo?.Active = !open;
        Container.OpenedGo?.Active = open;
    }

    void UpdateMinimapIcon()
    {
        // The lock is checked before the contents, so a locked chest with nothing in it shows
        // Default and does not give away that it is empty. Once unlocked, it shows Opened while
        // loot remains and Empty after that.
        var state =
            !LootModel.UnlockModel.IsUnlocked ? MinimapStateType.Default
            : LootModel.Inventories.IsEmpty ? MinimapStateType.Empty
            : MinimapStateType.Opened;
        var meshes = Container.MinimapStates;
        if (meshes.Count > 0)
            (Container.MiniMapIconLive ?? Container.MiniMapIconLoot)
                ?.GetComponentInChildren<MeshRenderer>()
                ?.Mesh = meshes.GetValueOrDefault(state) ?? meshes.GetAt(0).Value;
    }
}
