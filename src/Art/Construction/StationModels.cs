/*
 * Lists the crafting stations and draws their shapes in code with a MeshBuilder. Each entry in the
 * table joins a draw method for the body with its optional flame, particles, moving tool and
 * behaviour. Positions in the table repeat coordinates from the draw methods, so moving a hearth,
 * pot or tool in one place means moving it in the other. Draw methods work through the builder's
 * current colour and the nested transforms opened by At, which last until they are disposed; the
 * order of statements therefore matters.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Art.Sounds;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Construction;

/// <summary>Crafting stations.</summary>
static class StationModels
{
    /// <summary>
    /// Builds new models on every read. The saw and the dipped gear are left out of their bodies
    /// and given as Tool, so that they can move. The saw's pivot lies 2.24 above its blade, so a 9
    /// degree swing carries it about 0.35 along z, almost in a straight line. The herb bed's
    /// behaviour makes one renderer for each plant position, with a material but no mesh; the
    /// meshes are supplied beside them, keyed by item.
    /// </summary>
    public static IEnumerable<StructureModel> All =>
        [
            new("furniture_stove", new(1.35f, 1, 1.15f), Stove)
            {
                // The flame sits among the logs in the front opening, and the last vector lies at
                // the top of the chimney. The steam below starts just above the pot's contents, at
                // 1.25.
                Flame = new(new(0, 0.16f, -0.44f), 0.5f, new(0.32f, 2.75f, 0.3f), IsWarm: true),
                Emission = (WorkParticles.Steam with { Rate = 3, Size = (0.2f, 0.35f) }, new(-0.26f, 1.25f, -0.1f)),
                Behaviour = StructureBehaviours.Workbench,
            },
            new("furniture_sawhorse", new(1.6f, 1, 0.9f), Sawhorse)
            {
                Tool = new(Saw, new(0.3f, 3.2f, 0), new(9, 0, 0)),
                Emission = (WorkParticles.Sawdust, new(0.3f, 0.8f, -0.15f)),
                WorkSound = () => ConstructionSounds.Sawing,
                Behaviour = StructureBehaviours.Workbench,
            },
            new("furniture_tanning_frame", new(1.6f, 1.8f, 0.8f), TanningFrame)
            {
                Flame = new(new(0, 0.14f, -0.5f), 0.25f, new(0, 0.6f, -0.4f)),
                Behaviour = StructureBehaviours.Workbench,
            },
            new("furniture_herb_bed", new(1.7f, 0.35f, 1.7f), HerbBed)
            {
                DrawContents = HerbBedInBloom,
                Emission = (WorkParticles.Pollen, new(0, 0.6f, 0)),
                Behaviour = static build => new WorkbenchProductionController
                {
                    Slots =
                    [
                        .. PlantPositions.Select(
                            (position, i) =>
                                build
                                    .Body.AddChild("plant", position, i * 77)
                                    .AddComponent(new MeshRenderer { Material = StructureModel.Material })
                        ),
                    ],
                    ItemMeshes = new Dictionary<string, Mesh>
                    {
                        ["herbs"] = TemplateParts.Shared("grown herb", GrownHerb),
                        ["barley"] = TemplateParts.Shared("grown barley", GrownBarley),
                    },
                },
            },
            new("furniture_bloomery", new(1.5f, 1.8f, 1.4f), Bloomery)
            {
                Flame = new(new(0, 1.72f, 0), 0.62f, new(0, 2.3f, 0), IsWarm: true),
                Emission = (ParticleLooks.Sparks, new(0, 0.3f, -0.6f)),
                Behaviour = StructureBehaviours.Workbench,
            },
            new("furniture_ward", new(0.9f, 2.3f, 0.9f), Ward)
            {
                Flame = new(new(0, 0.95f, -0.36f), 0.45f, new(0, 2.3f, 0)),
                Behaviour = static _ => new TotemStructureController(),
            },
            new("furniture_oiling_rack", new(1.6f, 1.6f, 0.85f), OilingRack)
            {
                Flame = new(new(-0.42f, 0.14f, -0.08f), 0.3f),
                Tool = new(DippedGear, new(-0.42f, 1.52f, 0), new(0, 70, 8)),
                Behaviour = StructureBehaviours.Workbench,
            },
        ];

    /// <summary>
    /// Three rows of four, centred on the bed. The integer division i / 4 picks the row: i = 6
    /// gives x = 0.175 and z = 0. The row spacing of 0.48 matches the ridges in HerbBed, whose tops
    /// are at 0.30, so plants at 0.29 are rooted just below the surface.
    /// </summary>
    static IEnumerable<Vector3> PlantPositions =>
        Enumerable.Range(0, 12).Select(i => new Vector3((i % 4 - 1.5f) * 0.35f, 0.29f, (i / 4 - 1) * 0.48f));

    /// <summary>
    /// One plant around the origin, so that the slot's position places it.
    /// </summary>
    static void GrownBarley(MeshBuilder mesh)
    {
        foreach (var (i, tip) in Carpentry.Ring(5, 0.12f, 0.32f))
        {
            mesh.Pole(Carpentry.Straw * 0.9f, default, tip, 0.012f, 3);
            mesh.Color = Carpentry.Shade(Color.FromHex("#E2BC5C"), i);
            // The stalk starts at the origin, so scaling its tip by 1.5 continues the ear along
            // the same line.
            mesh.Post(tip, tip * 1.5f, 0.035f, 0.005f, 4);
        }
    }

    static void GrownHerb(MeshBuilder mesh)
    {
        foreach (var (i, tip) in Carpentry.Ring(6, 0.17f, 0.3f))
        {
            mesh.Color = Carpentry.Shade(ItemColors.Green, i);
            mesh.Post(default, tip, 0.055f, 0.01f, 3, capped: false);
        }
        mesh.Post(default, new(0, 0.42f, 0), 0.03f, 0.015f, 3, capped: false);
        // Spans 0.405 to 0.475 and so covers the open top of the uncapped stem at 0.42.
        mesh.Block(Palette.Amber, new(0, 0.44f, 0), new(0.1f, 0.07f, 0.1f), 0.6f);
    }

    public static void WardPost(MeshBuilder mesh, Color wood, float height)
    {
        foreach (var (i, point) in Carpentry.Ring(6, 0.3f, 0.1f))
            mesh.Stone(Palette.Stone, point, new(0.36f, 0.3f, 0.34f), i);
        mesh.Beam(wood, default, new(0, height, 0), 0.12f);
    }

    static void Stove(MeshBuilder mesh)
    {
        mesh.Block(Palette.Stone * 0.8f, new(0, 0.04f, -0.05f), new(1.4f, 0.08f, 1.3f));
        mesh.Block(Carpentry.Soot, new(0, 0.45f, 0.1f), new(1.1f, 0.8f, 0.8f));
        for (var course = 0; course < 3; course++)
        {
            // Courses are 0.26 apart but only 0.24 high, so the dark core shows through as joints
            // of 0.02.
            var y = 0.21f + course * 0.26f;
            foreach (var (i, (x, z)) in Carpentry.Corners(new(0.48f, 0.27f)).Index())
                mesh.Block(
                    Carpentry.Shade(Palette.Stone, course * 4 + i),
                    new(x, y, z),
                    new(0.36f - course % 2 * 0.04f, 0.24f, 0.52f),
                    0.95f
                );
            // Only the back is closed here. The front stays open for the fire, bridged by the
            // stone drawn after the loop.
            mesh.Block(Carpentry.Shade(Palette.Stone, course), new(0, y, 0.42f), new(0.58f, 0.24f, 0.24f));
        }
        mesh.Block(Palette.Stone * 1.12f, new(0, 0.74f, -0.42f), new(0.72f, 0.22f, 0.26f));
        mesh.Block(Palette.Slate * 1.5f, new(0, 0.9f, 0), new(1.42f, 0.1f, 1.18f), 0.96f);
        // From here the chimney is stacked by hand: hood from 0.95 to 1.45, flue to 2.65, cap to
        // 2.725. The dark patch tops out at 2.74, just above the cap, so that it stays visible. A
        // change in one height shifts those above it.
        mesh.Block(Carpentry.Clay, new(0.32f, 1.2f, 0.3f), new(0.6f, 0.5f, 0.52f), 0.62f);
        mesh.Block(Carpentry.Clay * 0.92f, new(0.32f, 2.05f, 0.3f), new(0.37f, 1.2f, 0.32f), 0.88f);
        mesh.Block(Palette.Stone, new(0.32f, 2.68f, 0.3f), new(0.44f, 0.09f, 0.4f));
        mesh.Block(Carpentry.Soot, new(0.32f, 2.73f, 0.3f), new(0.24f, 0.02f, 0.2f));
        mesh.Turned(
            Carpentry.Iron,
            new(-0.26f, 0.95f, -0.1f),
            8,
            new(0.15f, 0),
            new(0.25f, 0.12f),
            new(0.2f, 0.26f),
            new(0.23f, 0.29f)
        );
        mesh.Turned(Carpentry.Straw, new(-0.26f, 1.24f, -0.1f), 8, new(0.18f, 0), new(0.18f, 0.005f));
        mesh.Beam(Timber.Bark, new(-0.2f, 0.13f, -0.58f), new(0.1f, 0.16f, -0.25f), 0.055f);
        mesh.Beam(Timber.Bark, new(0.2f, 0.13f, -0.6f), new(-0.05f, 0.22f, -0.25f), 0.05f);
    }

    static void Sawhorse(MeshBuilder mesh)
    {
        // The two legs of each trestle cross at a height of about 0.62 and are set 0.08 apart
        // along x. At the log's height of 0.87 they have spread to 0.17 on either side, which
        // cradles its radius of 0.16.
        foreach (var x in (ReadOnlySpan<float>)[-0.55f, 0.05f])
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            mesh.Pole(
                Carpentry.Plank * 0.85f,
                new(x + side * 0.04f, 0, side * 0.42f),
                new(x + side * 0.04f, 1, side * -0.26f),
                0.05f,
                4
            );
        mesh.Pole(Timber.Wood, new(-0.65f, 0.6f, 0), new(0.15f, 0.6f, 0), 0.04f);
        Timber.Log(mesh, new(-0.8f, 0.87f, 0), new(0.72f, 0.87f, 0), 0.16f);
        mesh.Turned(Timber.Cut * 1.1f, new(0.35f, 0, -0.1f), 7, new(0.36f, 0.04f), new(0, 0.16f));
        // Three loose boards, turned by -4, 1 and 6 degrees so that the stack looks untidy.
        for (var i = 0; i < 3; i++)
            using (mesh.At(new(0, 0.08f + i * 0.06f, 0.66f), new(0, i * 5 - 4, 0)))
                mesh.Block(Carpentry.Shade(Timber.Cut, i), default, new(1.5f, 0.05f, 0.24f));
    }

    static void Saw(MeshBuilder mesh)
    {
        // Puts the blade's lower edge at 0.915, inside the log, whose top is at 1.03. The cut is
        // at x = 0.3, past the last trestle and above the sawdust heap.
        using var _ = mesh.At(new(0.3f, 0.96f, 0.15f));
        mesh.Block(Carpentry.Steel, default, new(0.015f, 0.09f, 1));
        foreach (var z in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            mesh.Pole(Palette.Rust, new(0, -0.1f, z), new(0, 0.5f, z * 0.9f), 0.03f, 4);
        mesh.Pole(Carpentry.Plank, new(0, 0.24f, -0.48f), new(0, 0.24f, 0.48f), 0.025f, 4);
        mesh.Pole(ItemColors.Cord, new(0, 0.47f, -0.45f), new(0, 0.47f, 0.45f), 0.014f, 3);
    }

    static void TanningFrame(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.68f, 0.68f])
            mesh.Pole(Timber.Wood, new(x, 0, 0.68f), new(x, 1.5f, 0.3f), 0.04f);
        foreach (var (i, point) in Carpentry.Ring(6, 0.2f, 0.08f))
            mesh.Stone(Palette.Stone, point + new Vector3(0, 0, -0.5f), new(0.17f, 0.14f, 0.17f), i);
        mesh.Stone(Carpentry.Soot, new(0, 0.07f, -0.5f), new(0.28f, 0.12f, 0.28f), 2);
        // Tilts everything drawn from here to the end of the method. The rear props and the fire
        // come before it because they stand upright on the ground.
        using var _ = mesh.At(new(0, 0, -0.08f), new(14, 0, 0));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Beam(Timber.Bark, new(side * 0.7f, 0, 0), new(side * 0.7f, 1.85f, 0), 0.055f);
            // Here side picks the lower or upper crossbar, at heights 0.32 and 1.68, while in the
            // line above it picks the left or right post.
            mesh.Beam(Timber.Wood, new(-0.85f, 1 + side * 0.68f, -0.06f), new(0.85f, 1 + side * 0.68f, -0.06f), 0.045f);
        }
        Vector2[] half =
        [
            new(0.16f, 0.52f),
            new(0.5f, 0.5f),
            new(0.36f, 0.2f),
            new(0.46f, 0),
            new(0.36f, -0.2f),
            new(0.52f, -0.52f),
            new(0.14f, -0.46f),
        ];
        // The right half runs from top to bottom, so its mirror image is reversed to run back up.
        // Without that the outline would cross itself.
        Vector2[] outline = [.. half, .. half.Select(point => point with { X = -point.X }).Reverse()];
        // Moves the origin to the middle of the frame, within the tilt. The posts are then at x =
        // ±0.7 and the crossbars at y = ±0.68, the values that the cords are tied to below.
        using var hide = mesh.At(new(0, 1, -0.03f));
        mesh.Color = Color.Lerp(ItemColors.Leather, Palette.Bone, 0.42f);
        mesh.Extrude(outline, 0.03f);
        mesh.Color = ItemColors.Leather * 1.15f;
        // A smaller, thicker copy, so that the darker middle stands out from the hide.
        mesh.Extrude([.. outline.Select(point => point * new Vector2(0.5f, 0.75f))], 0.04f);
        // Leaves out the four waist points, so ten cords remain. The exact comparison works
        // because both sides come from the same literal, 0.36f; change it here whenever the
        // outline changes.
        foreach (var point in outline.Where(point => Math.Abs(point.X) != 0.36f))
        {
            // Points far from the middle are tied straight across to a post, the others straight
            // up or down to a crossbar: (0.5, 0.5) goes to (0.7, 0.5), and (0.16, 0.52) to (0.16,
            // 0.68).
            var anchor =
                Math.Abs(point.X) > 0.3f
                    ? point with
                    {
                        X = Math.Sign(point.X) * 0.7f,
                    }
                    : point with
                    {
                        Y = Math.Sign(point.Y) * 0.68f,
                    };
            mesh.Pole(ItemColors.Cord, new(point, 0), new(anchor, 0), 0.013f, 3);
        }
    }

    static void HerbBed(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Soil, new(0, 0.11f, 0), new(1.56f, 0.22f, 1.56f));
        foreach (var (i, (x, z)) in Carpentry.Corners(new(0.8f)).Index())
        {
            mesh.Beam(Timber.Bark, new(x, 0, z), new(x, 0.4f, z), 0.07f);
            // The same board wall is drawn at z = 0.8 and turned by a quarter for each corner
            // index, which encloses all four sides.
            using (mesh.At(default, new(0, i * 90, 0)))
                mesh.Boards(Carpentry.Plank, new(0, 0.15f, 0.8f), new(1.6f, 0.3f, 0.06f), Vector3.UnitY, 2);
        }
        for (var row = -1; row <= 1; row++)
        {
            mesh.Color = Carpentry.Soil * 1.25f;
            mesh.Box(new(0, 0.26f, row * 0.48f), new(1.42f, 0.08f, 0.36f), new Vector2(0.95f, 0.4f));
        }
    }

    /// <summary>
    /// Draws the twelve herbs into a single mesh, at the same positions as the slots of the working
    /// bed.
    /// </summary>
    static void HerbBedInBloom(MeshBuilder mesh)
    {
        foreach (var position in PlantPositions)
            using (mesh.At(position))
                GrownHerb(mesh);
    }

    static void Bloomery(MeshBuilder mesh)
    {
        foreach (var (i, point) in Carpentry.Ring(10, 0.58f, 0.16f))
            if (i != 5)
                mesh.Stone(Palette.Stone, point, new(0.42f, 0.42f, 0.42f), i);
        // Remembers where the shaft's vertices begin, so that Paint leaves the stones before it
        // alone. It has to be read right before the shaft is drawn.
        var shaft = mesh.VertexCount;
        mesh.Turned(
            Carpentry.Clay,
            default,
            9,
            new(0.62f, 0),
            new(0.58f, 0.55f),
            new(0.4f, 1.15f),
            new(0.31f, 1.6f),
            new(0.37f, 1.75f)
        );
        // Soot begins at a height of 1.05 and grows with it: 0.55 at 1.6, capped at 0.65 by the
        // rim. Parts with their own plain colour are drawn after this step.
        mesh.Paint((at, _, color) => Color.Lerp(color, Carpentry.Soot, Math.Clamp(at.Y - 1.05f, 0, 0.65f)), shaft);
        mesh.Turned(Carpentry.Soot, new(0, 1.75f, 0), 9, new(0.28f, 0), new(0.28f, 0.006f));
        // Follows the taper of the shaft, which has a radius of 0.49 at height 0.85; the band's
        // 0.51 keeps it about 0.02 outside the clay.
        mesh.Turned(Carpentry.Iron, default, 9, new(0.51f, 0.85f), new(0.485f, 0.94f));
        mesh.Block(Carpentry.Clay * 1.12f, new(0, 0.28f, -0.54f), new(0.56f, 0.56f, 0.24f), 0.75f);
        // Its front lies at z = -0.67, 0.01 ahead of the clay surround, so the dark mouth isn't
        // buried.
        mesh.Block(Carpentry.Soot, new(0, 0.21f, -0.6f), new(0.34f, 0.42f, 0.14f), 0.7f);
        // Bellows.
        using var _ = mesh.At(new(-0.6f, 0.5f, -0.5f), new(0, 52, 0));
        mesh.Pole(Carpentry.Iron, new(0, 0, 0.1f), new(0, 0, 0.36f), 0.04f);
        mesh.Color = ItemColors.Leather;
        mesh.Ball(new(0, 0, -0.08f), new(0.36f, 0.24f, 0.48f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            using (mesh.At(new(0, side * 0.1f, -0.1f), new(side * 18, 0, 0)))
                mesh.Block(Carpentry.Plank, default, new(0.32f, 0.035f, 0.52f));
        // The transform's origin is 0.5 above the ground, so the post's foot at -0.5 stands on it.
        mesh.Pole(Timber.Bark, new(0, -0.5f, -0.1f), new(0, -0.1f, -0.1f), 0.06f);
    }

    static void Ward(MeshBuilder mesh)
    {
        WardPost(mesh, Timber.Bark, 2.1f);
        mesh.Beam(Timber.Wood, new(-0.6f, 1.55f, 0), new(0.6f, 1.55f, 0), 0.05f);
        foreach (var x in (ReadOnlySpan<float>)[-0.52f, -0.34f, 0.34f, 0.52f])
        {
            // Charms farther out hang lower. At x = 0.52 the cord ends at 1.29, which is also the
            // top of the 0.3 high charm centred at 1.14; keep both formulas in step.
            var drop = Math.Abs(x);
            mesh.Pole(ItemColors.Cord, new(x, 1.55f, 0), new(x, 1.55f - drop * 0.5f, 0), 0.012f, 3);
            mesh.Block(
                drop > 0.4f ? Palette.Bone : Palette.Rust,
                new(x, 1.4f - drop * 0.5f, 0),
                new(0.07f, 0.3f, 0.04f),
                0.5f
            );
        }
        mesh.Pole(Timber.Wood, new(0, 0.45f, -0.05f), new(0, 0.8f, -0.36f), 0.04f);
        mesh.Turned(Carpentry.Iron, new(0, 0.78f, -0.36f), 8, new(0.1f, 0), new(0.25f, 0.16f));
        mesh.Turned(Carpentry.Straw, new(0, 0.94f, -0.36f), 8, new(0.2f, 0), new(0.2f, 0.005f));
        using (mesh.At(new(0, 1.88f, -0.16f), new(-18, 0, 0), 2.1f))
            Trophies.BoarSkull(mesh);
    }

    static void OilingRack(MeshBuilder mesh)
    {
        mesh.Legs(new(0.7f, 0.33f), 0.78f, 0.055f);
        // The table top starts at x = -0.11, which leaves room for the cauldron, centred at -0.42
        // with a radius of 0.32.
        mesh.Boards(Carpentry.Plank * 0.85f, new(0.34f, 0.8f, 0), new(0.9f, 0.07f, 0.82f), Vector3.UnitZ, 4);
        mesh.Turned(Carpentry.Iron, new(-0.42f, 0.42f, -0.02f), 8, new(0.18f, 0), new(0.31f, 0.16f), new(0.32f, 0.42f));
        mesh.Turned(Palette.Amber * 0.62f, new(-0.42f, 0.84f, -0.02f), 8, new(0.28f, 0), new(0.28f, 0.005f));
        mesh.Turned(Palette.Stone, new(-0.42f, 0, -0.05f), 7, new(0.2f, 0), new(0.24f, 0.13f));
        foreach (var x in (ReadOnlySpan<float>)[-0.74f, 0.74f])
            mesh.Beam(Timber.Bark, new(x, 0, 0.05f), new(x, 1.62f, 0.05f), 0.055f);
        mesh.Pole(Timber.Wood, new(-0.82f, 1.54f, 0), new(0.82f, 1.54f, 0), 0.04f);
        foreach (
            var (x, drop, color) in (ReadOnlySpan<(float, float, Color)>)
                [(0.1f, 0.34f, Metals.Brass), (0.46f, 0.26f, Palette.Rust)]
        )
        {
            // The cord ends 0.08 above the cog's centre whatever the drop: 1.26 and 1.18 for a
            // drop of 0.34.
            mesh.Pole(ItemColors.Cord, new(x, 1.54f, 0), new(x, 1.6f - drop, 0), 0.012f, 3);
            using (mesh.At(new(x, 1.52f - drop, 0), default, 0.9f))
                Metals.Cog(mesh, color);
        }
        mesh.Block(ItemColors.Linen, new(0.45f, 0.85f, -0.18f), new(0.36f, 0.04f, 0.3f), 0.85f);
    }

    static void DippedGear(MeshBuilder mesh)
    {
        // The cord starts at the pivot given for the tool, so its upper end stays on the rail
        // while the gear turns above the oil.
        mesh.Pole(ItemColors.Cord, new(-0.42f, 1.52f, 0), new(-0.42f, 1.05f, 0), 0.012f, 3);
        using (mesh.At(new(-0.42f, 0.95f, 0)))
            Metals.Cog(mesh, Palette.Rust);
    }
}
