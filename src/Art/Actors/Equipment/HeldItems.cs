/*
 * Describes the weapons and tools that characters hold and turns each description into a weapon
 * asset, a view template and a pool. Register stores builders for the asset, made by Describe, and
 * for the view, made by BuildView; both are found by the item's id. BuildView lets the item's Kind
 * add its controller and container, fills in the shared settings and finally has
 * WeaponGenerationController generate the weapon. CreatePools uses the same view paths as
 * Register. Static fields are initialised in order, so the torch values must stand above List,
 * which reads them.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Attack = Emberhold.Client.Scene.Equipment.WeaponAttackAnimation;
using Sfx = Emberhold.Client.Scene.Equipment.WeaponGenerationModuleSfxType;

namespace Emberhold.Art.Actors.Equipment;

/// <summary>A weapon or tool in the hand. Its model has the grip at the origin and points along z.</summary>
/// <param name="Length">Distance from the grip to the tip, where trails and effects start.</param>
sealed record HeldItem(string Id, Action<MeshBuilder> Draw, float Length, Attack Attack)
{
    public WeaponMovementAnimation Movement { get; init; } = WeaponMovementAnimation.OneHand;

    /// <summary>
    /// Left unset, it is the enum's zero value; the bows and the zither set it.
    /// </summary>
    public EWeaponHanding Handing { get; init; }

    /// <summary>Null if it is not a tool.</summary>
    public ToolWorkAnimation? Work { get; init; }

    /// <summary>The left hand's grip position along z; null for a one-handed item.</summary>
    public float? SecondGrip { get; init; }

    /// <summary>
    /// Just the item's own effects. Describe appends the breaking effect, and a trail for melee
    /// attacks.
    /// </summary>
    public WeaponGenerationModuleSfx[] Effects { get; init; } = [];

    /// <summary>Adds the controller and container of a special kind, with its extra parts.</summary>
    public Func<SceneObject, EquipmentController>? Kind { get; init; }
}

/// <summary>The views of weapons and tools, and their pools. The pool key is the item's id.</summary>
static class HeldItems
{
    /// <summary>
    /// Shared by Register and CreatePools, so that a pool names the template that was registered
    /// for its id.
    /// </summary>
    const string Folder = AllCharacters.ViewFolder + "Equipment/";

    /// <summary>Slightly oversized, like the hands that hold them.</summary>
    const float Scale = 1.15f;

    /// <summary>
    /// Used both to draw the handle and to place the flame, which keeps the two together when the
    /// tilt changes.
    /// </summary>
    static readonly Vector3 TorchAngles = new(-45, 70, 0);

    /// <summary>
    /// Turns a point 0.38 along the upright handle by the same angles as the model.
    /// </summary>
    static readonly Vector3 TorchHead = Vector3.Transform(new Vector3(0, 0, 0.38f), Angles.ToRotation(TorchAngles));

    /// <summary>
    /// Shared by the generated weapons, the crank gun's barrels, the quiver and its arrows.
    /// </summary>
    public static readonly Material Material = new("lit", "held items");
    static readonly Material TrailMaterial = new("unlit", "weapon trail")
    {
        Blend = Blend.Transparent,
        VisibleSides = Sides.Both,
    };

    public static readonly Mesh BeltCrossbow = Build("belt crossbow", Weapons.BeltCrossbow);
    static readonly Mesh QuiverMesh = Build("quiver", DrawQuiver);
    static readonly Mesh ArrowsMesh = Build("arrows", Tools.Arrow);

    /// <summary>
    /// The id becomes part of the asset path, part of the view path and the pool key, so it must be
    /// unique across this list and SampleItems. An entry that follows a helper with a "with" block
    /// overrides what the helper set: the arbalest drops the firing effects that LongGun gives it,
    /// and the crank gun keeps them and adds its own Kind.
    /// </summary>
    public static IReadOnlyList<HeldItem> List { get; } =
    [
        new("hatchet", Tools.Hatchet, 0.42f, Attack.OneHand) { Work = ToolWorkAnimation.Hatchet },
        new("pickaxe", Tools.Pickaxe, 0.5f, Attack.OneHand) { Work = ToolWorkAnimation.Pickaxe, SecondGrip = -0.16f },
        new("knife", Tools.Knife, 0.26f, Attack.OneHand) { Work = ToolWorkAnimation.Hatchet },
        new("iron_axe", SiegeGear.IronAxe, 0.52f, Attack.OneHand) { Work = ToolWorkAnimation.Hatchet },
        new("shovel", Tools.Shovel, 0.95f, Attack.TwoHands) { Work = ToolWorkAnimation.Shovel, SecondGrip = 0.3f },
        new("c4_explosive", SiegeGear.Charge, 0, Attack.OneHand) { Work = ToolWorkAnimation.C4 },
        new("club", Tools.Club, 0.5f, Attack.OneHand),
        new("spear", Tools.Spear, 1, Attack.TwoHands) { SecondGrip = 0.24f, Kind = AddThrowable },
        new("torch", DrawTorch, 0.4f, Attack.OneHand)
        {
            Kind = AddKind<TorchEquipmentController, TorchWeaponContainer>,
            Effects = [new(Sfx.LightSfx, new Template("torch flame", BuildFlame), TorchHead)],
        },
        new("barbed_spear", Weapons.BarbedSpear, 1, Attack.TwoHands) { SecondGrip = 0.24f },
        new("scythe", Weapons.Scythe, 0.85f, Attack.OneHand),
        new("zither", DrawZitherOnLap, 0, Attack.Fists)
        {
            Work = ToolWorkAnimation.Guitar,
            Handing = EWeaponHanding.Back,
        },
        Bow("bow", Tools.Bow),
        Bow("masterwork_bow", Weapons.MasterworkBow),
        new("crossbow", Weapons.BeltCrossbow, 0.3f, Attack.Pistol),
        LongGun("arbalest", Weapons.Arbalest, 0.5f, Attack.ScoutRifle) with
        {
            Effects = [],
        },
        new("signal_pistol", Weapons.SignalPistol, 0.25f, Attack.Pistol) { Effects = Firing(0.25f) },
        LongGun("scattergun", Weapons.Scattergun, 0.68f, Attack.Shotgun),
        LongGun("masterwork_scattergun", Weapons.MasterworkScattergun, 0.68f, Attack.Shotgun),
        LongGun("mortar", Weapons.Mortar, 0.54f, Attack.Heavy),
        LongGun("masterwork_mortar", Weapons.MasterworkMortar, 0.54f, Attack.Heavy),
        LongGun("crank_gun", Weapons.CrankGunFrame, 0.74f, Attack.Minigun) with
        {
            Kind = AddCrankGun,
        },
    ];

    public static void Register(AssetLibrary assets)
    {
        // Covers the sample items as well, whereas CreatePools covers them only if they are passed
        // in.
        foreach (var item in List.Concat(SampleItems.List))
        {
            assets.Add(WeaponGenerationWeaponAsset.Folder + item.Id, () => Describe(item));
            assets.AddTemplate(Folder + item.Id, () => BuildView(item));
        }
    }

    /// <summary>
    /// Null stands for List. The result is lazy, so each enumeration creates new pool controllers.
    /// </summary>
    public static IEnumerable<ObjectPoolController> CreatePools(IEnumerable<HeldItem>? items = null) =>
        (items ?? List).Select(static item => new ObjectPoolController(item.Id, Folder + item.Id));

    /// <summary>
    /// The container is attached first, since it is needed to fill the controller's property before
    /// the controller itself is attached. The return type is the base class, which lets the method
    /// group serve as a Kind; callers that need the special container cast it back to the type they
    /// asked for.
    /// </summary>
    public static EquipmentController AddKind<TController, TContainer>(SceneObject root)
        where TController : EquipmentController, new()
        where TContainer : WeaponContainer, new() =>
        root.AddComponent(new TController { WeaponContainer = root.AddComponent<TContainer>() });

    /// <summary>A template with a replayable particle effect.</summary>
    public static Template Effect(ParticleLook look) =>
        new(
            "weapon effect",
            () =>
            {
                // Built anew on each call of the template. Automatic playback is switched off,
                // which leaves the start to the SfxController that holds the particles.
                var particles = CharacterEffects.Emitter("effect", look);
                particles.PlayOnEnable = false;
                return particles.Object.AddComponent(new SfxController { Particles = particles }).Object;
            }
        );

    /// <summary>
    /// A length of 0 puts the muzzle anchor and the breaking effect at the grip.
    /// </summary>
    static HeldItem Bow(string id, Action<MeshBuilder> draw) =>
        new(id, draw, 0, Attack.Bow)
        {
            Handing = EWeaponHanding.Left,
            Movement = WeaponMovementAnimation.Bow,
            Kind = AddBow,
        };

    /// <summary>
    /// The length is passed on to Firing, so flash and smoke sit as far out as the muzzle anchor
    /// that BuildView makes.
    /// </summary>
    public static HeldItem LongGun(string id, Action<MeshBuilder> draw, float length, Attack attack) =>
        new(id, draw, length, attack)
        {
            Movement = WeaponMovementAnimation.Rifle,
            SecondGrip = 0.22f,
            Effects = Firing(length),
        };

    /// <summary>Flash and smoke at the muzzle, pointing along the barrel.</summary>
    static WeaponGenerationModuleSfx[] Firing(float length)
    {
        // The flash is emitted along the emitter's y axis, and a turn of 90 degrees about x brings
        // that axis onto z, the direction of the barrel. The point lies 0.08 above the grip line.
        var (muzzle, forward) = (new Vector3(0, 0.08f, length), new Vector3(90, 0, 0));
        return
        [
            new(Sfx.AttackSfx, Effect(CombatEffects.MuzzleFlash), muzzle, forward),
            new(
                Sfx.BulletShellSfx,
                Effect(CharacterEffects.Puff with { Spread = 20, Speed = (1, 3) }),
                muzzle,
                forward
            ),
        ];
    }

    /// <summary>
    /// Needs the child named "model" to exist already, which is why BuildView creates it before it
    /// calls Kind. The barrels are a separate object, so they can turn while the frame stands
    /// still.
    /// </summary>
    static EquipmentController AddCrankGun(SceneObject root)
    {
        var controller = AddKind<MinigunEquipmentController, MinigunContainer>(root);
        ((MinigunContainer)controller.WeaponContainer).Barrels = Figure
            .Anchor("barrels", root.Find("model")!, Weapons.CrankAxle)
            .Object.AddComponent(new MeshRenderer(Build("barrels", Weapons.CrankGunBarrels), Material));
        return controller;
    }

    /// <summary>
    /// The FollowObject starts disabled, so the spear does not follow anything by it while it is
    /// merely held.
    /// </summary>
    static EquipmentController AddThrowable(SceneObject root)
    {
        var controller = AddKind<ThrowEquipmentController, ThrowEquipmentContainer>(root);
        ((ThrowEquipmentContainer)controller.WeaponContainer).FollowObject = root.AddComponent(
            new FollowObject { Enabled = false }
        );
        return controller;
    }

    static WeaponGenerationWeaponAsset Describe(HeldItem item)
    {
        var tip = new Vector3(0, 0, item.Length);
        // The breaking effect comes from the middle of the item: 0.21 for the hatchet with its
        // length of 0.42. A scattergun ends up with three effects, two for firing and this one; a
        // hatchet with two, this one and the trail.
        List<WeaponGenerationModuleSfx> effects =
        [
            .. item.Effects,
            new(Sfx.BreakSfx, Effect(CharacterEffects.Debris), tip / 2),
        ];
        // Only swung weapons draw a trail. It starts at the tip.
        if (item.Attack is Attack.OneHand or Attack.TwoHands)
            effects.Add(new(Sfx.TrailSfx, new Template("weapon trail", BuildTrail), tip));
        return new WeaponGenerationWeaponAsset(
            item.Id,
            new WeaponGenerationModule(item.Id, Build(item.Id, item.Draw), [.. effects])
        );
    }

    /// <summary>
    /// The order matters: the model comes before Kind, the container's fields before the tool
    /// container that copies one of them, and the generation step last, when the view is complete.
    /// </summary>
    static SceneObject BuildView(HeldItem item)
    {
        var root = new SceneObject(item.Id);
        var model = new SceneObject("model", root);
        // The anchors below are children of the model, so they grow with it: a length of 0.5 lies
        // 0.575 from the root.
        model.Transform.LocalScale = new Vector3(Scale);
        // An item without a Kind gets the plain controller and container.
        var controller = (item.Kind ?? AddKind<EquipmentController, WeaponContainer>)(root);
        var weapon = controller.WeaponContainer;
        (weapon.WeaponObject, weapon.AttackAnimation, weapon.MovementAnimation, weapon.WeaponHanding) = (
            model,
            item.Attack,
            item.Movement,
            item.Handing
        );
        // Adds to the list and does not replace it, because AddBow has already put the quiver
        // there.
        weapon.ChangeLayerObjects.Add(model);
        weapon.ShootTransform = Figure.Anchor("muzzle", model, new Vector3(0, 0, item.Length));
        // For a one-handed item the target stays unset, and the tool container below receives the
        // same unset value.
        if (item.SecondGrip is { } grip)
            weapon.LeftHand0TargetIK = Figure.Anchor("left wrist", model, new Vector3(-0.01f, 0.06f, grip));
        // Runs after the left hand's anchor is made, since it copies that reference. For an item
        // that is no tool, the controller keeps the ToolContainer it had, and the view below gets
        // the same.
        if (item.Work is { } work)
            controller.ToolContainer = root.AddComponent(
                new ToolContainer
                {
                    ToolObject = model,
                    WorkAnimation = work,
                    LeftHand0TargetIK = weapon.LeftHand0TargetIK,
                }
            );
        // The renderer starts with a material but no mesh; the mesh belongs to the weapon asset
        // that Describe makes for this id.
        weapon.WeaponGenerationView = root.AddComponent(
            new WeaponGenerationView
            {
                WeaponContainer = weapon,
                ToolContainer = controller.ToolContainer,
                MeshFilter = model.AddComponent(new MeshRenderer { Material = Material }),
                SfxContainer = model,
            }
        );
        // Has to come after the view is attached and filled, because it works on that view. The id
        // is the one the asset was registered under, so Register must have covered the item.
        WeaponGenerationController.GenerateWeapon(
            [(weapon.WeaponGenerationView, true)],
            new WeaponGenerationData(item.Id)
        );
        return root;
    }

    static EquipmentController AddBow(SceneObject root)
    {
        var controller = AddKind<BowEquipmentController, BowContainer>(root);
        var bow = (BowContainer)controller.WeaponContainer;
        // Placed beside the model under the root, so that it can move apart from the bow. It is
        // therefore not enlarged by Scale, and it needs its own entry in the layer list.
        bow.QuiverTransform = new SceneObject("quiver", root).Transform;
        bow.ChangeLayerObjects.Add(bow.QuiverTransform.Object);
        bow.QuiverOffset = new Vector3(0.15f, 0, 0);
        var tube = Figure
            .Anchor("tube", bow.QuiverTransform.Object, new Vector3(0.02f, 0, -0.03f), new Vector3(70, 270, 0))
            .Object;
        tube.AddComponent(new MeshRenderer(QuiverMesh, Material));
        // One bundle is always in the quiver, so no reference to it is kept. The other two are the
        // same mesh rolled by 60 and 120 degrees to fill the gaps, and the container holds them so
        // that they can be shown or hidden separately.
        AddArrows(0);
        (bow.HalfArrows, bow.MaxArrows) = (AddArrows(60), AddArrows(120));
        return controller;

        SceneObject AddArrows(float roll) =>
            Figure
                .Anchor("arrows", tube, new Vector3(0, 0, -0.1f), new Vector3(0, 0, roll))
                .Object.AddComponent(new MeshRenderer(ArrowsMesh, Material))
                .Object;
    }

    /// <summary>
    /// The leather tube opens at the negative end of z. The fur rim reaches from -0.24 to -0.19,
    /// around the tube's end at -0.22, and its thickness of 0.075 against 0.065 makes it stand out
    /// from the leather.
    /// </summary>
    static void DrawQuiver(MeshBuilder quiver)
    {
        quiver.Color = ItemColors.Leather;
        quiver.Post(new Vector3(0, 0, -0.22f), new Vector3(0, 0, 0.32f), 0.065f, 0.075f, 7);
        quiver.Color = ItemColors.Fur;
        quiver.Post(new Vector3(0, 0, -0.24f), new Vector3(0, 0, -0.19f), 0.075f, 0.075f, 7);
    }

    /// <summary>Held up and outwards, so that the flame shows beside the body and lights the ground.</summary>
    static void DrawTorch(MeshBuilder item)
    {
        // The tilt applies only within the using block, so the model's origin stays at the grip.
        using (item.At(default, TorchAngles))
            Tools.TorchHandle(item);
    }

    static SceneObject BuildFlame()
    {
        var flame = CharacterEffects
            .Emitter(
                "flame",
                ParticleLooks.Fire with
                {
                    Size = (0.14f, 0.26f),
                    Life = (0.2f, 0.4f),
                    Speed = (0.05f, 0.2f),
                    Acceleration = new Vector3(0, 3, 0),
                    Area = new Vector3(0.02f),
                    Rate = 45,
                }
            )
            .Object;
        // Sits on the same object as the particles, so light and flame move and vanish together.
        flame.AddComponent(
            new PointLight
            {
                Range = 10,
                Intensity = 3,
                Flicker = 0.25f,
            }
        );
        return flame;
    }

    /// <summary>
    /// Does not emit at first, so carrying the weapon leaves no streak until something turns the
    /// trail on. The colour fades to an alpha of 0, which needs the transparent blending of
    /// TrailMaterial.
    /// </summary>
    static SceneObject BuildTrail()
    {
        var colors = Gradient.Of(Palette.Snow.WithAlpha(0.95f), Palette.Amber.WithAlpha(0));
        return new SceneObject("trail")
            .AddComponent(
                new Trail
                {
                    Material = TrailMaterial,
                    Emits = false,
                    Life = 0.22f,
                    Width = 0.42f,
                    Step = 0.16f,
                    Colors = colors,
                }
            )
            .Object;
    }

    /// <summary>Hangs from the back anchor, so that it stays still while both hands play.</summary>
    static void DrawZitherOnLap(MeshBuilder item)
    {
        // The offset is drawn into the mesh and not set on a transform, so the item's origin
        // remains at the anchor it hangs from.
        using (item.At(new Vector3(0, -0.14f, 0.42f), new Vector3(-14, 0, 0)))
            Gear.Zither(item);
    }

    /// <summary>
    /// Takes a fresh builder each time, so no colour, bone or shape carries over from one item to
    /// the next.
    /// </summary>
    static Mesh Build(string name, Action<MeshBuilder> draw)
    {
        var builder = new MeshBuilder();
        draw(builder);
        return builder.Build(name);
    }
}
