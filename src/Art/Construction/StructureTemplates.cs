using System.Numerics;
using Emberhold.Art.Hud;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Pets;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>The templates of all structures, under "Structures/": a model with its colliders and controller.</summary>
static class StructureTemplates
{
    const string Folder = "Structures/";

    /// <summary>Half the width of the gap that a doorway leaves between its colliders.</summary>
    const float PassageHalfWidth = 0.7f;

    public static readonly Material Dimmed = new("lit", "dimmed structures")
    {
        Blend = Blend.Transparent,
        Color = Color.White.WithAlpha(0.38f),
    };

    /// <summary>The item that stands for each content category of a chest.</summary>
    static readonly Dictionary<string, Action<MeshBuilder>> Tokens = new()
    {
        ["timber"] = Materials.Wood,
        ["minerals"] = Materials.Stone,
        ["supplies"] = Materials.Rope,
        ["food"] = Food.Berries,
        ["clothes"] = Clothes.BarkShoes,
        ["tools"] = Tools.Hatchet,
    };

    public static void Register(AssetLibrary assets)
    {
        foreach (var model in StructureModels.All.Values.Where(model => model != StructureModels.Roof))
            assets.AddTemplate(
                Folder + model.Id,
                () => model == KennelModels.Kennel ? KennelModels.BuildKennel() : Build(model)
            );
    }

    static SceneObject Build(StructureModel model)
    {
        var root = new SceneObject(model.Id);
        var body = root.AddChild("rotator");
        var parts = model.Build(body);
        var controller = CreateController(model, body, parts);
        var (isFloor, isWall) = (
            model.Id.StartsWith("floor_", StringComparison.Ordinal),
            controller is WallStructureController
        );
        var isGate = model.Id.EndsWith("_gate", StringComparison.Ordinal);
        var hasDoor = isGate || isWall && model.Leaf is not null;
        var isPassable = isFloor || controller is TrapStructureController or TrapWireStructureController;
        if (controller is TrapWireStructureController)
            AddTrigger(body.AddChild("wire"), model.Size, receiver: root);
        var collider =
            isPassable || hasDoor
                ? body.AddComponent(
                    new BoxCollider
                    {
                        Center = new Vector3(0, model.Size.Y / 2, 0),
                        Size = model.Size,
                        Enabled = false,
                    }
                )
            : isWall ? body.AddWallBox(model.Size)
            : body.AddSolidBox(model.Size);
        if (collider.Object != body)
            collider.Object.AddComponent<PhysicalCollisionController>();
        controller.Container = new BuilderStructureContainer
        {
            RotatorController = body.AddComponent<BuilderRotationController>(),
            Collider = collider,
            UseCollider =
                controller is UsableStructureController
                    ? root.AddUseTrigger(Math.Max(model.Size.X, model.Size.Z) / 2 + 0.25f)
                    : null,
            Solids =
                isPassable ? []
                : isGate ? [AddJamb(body, model, -1), AddJamb(body, model, 1), AddGateway(body, model, parts.Hinge!)]
                : hasDoor ? [AddJamb(body, model, -1), AddJamb(body, model, 1)]
                : [collider.Object],
            Renderers = parts.Whole,
            BrokenRenderer = parts.Broken,
            DefaultMaterial = StructureModel.Material,
            // A transparent floor would only look muddy.
            DisabledMaterial = isFloor ? StructureModel.Material : Dimmed,
            SelectorSize = isWall ? new Vector2(2.3f, 1) : new Vector2(2),
            MiniMapIconLive = body.AddMinimapIcon(
                isFloor ? MinimapMark.Floor
                : isWall ? MinimapMark.Wall
                : MinimapMark.Workbench
            ),
            MiniMapIconBroken = isFloor ? null : body.AddMinimapIcon(MinimapMark.Wreck).Hidden(),
            SfxDestroyId = "splinters",
            WorkEffects = parts.Working,
        };
        if (isFloor)
            parts.Whole.ForEach(static renderer => renderer.CastsShadow = false);
        return root.AddComponent(controller).Object;
    }

    static BuilderStructureControllerBase CreateController(
        StructureModel model,
        SceneObject body,
        StructureParts parts
    ) =>
        model.Id.Split('_') switch
        {
            ["floor", _] or [_, "bed"] => new PlainStructureController(),
            ["wall" or "window", _] => new WallStructureController
            {
                WallDamageController = AddWallContact(body, model),
            },
            ["door", _] => new WallStructureController
            {
                Hatch = AddHatch(body, model, parts.Hinge!),
                WallDamageController = AddWallContact(body, model),
            },
            [_, "stakes"] => new TrapStructureController
            {
                TrapDamageController = AddTrigger(body.AddChild("points"), model.Size * 0.8f)
                    .AddComponent<TrapDamageController>(),
            },
            [_, "wiretrap"] => new TrapWireStructureController
            {
                Animator = body.AddComponent(new Animator(TrapModels.RingingMachine)),
            },
            ["junk", _] => new JunkStructureController(),
            [_, "chest" or "basket" or "strongbox", ..] => new BuilderChestController
            {
                Lid = parts.Hinge,
                LidOpenRotation = model.Leaf?.Swing ?? default,
                ContentToken = model.Id.Contains("chest", StringComparison.Ordinal)
                    ? AddToken(model, parts.Hinge!)
                    : null,
                FindToken = FindToken,
            },
            ["festive", "tree"] => new ChristmasTreeChestController { GiftsGo = parts.Additions[0] },
            [_, "sauna"] => new CleanlinessStructureController
            {
                UsePoint = body.AddChild("use point", new Vector3(0, 0, -model.Size.Z / 2 - 0.45f), 180).Transform,
            },
            [_, "coat", "stand"] => new DummyStructureController
            {
                FigureTint = Color.Lerp(Carpentry.Straw, Color.White, 0.45f),
                PoseEmotions = new Dictionary<int, int> { [2] = 4, [3] = 0 },
            },
            [_, "sledge", "frame"] => new TransportCollectionStructureController
            {
                CollectionObjects = parts.Additions,
            },
            _ when parts.Additions.Count > 0 => new ReplaceCollectionStructureController
            {
                CollectionObjects = parts.Additions,
            },
            [_, "trappers", "post"] => new BuilderHunterBoxController(),
            [_, "gun", "bench"] => new GunsmithWorkbenchStructureController { WeaponEnvironment = AddAnvil(body) },
            [_, "ward"] => new TotemStructureController(),
            [_, "herb", "bed"] => new WorkbenchProductionController
            {
                Slots = AddPlantSlots(body),
                PendingMesh = TemplateParts.Shared("seedling", StationModels.Seedling),
                GetProductMesh = static _ => TemplateParts.Shared("grown herb", StationModels.GrownHerb),
            },
            _ when parts.Working is not null => new WorkbenchStructureController(),
            _ => new DecorationStructureController(),
        };

    static SceneObject AddTrigger(SceneObject target, Vector3 size, SceneObject? receiver = null) =>
        target
            .AddComponent(
                new BoxCollider
                {
                    Center = new Vector3(0, size.Y / 2, 0),
                    Size = size,
                    IsTrigger = true,
                    Receiver = receiver,
                }
            )
            .Object;

    /// <summary>The anvil's box sticks out of the bench's front right corner, so it is the nearer target from there.</summary>
    static WeaponEnvironmentStructureController AddAnvil(SceneObject body)
    {
        var anvil = body.AddChild("anvil", new Vector3(0.68f, 0, -0.5f));
        anvil.AddUseTrigger(0.6f);
        return anvil.AddComponent(new WeaponEnvironmentStructureController { Collider = anvil.AddArea(0.56f, 0.62f) });
    }

    static WallDamageController AddWallContact(SceneObject body, StructureModel wall) =>
        AddTrigger(body.AddChild("contact"), wall.Size + new Vector3(0, 0, 0.3f)).AddComponent<WallDamageController>();

    static SceneObject AddJamb(SceneObject body, StructureModel door, int side) =>
        body.AddWallBox(
            door.Size with
            {
                X = 1 - PassageHalfWidth,
            },
            new Vector3(side * (1 + PassageHalfWidth) / 2, 0, 0)
        ).Object;

    static BuilderHatchController AddHatch(SceneObject body, StructureModel door, Transform leaf)
    {
        var hatch = body.AddChild("hatch");
        hatch.AddComponent(
            new BoxCollider
            {
                Center = Vector3.UnitY,
                Size = new Vector3(1.2f, 2, 2.4f),
                IsTrigger = true,
            }
        );
        var blocker = body.AddWallBox(door.Size with { X = 2 * PassageHalfWidth }).Object;
        blocker.Active = false;
        return hatch.AddComponent(
            new BuilderHatchController
            {
                Leaf = leaf,
                OpenAngle = door.Leaf!.Swing.Y,
                Blocker = blocker,
            }
        );
    }

    static SceneObject AddGateway(SceneObject body, StructureModel gate, Transform leaf)
    {
        // The trigger is deep, so that the gate is nearly open by the time the player reaches it.
        var gateway = body.AddChild("gateway");
        gateway.AddComponent(
            new BoxCollider
            {
                Center = Vector3.UnitY,
                Size = new Vector3(2, 2, 8),
                IsTrigger = true,
            }
        );
        var blocker = gateway.AddWallBox(gate.Size with { X = 2 * PassageHalfWidth }).Object;
        return gateway
            .AddComponent(
                new BuilderBikeGarageGatewayController
                {
                    Leaf = leaf,
                    OpenAngles = gate.Leaf!.Swing,
                    Blocker = blocker,
                }
            )
            .Object;
    }

    static MeshRenderer AddToken(StructureModel chest, Transform lid) =>
        lid
            .Object.AddChild(
                "content token",
                new Vector3(0, chest.Body.Bounds.Max.Y + lid.Object.GetComponent<MeshRenderer>()!.Mesh!.Bounds.Max.Y, 0)
                    - chest.Leaf!.Pivot
            )
            .AddComponent(new MeshRenderer { Material = StructureModel.Material });

    static Mesh? FindToken(string category) =>
        !Tokens.TryGetValue(category, out var draw)
            ? null
            : TemplateParts.Shared(
                $"chest token {category}",
                () =>
                {
                    var item = new MeshBuilder();
                    draw(item);
                    var mesh = item.Build(category);
                    var box = mesh.Bounds;
                    var fit =
                        Matrix4x4.CreateTranslation(-box.Center with { Y = -box.Min.Y })
                        * Matrix4x4.CreateScale(0.6f / box.Size.Length());
                    return Mesh.Combine(category, [(mesh, fit)]);
                }
            );

    static List<MeshRenderer> AddPlantSlots(SceneObject body) =>
        [
            .. StationModels.PlantPositions.Select(
                (position, i) =>
                    body.AddChild("plant", position, i * 77)
                        .AddComponent(new MeshRenderer { Material = StructureModel.Material })
            ),
        ];
}
