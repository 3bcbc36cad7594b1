/*
 * Builds the templates of things in a location that open, break, trigger or can be used. Each
 * builder makes an object tree, fills a container with the parts that change in play, and then
 * adds a controller or passes the container to MakeUsable. The containers only hold references, so
 * parts have to exist before they are listed. Doors share a frame, a leaf and a blocker, chests
 * start from Chests.Build, and meshes come from the Build methods at the end or from inline
 * builders. Clips find their parts by object name, so those names must match.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Locations.Places;
using Emberhold.Art.Parts;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>Templates of doors, traps and special chests, under "Locations/Mechanisms/".</summary>
static class Mechanisms
{
    /// <summary>
    /// The leaf, blockers, lock and use area follow this width. The frame's posts at 1.12, its beam
    /// and the barricade's boards are plain numbers that fit a width of 2 and have to be changed by
    /// hand.
    /// </summary>
    const float DoorWidth = 2;

    static Mesh DoorFrame => TemplateParts.Shared("door frame", BuildFrame);

    static Mesh DoorLeaf => TemplateParts.Shared("door leaf", BuildLeaf);

    public static void Register(AssetLibrary assets)
    {
        Add("gate", Gate);
        // Door takes its container as an argument so that LockedDoor can pass a richer one through
        // the same steps.
        Add("door", static () => Door(new OpenCloseDoorContainer()));
        Add("locked_door", LockedDoor);
        Add("barricade", Barricade);
        Add("steam_jet", SteamJet);
        Add("locked_chest", LockedChest);
        Add("event_chest", EventChest);
        Add("conveyor", Conveyor);
        Add("dig_spot", DigSpot);
        Add("letter", Letter);
        Add("trigger_area", TriggerArea);
        // The last part of this key must equal the SfxDestroyId set in Barricade.
        assets.AddTemplate($"{SfxDissolveController.TemplateFolder}splinters", Splinters);
        assets.Add(
            "Materials/cellar_roof",
            static () => new Material("lit", "roof") { Color = Timber.Wood, Texture = RoofPlanks() }
        );
        assets.Add(
            "Materials/cellar_roof_minimap",
            static () => new Material("unlit", "minimap roof") { Color = Timber.Wood }
        );

        void Add(string name, Func<SceneObject> build) => assets.AddTemplate($"Locations/Mechanisms/{name}", build);
    }

    /// <summary>Three planks to the metre, with dark joints.</summary>
    static Texture RoofPlanks()
    {
        // Three runs of seven equal shades, each followed by one dark texel for the joint, make 24
        // texels in a row.
        byte[] shades =
        [
            .. new byte[] { 255, 215, 235 }.SelectMany(static shade => Enumerable.Repeat(shade, 7).Append((byte)120)),
        ];
        // Repeats each shade for red, green and blue and adds full alpha, which gives 24 * 4 = 96
        // bytes. Smoothing is off to keep the one-texel joints sharp.
        return new Texture(
            "roof planks",
            shades.Length,
            1,
            [.. shades.SelectMany(static shade => new[] { shade, shade, shade, byte.MaxValue })]
        )
        {
            Smooth = false,
        };
    }

    /// <summary>A door that is decor: its state is saved, the door itself is not.</summary>
    static SceneObject Gate()
    {
        // Created before the decor, which takes it over, and filled afterwards. Finish comes last,
        // when the collider, animation and closed objects are in place.
        var container = new LocationDoorContainer();
        var decor = new Decor("gate", container);
        var (swing, blocker) = AddSwingDoor(decor.Root);
        container.Collider = blocker;
        container.TweenAnimations.Add(swing);
        container.DoorClosedObjects.Add(blocker.Object);
        decor.Root.AddUseTrigger(1);
        return decor.Finish(new LocationDoorController { Container = container });
    }

    static SceneObject Door(SimpleDoorContainer container)
    {
        var root = new SceneObject("door");
        var (swing, blocker) = AddSwingDoor(root);
        container.TweenAnimation = swing;
        // Lists the blocker and not the leaf: the obstacle belongs to the closed state, while the
        // leaf stays visible and swings aside.
        container.ClosedObjects.Add(blocker.Object);
        return MakeUsable(root, container, blocker);
    }

    static SceneObject LockedDoor()
    {
        var container = new PerkLockedDoorContainer();
        var root = Door(container);
        // Door has set the animation by now, so it is not null. The lock hangs on the leaf and
        // swings with it. The leaf's origin is its hinge, so x = 1.7 is 0.3 short of the free
        // edge.
        container.Locker = AddLock(container.TweenAnimation!.Object, new Vector3(DoorWidth - 0.3f, 1.1f, -0.12f));
        return root;
    }

    static SceneObject Barricade()
    {
        var root = new SceneObject("barricade");
        root.AddMesh(DoorFrame);
        var boards = root.AddMesh(TemplateParts.Shared("barricade", BuildBarricade)).Object;
        var container = new DestoyableDoorContainer
        {
            SfxDestroyId = "splinters",
            DestroySound = "sounds_weapons_c4_impact",
        };
        // Unlike a door, the barricade lists its visible boards. The wall box below is put on the
        // same object, so look and obstacle go together, while the frame stays on the root.
        container.ClosedObjects.Add(boards);
        return MakeUsable(root, container, boards.AddWallBox(new Vector3(DoorWidth, 2, 0.3f)));
    }

    /// <summary>
    /// The last step for usable objects that are not decor or chests. It adds the use trigger, the
    /// checked area and the use controller, and only then attaches the container, which by that
    /// time is complete. The caller must have filled its own fields before. The result is the same
    /// root that was passed in.
    /// </summary>
    internal static SceneObject MakeUsable(SceneObject root, LyingObjectContainer container, Collider bounds)
    {
        root.AddUseTrigger(1);
        container.ResourceCheckers.Add(root.AddArea(DoorWidth + 1, 2));
        container.UseController = root.AddComponent(
            new UseLocationObjectController
            {
                UseCollider = bounds,
                UseTransform = root.Transform,
                UseRadius = 1,
            }
        );
        return root.AddComponent(container).Object;
    }

    static (RotateAnimation Swing, Collider Blocker) AddSwingDoor(SceneObject root)
    {
        root.AddMesh(DoorFrame);
        // Moves the leaf's origin to the left post. BuildLeaf draws from x = 0 to the door's
        // width, so turning the leaf about its own origin turns it on its hinge.
        var leaf = root.AddMesh(DoorLeaf, new Vector3(-DoorWidth / 2, 0, 0)).Object;
        // The rotation is local, so a door placed at any angle opens the same way relative to its
        // frame.
        var swing = leaf.AddComponent(
            new RotateAnimation
            {
                To = new Vector3(0, -100, 0),
                Duration = 0.5f,
                InLocal = true,
            }
        );
        // The blocker sits under the root, so it does not turn with the leaf. The caller has to
        // list it among the closed objects, or an open door would still bar the way.
        return (swing, root.AddWallBox(new Vector3(DoorWidth, 2, 0.25f)));
    }

    static SceneObject SteamJet()
    {
        var root = new SceneObject("steam jet");
        root.AddMesh(TemplateParts.Shared("grate", BuildGrate));
        var container = root.AddComponent(
            new ExtendedLyingObjectContainer { SoundEffectId = "sounds_character_take_a_shower" }
        );
        var steam = ParticleLooks.Smoke with
        {
            Life = (1, 1.6f),
            Size = (1.2f, 1.8f),
            Speed = (1.6f, 2.6f),
            Colors = new Gradient(
                (0, Color.White.WithAlpha(0)),
                (0.15f, Color.White.WithAlpha(0.8f)),
                (1, Color.White.WithAlpha(0))
            ),
        };
        // The emitter stays silent until something plays it through the container.
        container.ParticleEmitters.Add(
            root.AddChild("steam").AddComponent(new Particles(steam) { PlayOnEnable = false })
        );
        var volume = root.AddComponent(new BoxCollider { IsTrigger = true });
        container.EnterController = root.AddComponent(new EnterLocationObjectController { Collider = volume });
        return root;
    }

    static SceneObject LockedChest()
    {
        var container = Chests.Build("locked chest", Chests.Strongbox, new PerkLockedLocationChestContainer());
        // On the front of the chest, which faces -z. Chests.Build returns the container it was
        // given, already tied to its object.
        container.Locker = AddLock(container.Object, new Vector3(0, 0.32f, -0.44f));
        return container.Object.AddComponent(new PerkLockedLocationChestController { Container = container }).Object;
    }

    static SceneObject EventChest()
    {
        var container = Chests.Build("event chest", Chests.Chest, new EventChestContainer());
        // The clips below address the lid by this name. With any other name they would move
        // nothing.
        container.ChestLidTransform!.Object.Name = "lid";
        // Poses are placed by fraction of the length: level at 0, tilted by 6 degrees at the
        // middle, then back as the loop restarts. At 0.16 seconds that is about six shakes a
        // second.
        var rattle = new ClipBuilder("rattle", 0.16f, loops: true)
            .Pose(0, Tilt("lid", 0))
            .Pose(0.5f, Tilt("lid", 6))
            .Build();
        // "Open" swings the lid up over 0.4 seconds from any state, while "Opened" shows it open
        // at once, without a blend. "Unlock" only works from closed, and "Reset" leads from the
        // rattle back to closed. No transition leads from open to another state, so an opened
        // chest stays open.
        container.Animator = container.Object.AddComponent(
            new Animator(
                new AnimatorMachine(
                    new AnimatorParameters { Triggers = ["Unlock", "Open", "Opened", "Reset"] },
                    new AnimatorLayer(
                        "lid",
                        [new("closed", Still("lid", 0)), new("unlocking", rattle), new("open", Still("lid", 105))],
                        [
                            new(AnimatorTransition.Any, "open", 0.4f, Condition.Is("Open")),
                            new(AnimatorTransition.Any, "open", 0, Condition.Is("Opened")),
                            new("unlocking", "closed", 0.1f, Condition.Is("Reset")),
                            new("closed", "closed", 0, Condition.Is("Reset")),
                            new("closed", "unlocking", 0.1f, Condition.Is("Unlock")),
                        ]
                    )
                )
            )
        );
        return container.Object.AddComponent(new EventChestController { Container = container }).Object;
    }

    /// <summary>The belt runs from a hatch at +z to the chest's own position.</summary>
    static SceneObject Conveyor()
    {
        var container = Chests.Build(
            "conveyor",
            Chests.Crate,
            new LocationConveyorContainer
            {
                WorkTime = 4,
                OpenTime = 0.1f,
                CloseTime = 2.6f,
                BeltScrollDistance = 3,
            }
        );
        var root = container.Object;
        // Takes the movable parts of the crate, so that they travel along the belt as one.
        var load = root.AddChild("load");
        // Copies the list first, because SetParent changes the children being walked. The load has
        // no mesh and so does not pick itself, and parts on other layers stay with the root.
        foreach (
            var part in root
                .Children.Where(static part =>
                    part.Layer == Layers.Default && part.GetComponent<MeshRenderer>() is not null
                )
                .ToList()
        )
            part.SetParent(load);
        container.Chests.Add(new ConveyorChest(ConveyorType.Rationing, load, container.ChestLidTransform!));
        container.ChestParent = load.Transform;
        // The load starts inside the housing at z = 3.2 and ends at the root. A height of 0.36
        // puts it just above the belt, whose top is at 0.3 + 0.05 = 0.35.
        container.ChestStartPosition = root.AddChild("start", new Vector3(0, 0.36f, 3.2f)).Transform;
        container.ChestEndPosition = root.AddChild("end", new Vector3(0, 0.36f, 0)).Transform;
        // This mesh, the belt and the flap must be added after the loop above, which would
        // otherwise sweep them into the load and carry them along.
        root.AddMesh(TemplateParts.Shared("conveyor", BuildConveyor));
        root.AddSolidBox(new Vector3(1.6f, 1, 4), new Vector3(0, 0, 2));
        var stripes = new Texture("belt", 1, 2, [48, 52, 58, 255, 70, 74, 80, 255]) { Smooth = false, Mipmaps = false };
        var belt = TemplateParts.Shared(
            "belt",
            static builder => builder.Box(new Vector3(0, 0.3f, 1.6f), new Vector3(1.2f, 0.1f, 4.4f))
        );
        // The belt has a material of its own, so that shifting its texture leaves other meshes
        // alone.
        container.BeltRenderer = root.AddMesh(belt, material: new Material("lit", "belt") { Texture = stripes });
        // The box hangs from its origin, from y = 0 down to -1, so that a pitch swings it about
        // its upper edge.
        var flap = TemplateParts.Shared(
            "hatch",
            static builder => builder.Box(new Vector3(0, -0.5f, 0), new Vector3(1.3f, 1, 0.06f))
        );
        // The flap sits at z = 2.42, just before the front of the housing at 3.25 - 0.8 = 2.45.
        root.AddMesh(flap, new Vector3(0, 1.4f, 2.42f)).Tint = Palette.Rust;
        // "Open" is only taken while closed and "Close" only while open. Both clips address the
        // part as "hatch", the name its mesh has above.
        container.GateAnimator = root.AddComponent(
            new Animator(
                new AnimatorMachine(
                    new AnimatorParameters { Triggers = ["Open", "Close"] },
                    new AnimatorLayer(
                        "hatch",
                        [new("closed", Still("hatch", 0)), new("open", Still("hatch", 85))],
                        [
                            new("closed", "open", 0.4f, Condition.Is("Open")),
                            new("open", "closed", 0.4f, Condition.Is("Close")),
                        ]
                    )
                )
            )
        );
        return root.AddComponent(new LocationConveyorController { Container = container }).Object;
    }

    static SceneObject DigSpot()
    {
        var container = Chests.Build("dig spot", new Chests.Look(Chests.Mound), new PetLocationChestContainer());
        // Three points at 0, 120 and 240 degrees, each 1.3 from the middle, so they surround the
        // mound evenly.
        for (var i = 0; i < 3; i++)
            container.Waypoints.Add(container.Object.AddChild("waypoint", Angles.Direction(i * 120) * 1.3f).Transform);
        return container.Object.AddComponent(new PetLocationChestController { Container = container }).Object;
    }

    /// <summary>A sheet on a slanted board, which faces -z.</summary>
    static SceneObject Letter()
    {
        var root = new SceneObject("letter");
        root.AddMesh(
            TemplateParts.Shared(
                "letter",
                static builder =>
                {
                    builder.Pole(Timber.Bark, default, new Vector3(0.04f, 1.05f, 0.08f), 0.08f);
                    // Until it is disposed at the end of the builder, positions are in the board's
                    // own tilted frame, where y points away from the sheet.
                    using var board = builder.At(new Vector3(0, 1.05f, 0), new Vector3(-48, 0, 4));
                    builder.Block(Timber.Wood, default, new Vector3(0.8f, 0.07f, 0.9f));
                    builder.Block(Palette.Bone * 1.1f, new Vector3(0, 0.05f, 0), new Vector3(0.6f, 0.04f, 0.72f));
                    for (var i = 0; i < 4; i++)
                        builder.Block(
                            Timber.Bark,
                            new Vector3(i * -0.03f, 0.075f, 0.22f - i * 0.12f),
                            new Vector3(0.42f - i * 0.06f, 0.01f, 0.035f)
                        );
                    builder.Block(Palette.Rust, new Vector3(0.18f, 0.08f, -0.25f), new Vector3(0.1f, 0.03f, 0.1f));
                }
            )
        );
        // The post's solid box also serves as the bounds for using the letter.
        return MakeUsable(root, new LyingObjectContainer(), root.AddSolidBox(new Vector3(0.6f, 1, 0.6f)));
    }

    static SceneObject TriggerArea()
    {
        var decor = new Decor("trigger area");
        // The trigger is all there is: the area has no mesh and is not seen in play.
        decor.Container.Collider = decor.Root.AddComponent(new BoxCollider { IsTrigger = true });
        return decor.Finish(new LocationAreaTriggerController { Container = decor.Container });
    }

    static SceneObject Splinters()
    {
        var root = new SceneObject("splinters");
        // Works on a copy, because setting the keyword on the shared material would affect every
        // mesh that uses it.
        var material = TemplateParts.Lit.Copy();
        material.SetKeyword("DISSOLVE", true);
        var effect = root.AddComponent(new SfxDissolveController { DelayTime = 1.5f });
        // One size for both mesh and collider, so the pieces land the way they look.
        var size = new Vector3(0.9f, 0.22f, 0.06f);
        for (var i = 0; i < 6; i++)
        {
            var mesh = TemplateParts.Shared("splinter", builder => builder.Box(default, size));
            // Pieces alternate between x = -0.5 and 0.5 and climb from 0.4 to 1.9, which fills the
            // height of the barricade they replace.
            var piece = root.AddMesh(mesh, new Vector3(i % 2 - 0.5f, 0.4f + i * 0.3f, 0), material: material);
            (piece.Tint, piece.Object.Layer) = (Timber.Cut, Layers.Physical);
            piece.Object.AddComponent(new BoxCollider { Size = size });
            // Each piece goes into both lists, as a renderer to dissolve and as a body to move.
            effect.Renderers.Add(piece);
            effect.Rigidbodies.Add(piece.Object.AddComponent<Body>());
        }
        var dust = CharacterEffects.Dust with { Area = new Vector3(0.8f, 0.5f, 0.2f) };
        root.AddChild("dust", new Vector3(0, 0.8f, 0)).AddComponent(new Particles(dust));
        return root;
    }

    /// <summary>Lock type 0 is iron, 1 is brass.</summary>
    static LockerObjectContainer AddLock(SceneObject parent, Vector3 position)
    {
        var holder = parent.AddChild("lock", position);
        // The renderer gets no mesh here. Each locker type brings two, the raised shackle first
        // and the closed one second, and swapping them would show an open lock as closed.
        return holder.AddComponent(
            new LockerObjectContainer
            {
                MeshFilter = holder.AddComponent(new MeshRenderer { Material = TemplateParts.Lit }),
                Lockers = [Type(0, Palette.Stone * 1.3f), Type(1, Palette.Amber)],
            }
        );

        static LockerType Type(int key, Color metal) =>
            new(key, "sounds_other_bunker_unlock", Padlock(metal, 0.1f), Padlock(metal, 0));

        // Metal and lift are both baked into the mesh, so the key must name both.
        static Mesh Padlock(Color metal, float lift) =>
            TemplateParts.Shared(
                $"padlock {metal} {lift}",
                builder =>
                {
                    builder.Color = metal;
                    builder.Box(default, new Vector3(0.3f, 0.24f, 0.1f));
                    // The lift raises the arch and, by half as much again, one end, while the
                    // other stays in the body. At 0.1 the free end is at 0.25, clear of the body's
                    // top at 0.12. At 0 both ends are at 0.1, inside it.
                    builder.Tube(
                        [
                            new(-0.1f, 0.1f, 0),
                            new(-0.08f, 0.28f + lift, 0),
                            new(0.08f, 0.28f + lift, 0),
                            new(0.1f, 0.1f + lift * 1.5f, 0),
                        ],
                        [0.03f, 0.03f, 0.03f, 0.03f],
                        4
                    );
                }
            );
    }

    static KeyPose Tilt(string part, float pitch) => new() { { part, pitch, 0, 0 } };

    /// <summary>
    /// A single pose holds for the whole clip, so a state that plays it keeps the part still at
    /// that pitch.
    /// </summary>
    static AnimationClip Still(string part, float pitch) =>
        new ClipBuilder(part, 1, loops: true).Pose(0, Tilt(part, pitch)).Build();

    static void BuildFrame(MeshBuilder builder)
    {
        foreach (var x in (ReadOnlySpan<float>)[-1.12f, 1.12f])
            Timber.Log(builder, new Vector3(x, 0, 0), new Vector3(x, 2.4f, 0), 0.14f);
        Timber.Log(builder, new Vector3(-1.4f, 2.25f, 0), new Vector3(1.4f, 2.25f, 0), 0.11f);
    }

    static void BuildLeaf(MeshBuilder builder)
    {
        // Stands the planks upright around the middle of the leaf. The turned frame ends with this
        // statement, so the bands below are placed in the leaf's own frame, measured from the
        // hinge.
        using (builder.At(new Vector3(DoorWidth / 2, 1.05f, 0), new Vector3(0, 90, 90)))
            Landmarks.Planks(builder, default, 2, DoorWidth, Timber.Wood * 1.15f);
        builder.Color = Palette.Slate;
        foreach (var y in (ReadOnlySpan<float>)[0.45f, 1.65f])
            builder.Box(new Vector3(DoorWidth / 2, y, 0), new Vector3(DoorWidth - 0.1f, 0.12f, 0.12f));
    }

    static void BuildBarricade(MeshBuilder builder)
    {
        // Boards tilt by -12 and 10 degrees in turn and step 0.06 forward and back. That equals
        // their thickness, so crossing boards lie against each other and do not cut through.
        for (var i = 0; i < 5; i++)
            using (
                builder.At(
                    new Vector3(0, 0.35f + i * 0.38f, -0.15f - i % 2 * 0.06f),
                    new Vector3(0, 0, i % 2 * 22 - 12)
                )
            )
            {
                builder.Color = Timber.Cut * (0.8f + i % 3 * 0.08f);
                builder.Box(default, new Vector3(2.5f, 0.24f, 0.06f));
            }
    }

    static void BuildGrate(MeshBuilder builder)
    {
        builder.Color = Palette.Slate * 0.6f;
        builder.Box(new Vector3(0, 0.03f, 0), new Vector3(1.8f, 0.06f, 1.8f));
        // Starts at 0.06, the top of the dark base, which shows through between the slats.
        Landmarks.Planks(builder, new Vector3(0, 0.06f, 0), 1.7f, 1.7f, Palette.Stone * 0.8f, 0.14f);
    }

    static void BuildConveyor(MeshBuilder builder)
    {
        builder.Color = Palette.Stone * 0.8f;
        // The rails' inner faces are at 0.63, just outside the belt's edge at 0.6, and their tops
        // at 0.4 stand above its surface at 0.35.
        foreach (var x in (ReadOnlySpan<float>)[-0.7f, 0.7f])
            builder.Box(new Vector3(x, 0.2f, 1.6f), new Vector3(0.14f, 0.4f, 4.5f));
        // The housing around the start of the belt, from z = 2.45 to 4.05. The flap and the load's
        // starting point are placed by these numbers and must move with it.
        builder.Box(new Vector3(0, 0.8f, 3.25f), new Vector3(1.7f, 1.6f, 1.6f), top: 0.95f);
    }
}
