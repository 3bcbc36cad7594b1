/*
 * Builds a display scene from the structure models alone, without their controllers or colliders.
 * The flag given to the constructor picks the stage's name, its layout and its camera position.
 * Both layouts go through Place, which returns the parts of the new instance so that the caller
 * can switch effects on or swap the intact look for the wreck.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Art.Stages;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>Shows every structure model on a meadow: the three grades of the shell, or the furniture at work.</summary>
sealed class StructuresStage(bool showsFurniture) : Stage
{
    public override string Name => showsFurniture ? "furniture" : "structures";

    public override void Build(World world)
    {
        Meadow.Build(world.Scene.Create("ground"), worn: 0.75f);
        // The root is filled outside the scene and moved there as a whole once the layout is
        // complete.
        var root = new SceneObject("structures");
        if (showsFurniture)
            ShowFurniture(root);
        else
            ShowGrades(root);
        root.MoveTo(world.Scene);

        var sun = world.Scene.Create("sun");
        sun.Transform.LocalAngles = new Vector3(44, 35, 0);
        sun.AddComponent(new SunLight());
        var camera = world.Scene.Create("camera");
        camera.Transform.Position = showsFurniture ? new Vector3(-6, 21, -28) : new Vector3(-5, 17, -23);
        camera.Transform.LookAt(new Vector3(0, 0.6f, 0));
        camera.AddComponent(new Camera { FieldOfView = 22 });
    }

    static void ShowFurniture(SceneObject root)
    {
        const int Columns = 9;
        // Sorted from low to high, and later rows lie further from the camera at z = -28, so tall
        // pieces stand behind low ones.
        var models = StructureModels
            .Furniture.Concat(JunkModels.All)
            .Append(FestiveTree.Model)
            .OrderBy(model => model.Size.Y);
        foreach (var (i, model) in models.Index())
        {
            // Column 4 is the middle. Item 13 falls in column 4 of row 1, which gives x = 0 and z
            // = -1.7.
            var parts = Place(root, model.Id, (i % Columns - 4) * 2.4f, (i / Columns - 1.5f) * 3.4f);
            parts.Working?.Active = true;
            parts.Whole.ForEach(renderer => renderer.Tint = model.DefaultPaint);
        }
    }

    static void ShowGrades(SceneObject root)
    {
        foreach (var (i, grade) in ((string[])["wattle", "log", "stone"]).Index())
        {
            var x = (i - 1) * 5.6f;
            foreach (var (dx, dz) in Carpentry.Corners(Vector2.One))
                Place(root, $"floor_{grade}", x + dx, dz - 1);
            Place(root, $"window_{grade}", x - 1, 1);
            Place(root, $"door_{grade}", x + 1, 1);
            // Walls run along x, so a yaw of 90 turns them into the sides of the house.
            Place(root, $"wall_{grade}", x + 2, 0, 90);
            Place(root, $"wall_{grade}", x + 2, 2, 90);
            Place(root, $"wall_{grade}", x - 2, 2, 90);
            Place(root, "roof", x - 1, 2);
            Place(root, "roof", x + 1, 2);
            var broken = Place(root, $"wall_{grade}", x + 1, -3);
            // The first entry of Whole is the body. A model with a leaf or tool would need its
            // other renderers disabled too.
            broken.Whole[0].Enabled = false;
            broken.Broken.Enabled = true;
        }
    }

    static StructureParts Place(SceneObject root, string id, float x, float z, float yaw = 0)
    {
        var structure = new SceneObject(id, root);
        structure.Transform.SetLocalPose(new Vector3(x, 0, z), Angles.ToRotation(0, yaw, 0));
        return StructureModels.All[id].Build(structure);
    }
}
