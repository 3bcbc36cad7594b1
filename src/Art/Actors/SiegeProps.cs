/*
 * Supplies templates for throwable items, the snare kit, the planted charge and the throw curve.
 * Register hands the asset library a build function per path, and CreatePools makes one pool per
 * entry of the Pooled table, pointing at the same paths. The curve is registered but has no pool.
 * The builders assemble objects bottom up: components that a controller refers to are attached
 * before the controller itself.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Scene.Props;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Thrown items, their aiming curve, and the planted charge.</summary>
static class SiegeProps
{
    const string Folder = "Props/";

    /// <summary>
    /// Shared by the flight line and the landing ring, so a change to this material shows on both.
    /// </summary>
    static readonly Material CurveMaterial = new("unlit", "throw curve")
    {
        Color = Palette.Amber.WithAlpha(0.85f),
        Blend = Blend.Transparent,
        VisibleSides = Sides.Both,
    };

    /// <summary>
    /// One table feeds both Register and CreatePools, which keeps pool keys and asset paths in
    /// step: "pitch_pot" is pooled under that key and loaded from "Props/pitch_pot". A new pooled
    /// item needs just an entry here.
    /// </summary>
    static readonly Dictionary<string, Func<SceneObject>> Pooled = new()
    {
        ["throwing_stone"] = static () => Throwable("throwing stone", SiegeGear.ThrowingStone),
        ["pitch_pot"] = static () => Throwable("pitch pot", SiegeGear.PitchPot),
        [C4PlantedController.PoolKey] = PlantedCharge,
        ["snare_kit"] = SnareKit,
    };

    public static void Register(AssetLibrary assets)
    {
        // The build functions are passed on, not called, so registering creates no scene objects
        // here.
        foreach (var (key, build) in Pooled)
            assets.AddTemplate(Folder + key, build);
        assets.AddTemplate(Folder + "throw_curve", Curve);
    }

    /// <summary>
    /// The query is lazy: each enumeration of the result creates new controllers, so a caller that
    /// keeps them should enumerate it once.
    /// </summary>
    public static IEnumerable<ObjectPoolController> CreatePools() =>
        Pooled.Keys.Select(static key => new ObjectPoolController(key, Folder + key));

    /// <summary>
    /// The sphere's centre at 0.4 and radius of 0.25 leave its lowest point 0.15 above the origin,
    /// while the visible mesh is raised by 0.08.
    /// </summary>
    static SceneObject Throwable(string name, Action<MeshBuilder> draw)
    {
        var root = new SceneObject(name) { Layer = Layers.Physical };
        root.AddMesh(TemplateParts.Shared(name, draw), new Vector3(0, 0.08f, 0), scale: 1.3f);

        // The collider stays above the origin, so that the item is stopped at the ground before it can bounce.
        root.AddComponent(new SphereCollider { Center = new Vector3(0, 0.4f, 0), Radius = 0.25f });
        // The initialiser runs before the outer call, so the body and the collision controller are
        // on the root by the time the item controller is added. The body starts kinematic, and an
        // angular speed limit of 0 keeps physics from spinning it.
        root.AddComponent(
            new ThrowableItemController
            {
                Body = root.AddComponent(new Body { IsKinematic = true, MaxAngularSpeed = 0 }),
                PhysicalCollisionController = root.AddComponent<PhysicalCollisionController>(),
            }
        );
        return root;
    }

    /// <summary>A noose for the right hand and a peg for the left, held while an item is being placed.</summary>
    static SceneObject SnareKit()
    {
        var root = new SceneObject("snare kit");
        var noose = TemplateParts.Shared(
            "snare kit noose",
            static cord =>
            {
                cord.Color = ItemColors.Cord;
                // Nine posts of 40 degrees each; the last runs from 320 to 360 and so closes the
                // loop.
                for (var angle = 0; angle < 360; angle += 40)
                    cord.Post(Rim(angle), Rim(angle + 40), 0.016f, 0.016f, 4);

                // Adding the unit z shifts the circle by its own radius, so the rim passes through
                // the object's origin and the loop extends to z = 0.32. The origin thus lies on
                // the cord and not in the empty middle.
                static Vector3 Rim(float angle) => (Angles.Direction(angle) + Vector3.UnitZ) * 0.16f;
            }
        );
        var peg = TemplateParts.Shared(
            "snare kit peg",
            static wood =>
            {
                wood.Color = ItemColors.BarkInside;
                wood.Post(new Vector3(0, 0, -0.08f), new Vector3(0, 0, 0.3f), 0.03f, 0.008f, 5);
            }
        );
        var container = new TankHeartContainer
        {
            HearTransform = root.AddMesh(noose).Transform,
            StickTransform = root.AddMesh(peg).Transform,
        };
        // The inner call attaches the container first, then the controller that holds it; the
        // chain ends on the root object.
        return root.AddComponent(new TankHeartController { Container = root.AddComponent(container) }).Object;
    }

    static SceneObject PlantedCharge()
    {
        var root = new SceneObject("planted charge");
        var model = root.AddMesh(
            TemplateParts.Shared("charge", SiegeGear.Charge),
            new Vector3(0, 0.9f, -0.38f),
            scale: 1.8f
        ).Object;
        // The sparks are a child of the model, so they move, scale and switch off with it. The
        // model's scale of 1.8 puts them at height 0.9 + 0.27 * 1.8, about 1.39. The with
        // expression works on a copy, leaving the shared Sparks look unchanged.
        model
            .AddChild("fuse", new Vector3(0.08f, 0.27f, 0))
            .AddComponent(
                new Particles(
                    ParticleLooks.Sparks with
                    {
                        Prewarm = false,
                        Rate = 60,
                        Life = (0.2f, 0.6f),
                        Area = default,
                        Spread = 60,
                    }
                )
            );
        // The controller is given the model child, not the root it sits on, so the two can be
        // handled separately.
        return root.AddComponent(new C4PlantedController { ModelGo = model }).Object;
    }

    static SceneObject Curve()
    {
        var root = new SceneObject("throw curve") { Layer = Layers.Effects };
        root.AddComponent(
            new LineRenderer
            {
                Material = CurveMaterial,
                StartWidth = 0.04f,
                EndWidth = 0.12f,
            }
        );
        // Both profile points have height 0, so the lathe yields a flat band between radii 0.46
        // and 0.6; without caps the middle stays open.
        var ring = TemplateParts.Shared(
            "landing ring",
            static mesh => mesh.Lathe([new(0.6f, 0), new(0.46f, 0)], 20, capped: false)
        );
        root.AddMesh(ring, new Vector3(0, 0.15f, 0), material: CurveMaterial).CastsShadow = false;
        return root;
    }
}
