/*
 * Small scenes are built from code to exercise light baking, grass generation and a set of
 * animation and effect components. Each entry in List hands one arranging method to FloorStage,
 * whose Build creates the sun, the camera and a floor, then passes the root object to that method.
 * Components that depend on another object or component are attached after it, so the order of the
 * calls matters. Discharge is the one part that keeps running, as a routine on the crate it
 * belongs to.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Art.Locations.Places;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Art.Vault;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Props;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Baked light, scattered grass and the small scene scripts, each on a bare floor.</summary>
public static class SceneScriptStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new FloorStage("baked_light", BakeLight),
        new FloorStage("scattered_grass", ScatterGrass),
        new FloorStage("scene_scripts", RunScripts),
    ];

    /// <summary>Three baked lamps among pillars, and a torch that circles between them.</summary>
    static void BakeLight(SceneObject root)
    {
        var hall = TemplateParts.Shared(
            "baked hall",
            static mesh =>
            {
                // The floor is 49 by 41 separate small boxes rather than one slab, which gives a
                // per-vertex bake enough vertices to show falloff. A box becomes a 2 m pillar
                // where both coordinates are multiples of 4, as at (-4, 8); (-4, 7.5) stays 0.05
                // high. Steps of 0.5 are exact in floating point, so the remainder test is
                // reliable.
                for (var x = -12f; x <= 12; x += 0.5f)
                for (var z = -8f; z <= 12; z += 0.5f)
                {
                    var height = x % 4 == 0 && z % 4 == 0 ? 2 : 0.05f;
                    // Centring at half the height rests every box on y = 0, and the 0.48 width
                    // leaves a 0.02 gap between neighbours.
                    mesh.Box(new Vector3(x, height / 2, z), new Vector3(0.48f, height, 0.48f));
                }
            }
        );
        var renderer = root.AddMesh(hall, material: new Material("baked", "hall") { Color = Palette.Stone });
        renderer.Object.AddComponent(new VertexBakeObject { MeshHolder = renderer });
        foreach (
            var (x, z, color) in ((float, float, Color)[])
                [(-6, 2, Palette.Rust), (2, 6, Palette.Snow), (6, -2, VaultModels.RimeGlow)]
        )
            root.AddLamp(new Vector3(x, 1.5f, z), color, 10, 5).Object.AddComponent<CustomPointLight>();
        // Init comes after the hall and its three lamps are attached to root, so they are all in
        // place when it runs. The moving torch is added afterwards.
        root.AddComponent<BakeVertexLight>().Init(root, null, useColorAlt: false, switchOffSun: true);

        // The lamp sits off the centre of its rotating parent, about 2.8 away horizontally, so
        // turning the parent carries it round in a circle.
        var orbit = root.AddChild("orbit").AddComponent(new EditorRotate(30)).Object;
        orbit.AddLamp(new Vector3(-2, 1.2f, -2), Palette.Amber, 8, 5).Object.AddComponent<CustomTorch>();
    }

    static void ScatterGrass(SceneObject root)
    {
        // The collider in the initializer is attached to root before the terrain itself, because
        // arguments are evaluated first. Its 30 by 24 footprint matches WorldSize; change the two
        // together.
        var terrain = root.AddComponent(
            new MobileTerrain
            {
                MaskCollider = root.AddComponent(new BoxCollider { Size = new Vector3(30, 0.01f, 24) }),
                WorldSize = new Vector2Int(30, 24),
                ClusterSize = 10,
                GrassTemplates = [Kind(2500, Palette.Moss), Kind(500, Carpentry.Straw)],
            }
        );
        root.AddLamp(new Vector3(0, 2, 0), Palette.Amber, 10, 5);
        var size = new Vector2(terrain.WorldSize.X, terrain.WorldSize.Y);
        // Each grass kind yields several cluster meshes, and each becomes its own object. Kinds
        // are lifted by 0.02 and 0.04, which keeps the two layers at different heights.
        foreach (var (index, grass) in terrain.GrassTemplates.Index())
        foreach (
            var cluster in MeshGenerator.GenerateGrassMesh(
                size,
                default,
                grass,
                terrain.MaskCollider!,
                terrain.ClusterSize
            )
        )
            root.AddMesh(cluster.Mesh, new Vector3(0, 0.02f * (index + 1), 0), material: grass.Material).CastsShadow =
                false;

        static GrassData Kind(int amount, Color color) =>
            new()
            {
                Amount = amount,
                Size = new Vector2(0.07f, 0.5f),
                ScaleMinMax = (0.7f, 1.3f),
                Material = new Material("lit", "flat grass") { Color = color },
            };
    }

    static void RunScripts(SceneObject root)
    {
        var chest = root.AddChild("chest", new Vector3(-5, 0, 0));
        chest.AddMesh(Block("chest body", Palette.Rust, new(0, 0.4f, 0), new(1.6f, 0.8f, 1)));
        // The lid's mesh is shifted by -0.5 in z and its object by +0.5, so it covers the body
        // exactly while its pivot lies on the back edge. Turning it about X therefore swings it
        // like a hinge instead of spinning it about its middle.
        var lid = chest.AddMesh(
            Block("chest lid", Carpentry.Plank, new(0, 0.08f, -0.5f), new(1.6f, 0.16f, 1)),
            new Vector3(0, 0.8f, 0.5f)
        );
        chest
            .AddComponent(new AnimatedChestContainer(lid.Transform, default, new Vector3(110, 0, 0)))
            .StateSwitcher(0.7f, instant: false);
        var glow = Block("beacon", Palette.Amber, new(0, 0.85f, 0), new(1.2f, 0.2f, 0.6f));
        chest.AddComponent(new ChestBeacon(chest.AddMesh(glow, material: TemplateParts.Emissive)));
        DebugBounds.DrawBounds(new Bounds(new Vector3(-5, 1, 0), Vector3.One), 60);

        var vane = root.AddMesh(
            Block("vane", Palette.Bone, new(0, 0.6f, 0), new(2, 1.2f, 0.1f)),
            new Vector3(-1.5f, 0, 0)
        ).Object;
        // The RotateAnimation is added first because the randomizer takes it as its argument.
        // Duration and To are ranges: 2 to 5, and a yaw of 30 to 60 degrees.
        vane.AddComponent(
            new RotateAnimationRandomizer(vane.AddComponent<RotateAnimation>())
            {
                Duration = (2, 5),
                To = (new Vector3(0, 30, 0), new Vector3(0, 60, 0)),
            }
        );

        var ghost = root.AddChild("ghost", new Vector3(2, 0, 0));
        // The material is blended as transparent because a fade in opacity would not show on an
        // opaque one.
        ghost.AddMesh(
            Landmarks.Barrel,
            material: new Material("lit", "fading") { Blend = Blend.Transparent },
            scale: 1.6f
        );
        ghost.AddComponent<MaterialColorFader>().ShowTrue();

        var arc = root.AddChild("parabola", new Vector3(0, 0, 3));
        arc.Transform.LocalScale = new Vector3(0.12f);
        // The line is set to local space before its points are generated, so the parent's scale of
        // 0.12 shrinks the curve as well.
        var line = AddLine(arc);
        (line.IsInWorld, line.StartWidth, line.EndWidth) = (false, 0.1f, 0.1f);
        arc.AddComponent(new GeneratePoints(line)).GenerateLine();

        var coil = root.AddMesh(Landmarks.Crate, new Vector3(5, 0, 0)).Object;
        // A routine needs a component to run on; the crate's renderer, which AddMesh has just
        // supplied, serves as its host.
        coil.GetComponent<MeshRenderer>()!.StartRoutine(Discharge(coil));
    }

    static IEnumerator Discharge(SceneObject coil)
    {
        // Loops without end. Every 1.3 seconds the bolt and sparks are destroyed and made anew, so
        // no more than one pair hangs on the coil at a time.
        while (true)
        {
            var bolt = coil.AddChild("bolt", Vector3.UnitY * 0.7f);
            bolt.Transform.LocalScale = new Vector3(0.006f, 0.015f, 0.006f);
            var sparks = coil.AddChild("sparks").AddComponent(new Particles(Gatherables.Burst(Palette.Amber, 10)));
            bolt.AddComponent(new ShiftingEffectLine(AddLine(bolt), sparks));
            yield return Wait.Seconds(1.3);
            bolt.Destroy();
            sparks.Object.Destroy();
        }
    }

    static LineRenderer AddLine(SceneObject owner) =>
        owner.AddComponent(new LineRenderer { Material = new Material("unlit", "line") });

    /// <summary>
    /// The name goes to TemplateParts.Shared along with the builder. Give each different shape its
    /// own name, as the calls here do; "bare floor" recurs across stages, but always with the same
    /// shape.
    /// </summary>
    static Mesh Block(string name, Color color, Vector3 center, Vector3 size) =>
        TemplateParts.Shared(name, mesh => mesh.Block(color, center, size));

    sealed class FloorStage(string name, Action<SceneObject> arrange) : Stage
    {
        public override string Name => name;

        public override void Build(World world)
        {
            // The same hour goes to RotationAt and At, so the sun's direction agrees with its
            // light.
            var sun = world.Scene.Create("sun");
            sun.Transform.Rotation = Daylight.RotationAt(15);
            Daylight.At(15).Apply(world.Graphics, sun.AddComponent<SunLight>());
            var camera = world.Scene.Create("camera");
            camera.Transform.Position = new Vector3(0, 10, -10);
            camera.Transform.LookAt(new Vector3(0, 0, 1));
            camera.AddComponent(new Camera { FieldOfView = 40 });

            var root = world.Scene.Create(name);
            // The slab is 0.1 thick and centred at -0.05, which puts its top at y = 0, the level
            // the arranging methods build from.
            root.AddMesh(Block("bare floor", Carpentry.Soil, new(0, -0.05f, 0), new(80, 0.1f, 80)));
            arrange(root);
        }
    }
}
