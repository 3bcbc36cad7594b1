/*
 * Builds the scene objects for a gate of logs that swings down flat and for the lever on a
 * windlass. Register hands Gate and Lever to the asset library as factories under template names.
 * Both assemble a still mesh, a moving part with a rotation tween and a door container, then let
 * Mechanisms.MakeUsable join these to a collider. Leaf and Arm draw their meshes upwards from the
 * origin, because the tween turns them about that point.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>The Stockade's drop gates of sharpened logs, and the levers that open them. Both follow a location trigger.</summary>
static class StockadeGates
{
    /// <summary>A gap in a wall of the base.</summary>
    const float Width = 2;

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate("Locations/Mechanisms/log_gate", Gate);
        assets.AddTemplate("Locations/Mechanisms/gate_lever", Lever);
    }

    static SceneObject Gate()
    {
        var root = new SceneObject("log gate");
        root.AddMesh(TemplateParts.Shared("log gate frame", Frame));
        // The leaf is an object of its own, so the tween turns it while the frame stays upright.
        // Its mesh starts at the ground, which puts the hinge at the foot of the logs.
        var leaf = root.AddMesh(TemplateParts.Shared("log gate", Leaf), new Vector3(0, -0.07f, 0)).Object;
        var blocker = root.AddWallBox(new Vector3(Width, 2.4f, 0.5f));
        var container = new OpenCloseDoorContainer
        {
            TweenAnimation = leaf.AddComponent(
                // Opens flat onto the ground, so that it hides no character.
                new RotateAnimation
                {
                    To = new Vector3(90, 0, 0),
                    Duration = 1.1f,
                    InLocal = true,
                }
            ),
        };
        // Ties the wall box to the closed state; turning the leaf alone would leave the gap
        // blocked.
        container.ClosedObjects.Add(blocker.Object);
        return Mechanisms.MakeUsable(root, container, blocker);
    }

    static SceneObject Lever()
    {
        var root = new SceneObject("gate lever");
        root.AddMesh(TemplateParts.Shared("gate windlass", Windlass));
        root.AddMinimapIcon(MinimapMark.Workbench);
        // The pivot height of 0.8 matches the drum's axis in Windlass, so change both together.
        var arm = root.AddMesh(TemplateParts.Shared("gate lever", Arm), new Vector3(0, 0.8f, -0.2f)).Object;
        var container = new OpenCloseDoorContainer
        {
            OpenSound = "sounds_other_bunker_unlock",
            TweenAnimation = arm.AddComponent(
                new RotateAnimation
                {
                    From = new Vector3(30, 0, 0),
                    To = new Vector3(-55, 0, 0),
                    Duration = 0.5f,
                    InLocal = true,
                }
            ),
        };
        return Mechanisms.MakeUsable(root, container, root.AddSolidBox(new Vector3(1.2f, 1, 0.7f)));
    }

    static void Frame(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-1.05f, 1.05f])
            Timber.Log(mesh, new Vector3(x, 0, 0), new Vector3(x, 3.5f, 0), 0.16f);
        Timber.Log(mesh, new Vector3(-1.4f, 3.2f, 0), new Vector3(1.4f, 3.2f, 0), 0.14f);
    }

    static void Leaf(MeshBuilder mesh)
    {
        const int logs = 7;
        for (var i = 0; i < logs; i++)
        {
            // Centres the row: i from 0 to 6 gives x from -0.81 to 0.81. Odd logs end at 2.55
            // instead of 2.4, for an uneven top.
            var (x, top) = ((i - (logs - 1) / 2f) * 0.27f, 2.4f + i % 2 * 0.15f);
            mesh.Color = Carpentry.Shade(Timber.Wood, i);
            mesh.Post(new Vector3(x, 0.02f, 0), new Vector3(x, top, 0), 0.13f, 0.13f, 6);
            mesh.Color = Timber.Cut;
            mesh.Post(new Vector3(x, top, 0), new Vector3(x, top + 0.35f, 0), 0.13f, 0, 6, capped: false);
        }

        foreach (var y in (ReadOnlySpan<float>)[0.7f, 1.7f])
            mesh.Block(Palette.Rust, new Vector3(0, y, -0.14f), new Vector3(1.95f, 0.14f, 0.08f));
    }

    static void Windlass(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            mesh.Beam(Timber.Bark, new Vector3(x, 0, 0), new Vector3(x, 1.25f, 0), 0.14f);
        mesh.Pole(Carpentry.Plank, new Vector3(-0.5f, 0.8f, 0), new Vector3(0.5f, 0.8f, 0), 0.2f, 8);
        // Four bands 0.06 wide with gaps of 0.06, from x = -0.2 to 0.22. Their 0.23 against the
        // drum's 0.2 keeps them proud of its surface.
        for (var i = 0; i < 4; i++)
            mesh.Pole(Carpentry.Iron * 1.5f, new(i * 0.12f - 0.2f, 0.8f, 0), new(i * 0.12f - 0.14f, 0.8f, 0), 0.23f, 8);
    }

    static void Arm(MeshBuilder mesh)
    {
        mesh.Pole(Timber.Wood, default, new Vector3(0, 1.1f, 0), 0.05f, 5);
        mesh.Color = Palette.Rust * 1.3f;
        mesh.Ball(new Vector3(0, 1.1f, 0), new Vector3(0.2f));
    }
}
