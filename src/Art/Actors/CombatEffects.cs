/*
 * Builds the scene templates behind arrows, flares, danger zones, blasts, fires and spores.
 * Register hands the asset library builder functions rather than finished objects, so a template
 * is assembled when its builder is called. The keys of Pooled drive both Register and CreatePools,
 * which must form the same path for a key. Particle looks are made by copying a shared look and
 * changing a few values, and are then wrapped in emitter objects. Static fields initialise from
 * top to bottom, so a look or colour has to stand above the ones that copy it.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Props;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Projectiles, danger zones, blasts and spores.</summary>
static class CombatEffects
{
    const string PoolFolder = SfxInstanceController.TemplateFolder + "Pooled/";
    /// <summary>
    /// Sizes the mesh, the ricochet collider and the ricochet offset, so a change here keeps the
    /// three in step.
    /// </summary>
    const float ArrowLength = 0.75f;

    static readonly Color Spore = Color.FromHex("#B9C45A");
    static readonly Material Wood = new("lit", "arrows");
    static readonly Mesh ArrowMesh = BuildArrowMesh();

    /// <summary>
    /// Base for one-shot bursts. With Rate at 0 nothing is emitted steadily, so a copy has to set
    /// its own Bursts to decide how many particles appear and when.
    /// </summary>
    static readonly ParticleLook Flash = ParticleLooks.Fire with
    {
        Prewarm = false,
        Loops = false,
        Duration = 0.05f,
        Rate = 0,
        IsUpright = false,
        Area = default,
        WindFactor = 0,
    };

    /// <summary>
    /// Takes everything but the colours from Puff. The alpha falls from 0.5 to 0.2 and does not
    /// reach zero.
    /// </summary>
    static readonly ParticleLook Spores = CharacterEffects.Puff with
    {
        Colors = new Gradient((0, Spore.WithAlpha(0.5f)), (1, Spore.WithAlpha(0.2f))),
    };

    /// <summary>
    /// Maps a pool key to its builder; an entry added here is both registered and pooled. The nock
    /// value decides which point of the arrow lies on the root: 0 puts the tail there, -0.6 leaves
    /// the last 0.15 of the 0.75 long arrow in front of it, and -0.375 centres the arrow on it.
    /// </summary>
    static readonly Dictionary<string, Func<SceneObject>> Pooled = new()
    {
        [ArrowController.PoolKey] = static () =>
            Arrow(root => new ArrowController { FollowObject = root.AddComponent<FollowObject>() }, nock: 0),
        [AttachedArrowFx.PoolKey] = static () =>
            Arrow(root => new AttachedArrowFx { FollowObject = root.AddComponent<FollowObject>() }, nock: -0.6f),
        [RicochetArrowFx.PoolKey] = static () => Arrow(Ricochet, nock: -ArrowLength / 2),
        [FlareController.PoolKey] = BuildFlare,
        [CircleAreaFieldController.PoolKey] = BuildDangerZone,
        [CircleSelectAreaView.PoolKey] = SelectAreas.BuildCircle,
        [LineSelectAreaView.PoolKey] = SelectAreas.BuildLine,
    };

    /// <summary>A jet of flame along the emitter's y axis.</summary>
    public static ParticleLook MuzzleFlash { get; } =
        Flash with
        {
            Bursts = [new Burst(0, 9)],
            Life = (0.08f, 0.16f),
            Size = (0.2f, 0.4f),
            Speed = (2, 9),
            Spread = 14,
        };

    public static void Register(AssetLibrary assets)
    {
        // The path has to be built exactly as in CreatePools, or a pool would name a template that
        // is not registered.
        foreach (var (key, build) in Pooled)
            assets.AddTemplate(PoolFolder + key, build);
        assets.AddTemplate(Explosion.TemplatePath, BuildExplosion);
        // The same builder is registered under the general effect folder too, so the blast can
        // also be requested by a plain effect id.
        assets.AddTemplate(SfxInstanceController.TemplateFolder + "explosion", BuildExplosion);
        assets.AddTemplate(SfxInstanceController.TemplateFolder + "spore_pool", BuildSporePool);
        // Both fires share one builder. The flag decides whether the object carries the timer that
        // ends it.
        assets.AddTemplate(SfxInstanceController.TemplateFolder + "pyre", static () => BuildPyre(burnsOut: true));
        assets.AddTemplate(
            SfxInstanceController.TemplateFolder + "burning_bark",
            static () => BuildPyre(burnsOut: false)
        );
        // Bursts and Rate are separate settings: this look replaces the burst with 26 particles at
        // time 0 and leaves the rate as Puff has it. The spread of 95 and the drag throw a wide
        // cloud that slows down, where spore_jet below keeps to a spread of 18.
        Add(
            "spore_burst",
            Spores with
            {
                Bursts = [new Burst(0, 26)],
                Size = (0.8f, 1.4f),
                Speed = (2, 5),
                Spread = 95,
                Drag = 3,
            }
        );
        // Turns the snow look into falling drops: the acceleration of -9 on y pulls them down, and
        // a WindFactor of 0 keeps them from drifting sideways.
        Add(
            "dripping_sap",
            ParticleLooks.Snow with
            {
                Colors = new Gradient((0, Color.FromHex("#8CCB45"))),
                Rate = 70,
                Life = (0.5f, 0.8f),
                Size = (0.12f, 0.26f),
                Area = new Vector3(1.7f, 0.8f, 1.7f),
                Acceleration = new Vector3(0, -9, 0),
                WindFactor = 0,
                Prewarm = false,
            }
        );
        Add("spore_jet", Spores with { Bursts = [new Burst(0, 22)], Speed = (3, 10), Spread = 18 });
        Add("dust", CharacterEffects.Puff with { Speed = (1, 3), Spread = 85 });
        Add(
            "fuse",
            ParticleLooks.Sparks with
            {
                Prewarm = false,
                Rate = 60,
                Life = (0.2f, 0.6f),
                Size = (0.05f, 0.11f),
                Area = default,
                Spread = 50,
            }
        );

        // The look is captured by the lambda, so the emitter object is created on each call of the
        // builder and not during registration. The id serves as both the path's last part and the
        // emitter's name.
        void Add(string id, ParticleLook look) =>
            assets.AddTemplate(
                SfxInstanceController.TemplateFolder + id,
                () => CharacterEffects.Emitter(id, look).Object
            );
    }

    /// <summary>
    /// The sequence is lazy: every enumeration creates new pool controllers, so enumerate it once
    /// and keep the result.
    /// </summary>
    public static IEnumerable<ObjectPoolController> CreatePools() =>
        Pooled.Keys.Select(static key => new ObjectPoolController(key, PoolFolder + key));

    /// <summary>An arrow along z with its nock at <paramref name="nock"/>.</summary>
    static SceneObject Arrow(Func<SceneObject, PoolItemController> controller, float nock)
    {
        // Starts inactive, unlike the flare and the explosion, so a new arrow does not show until
        // something activates it. The mesh sits on a child, which lets the nock offset move the
        // arrow without moving the root that the controller works with.
        var root = new SceneObject("arrow") { Active = false };
        Figure.Anchor("shaft", root, new Vector3(0, 0, nock)).Object.AddComponent(new MeshRenderer(ArrowMesh, Wood));
        // The delegate runs before AddComponent does, so the parts it adds to the root, such as
        // the FollowObject, are already there when the controller is attached.
        root.AddComponent(controller(root));
        return root;
    }

    /// <summary>
    /// Used as the controller delegate of Arrow. The collider is off and the body kinematic at
    /// first, so physics does not drive the arrow until the holder of these two references switches
    /// them.
    /// </summary>
    static RicochetArrowFx Ricochet(SceneObject root)
    {
        root.Layer = Layers.Ragdoll;
        return new RicochetArrowFx
        {
            Collider = root.AddComponent(
                new BoxCollider { Size = new Vector3(0.05f, 0.05f, ArrowLength), Enabled = false }
            ),
            Rigidbody = root.AddComponent(new Body { IsKinematic = true }),
        };
    }

    /// <summary>Thicker than the arrows in a quiver, so that it can be followed in flight.</summary>
    static Mesh BuildArrowMesh()
    {
        // The parts lie along z from the nock at 0 to the tip at 0.75. The shaft ends at 0.65 and
        // the steel head starts at 0.64, so the overlap of 0.01 hides the joint. The fletching
        // narrows from 0.045 to 0.014, which is the shaft's own thickness.
        var arrow = new MeshBuilder();
        Weapons.Rod(arrow, Timber.Cut, 0, ArrowLength - 0.1f, 0.014f);
        Weapons.Rod(arrow, Palette.Bone, 0.02f, 0.18f, 0.045f, 0.014f);
        Weapons.Rod(arrow, Carpentry.Steel, ArrowLength - 0.11f, ArrowLength, 0.032f, 0);
        return arrow.Build("flying arrow");
    }

    static SceneObject BuildFlare()
    {
        var root = new SceneObject("flare");
        // Base for both spark emitters. Only the settings that differ between a steady hit and a
        // single miss are changed below.
        var sparks = ParticleLooks.Sparks with
        {
            Prewarm = false,
            Life = (0.3f, 0.8f),
            Size = (0.03f, 0.06f),
            Spread = 90,
        };
        var fire = ParticleLooks.Fire with { Prewarm = false, Life = (0.25f, 0.5f), Size = (0.25f, 0.5f) };
        // The controller receives four emitters on separate child objects, so each can be started
        // and stopped by itself. MissFire does not loop and adds a burst of 30 within 0.1, while
        // Bullet uses a zero area to keep the flame at one point.
        root.AddComponent(
            new FlareController
            {
                Bullet = Add(fire with { Rate = 120, Life = 0.2f, Area = default }),
                Hitting = Add(sparks with { Rate = 40 }),
                HittingFire = Add(fire),
                MissFire = Add(sparks with { Loops = false, Duration = 0.1f, Bursts = [new Burst(0, 30)] }),
            }
        );
        return root;

        Particles Add(ParticleLook look)
        {
            // Without this the four effects would start together as soon as the flare is enabled.
            var particles = AddEmitter(root, look);
            particles.PlayOnEnable = false;
            return particles;
        }
    }

    static SceneObject BuildDangerZone()
    {
        var root = new SceneObject("danger zone") { Active = false };
        // The layers are stacked 0.01 apart, with the border on top, so that overlapping
        // transparent surfaces do not share a plane and flicker. Opacity grows with height: 0.12,
        // 0.3 and 0.9.
        root.AddComponent(
            new CircleAreaFieldController
            {
                MaxCircle = Layer(0.05f, 0.12f),
                CurrentCircle = Layer(0.06f, 0.3f),
                Border = Layer(0.07f, 0.9f),
                DangerColor = Color.FromHex("#E8452C"),
                HarmlessColor = Palette.Bone,
            }
        );
        return root;

        MeshRenderer Layer(float height, float opacity)
        {
            var layer = Figure.Anchor("layer", root, new Vector3(0, height, 0)).Object;
            layer.Layer = Layers.Effects;
            // A new material for each call, so tinting one layer or one zone leaves the others as
            // they are. The white base colour carries just the opacity.
            var material = new Material("unlit", "danger zone")
            {
                Color = Color.White.WithAlpha(opacity),
                Blend = Blend.Transparent,
                VisibleSides = Sides.Both,
            };
            return layer.AddComponent(
                new MeshRenderer
                {
                    Material = material,
                    CastsShadow = false,
                    ReceivesShadow = false,
                }
            );
        }
    }

    static SceneObject BuildExplosion()
    {
        // Three emitters overlap in time: flame and debris burst at 0, and smoke follows at 0.05
        // so that the flash is seen first.
        var root = new SceneObject("explosion");
        AddEmitter(
            root,
            Flash with
            {
                Bursts = [new Burst(0, 30)],
                Life = (0.25f, 0.5f),
                Size = (0.9f, 1.7f),
                Speed = (2, 8),
                Spread = 100,
                Drag = 4,
            }
        );
        AddEmitter(
            root,
            CharacterEffects.Puff with
            {
                Bursts = [new Burst(0.05f, 20)],
                Life = (1, 2),
                Size = (1.2f, 2),
                Speed = (1, 4),
                Spread = 80,
            }
        );
        AddEmitter(
            root,
            CharacterEffects.Debris with
            {
                Bursts = [new Burst(0, 24)],
                Size = (0.08f, 0.2f),
                Speed = (4, 8),
                Life = (0.7f, 1.2f),
            }
        );
        // The slowest smoke is born at 0.05 and lives up to 2, so it is gone at about 2.05, within
        // the DeadTime of 3. Raise DeadTime when giving the particles a longer life.
        root.AddComponent(new AutoDestruct { StopTime = 0.2f, DeadTime = 3 });
        return root;
    }

    /// <summary>Flames and smoke that engulf a large body.</summary>
    static SceneObject BuildPyre(bool burnsOut)
    {
        var root = new SceneObject("pyre");
        var fire = ParticleLooks.Fire with { Prewarm = false, Size = (0.7f, 1.4f), Speed = (1.2f, 2.4f) };
        // Two flame emitters at 0.4 and 1.7 cover the height of the body, the upper one over a
        // narrower area; sparks and smoke start above them.
        Add(0.4f, fire with { Rate = 45, Area = new Vector3(1.1f, 0.2f, 1.1f) });
        Add(1.7f, fire with { Rate = 45, Area = new Vector3(0.8f, 0.5f, 0.8f) });
        Add(2, ParticleLooks.Sparks with { Prewarm = false, Rate = 25, Area = new Vector3(0.8f, 0.5f, 0.8f) });
        Add(2.6f, ParticleLooks.Smoke with { Prewarm = false, Size = (1.4f, 2.2f), Area = new Vector3(0.5f, 0, 0.5f) });
        root.AddLamp(new Vector3(0, 2.2f, 0), Palette.Amber, 14, 3);
        // Without the timer nothing here ends the fire, so whoever creates the burning_bark effect
        // has to remove it.
        if (burnsOut)
            root.AddComponent(new AutoDestruct { StopTime = 9, DeadTime = 5 });
        return root;

        void Add(float height, ParticleLook look) =>
            AddEmitter(root, look).Transform.LocalPosition = new Vector3(0, height, 0);
    }

    static SceneObject BuildSporePool()
    {
        // Outer radius of the puddle. The blobs are placed inwards from it, so it bounds the slime
        // mesh.
        const float Radius = 1.6f;
        var root = new SceneObject("spore pool");
        var pool = new SceneObject("pool", root);
        var slime = new MeshBuilder { Color = Spore * 0.42f };
        slime.Ball(default, new Vector3(Radius * 1.6f, 0.24f, Radius * 1.6f));
        // Nine blobs at steps of 40 degrees close the full circle and break up the round outline.
        for (var i = 0; i < 9; i++)
        {
            slime.Color = Spore * (0.36f + 0.06f * (i % 4));
            // Cycles through 0.6, 0.8 and 1 while the shade cycles through four values, so
            // neighbours differ in both. Pulling the centre in by half the size keeps the outer
            // edge on the radius: a blob of 0.6 sits at 1.3 and reaches 1.6.
            var size = 0.6f + 0.2f * (i % 3);
            slime.Ball(Angles.Direction(i * 40) * (Radius - size / 2), new Vector3(size, 0.22f, size));
        }
        pool.AddComponent(
            new MeshRenderer(slime.Build("spore pool"), new Material("lit", "slime") { Glow = 0.08f })
            {
                CastsShadow = false,
            }
        );
        // Parented to the pool object, which the animation scales, and not to the root. The empty
        // burst list and the steady rate turn the one-off puff into a constant haze.
        AddEmitter(
            pool,
            Spores with
            {
                Loops = true,
                Bursts = [],
                Rate = 12,
                Area = new Vector3(1, 0, 1),
                Speed = (0.3f, 0.8f),
                Spread = 10,
            }
        );
        // The trigger names must match the conditions of the transitions below.
        var parameters = new AnimatorParameters { Triggers = ["start", "end"] };
        // The puddle spreads over 0.35 on "start" and shrinks over 0.6 on "end". The blending
        // between two constant poses does the growing, as neither clip moves by itself.
        var layer = new AnimatorLayer(
            "Base",
            [new AnimatorState("dry", Sized(0.01f)), new AnimatorState("wet", Sized(1))],
            [new("dry", "wet", 0.35f, Condition.Is("start")), new("wet", "dry", 0.6f, Condition.Is("end"))]
        );
        // DestroyTime is a little longer than the 0.6 of the shrinking transition; keep it so when
        // changing either.
        root.AddComponent(
            new ToxicPuddleController
            {
                Animator = root.AddComponent(new Animator(new AnimatorMachine(parameters, layer))),
                DestroyTime = 0.7f,
            }
        );
        return root;

        // The pose is keyed by the name "pool", which has to equal the name of the child object
        // above. Height stays at 1, so the puddle spreads sideways without rising.
        static AnimationClip Sized(float scale) =>
            new ClipBuilder("pool", 1, loops: true)
                .Pose(0, new KeyPose { { "pool", PartPose.Rest with { Scale = new Vector3(scale, 1, scale) } } })
                .Build();
    }

    /// <summary>
    /// Returns the component and not the object, so that callers can still change playback or move
    /// the emitter through its transform.
    /// </summary>
    static Particles AddEmitter(SceneObject parent, ParticleLook look) =>
        new SceneObject("particles", parent).AddComponent(new Particles(look) { CastsShadow = false });
}
