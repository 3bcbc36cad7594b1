/*
 * Describes the kennel and the trapper's post as StructureModels, and offers basket, pup and den
 * drawings for reuse. For the kennel, DrawKennel makes the fixed mesh, the Leaf draws the gate as
 * a moving part, and BuildKennel adds the working side: colliders, trough, basket, places for the
 * animals and the gate's trigger. Drawing and building share the constants and points at the top,
 * which keeps colliders and triggers over the things drawn. The front, with the gate, lies towards
 * -z.
 */
using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Sounds;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using static Emberhold.Art.Parts.Carpentry;

namespace Emberhold.Art.Pets;

/// <summary>The kennel, a pen of two by two cells with a trough and a basket in front, and the trapper's post.</summary>
static class KennelModels
{
    const float HalfWidth = 1.7f;
    const float Back = 1.7f;
    const float Front = -1.1f;
    const float GateHalfWidth = 0.55f;

    static readonly Vector3 HouseAt = new(-0.95f, 0, 1.1f);
    static readonly Vector3 TroughAt = new(-1.2f, 0, Front - 0.2f);
    static readonly Vector3 BasketAt = new(1.25f, 0, Front - 0.42f);

    /// <summary>The corners of the fence, from one gate post to the other.</summary>
    static readonly Vector3[] Fence =
    [
        new(GateHalfWidth, 0, Front),
        new(HalfWidth, 0, Front),
        new(HalfWidth, 0, Back),
        new(-HalfWidth, 0, Back),
        new(-HalfWidth, 0, Front),
        new(-GateHalfWidth, 0, Front),
    ];

    /// <summary>
    /// Fence must be declared above this property, because the initialiser reads Fence[^1] at once
    /// for the hinge. The leaf closes the gap from the last point to the first, 1.1 wide, and
    /// AddGate reads its swing of 95 back as the opening angle.
    /// </summary>
    public static StructureModel Kennel { get; } =
        new("furniture_kennel", new Vector3(3.6f, 1.5f, 3.6f), DrawKennel)
        {
            Leaf = new MovingPart(
                static mesh => DrawRails(mesh, Fence[^1], Fence[0]),
                Fence[^1],
                new Vector3(0, 95, 0)
            ),
            Cells = 2,
            Behaviour = BuildKennel,
        };

    public static StructureModel TrappersPost { get; } =
        new("furniture_trappers_post", new Vector3(1.4f, 2, 0.9f), DrawPost)
        {
            Emission = (ParticleLooks.Fire with { Rate = 5, Size = (0.1f, 0.22f) }, new Vector3(0, 1, -0.1f)),
            WorkSound = () => ConstructionSounds.Clacking,
            Behaviour = static _ => new BuilderHunterBoxController(),
        };

    public static void Basket(MeshBuilder mesh)
    {
        // The profile climbs the outside from radius 0.22 to 0.33, steps in to 0.28 at the same
        // height for the rim, and goes down inside to 0.12, which gives the open basket a thick
        // edge.
        mesh.Turned(Withy, default, 10, new(0.22f, 0), new(0.33f, 0.22f), new(0.28f, 0.22f), new(0.24f, 0.12f));
        // The colour stays set on the builder after the return, so a caller must pick its own
        // before drawing more.
        mesh.Color = Palette.Rust;
        mesh.Ball(new Vector3(0, 0.14f, 0), new Vector3(0.52f, 0.14f, 0.52f));
    }

    /// <summary>A puppy that looks out of a basket, towards +z.</summary>
    public static void PupInBasket(MeshBuilder mesh, Color coat, bool isSpitz)
    {
        // Drawn before the transform is set, so the basket stays upright and full size while the
        // head is tilted and scaled to 0.8.
        Basket(mesh);
        using var _ = mesh.At(new Vector3(0, 0.36f, 0.04f), new Vector3(0, 0, 10), 0.8f);
        Hounds.DrawHead(mesh, coat, isSpitz, isYoung: true);
    }

    /// <summary>A tiny pup wrapped in a blanket, facing +z.</summary>
    public static void Foundling(MeshBuilder mesh)
    {
        mesh.Color = Palette.Moss * 1.2f;
        mesh.Ball(new Vector3(0, 0.1f, -0.04f), new Vector3(0.44f, 0.3f, 0.42f));
        using var _ = mesh.At(new Vector3(0, 0.24f, 0.1f), new Vector3(8, 0, -14), 0.5f);
        Hounds.DrawHead(mesh, Hounds.Coats[2], isSpitz: false, isYoung: true);
    }

    /// <summary>A hollow under mossy boulders.</summary>
    public static void Den(MeshBuilder mesh)
    {
        mesh.Stone(Soot, new Vector3(0, 0.25f, 0), new Vector3(1.2f, 0.9f, 1.1f), 0);
        // Skip leaves out the first of five points on the ring, and the gap among the four
        // boulders shows the dark core.
        foreach (var (index, point) in Ring(5, 0.7f, 0.3f).Skip(1))
            mesh.Stone(Palette.Stone, point, new Vector3(0.95f, 1, 0.9f), index);
        mesh.Stone(Palette.Moss, new Vector3(0, 0.85f, -0.1f), new Vector3(1.8f, 0.5f, 1.5f), 7);
    }

    static PetEnclosureStructureController BuildKennel(StructureBuild build)
    {
        var body = build.Body;
        // The bounds leave out the front 0.7 of the pen: the depth is 1.7 + 1.1 - 0.7 = 2.1 about
        // z = 0.65, so they reach from -0.4 to the back fence at 1.7.
        build.Collider = AddBounds(body, new Vector3(2 * HalfWidth, 1, Back - Front - 0.7f), (Back + Front + 0.7f) / 2);
        // Zipping Fence with itself shifted by one gives five sections and leaves the gateway out.
        // The first, from x 0.55 to 1.7, becomes a box 1.25 by 0.1 centred at x = 1.125. This fits
        // only sections along an axis; a slanted one would get a box over its whole extent.
        build.Solids =
        [
            .. Fence.Zip(
                Fence[1..],
                (from, to) =>
                    body.AddSolidBox(Vector3.Abs(to - from) + new Vector3(0.1f, 1, 0.1f), (from + to) / 2).Object
            ),
            body.AddSolidBox(new Vector3(1.3f, 1.3f, 1), HouseAt).Object,
        ];
        return new()
        {
            FeedUseController = AddTrough(body),
            EggIncubatorUseController = AddBasket(body),
            PetEnclosureViewController = AddAnimals(body),
            Hatch = AddGate(body, build.Parts.Hinge!),
        };
    }

    /// <summary>
    /// The centre is half the height up, so the box rests on the target's ground. It is created
    /// disabled and takes no part in physics until something enables it.
    /// </summary>
    static BoxCollider AddBounds(SceneObject target, Vector3 size, float z = 0) =>
        target.AddComponent(
            new BoxCollider
            {
                Center = new Vector3(0, size.Y / 2, z),
                Size = size,
                Enabled = false,
            }
        );

    static PetEnclosureFeedStructureController AddTrough(SceneObject body)
    {
        var trough = body.AddChild("trough", TroughAt);
        trough.AddUseTrigger(0.5f);
        var icon = trough.AddMesh(
            TemplateParts.Shared("hunger sign", Materials.Bone),
            Vector3.UnitY * 1.3f,
            scale: 1.6f,
            material: TemplateParts.Emissive
        );
        icon.Object.AddComponent(Spinner.Turntable());
        var food = trough.AddMesh(
            TemplateParts.Shared(
                "dog food",
                static mesh =>
                {
                    // Seven lumps 0.13 apart run from x -0.39 to 0.39, and i % 2 puts them in turn
                    // at z -0.04 and 0.04.
                    for (var i = 0; i < 7; i++)
                        mesh.Stone(
                            Color.FromHex("#B5553F"),
                            new Vector3(-0.39f + i * 0.13f, 0, i % 2 * 0.08f - 0.04f),
                            new Vector3(0.24f, 0.14f, 0.26f),
                            i
                        );
                }
            )
        );
        icon.Object.Active = food.Object.Active = false;
        // MinimumHeight and MaximumHeight match the trough in DrawKennel: its floor ends at 0.1
        // and its long sides at 0.2. Change them together, or the food sinks through the floor or
        // floats above the rim.
        return trough.AddComponent(
            new PetEnclosureFeedStructureController
            {
                Collider = AddBounds(trough, new Vector3(1.1f, 0.4f, 0.7f), -0.1f),
                FoodGo = icon.Object,
                FoodMeshTransform = food.Transform,
                MaximumFoodTime = 900,
                MinimumHeight = 0.1f,
                MaximumHeight = 0.2f,
            }
        );
    }

    static EggIncubatorStructureController AddBasket(SceneObject body)
    {
        var basket = body.AddChild("basket", BasketAt);
        basket.AddUseTrigger(0.5f);
        var warmth = basket.AddChild("warmth", Vector3.UnitY * 0.8f).Hidden();
        warmth.AddComponent(
            new PointLight
            {
                Intensity = 1.4f,
                Range = 3,
                Flicker = 0.15f,
            }
        );
        var frost = TemplateParts.Shared(
            "basket frost",
            static mesh => mesh.Stone(Palette.Snow, Vector3.UnitY * 0.2f, new Vector3(0.5f, 0.16f, 0.5f), 3)
        );
        // The basket itself is part of the DrawKennel mesh; pup, light and frost are laid over it
        // and start hidden. Foundling faces +z, so the turn of 180 makes it look away from the
        // pen.
        return basket.AddComponent(
            new EggIncubatorStructureController
            {
                Collider = AddBounds(basket, new Vector3(0.7f, 0.4f, 0.7f)),
                Egg = basket
                    .AddMesh(TemplateParts.Shared("foundling", Foundling), Vector3.UnitY * 0.14f, 180)
                    .Object.Hidden(),
                Projector = warmth,
                BreakEggEffect = basket.AddMesh(frost).Object.Hidden(),
            }
        );
    }

    static PetEnclosureViewController AddAnimals(SceneObject body)
    {
        var pen = body.AddChild("animals");
        // The food points lie at z = -0.86, inside the front fence, with yaws around 180 towards
        // the trough at -1.3. Their x values spread 0.32 to either side of the trough's centre.
        return pen.AddComponent(
            new PetEnclosureViewController
            {
                CreateAnimal = static isYoung =>
                {
                    var animal = Hounds.BuildAnimal(isYoung);
                    return animal.AddComponent(
                        new PetEnclosureViewInstance
                        {
                            Animator = animal.GetComponent<Animator>()!,
                            Renderer = animal.GetComponent<SkinnedRenderer>()!,
                        }
                    );
                },
                DogsSpawnPoints = [Point(0.35f, 1.1f, 190), Point(1.25f, 0.95f, 200)],
                PuppiesSpawnPoints = [Point(-1.1f, 0.1f, 160), Point(-0.2f, -0.2f, 200), Point(1, -0.45f, 220)],
                PuppiesFoodPoints = [Point(-1.52f, -0.86f, 175), Point(-1.2f, -0.86f, 180), Point(-0.88f, -0.86f, 185)],
            }
        );

        // The points are children of the pen, so they move and turn with the kennel. The height
        // 0.03 is the top of the straw in DrawKennel.
        Transform Point(float x, float z, float yaw) => pen.AddChild("point", new Vector3(x, 0.03f, z), yaw).Transform;
    }

    static BuilderHatchController AddGate(SceneObject body, Transform leaf)
    {
        var gate = body.AddChild("gate", new Vector3(0, 0, Front));
        // The trigger is 1.6 deep and centred on the gate line, so it reaches 0.8 into the pen and
        // 0.8 out of it.
        gate.AddComponent(
            new BoxCollider
            {
                Center = Vector3.UnitY,
                Size = new Vector3(0.6f, 2, 1.6f),
                IsTrigger = true,
            }
        );
        // The fence boxes leave the gateway free, so closing it to walkers takes this blocker,
        // which spans the full 1.1 and starts hidden.
        return gate.AddComponent(
            new BuilderHatchController
            {
                Leaf = leaf,
                OpenAngle = Kennel.Leaf!.Swing.Y,
                Blocker = gate.AddSolidBox(new Vector3(2 * GateHalfWidth, 1, 0.1f)).Object.Hidden(),
            }
        );
    }

    static void DrawKennel(MeshBuilder mesh)
    {
        mesh.Block(
            Straw * 0.8f,
            new Vector3(0, 0.015f, (Back + Front) / 2),
            new Vector3(2 * HalfWidth, 0.03f, Back - Front)
        );
        // Posts stand at all six points, but the loop below draws rails for the five fence
        // sections only, as the gate's rails belong to the moving leaf.
        foreach (var corner in Fence)
            mesh.Pole(Timber.Wood, corner, corner + Vector3.UnitY * 0.72f, 0.06f);
        foreach (var (from, to) in Fence.Zip(Fence[1..]))
            DrawRails(mesh, from, to);

        // Positions inside are relative to HouseAt. The dark doorway is on the -z wall and so
        // faces the front, and the gable begins at 1.06 - 0.22 = 0.84, the top of the walls.
        using (mesh.At(HouseAt))
        {
            mesh.Boards(Plank, new Vector3(0, 0.42f, 0), new Vector3(1.2f, 0.84f, 0.95f), Vector3.UnitY, 4);
            mesh.Color = Plank * 0.9f;
            mesh.Box(new Vector3(0, 1.06f, 0), new Vector3(1.2f, 0.44f, 0.93f), new Vector2(0.02f, 1));
            mesh.Block(Soot, new Vector3(0, 0.36f, -0.47f), new Vector3(0.56f, 0.68f, 0.04f), 0.75f);
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                using (mesh.At(new Vector3(side * 0.36f, 1.07f, 0), new Vector3(0, 0, -side * 36)))
                    mesh.Boards(Palette.Rust, default, new Vector3(0.92f, 0.06f, 1.15f), Vector3.UnitZ, 5);
        }

        mesh.Block(Plank * 0.7f, TroughAt + Vector3.UnitY * 0.05f, new Vector3(1.05f, 0.1f, 0.36f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Block(Plank, TroughAt + new Vector3(0, 0.1f, side * 0.2f), new Vector3(1.1f, 0.2f, 0.04f));
            mesh.Block(Plank, TroughAt + new Vector3(side * 0.54f, 0.12f, 0), new Vector3(0.05f, 0.24f, 0.46f));
        }
        using (mesh.At(BasketAt))
            Basket(mesh);
        mesh.Color = Palette.Amber;
        mesh.Ball(new Vector3(0.45f, 0.11f, -0.1f), new Vector3(0.16f));
    }

    /// <summary>
    /// Fence and gate leaf both use this, so a closed gate lines up with the rails beside it. Both
    /// heights stay below the post tops at 0.72.
    /// </summary>
    static void DrawRails(MeshBuilder mesh, Vector3 from, Vector3 to)
    {
        foreach (var height in (ReadOnlySpan<float>)[0.42f, 0.62f])
            mesh.Pole(Withy, from + Vector3.UnitY * height, to + Vector3.UnitY * height, 0.03f);
    }

    static void DrawPost(MeshBuilder mesh)
    {
        mesh.Boards(Plank, new Vector3(0, 0.3f, -0.1f), new Vector3(0.95f, 0.6f, 0.6f), Vector3.UnitY, 3);
        mesh.Block(Iron, new Vector3(0, 0.45f, -0.41f), new Vector3(0.12f, 0.16f, 0.03f));
        mesh.Beam(Timber.Bark, new Vector3(-0.75f, 1.8f, 0.3f), new Vector3(0.75f, 1.8f, 0.3f), 0.05f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Pole(Timber.Bark, new Vector3(side * 0.62f, 0, 0.3f), new Vector3(side * 0.62f, 1.95f, 0.3f), 0.06f);
            // The tail reuses this colour, darkened. It starts at 1.08, just above the pelt's
            // lower edge at 1.42 - 0.36 = 1.06, so no gap shows.
            var pelt = side < 0 ? Palette.Rust * 1.2f : Palette.Stone;
            mesh.Block(pelt, new Vector3(side * 0.27f, 1.42f, 0.28f), new Vector3(0.42f, 0.72f, 0.05f), 0.5f);
            mesh.Pole(
                pelt * 0.8f,
                new Vector3(side * 0.27f, 1.08f, 0.28f),
                new Vector3(side * 0.3f, 0.78f, 0.28f),
                0.055f
            );
        }
    }
}
