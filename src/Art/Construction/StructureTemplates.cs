/*
 * Turns each structure model except the roof into a template that the asset library can build by
 * id. Register only hands over a factory, and the work happens in Build. It creates the root and
 * its "rotator" child, lets the model add its renderers there, then runs the model's behaviour to
 * get the controller. The behaviour may leave its own collider or solids on the StructureBuild, so
 * the collider is chosen after it has run. Last, the controller's container is filled with the
 * results of these steps and the controller joins the root.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>The templates of all structures, under "Structures/": a model with its colliders and controller.</summary>
static class StructureTemplates
{
    const string Folder = "Structures/";

    static readonly Material Dimmed = new("lit", "dimmed structures")
    {
        Blend = Blend.Transparent,
        Color = Color.White.WithAlpha(0.38f),
    };

    static readonly Material Wall = CreateWall();

    public static void Register(AssetLibrary assets)
    {
        foreach (var model in StructureModels.All.Values.Where(model => model != StructureModels.Roof))
            assets.AddTemplate(Folder + model.Id, () => Build(model));
    }

    static SceneObject Build(StructureModel model)
    {
        // Cells are 2 m wide, so the body moves by Cells - 1 metres: two cells put it 1 m along x
        // and z, at the middle of the footprint, and one cell leaves it on the root.
        var root = new SceneObject(model.Id);
        // The root stands on the first cell.
        var body = root.AddChild("rotator", new Vector3(model.Cells - 1, 0, model.Cells - 1));
        var parts = model.Build(body);
        var build = new StructureBuild(model, body, parts);
        var controller = model.Behaviour(build);
        // A floor is known by its delegate, so a lambda that merely wraps
        // StructureBehaviours.Floor would not count as one. A wall is known by the type of its
        // controller.
        var (isFloor, isWall) = (model.Behaviour == StructureBehaviours.Floor, controller is WallStructureController);
        // A door stays visible from behind.
        var material = isWall && model.Leaf is null ? Wall : StructureModel.Material;
        // The behaviour's own collider comes first. If it set only Solids, even an empty list, the
        // body gets a disabled box of the model's size, which keeps its extent without blocking
        // anything. Otherwise the box itself is the obstacle.
        var collider =
            build.Collider is not null ? build.Collider
            : build.Solids is not null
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
                    ? root.AddUseTrigger(Math.Max(model.Size.X, model.Size.Z) / 2 + 0.25f, body.Transform.LocalPosition)
                    : null,
            Solids = build.Solids ?? [collider.Object],
            Renderers = parts.Whole,
            BrokenRenderer = parts.Broken,
            DefaultMaterial = material,
            // A transparent floor would only look muddy.
            DisabledMaterial = isFloor ? StructureModel.Material : Dimmed,
            SelectorSize = isWall ? new Vector2(2.3f, 1) : new Vector2(2 * model.Cells),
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
        // Whole also holds the leaf, tool and additions, so they all get this material. The wreck
        // is not in the list and keeps the one from StructureModel.
        parts.Whole.ForEach(renderer => renderer.Material = material);
        return root.AddComponent(controller).Object;
    }

    /// <summary>Lowered to its foot where it hides the player.</summary>
    static Material CreateWall()
    {
        var material = new Material("lit", "walls").ToSeeThrough();
        material.Values.Set("_WallHeight", ShellModels.WallHeight);
        return material;
    }
}
