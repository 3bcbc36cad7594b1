/*
 * Defines decorative furniture as ids, sizes and mesh callbacks, with extra behaviour for the
 * pieces that need lamps, special collision or parts added later. All is the catalogue: a model's
 * callback draws its mesh, and its Behaviour sets up the built object and returns a controller.
 * Numbers in the two must agree, since lamps and collision boxes repeat positions used in the
 * drawing. The table is split into separate callbacks so that the trestles can receive its upper
 * parts one by one, while the long table draws them together.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Construction;

/// <summary>Furniture that only looks good: trophies, lamps and the long table.</summary>
static class OrnamentModels
{
    /// <summary>
    /// Centre height of the table top, not its surface: the boards are 0.07 thick, so things stand
    /// at 0.775. Cloth, food and trestles are placed relative to this value and move with it.
    /// </summary>
    const float TableHeight = 0.74f;

    static readonly Vector3 TableSize = new(1.9f, 0.95f, 1.4f);
    static readonly Color ColdLight = Color.FromHex("#8FD8E8");
    static readonly Color Crust = Color.FromHex("#B9793F");

    public static IEnumerable<StructureModel> All =>
        [
            new("furniture_trestles", TableSize, Trestles)
            {
                // The same four parts that LongTable draws over the trestles, kept as separate
                // additions so that the controller can handle them individually. A part added here
                // must also go into LongTable, or the completed collection and the finished table
                // will differ.
                Additions = [TableTop, TableCloth, Loaves, Roast],
                Behaviour = static build => new ReplaceCollectionStructureController
                {
                    CollectionObjects = build.Parts.Additions,
                },
            },
            new("furniture_long_table", TableSize, LongTable),
            new("furniture_seed_cabinet", new(1.3f, 1.75f, 0.6f), SeedCabinet),
            new("furniture_tusk_arch", new(1.9f, 2.5f, 0.5f), TuskArch)
            {
                Behaviour = static build =>
                {
                    // One box per post instead of one around the whole arch. They are 0.4 wide and
                    // centred at 0.75 to either side, so a gap of 1.1 stays open between them,
                    // from -0.55 to 0.55.
                    build.Solids =
                    [
                        build.Body.AddWallBox(new(0.4f, 2.5f, 0.4f), new(-0.75f, 0, 0)).Object,
                        build.Body.AddWallBox(new(0.4f, 2.5f, 0.4f), new(0.75f, 0, 0)).Object,
                    ];
                    return new DecorationStructureController();
                },
            },
            new("furniture_rime_lantern", new(0.6f, 1.05f, 0.6f), RimeLantern)
            {
                Behaviour = static build =>
                {
                    // Puts the light between the iron bars, which RimeLantern draws from 0.48 to
                    // 0.88. No switch is attached here, unlike on the lantern post.
                    build.Body.AddLamp(new(0, 0.75f, 0), ColdLight, 5, 1.6f);
                    return new DecorationStructureController();
                },
            },
            new("furniture_lantern_post", new(0.7f, 2.3f, 0.7f), LanternPost)
            {
                Behaviour = static build =>
                {
                    // Shares its z of -0.34 with the amber block in LanternPost and lies within
                    // that block's height, so the light seems to come from the glass. Move both
                    // together.
                    var lamp = build.Body.AddLamp(new(0, 1.72f, -0.34f), Palette.Amber, 7);
                    lamp.Object.AddComponent(new SunLightSwitch { Lights = [lamp] });
                    return new DecorationStructureController();
                },
            },
            new("furniture_carved_post", new(0.6f, 2.2f, 0.6f), CarvedPost),
            new("furniture_rug", new(1.8f, 0.06f, 1.8f), Rug)
            {
                Behaviour = static build =>
                {
                    // An empty list leaves the rug without solids, so it doesn't block movement.
                    build.Solids = [];
                    return new DecorationStructureController();
                },
            },
        ];

    static void Trestles(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.62f, 0.62f])
        {
            // The legs lean inwards, from 0.32 off the centre line at the floor to 0.12 under the
            // crossbeam, which gives each trestle its A shape.
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                mesh.Pole(Timber.Wood, new(x, 0, side * 0.32f), new(x, TableHeight - 0.08f, side * 0.12f), 0.045f);
            mesh.Beam(Timber.Bark, new(x, TableHeight - 0.08f, -0.34f), new(x, TableHeight - 0.08f, 0.34f), 0.045f);
        }
        mesh.Pole(Timber.Wood, new(-0.62f, 0.3f, 0), new(0.62f, 0.3f, 0), 0.035f);
        foreach (var z in (ReadOnlySpan<float>)[-0.6f, 0.6f])
        {
            // The benches belong to the trestles, so they are present before any addition. Their
            // legs reach 0.38 and the seat starts at 0.37, a small overlap that leaves no gap.
            mesh.Block(Carpentry.Plank * 0.85f, new(0, 0.4f, z), new(1.7f, 0.06f, 0.2f));
            foreach (var x in (ReadOnlySpan<float>)[-0.7f, 0.7f])
                mesh.Block(Timber.Wood, new(x, 0.19f, z), new(0.08f, 0.38f, 0.16f));
        }
    }

    static void TableTop(MeshBuilder mesh) =>
        mesh.Boards(Carpentry.Plank, new(0, TableHeight, 0), new(1.86f, 0.07f, 0.78f), Vector3.UnitZ, 4);

    static void TableCloth(MeshBuilder mesh)
    {
        // Spans 0.7725 to 0.7875 in height, so it sinks slightly into the boards and shows just
        // above their surface at 0.775.
        mesh.Block(Palette.Bone, new(0, TableHeight + 0.04f, 0), new(1.9f, 0.015f, 0.34f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The hanging ends start beyond the boards, which stop at 0.93. The rust band lies
            // 0.005 further out and is slightly wider, so its faces don't coincide with the
            // cloth's and flicker.
            mesh.Block(Palette.Bone * 0.92f, new(side * 0.945f, TableHeight - 0.07f, 0), new(0.015f, 0.22f, 0.34f));
            mesh.Block(Palette.Rust, new(side * 0.95f, TableHeight - 0.13f, 0), new(0.015f, 0.05f, 0.345f));
        }
    }

    static void Loaves(MeshBuilder mesh)
    {
        // The x positions leave the middle of the table free for the roast, whose dish reaches
        // from about -0.19 to 0.39. The index shifts z and turns each loaf so that they don't line
        // up.
        foreach (var (i, x) in ((float[])[-0.72f, -0.42f, 0.66f]).Index())
            using (mesh.At(new(x, TableHeight + 0.1f, i * 0.07f - 0.08f), new(0, i * 35, 0)))
            {
                // Ball takes no colour argument, so the builder's current colour has to be set
                // first.
                mesh.Color = Carpentry.Shade(Crust, i);
                mesh.Ball(default, new(0.27f, 0.16f, 0.19f));
                mesh.Block(Palette.Bone * 0.9f, new(0, 0.07f, 0), new(0.16f, 0.02f, 0.02f));
            }
        // The cups stand on the bare boards at 0.775, because z = 0.29 is well outside the cloth,
        // which ends at 0.17.
        foreach (var (i, (x, z)) in Carpentry.Corners(new(0.5f, 0.29f)).Index())
            mesh.Turned(
                Carpentry.Shade(Carpentry.Clay, i),
                new(x, TableHeight + 0.035f, z),
                7,
                new(0.045f, 0),
                new(0.06f, 0.13f)
            );
    }

    static void Roast(MeshBuilder mesh)
    {
        mesh.Turned(Timber.Cut, new(0.1f, TableHeight + 0.045f, 0), 9, new(0.24f, 0), new(0.29f, 0.035f));
        mesh.Color = Color.FromHex("#8A4A2C");
        mesh.Ball(new(0.08f, TableHeight + 0.15f, 0), new(0.36f, 0.2f, 0.24f));
        mesh.Pole(Palette.Bone, new(0.22f, TableHeight + 0.16f, 0), new(0.38f, TableHeight + 0.2f, 0.04f), 0.022f);
    }

    static void LongTable(MeshBuilder mesh)
    {
        // Composes the same callbacks that the trestle model offers as additions, so a change to
        // any of them shows in both models.
        Trestles(mesh);
        TableTop(mesh);
        TableCloth(mesh);
        Loaves(mesh);
        Roast(mesh);
    }

    /// <summary>Shelves of jars, each with a different seed, between dark posts.</summary>
    static void SeedCabinet(MeshBuilder mesh)
    {
        var glass = Color.Lerp(Palette.Snow, ColdLight, 0.3f);
        Color[] seeds = [Color.FromHex("#E2BC5C"), Palette.Moss, Palette.Rust, Carpentry.Straw, Palette.Bone];
        mesh.Boards(Timber.Wood * 0.8f, new(0, 0.87f, 0.24f), new(1.2f, 1.6f, 0.05f), Vector3.UnitX, 5);
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0.6f])
            mesh.Block(Timber.Bark, new(x, 0.86f, 0), new(0.08f, 1.72f, 0.54f));
        mesh.Block(Timber.Bark, new(0, 1.72f, 0), new(1.36f, 0.07f, 0.6f), 0.95f);
        for (var shelf = 0; shelf < 4; shelf++)
        {
            var y = 0.14f + shelf * 0.4f;
            mesh.Block(Carpentry.Plank, new(0, y, 0), new(1.14f, 0.05f, 0.5f));
            for (var jar = 0; jar < 4; jar++)
            {
                // The jar stands on the shelf's upper face, 0.025 above its centre. Numbers run on
                // by one along a shelf, so its four jars get four different colours; with five
                // colours for sixteen jars, colours do repeat between shelves.
                var (at, number) = (new Vector3(jar * 0.27f - 0.4f, y + 0.025f, -0.06f), shelf * 3 + jar);
                // Fill height cycles through 0.1, 0.135 and 0.17, and the glass takes the rest up
                // to 0.22, where the lid sits. Jar 1 on shelf 2 has number 7: colour 2, filled to
                // 0.135, with 0.085 of glass above.
                var filled = 0.1f + number % 3 * 0.035f;
                mesh.Turned(seeds[number % seeds.Length], at, 7, new(0.085f, 0), new(0.09f, filled));
                mesh.Turned(glass, at + new Vector3(0, filled, 0), 7, new(0.09f, 0), new(0.07f, 0.22f - filled));
                mesh.Turned(Timber.Cut, at + new Vector3(0, 0.22f, 0), 7, new(0.075f, 0), new(0.075f, 0.035f));
            }
        }
    }

    static void TuskArch(MeshBuilder mesh)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            foreach (var (i, point) in Carpentry.Ring(5, 0.17f, 0.1f))
                mesh.Stone(Palette.Stone, point + new Vector3(side * 0.75f, 0, 0), new(0.24f, 0.24f, 0.22f), i);
            mesh.Beam(Timber.Bark, new(side * 0.75f, 0, 0), new(side * 0.75f, 1.3f, 0), 0.1f);
            mesh.Color = Palette.Bone;
            // The two lists pair up, one radius per point, so they must stay equally long. The
            // tusks taper to 0.01 and stop at 0.2 from the centre, leaving the tips apart.
            mesh.Tube(
                [
                    new(side * 0.78f, 1.05f, -0.03f),
                    new(side * 0.9f, 1.6f, -0.05f),
                    new(side * 0.68f, 2.1f, -0.04f),
                    new(side * 0.2f, 2.38f, 0),
                ],
                [0.1f, 0.095f, 0.07f, 0.01f],
                6
            );
            // These windings cover the stretch where the tusk, starting at 1.05, overlaps the
            // post, ending at 1.3, so the two look lashed together.
            foreach (var y in (ReadOnlySpan<float>)[1.08f, 1.2f])
                mesh.Turned(ItemColors.Cord, new(side * 0.76f, y, 0), 7, new(0.135f, 0), new(0.135f, 0.07f));
        }
        // The ends reach into the tusks, which are near x = 0.68 at this height, so the skull
        // below appears to hang from a cord tied between them.
        mesh.Pole(ItemColors.Cord, new(-0.62f, 2.12f, 0), new(0.62f, 2.12f, 0), 0.02f, 3);
        using (mesh.At(new(0, 1.98f, -0.02f), new(-10, 0, 0), 1.9f))
            Trophies.BoarSkull(mesh);
    }

    static void RimeLantern(MeshBuilder mesh)
    {
        mesh.Turned(Palette.Stone * 0.8f, default, 7, new(0.28f, 0), new(0.24f, 0.3f), new(0.17f, 0.42f));
        mesh.Block(Carpentry.Iron, new(0, 0.46f, 0), new(0.36f, 0.06f, 0.36f));
        // The bars run from 0.48 to 0.88 and so end inside the base plate, whose top is 0.49, and
        // the cap, whose underside is 0.85.
        foreach (var (x, z) in Carpentry.Corners(new(0.14f, 0.14f)))
            mesh.Block(Carpentry.Iron, new(x, 0.68f, z), new(0.035f, 0.4f, 0.035f));
        mesh.Block(Carpentry.Iron, new(0, 0.92f, 0), new(0.4f, 0.14f, 0.4f), 0.25f);
        mesh.Turned(ColdLight * 1.5f, new(0, 0.5f, 0), 6, new(0.035f, 0), new(0.045f, 0.14f));
        mesh.Turned(ColdLight * 1.7f, new(0, 0.62f, 0), 7, new(0.11f, 0), new(0.12f, 0.05f), new(0.03f, 0.16f));
    }

    static void LanternPost(MeshBuilder mesh)
    {
        mesh.Beam(Timber.Bark, new(0, 0, 0.1f), new(0, 2.2f, 0.1f), 0.075f);
        mesh.Pole(Timber.Wood, new(0, 2.05f, 0.16f), new(0, 2.05f, -0.44f), 0.04f);
        mesh.Pole(Timber.Wood, new(0, 1.7f, 0.1f), new(0, 2.03f, -0.18f), 0.028f);
        mesh.Block(Carpentry.Iron, new(0, 1.93f, -0.34f), new(0.24f, 0.12f, 0.24f), 0.2f);
        mesh.Block(Palette.Amber * 1.2f, new(0, 1.74f, -0.34f), new(0.17f, 0.24f, 0.17f));
        mesh.Block(Carpentry.Iron, new(0, 1.6f, -0.34f), new(0.23f, 0.05f, 0.23f));
    }

    /// <summary>A bear, a wolf and a hare, one above the other.</summary>
    static void CarvedPost(MeshBuilder mesh)
    {
        (float Size, Color Color)[] animals = [(0.5f, Timber.Wood), (0.42f, Carpentry.Plank), (0.33f, Timber.Cut)];
        // Blocks are 0.56 tall at steps of 0.6 and narrow towards the top. The yaw goes from -8
        // through 4 to 16, so each animal looks in a slightly different direction.
        foreach (var (i, (size, color)) in animals.Index())
            using (mesh.At(new(0, 0.36f + i * 0.6f, 0), new(0, i * 12 - 8, 0)))
            {
                mesh.Block(color, default, new(size, 0.56f, size), 0.94f);
                mesh.Block(color * 1.1f, new(0, -0.05f, -size / 2 - 0.05f), new(size * 0.42f, 0.18f, 0.18f), 0.8f);
                foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                {
                    mesh.Block(Carpentry.Soot, new(side * size * 0.24f, 0.1f, -size / 2), new(0.06f, 0.06f, 0.03f));
                    // Ears grow from the block's top face at 0.28, so their centre is raised by
                    // half their length. The top animal's 0.34 ears bring the post to 2.18, just
                    // within the model's height of 2.2.
                    var ear = i == 2 ? 0.34f : 0.12f + i * 0.05f;
                    mesh.Block(color * 0.9f, new(side * size * 0.34f, 0.28f + ear / 2, 0), new(0.1f, ear, 0.08f), 0.4f);
                }
            }
        mesh.Block(Palette.Stone, new(0, 0.05f, 0), new(0.6f, 0.1f, 0.6f), 0.9f);
    }

    static void Rug(MeshBuilder mesh)
    {
        // The layers are equally thick but rise in small steps, with tops at 0.03, 0.035, 0.04,
        // 0.045 and 0.049. Two tops at the same height would flicker where they overlap, so a new
        // layer needs a height of its own.
        mesh.Block(Palette.Rust * 0.85f, new(0, 0.015f, 0), new(1.5f, 0.03f, 1.5f));
        mesh.Block(ItemColors.Linen, new(0, 0.02f, 0), new(1.26f, 0.03f, 1.26f));
        mesh.Block(Palette.Spruce * 1.5f, new(0, 0.025f, 0), new(1.1f, 0.03f, 1.1f));
        using (mesh.At(new(0, 0.03f, 0), new(0, 45, 0)))
        {
            mesh.Block(Palette.Rust, default, new(0.66f, 0.03f, 0.66f));
            mesh.Block(Palette.Bone, new(0, 0.004f, 0), new(0.34f, 0.03f, 0.34f));
        }
        // Ten tassels per side, from -0.72 to 0.72, each starting at the rug's edge at 0.75 and
        // reaching 0.87.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            for (var i = 0; i < 10; i++)
                mesh.Block(Palette.Bone * 0.9f, new(i * 0.16f - 0.72f, 0.01f, side * 0.81f), new(0.04f, 0.02f, 0.12f));
    }
}
