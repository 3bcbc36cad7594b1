/*
 * Sets up a yard of sample objects for the play scene in two parts that must agree. Yard replaces
 * parts of the content so that home lists the samples, their places and their prefab paths, and
 * Register adds a template under each of those paths. Both go through PlayStage, which applies the
 * content and calls Register before the scene loads, so the templates exist when the location asks
 * for them. Lying and Scenery wrap the two common shapes of template, and the remaining methods
 * build one container or controller each. The "power" trigger then reaches only the samples that
 * name it in Yard.
 */
using System.Numerics;
using Emberhold.Art.Locations;
using Emberhold.Art.Locations.Places;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Art.Vault;
using Emberhold.Client.App;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Unused;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>One sample of each container and decor kind that no place uses. The trigger "power" switches them.</summary>
public static class PropStages
{
    /// <summary>Overrides the content so that home holds nothing but the samples, which <see cref="Register"/> supplies.</summary>
    public const string Yard = """
        {
          "locations": {"home": {
            "resource_objects": {}, "bush_objects": {}, "campfires": {}, "avatars": {}, "buildings": {},
            "loot_objects": {"burrow_sample": 1},
            "location_objects": {
              "hatch": {"amount": 1, "places": [[-3, 45, 8]]}, "portcullis": {"amount": 1, "places": [[1, 45, 4]]},
              "engine": {"amount": 1, "places": [[4, 45, 1]]}, "screens": {"amount": 1, "places": [[6.5, 45, -1.5]]},
              "fireworks": {"amount": 1, "places": [[-5, 45, 3]]}, "awning": {"amount": 1, "places": [[2.5, 45, -4]]},
              "cargo": {"amount": 1, "places": [[-2, 45, 2]]}, "gas": {"amount": 1, "places": [[-6, 0, -0.5]]},
              "cellar": {"amount": 1, "places": [[-1.5, 0, -4]]}, "threshold": {"amount": 1, "places": [[6, 0, -8]]}
            }
          }},
          "locations_view": {"home": {
            "entrance_slots": {"player_spawn": [0, 45, 0]},
            "foundament_tutorial_start_position": [0, 0, 0],
            "decor_objects": {"woodpile": 1, "fog": 1, "rocker": 1},
            "decor_places": {"woodpile": [[8, 45, -5]], "fog": [[5, 0, 5]], "rocker": [[2, 45, -0.5]]},
            "loot_objects_places": {"burrow_sample": [[-3, 0, -0.7]]}
          }},
          "location_decor_object_views": {
            "woodpile": {"prefab": "Samples/woodpile", "trigger_id": "power"},
            "fog": {"prefab": "Samples/fog"}, "rocker": {"prefab": "Samples/rocker"}
          },
          "requirements": {"witch_zombie_kill": {"type": "resource", "resource": "mother_stump_burnt", "amount": 1}, "always": {"type": "true"}},
          "rewards": {"nothing": {}},
          "location_object_components": {
            "power": {"type": "location_trigger", "trigger_id": "power"},
            "size": {"type": "vector3", "controller_type": "scale", "vector": [2, 2, 2]},
            "stock": {"type": "insert_location_objects", "trigger_id": "stocked", "location_object_id": "keg", "requirement_id": "always", "reward_id": "nothing"}
          },
          "location_objects": {
            "hatch": {"type": "lying", "components": {"location_trigger": "power"}},
            "portcullis": {"type": "lying", "components": {"location_trigger": "power"}},
            "engine": {"type": "lying", "components": {"location_trigger": "power"}},
            "screens": {"type": "lying", "components": {"location_trigger": "power"}},
            "fireworks": {"type": "lying", "components": {"location_trigger": "power"}},
            "awning": {"type": "lying", "components": {"location_trigger": "power"}},
            "cargo": {"type": "lying", "components": {"location_trigger": "power"}},
            "gas": {"type": "lying", "components": {"size": "size"}},
            "cellar": {"type": "lying", "components": {"stock": "stock"}},
            "threshold": {"type": "lying", "components": {"size": "size"}},
            "keg": {"type": "lying"}, "burrow_sample": {"type": "loot"}
          },
          "location_objects_view": {
            "hatch": {"type": "lying", "prefab": "Samples/hatch"}, "portcullis": {"type": "lying", "prefab": "Samples/portcullis"},
            "engine": {"type": "lying", "prefab": "Samples/engine"}, "screens": {"type": "lying", "prefab": "Samples/screens"},
            "fireworks": {"type": "lying", "prefab": "Samples/fireworks"}, "awning": {"type": "lying", "prefab": "Samples/awning"},
            "cargo": {"type": "lying", "prefab": "Samples/cargo"}, "gas": {"type": "lying", "prefab": "Samples/gas"},
            "cellar": {"type": "lying", "prefab": "Samples/cellar"}, "keg": {"type": "lying", "prefab": "Samples/keg"},
            "threshold": {"type": "lying", "prefab": "Samples/threshold"}
          },
          "loot_objects": {"burrow_sample": {
            "inventory": "loot_16", "creation_reward": {"type": "entity_limited_inventory_stack", "stack": "bone", "amount": 1}
          }},
          "loot_object_views": {"burrow_sample": {"prefabs": ["Samples/burrow"]}}
        }
        """;

    /// <summary>
    /// The two stages differ only in the trigger. It is set once the scene is running, so the
    /// samples go through their change instead of starting in the switched state.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("play_props", prepare: Register, data: Yard),
        new PlayStage("play_props_on", static battle => battle.Location.SetTrigger("power", true), Register, Yard),
    ];

    /// <summary>
    /// Evaluated when the hatch template is built, not when Register runs.
    /// </summary>
    static Mesh Leaf => TemplateParts.Shared("sliding door", VaultModels.DoorLeaf);

    /// <summary>
    /// Each name becomes the path "Samples/name" and must match a prefab in Yard; renaming one side
    /// alone leaves that object without a template. Only factories are stored here, in the current
    /// world's assets, so the world must be current when this runs, and the meshes are made later,
    /// when a template is built.
    /// </summary>
    public static void Register(GameManager game)
    {
        // The leaf sinks by 2.2 from its resting height.
        Lying(
            "hatch",
            static root => new FeedbackDoorContainer { TweenAnimation = Slide(root.AddMesh(Leaf).Object, 0, -2.2f) }
        );
        Lying("portcullis", Portcullis);
        Lying("engine", Engine);
        Lying("screens", Screens);
        Lying("fireworks", Fireworks);
        Lying("awning", Awning);
        // The crate stands for the closed state and the sack for the opened one. Both are built at
        // the same spot, and the container chooses between them by the trigger.
        Lying(
            "cargo",
            static root => new CheckTriggerDecorContainer
            {
                ClosedObjects = { root.AddMesh(Landmarks.Crate).Object },
                OpennedObjects = { root.AddMesh(Landmarks.Sack).Object },
            }
        );
        Lying("gas", Gas);
        // The collider is added to the root before the controller that refers to it, because the
        // inner AddComponent is evaluated first. It sits on the root itself, as in Gas, and Yard
        // gives both of these samples the "size" component with a scale of 2 on each axis.
        Lying(
            "threshold",
            static root => new EnterTriggerContainer
            {
                EnterController = root.AddComponent(
                    new EnterLocationObjectController
                    {
                        Collider = root.AddComponent(new BoxCollider { IsTrigger = true }),
                    }
                ),
            }
        );
        Lying("cellar", Cellar);
        // The keg has no place of its own in Yard: the cellar's "stock" component names it as the
        // object to insert. It has no behaviour to show, so the plain container is enough.
        Lying(
            "keg",
            static root =>
            {
                root.AddMesh(Landmarks.Barrel);
                return new LyingObjectContainer();
            }
        );
        // Of the three decor samples, only the woodpile has a trigger in Yard, and the whole pile
        // is what it switches.
        Scenery(
            "woodpile",
            static decor => new OnOffLocationDecorController
            {
                Container = decor.Container,
                OnOffObjects = [decor.Add(Landmarks.Woodpile)],
            }
        );
        Scenery("fog", Fog);
        Scenery("rocker", Rocker);
        // Registered directly because Burrow returns a finished object, whereas the helpers expect
        // a container or controller to attach.
        World.Current.Assets.AddTemplate("Samples/burrow", Burrow);
    }

    /// <summary>
    /// Registers a factory that makes a root, lets build furnish it and then attaches the container
    /// that build returns. The container joins the root only after its meshes and fields are in
    /// place, so build must add parts to the root but must not attach the container itself.
    /// </summary>
    static void Lying(string name, Func<SceneObject, LyingObjectContainer> build) =>
        World.Current.Assets.AddTemplate(
            $"Samples/{name}",
            () =>
            {
                var root = new SceneObject(name);
                return root.AddComponent(build(root)).Object;
            }
        );

    /// <summary>
    /// The counterpart of Lying for decor. Build adds its parts to the Decor and returns a
    /// controller, which Finish turns into the template's object; each controller built this way
    /// takes decor.Container, so that both refer to the same one.
    /// </summary>
    static void Scenery(string name, Func<Decor, LocationDecorController> build) =>
        World.Current.Assets.AddTemplate(
            $"Samples/{name}",
            () =>
            {
                var decor = new Decor(name);
                return decor.Finish(build(decor));
            }
        );

    /// <summary>
    /// Adds a vertical movement of 0.6 seconds to a part. From and To are local, so the part slides
    /// relative to its root wherever Yard places and turns it. Each call adds another component, so
    /// one part can carry several.
    /// </summary>
    static LineAnimation Slide(SceneObject part, float from, float to) =>
        part.AddComponent(
            new LineAnimation
            {
                From = Vector3.UnitY * from,
                To = Vector3.UnitY * to,
                Duration = 0.6f,
                InLocal = true,
            }
        );

    static QuestBoxEventGate Portcullis(SceneObject root)
    {
        var bars = root.AddMesh(Landmarks.Fence).Object;
        // Two animations on the same bars, each ending where the other begins, so the gate can
        // rise by 1.8 and drop again without a jump.
        return new QuestBoxEventGate
        {
            OpenAnimations = { Slide(bars, 0, 1.8f) },
            CloseAnimations = { Slide(bars, 1.8f, 0) },
        };
    }

    static TownTowerGenerator Engine(SceneObject root)
    {
        root.AddMesh(TemplateParts.Shared("generator", VaultModels.Generator));
        // Only the lamp is in the opened objects, so the generator itself stays visible in either
        // state and the amber light shows that it runs.
        return new TownTowerGenerator
        {
            OpenSound = "sounds_vault_steam",
            OpennedObjects = { root.AddLamp(Vector3.UnitY * 2, Palette.Amber, 5).Object },
        };
    }

    static WatchtowerPoliceComputersContainer Screens(SceneObject root)
    {
        root.AddMesh(TemplateParts.Shared("computer", VaultModels.Computer));
        // A mesh of its own, so that the lights can be scaled and glow without affecting the
        // computer.
        var lights = root.AddMesh(
            TemplateParts.Shared("indicators", VaultModels.Indicators),
            material: TemplateParts.Emissive
        );
        // The assignment also yields the vector, so the lights rest at exactly the scale the
        // animation starts from. They begin as a sliver 5% wide and grow to full width in one
        // second.
        var empty = lights.Transform.LocalScale = new Vector3(0.05f, 1, 1);
        return new WatchtowerPoliceComputersContainer
        {
            TerminalProgress =
            {
                lights.Object.AddComponent(
                    new ScaleAnimation
                    {
                        From = empty,
                        To = Vector3.One,
                        Duration = 1,
                    }
                ),
            },
        };
    }

    /// <summary>
    /// The barrel is what the container treats as its renderer, and the stars burst from a child
    /// 2.5 above it. The with expression makes a copy of the burst settings with a different size,
    /// leaving the value it came from as it was.
    /// </summary>
    static BirthdayFireworksContainer Fireworks(SceneObject root) =>
        new()
        {
            ObjectRenderer = root.AddMesh(Landmarks.Barrel),
            PlaySoundTimes = 4,
            ParticleSystems =
            {
                root.AddChild("stars", Vector3.UnitY * 2.5f)
                    .AddComponent(new Particles(Gatherables.Burst(Palette.Amber, 4) with { Size = 0.3f })),
            },
        };

    static RoofObjectContainer Awning(SceneObject root)
    {
        // The posts are a separate mesh that is left out of RoofObjects, so they remain when the
        // roof changes. They stand 0.9 from the centre, inside the edge of the 2.2 wide boards at
        // height 2.
        root.AddMesh(TemplateParts.Shared("awning posts", static mesh => mesh.Legs(new Vector2(0.9f), 2, 0.07f)));
        var boards = TemplateParts.Shared(
            "awning",
            static mesh => mesh.Boards(Carpentry.Plank, new(0, 2, 0), new(2.2f, 0.1f, 2.2f), Vector3.UnitX, 6)
        );
        return new RoofObjectContainer { Delay = 1, RoofObjects = { root.AddMesh(boards).Object } };
    }

    /// <summary>
    /// One particle system fills both ParticleSystem and PartSystems, so the container drives the
    /// same fumes through either. Yard gives this sample no trigger, so "power" leaves it alone.
    /// </summary>
    static CellarsGasCloudContainer Gas(SceneObject root)
    {
        root.AddMesh(VaultModels.Caps(1, Palette.Moss));
        var fumes = root.AddChild("fumes").AddComponent(new Particles(ParticleLooks.Smoke));
        return new CellarsGasCloudContainer
        {
            ParticleSystem = fumes,
            PartSystems = { fumes },
            InitSpace = root.AddComponent(new BoxCollider { IsTrigger = true }),
        };
    }

    static UndergroundHouseContainer Cellar(SceneObject root)
    {
        root.AddMesh(
            TemplateParts.Shared(
                "cellar floor",
                static mesh => mesh.Boards(Carpentry.Soil, default, new(3, 0.1f, 2), Vector3.UnitX, 8)
            )
        );
        // The two insert places lie 0.8 to either side of the centre, both within the floor, which
        // is 3 wide. The root serves as the placer, so what is inserted follows the cellar's own
        // position and turn.
        return new UndergroundHouseContainer
        {
            Placer = root.Transform,
            ResourceCheckers = { root.AddArea(1.5f, 1) },
            InsertPlaces =
            [
                root.AddChild("place", Vector3.UnitX * -0.8f).Transform,
                root.AddChild("place", Vector3.UnitX * 0.8f).Transform,
            ],
        };
    }

    static ToxicFogController Fog(Decor decor)
    {
        var bank = TemplateParts.Shared(
            "fog bank",
            static mesh =>
            {
                // The colour has to be set before the ball, since it applies to shapes added
                // afterwards. The material blends additively, so the darker the colour, the
                // fainter the fog; 0.6 tones it down.
                mesh.Color = Palette.Moss * 0.6f;
                mesh.Ball(default, new Vector3(5, 2, 5));
            }
        );
        // The renderer is handed to the controller with a material of its own: unlit, so the sun
        // and lamps don't shade the bank.
        return new ToxicFogController
        {
            Container = decor.Container,
            FogRenderer = decor.Root.AddMesh(bank, material: new Material("unlit", "fog") { Blend = Blend.Additive }),
        };
    }

    static RandomAnimatedDecorController Rocker(Decor decor)
    {
        // The clips address their target by this name, so it must stay the same as the key in
        // Tilt.
        decor.Add(Landmarks.Seat).Name = "seat";
        var rest = new ClipBuilder("rest", 1, loops: true).Pose(0, Tilt(0)).Build();
        // Tips the seat from 0 to 25 degrees in the first half of the second. There is no key at
        // the end, so the way back is left to the loop.
        var rock = new ClipBuilder("rock", 1, loops: true).Pose(0, Tilt(0)).Pose(0.5f, Tilt(25)).Build();
        // Both transitions wait for the same Action trigger, so one firing starts the rocking and
        // the next returns the seat to rest, each with a blend of 0.1.
        var machine = new AnimatorMachine(
            new AnimatorParameters { Triggers = ["Action"], Ints = ["ActionIndex"] },
            new AnimatorLayer(
                "seat",
                [new("rest", rest), new("rock", rock)],
                [new("rest", "rock", 0.1f, Condition.Is("Action")), new("rock", "rest", 0.1f, Condition.Is("Action"))]
            )
        );
        // The controller fires with a pause of 1 to 2 between actions, and the count of 1 matches
        // the single rocking clip.
        return new RandomAnimatedDecorController
        {
            Container = decor.Container,
            Animator = decor.Root.AddComponent(new Animator(machine)),
            TimeBetweenAnimations = (1, 2),
            AnimationsCount = 1,
        };

        // Makes a new pose with pitch alone, leaving the other two angles at zero.
        static KeyPose Tilt(float pitch) => new() { { "seat", pitch, 0, 0 } };
    }

    /// <summary>
    /// A sack with bones lying on it while it is closed. The bones are added after Chests.Build
    /// because they need the object that it creates for the container.
    /// </summary>
    static SceneObject Burrow()
    {
        var container = Chests.Build("burrow", new Chests.Look(Landmarks.Sack), new PetLocationChestContainer());
        container.ClosedGo = container.Object.AddMesh(Landmarks.Bones).Object;
        // The stack id must match the creation reward in Yard, which puts one "bone" into this
        // loot object.
        return container
            .Object.AddComponent(new PetLocationItemChestController { Container = container, ItemStackId = "bone" })
            .Object;
    }
}
