/*
 * Builds the working parts of the vault. Register stores a function for each machine, door and
 * floor trigger under "Vault/", while the public extension methods put lifts, lamps, cables and
 * beacons straight into a storey's Decor. What can be operated is joined to what responds by
 * trigger names alone, so no object here holds a reference to a machine elsewhere. The private
 * builders create the object first, then its meshes and colliders, and last the controller that
 * takes these parts. The generator and the lever share Switch and add their moving parts to the
 * container it returns.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Locations;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Art.Sounds;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Props;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Vault;

/// <summary>Templates of the Seed Vault's machines, doors and floor triggers, under "Vault/".</summary>
static class VaultMachines
{
    /// <summary>
    /// Taken from the generator's controller, so the doors and lamps that use it cannot drift away
    /// from the name used there.
    /// </summary>
    public const string Power = GeneratorSettlementController.TriggerId;
    /// <summary>
    /// These names serve twice: as the trigger a door listens to and as the end of its template
    /// name.
    /// </summary>
    public const string NurseryOpen = "nursery_open";
    public const string OnPlate = "on_plate";
    public const string HallGate = "hall_gate";

    static readonly Color Lamplight = Color.FromHex("#FFD49A");
    static readonly Color Alarm = Color.FromHex("#E8442C");

    public static void Register(AssetLibrary assets)
    {
        Add("generator", Generator);
        Add("lever", Lever);
        Add("fuse_box", FuseBox);
        Add("rinse", Rinse);
        Add("crank_gun", CrankGun);
        Add("pressure_plate", PressurePlate);
        // An unseen volume, 4 long in z, that responds to the player and plays the sound. The red
        // lights are separate objects, see AddBeacon.
        Add(
            "alarm",
            static () =>
                Volume("alarm", new Vector3(1, 2, 4))
                    .AddComponent(
                        new EnterTriggerController
                        {
                            IsPlayerTrigger = true,
                            Effects = new() { SoundEffect = "sounds_vault_alarm" },
                        }
                    )
                    .Object
        );
        // Gives "Vault/door_nursery_open" and so on. The loop variable is new in each pass, so
        // each stored function keeps its own trigger even though it runs later.
        foreach (var trigger in (string[])[Power, NurseryOpen, OnPlate, HallGate])
            Add($"door_{trigger}", () => SlidingDoor(trigger));

        // Puts the prefix in one place and passes the builder on without calling it.
        void Add(string name, Func<SceneObject> build) => assets.AddTemplate($"Vault/{name}", build);
    }

    /// <summary>A lift against a wall at +z.</summary>
    public static void AddLift(this Decor decor, float x, float z)
    {
        // The reach of 1.8 is given twice, to the use trigger and to the UseObject. Keep the two
        // equal, or the lift reacts at a different distance than it can be used from.
        var lift = decor.Add(TemplateParts.Shared("lift", VaultModels.Lift), x, z);
        lift.AddUseTrigger(1.8f);
        lift.AddComponent(
            new UseObject
            {
                ControllerTag = "vault_lift",
                Radius = 1.8f,
                Collider = lift.AddSolidBox(new Vector3(3.4f, 3, 1.6f)),
            }
        );
        lift.AddMinimapIcon(MinimapMark.Fire);
        // Hangs at z -1.2, in front of the solid box, which ends at -0.8, so the light falls on
        // the side people come from.
        lift.AddLamp(new Vector3(0, 3, -1.2f), Lamplight, 10);
    }

    public static void AddComputer(this Decor decor, float x, float z)
    {
        var computer = decor.Add(TemplateParts.Shared("card computer", VaultModels.Computer), x, z);
        computer.AddUseTrigger(1.3f);
        // The controller takes the solid box in its constructor, so the box is made within the
        // call. The radius repeats the 1.3 of the use trigger above.
        computer.AddComponent(
            new BunkerComputerController(computer.AddSolidBox(new Vector3(2.4f, 2.4f, 1.4f))) { Radius = 1.3f }
        );
        // The indicators are a mesh of their own, because they glow and the beacon needs them
        // apart from the casing.
        computer.AddComponent(
            new ChestBeacon(
                computer.AddMesh(
                    TemplateParts.Shared("indicators", VaultModels.Indicators),
                    material: TemplateParts.Emissive
                )
            )
        );
        // Lit by a trigger of its own, "lift_power", and not by the generator's Power.
        computer.AddSwitchedLight(new Vector3(0, 2.8f, -0.6f), VaultModels.RimeGlow, 7, "lift_power");
    }

    /// <summary>A lamp on a stand that is lit while a trigger is set, or always for an empty one.</summary>
    public static Transform AddWorkLamp(this Decor decor, float x, float z, string trigger = "", float range = 12)
    {
        // The stand is drawn once under a fixed key and does not depend on trigger or range, so
        // lamps with different settings can share it.
        var stand = decor.Add(
            TemplateParts.Shared(
                "work lamp",
                static mesh =>
                {
                    mesh.Turned(Carpentry.Iron, default, 6, new(0.3f, 0), new(0.05f, 0.15f), new(0.05f, 2.4f));
                    mesh.Turned(Palette.Bone, new(0, 2.4f, 0), 7, new(0.1f, 0), new(0.2f, 0.15f), new(0.16f, 0.35f));
                    mesh.Turned(Palette.Rust, new(0, 2.72f, 0), 7, new(0.3f, 0), new(0, 0.16f));
                }
            ),
            x,
            z
        );
        // Returns the transform of the light, 2.6 above the floor, and not that of the stand.
        // HangWire needs that height; AddCable replaces it with its own.
        return stand.AddSwitchedLight(new Vector3(0, 2.6f, 0), Lamplight, range, trigger).Transform;
    }

    /// <summary>A lantern above a doorway whose other side lies under a roof. It lights the floor in front, towards +z.</summary>
    public static void AddDoorLantern(this Decor decor, float x, float z)
    {
        // Bracket and glass are two meshes, because only the glass uses the glowing material. The
        // glass hangs from 3.6 to 4.05, where the rust-coloured cap begins.
        var bracket = TemplateParts.Shared(
            "door lantern bracket",
            static mesh =>
            {
                mesh.Pole(Carpentry.Iron, new(0, 3, -0.4f), new(0, 4.3f, -0.4f), 0.07f);
                mesh.Pole(Carpentry.Iron, new(0, 4.3f, -0.4f), new(0, 4.3f, 0.3f), 0.06f);
                mesh.Turned(Palette.Rust, new(0, 4.05f, 0.3f), 7, new(0.3f, 0), new(0, 0.2f));
            }
        );
        var glass = TemplateParts.Shared(
            "door lantern",
            static mesh =>
                mesh.Turned(Lamplight, new(0, 3.6f, 0.3f), 7, new(0.14f, 0), new(0.22f, 0.12f), new(0.22f, 0.45f))
        );
        decor.Add(bracket, x, z);
        // The light sits lower and further forward than the glass, at 2.6 and z 1.6, so that it
        // reaches the floor in front of the door and is not caught by the bracket.
        decor
            .Add(glass, x, z, material: TemplateParts.Emissive)
            .AddLamp(new Vector3(0, 2.6f, 1.6f), Palette.Amber, 9, 2);
    }

    /// <summary>A wire that sags between two points.</summary>
    public static void HangWire(this Decor decor, Transform from, Transform to)
    {
        // The line has to exist first, because WireCatenary takes it along with both ends. The
        // ends are transforms and not points, so their heights count, unlike in AddCable.
        var wire = decor.Root.AddChild("wire");
        var line = wire.AddComponent(
            new LineRenderer { Material = new Material("unlit", "wire") { Color = Carpentry.Soot } }
        );
        wire.AddComponent(
            new WireCatenary(line, from, to)
            {
                Radius = 0.04f,
                Resolution = 0.7f,
                Catenary = 16,
            }
        );
    }

    /// <summary>A cable that lies loosely on the floor, from the foot of one lamp to the next.</summary>
    public static void AddCable(this Decor decor, Transform from, Transform to)
    {
        // Both ends are brought to the floor: the start is set to 0.06 and the span loses its
        // height. Side is the level direction across the cable, of length 1: a span of (3, 0, 4)
        // gives (0.8, 0, -0.6). The two points have to differ in x or z, since a span of length
        // zero would turn the division into NaN.
        var (start, span) = (from.Position with { Y = 0.06f }, (to.Position - from.Position) with { Y = 0 });
        var side = new Vector3(span.Z, 0, -span.X) / span.Length();
        const int joints = 14;
        // Start and span are part of the key because the points are baked into the mesh. With a
        // fixed key, cables between different lamps would ask for the same shape.
        var cable = TemplateParts.Shared(
            $"cable {start} {span}",
            mesh =>
            {
                mesh.Color = Carpentry.Soot * 1.4f;
                // The first sine makes the cable wander by up to 0.35, and the last is zero at
                // both ends, which keeps them at the lamps. Joint 2 lies about 0.15 to the side
                // and joint 0 not at all. Fourteen joints make fifteen points, hence joints + 1
                // radii.
                mesh.Tube(
                    [
                        .. Enumerable
                            .Range(0, joints + 1)
                            .Select(i =>
                                start
                                + span * i / joints
                                + side * (MathF.Sin(i * 0.9f) * 0.35f * MathF.Sin(i * MathF.PI / joints))
                            ),
                    ],
                    [.. Enumerable.Repeat(0.035f, joints + 1)],
                    4
                );
            }
        );
        decor.Root.AddMesh(cable).CastsShadow = false;
    }

    /// <summary>A red light that circles while the trigger "alarm" is set.</summary>
    public static void AddBeacon(this Decor decor, float x, float z)
    {
        // Stands just above the top of a low wall, so it has to be placed on one.
        var beacon = decor.Root.AddChild("beacon", new Vector3(x, FloorPlan.LowWall + 0.15f, z));
        var glass = TemplateParts.Shared(
            "beacon",
            static mesh => mesh.Turned(Alarm, default, 7, new(0.22f, 0), new(0.2f, 0.3f), new(0, 0.42f))
        );
        // A copy, because the controller receives this material for the alarm. With the shared
        // one, a change would show on whatever else glows with it.
        var material = TemplateParts.Emissive.Copy();
        beacon.AddMesh(glass, material: material);
        var beam = beacon.AddChild("beam");
        // The turning sits on a child, so the glass stays still. The lamp is 1 away from the axis
        // and is therefore carried round in a circle.
        beam.AddComponent(new EditorRotate(240));
        beam.AddLamp(new Vector3(0, 0.7f, 1), Alarm, 8, 2.5f);
        beacon.AddComponent(
            new AlarmLightTriggerController
            {
                Trigger = "alarm",
                Projections = [beam],
                AlertEmissionMaterial = material,
            }
        );
    }

    public static PointLight AddSwitchedLight(
        this SceneObject parent,
        Vector3 position,
        Color color,
        float range,
        string trigger
    )
    {
        // The controller goes on the parent, while the CustomPointLight it steers goes on the
        // light's own object. The light is returned so that the caller can set its strength or use
        // its position.
        var light = parent.AddLamp(position, color, range);
        parent.AddComponent(
            new LightTriggerController
            {
                Trigger = trigger,
                CustomPointLight = light.Object.AddComponent<CustomPointLight>(),
            }
        );
        return light;
    }

    /// <summary>
    /// An unseen box that detects bodies without stopping them.
    /// </summary>
    static SceneObject Volume(string name, Vector3 size) =>
        new SceneObject(name).AddComponent(new BoxCollider { Size = size, IsTrigger = true }).Object;

    /// <summary>A machine that is used once, to set the trigger of its record. It behaves as a door that opens.</summary>
    static (SceneObject Root, LocationDoorContainer Container) Switch(
        string name,
        Action<MeshBuilder> draw,
        Vector2 size
    )
    {
        // Reach is half the width plus 0.3: 1.8 for the generator at width 3 and 0.8 for the lever
        // at width 1. It is set first, because the use trigger below reads it back.
        var container = new LocationDoorContainer { TargetSelectorRadius = size.X / 2 + 0.3f };
        var decor = new Decor(name, container);
        decor.AddSolid(TemplateParts.Shared(name, draw), size: size);
        decor.Root.AddUseTrigger(container.TargetSelectorRadius);
        decor.Root.AddMinimapIcon(MinimapMark.Workbench);
        // Returns the container as well, because the callers go on adding moving parts and effects
        // to it after this point.
        return (decor.Finish(new LocationDoorController { Container = container }), container);
    }

    static SceneObject Generator()
    {
        // Everything under "running" belongs to the opened state and everything under "fault" to
        // the closed one. Before use the machine shows sparks and a red light; afterwards it shows
        // the flywheel, the smoke and the hum.
        var (root, container) = Switch("generator", VaultModels.Generator, new Vector2(3, 1.8f));
        var running = root.AddChild("running");
        // The axle holds only the tilt of 90 degrees and the mesh below it does the turning, so
        // neither overwrites the angles of the other.
        var axle = running.AddChild("axle", new Vector3(1.05f, 0.95f, -0.7f));
        axle.Transform.LocalAngles = new Vector3(90, 0, 0);
        axle.AddMesh(TemplateParts.Shared("flywheel", VaultModels.Flywheel)).Object.AddComponent(new EditorRotate(300));
        running.AddChild("exhaust", new Vector3(1.05f, 3.2f, 0.3f)).AddComponent(new Particles(ParticleLooks.Smoke));
        // PlayOnEnable ties the sound to its object: it starts when "running" is switched on, with
        // no call of its own.
        var hum = running.AddComponent(
            new AudioSource
            {
                Clip = VaultSounds.Generator,
                Volume = 0.5f,
                Loops = true,
                PlayOnEnable = true,
                SpatialBlend = 1,
                MaxDistance = 18,
            }
        );
        root.AddComponent(new SoundManagerListener(hum));
        container.DoorOpenedObjects.Add(running);

        var fault = root.AddChild("fault", new Vector3(1.05f, 1, -0.7f));
        fault.AddComponent(new Particles(ParticleLooks.Sparks));
        fault.AddLamp(Vector3.UnitY / 2, Alarm, 5);
        container.DoorClosedObjects.Add(fault);
        return root;
    }

    static SceneObject Lever()
    {
        var (root, container) = Switch("lever", VaultModels.LeverBase, Vector2.One);
        // Raised by 0.8, so the arm turns around its mount on the base and not around the floor.
        var arm = root.AddMesh(TemplateParts.Shared("lever arm", VaultModels.LeverArm), new Vector3(0, 0.8f, 0)).Object;
        // Used as the opening movement of the door that Switch imitates: the arm swings 85
        // degrees, from 35 to -50, in 0.4 seconds.
        container.TweenAnimations.Add(
            arm.AddComponent(
                new RotateAnimation
                {
                    From = new Vector3(35, 0, 0),
                    To = new Vector3(-50, 0, 0),
                    Duration = 0.4f,
                    InLocal = true,
                }
            )
        );
        return root;
    }

    static SceneObject FuseBox()
    {
        // Does not use Switch, because the box waits for a collection and not for a single use.
        // The radius of 1 appears again in AddUseTrigger and has to stay equal.
        var container = new LocationDecorCollectionContainer { UseCircleRadius = 1 };
        var decor = new Decor("fuse box", container);
        decor.AddSolid(TemplateParts.Shared("fuse box", VaultModels.FuseBox), size: new Vector2(1.4f, 0.6f));
        decor.Root.AddUseTrigger(1);
        // The glowing fuses belong to the complete state and the red lamp to the incomplete one,
        // so the container needs both objects.
        container.CollectionConpleteGo = decor.Add(
            TemplateParts.Shared("fitted fuses", VaultModels.FittedFuses),
            material: TemplateParts.Emissive
        );
        container.CollectionInconpleteGo = decor.Root.AddLamp(new Vector3(0, 2, -0.5f), Alarm, 4).Object;
        var sparks = decor.Root.AddChild("sparks");
        sparks.Transform.LocalPosition = new Vector3(0, 1.4f, -0.5f);
        // Starts from a shared burst and changes a copy, which leaves the look of other bursts
        // alone. PlayOnEnable is off, so that the sparks wait for the completion and do not fly
        // when the object appears.
        container.CompletionEffect = sparks.AddComponent(
            new Particles(
                Gatherables.Burst(Lamplight, 40) with
                {
                    Material = TemplateParts.Emissive,
                    Size = (0.03f, 0.06f),
                    Life = (0.3f, 0.8f),
                    Stretch = 0.05f,
                }
            )
            {
                PlayOnEnable = false,
            }
        );
        return decor.Finish(new LocationDecorCollectionController { Container = container, UnlocksDoor = true });
    }

    /// <summary>Sinks into the floor while its trigger is set.</summary>
    static SceneObject SlidingDoor(string trigger)
    {
        // Only the leaf sinks. The wall box hangs on the root and is handed over separately as the
        // blocker, so the passage is opened by the controller and not by the movement.
        var root = new SceneObject("sliding door");
        var leaf = root.AddMesh(TemplateParts.Shared("sliding door", VaultModels.DoorLeaf)).Object;
        var blocker = root.AddWallBox(new Vector3(4, 2.4f, 0.5f)).Object;
        // A plate's door opens on approach, so paths, and the guidance trail with them, lead through it.
        blocker.GetComponent<NavigationObstacle>()!.Enabled = trigger != OnPlate;
        return root.AddComponent(
            new BunkerOpenCloseDoorTriggerController
            {
                ListenTriggerId = trigger,
                Blocker = blocker,
                TweenAnimation = leaf.AddComponent(
                    new LineAnimation
                    {
                        To = new Vector3(0, -2.35f, 0),
                        Duration = 0.6f,
                        InLocal = true,
                    }
                ),
            }
        ).Object;
    }

    /// <summary>Reaches under a door from both sides, so that the door never shuts on a character in the doorway.</summary>
    static SceneObject PressurePlate()
    {
        // The volume is 4.4 long and the door's box 0.5 thick, so it reaches 1.95 beyond the door
        // on each side. That holds only if plate and door are placed at the same point.
        var root = Volume("pressure plate", new Vector3(3.4f, 2, 4.4f));
        root.AddMesh(
            TemplateParts.Shared(
                "pressure plate",
                static mesh =>
                {
                    // Two slabs from 0.55 to 2.05 on either side leave the strip in the middle
                    // free for the door leaf.
                    foreach (var z in (ReadOnlySpan<float>)[-1.3f, 1.3f])
                        mesh.Block(Metals.Brass * 0.75f, new(0, 0.04f, z), new(3, 0.06f, 1.5f), 0.94f);
                }
            )
        );
        return root.AddComponent(new StateTriggerController { IsPlayerTrigger = true }).Object;
    }

    static SceneObject Rinse()
    {
        var root = new SceneObject("rinse");
        root.AddMesh(TemplateParts.Shared("rinse", VaultModels.Rinse));
        // Only the column at z 1.15 is solid, so a character can stand under the spray at the
        // origin.
        root.AddSolidColumn(0.45f, 1.7f, new Vector3(0, 0, 1.15f));
        root.AddUseTrigger(1);
        // A copy of the snow, changed into falling water. With an acceleration of 12, a drop that
        // starts at rest falls about 2.16 in its 0.6 seconds, most of the way down from 2.45.
        // Without wind it stays over the basin.
        var spray = ParticleLooks.Snow with
        {
            Area = new Vector3(0.2f, 0, 0.2f),
            Rate = 120,
            Life = 0.6f,
            Acceleration = new Vector3(0, -12, 0),
            WindFactor = 0,
            Prewarm = false,
        };
        // The spray does not play by itself, because WorkEffect is there for the controller to
        // start.
        return root.AddComponent(
            new CleanlinessShowerController
            {
                Collider = root.AddArea(0.2f, 0.2f),
                WashTarget = root.Transform,
                WorkEffect = root.AddChild("spray", new Vector3(0, 2.45f, 0))
                    .AddComponent(new Particles(spray) { PlayOnEnable = false }),
            }
        ).Object;
    }

    static SceneObject CrankGun()
    {
        var root = new SceneObject("crank gun");
        root.AddMesh(TemplateParts.Shared("lying crank gun", Weapons.CrankGun), new Vector3(0, 0.3f, 0), scale: 1.5f);
        root.AddLamp(Vector3.UnitY, Lamplight, 4, 1.2f);
        root.AddUseTrigger(0.9f);
        // Made first, because the LyingObjectContainer below takes it. Its radius repeats the 0.9
        // of the use trigger.
        var use = root.AddComponent(
            new UseLocationObjectController
            {
                UseCollider = root.AddArea(1, 1),
                UseTransform = root.Transform,
                UseRadius = 0.9f,
            }
        );
        return root.AddComponent(new LyingObjectContainer { UseController = use }).Object;
    }
}
