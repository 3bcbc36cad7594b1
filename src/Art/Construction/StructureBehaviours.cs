using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>One template of a structure, as its <see cref="StructureModel.Behaviour"/> gets it.</summary>
/// <param name="Body">Parent of everything that turns with the structure.</param>
public sealed record StructureBuild(StructureModel Model, SceneObject Body, StructureParts Parts)
{
    /// <summary>The objects that block movement, paths or shots; null if the whole body does.</summary>
    public List<SceneObject>? Solids { get; set; }

    /// <summary>Encloses the body. By default it is a box of the model's size.</summary>
    public Collider? Collider { get; set; }

    public SceneObject AddTrigger(string name, Vector3 size, SceneObject? receiver = null) =>
        Body.AddChild(name)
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
}

/// <summary>The behaviours that several structures share.</summary>
static class StructureBehaviours
{
    /// <summary>Half the width of the gap that a doorway leaves between its colliders.</summary>
    const float PassageHalfWidth = 0.7f;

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

    public static BuilderStructureControllerBase Floor(StructureBuild build)
    {
        build.Solids = [];
        return new PlainStructureController();
    }

    public static BuilderStructureControllerBase Wall(StructureBuild build) =>
        new WallStructureController { WallDamageController = AddWallContact(build) };

    public static BuilderStructureControllerBase Window(StructureBuild build)
    {
        var sill = build.Model.Size with { Y = TemplateParts.SillHeight };
        build.Solids =
        [
            .. AddSides(build, ShellModels.WindowHalfWidth, TemplateParts.AddWallBox),
            build.Body.AddWallBox(sill).Object,
        ];
        return Wall(build);
    }

    public static BuilderStructureControllerBase Door(StructureBuild build)
    {
        // Opens only for characters in front of it.
        var hatch = AddPassage(build, "hatch", new Vector3(1, 2, 1.8f), out var blocker);
        return new WallStructureController
        {
            Hatch = hatch.AddComponent(
                new BuilderHatchController
                {
                    Leaf = build.Parts.Hinge!,
                    OpenAngle = build.Model.Leaf!.Swing.Y,
                    Blocker = blocker.Hidden(),
                }
            ),
            WallDamageController = AddWallContact(build),
        };
    }

    /// <summary>A gate that rises ahead of the player. Its trigger is deep, so that it is nearly open on arrival.</summary>
    public static BuilderStructureControllerBase Gate(StructureBuild build)
    {
        var gateway = AddPassage(build, "gateway", new Vector3(2, 2, 8), out var blocker);
        gateway.AddComponent(
            new BuilderBikeGarageGatewayController
            {
                Leaf = build.Parts.Hinge!,
                OpenAngles = build.Model.Leaf!.Swing,
                Blocker = blocker,
            }
        );
        build.Solids!.Add(gateway);
        return new DecorationStructureController();
    }

    /// <summary>A container. One with a lid also shows what it mostly holds.</summary>
    public static BuilderStructureControllerBase Chest(StructureBuild build) =>
        new BuilderChestController
        {
            Lid = build.Parts.Hinge,
            LidOpenRotation = build.Model.Leaf?.Swing ?? default,
            ContentToken = build.Parts.Hinge is { } lid ? AddToken(build.Model, lid) : null,
            FindToken = FindToken,
        };

    public static BuilderStructureControllerBase Workbench(StructureBuild build) => new WorkbenchStructureController();

    static WallDamageController AddWallContact(StructureBuild build) =>
        build.AddTrigger("contact", build.Model.Size + new Vector3(0, 0, 0.3f)).AddComponent<WallDamageController>();

    /// <summary>Leaves only the jambs solid. Adds the trigger of the door leaf, and the collider that blocks the closed passage.</summary>
    static SceneObject AddPassage(StructureBuild build, string name, Vector3 triggerSize, out SceneObject blocker)
    {
        build.Solids = AddJambs(build);
        var trigger = build.AddTrigger(name, triggerSize);
        blocker = trigger.AddWallBox(PassageSize(build)).Object;
        return trigger;
    }

    /// <summary>The size of the opening, measured between the centres of the jambs.</summary>
    static Vector3 PassageSize(StructureBuild build) =>
        build.Model.Size with
        {
            X = 2 * PassageHalfWidth + build.Model.Size.Z,
        };

    /// <summary>
    /// Adds the solid parts of a wall on both sides of its passage. They are rounded, so that characters who run into them slide
    /// through.
    /// </summary>
    static List<SceneObject> AddJambs(StructureBuild build)
    {
        var (size, edge) = (build.Model.Size, PassageSize(build).X / 2);
        var jamb = new Vector3(edge, 0, 0);
        return
        [
            .. AddSides(build, edge, TemplateParts.AddSolidBox),
            .. AddSides(build, PassageHalfWidth, TemplateParts.AddCover),
            build.Body.AddSolidColumn(size.Z / 2, size.Y, -jamb).Object,
            build.Body.AddSolidColumn(size.Z / 2, size.Y, jamb).Object,
        ];
    }

    /// <summary>Adds a box on each side of an opening, from its edge to the end of the wall.</summary>
    static SceneObject[] AddSides(
        StructureBuild build,
        float edge,
        Func<SceneObject, Vector3, Vector3, BoxCollider> addBox
    )
    {
        var (size, center) = (build.Model.Size with { X = 1 - edge }, new Vector3((1 + edge) / 2, 0, 0));
        return [addBox(build.Body, size, -center).Object, addBox(build.Body, size, center).Object];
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
}
