/*
 * Builds the geometry of machines, furniture, growths and the gatehouse exterior out of blocks,
 * poles, tubes and turned or extruded profiles. Methods that take a MeshBuilder append to the
 * caller's mesh, while Caps, CutStalks and Roots return a Mesh obtained from TemplateParts.Shared
 * under a name made from their arguments. Some shapes must agree with each other: FuseBox and
 * FittedFuse meet through FusePosition, DrawCaps and CutStalks through Stalks, and Indicators is
 * laid out on the front of Computer. Prow, Overgrowth and Emblem share one coordinate frame, so
 * moving the roof means moving what lies on it.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vault;

/// <summary>Meshes of the Seed Vault's machines, fittings and growths. Fronts face -z.</summary>
static class VaultModels
{
    public static readonly Color Rime = Color.FromHex("#CFE6E2");
    public static readonly Color RimeGlow = Color.FromHex("#6FD6C4");
    /// <summary>
    /// FusePosition centres the row by subtracting 1 from the index, which holds for exactly three
    /// fuses. Another count needs another offset there.
    /// </summary>
    public const int FuseCount = 3;

    /// <summary>Distance between the fuse box's fuses, and between its lamps.</summary>
    public const float FuseSpacing = 0.35f;

    /// <summary>
    /// The lamp plates are 0.13 tall, so at this height they start at 1.755, just where the upper
    /// rim of the fuse window ends (1.3 + 0.42 + 0.035), and stay below the box's top at 1.9.
    /// </summary>
    public const float LampHeight = 1.82f;

    static readonly Color Enamel = Color.FromHex("#55786E");

    public static void Lift(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Soot, new(0, 1.6f, 0.5f), new(3.2f, 3.2f, 0.3f));
        mesh.Block(Carpentry.Steel * 0.7f, new(0, 0.06f, -0.2f), new(3.2f, 0.12f, 1.7f));
        foreach (var (x, z) in Carpentry.Corners(new Vector2(1.6f, 0.7f)))
            mesh.Block(Palette.Rust, new(x, 1.9f, z), new(0.26f, 3.8f, 0.26f));
        mesh.Block(Palette.Rust, new(0, 3.6f, -0.7f), new(3.5f, 0.45f, 0.3f));
        for (var i = 0; i < 6; i++)
        {
            // Each pass draws one X of the folding gate, 0.5 wide. With x running from -1.5 to 1,
            // the six join up into a lattice from -1.5 to 1.5.
            var x = i * 0.5f - 1.5f;
            mesh.Pole(Metals.Brass, new(x, 0.15f, -0.72f), new(x + 0.5f, 2.6f, -0.72f), 0.03f, 4);
            mesh.Pole(Metals.Brass, new(x + 0.5f, 0.15f, -0.72f), new(x, 2.6f, -0.72f), 0.03f, 4);
        }

        Stripes(mesh, new(0, 0.05f, -1.3f), 3.4f);
        using (mesh.At(new(0, 4.1f, 0), scale: 5))
            Metals.Cog(mesh, Carpentry.Iron * 1.4f);
    }

    /// <summary>A yellow and black warning strip on the floor, along x.</summary>
    public static void Stripes(MeshBuilder mesh, Vector3 center, float length)
    {
        // An odd count puts amber at both ends. Each block is length / 9 wide and is centred on
        // its own ninth: for i = 0 the factor is 0.5 / 9 - 0.5 = -0.444, and for i = 4 it is 0,
        // the centre of the strip.
        const int count = 9;
        for (var i = 0; i < count; i++)
            mesh.Block(
                i % 2 == 0 ? Palette.Amber * 0.85f : Carpentry.Soot,
                center + Vector3.UnitX * ((i + 0.5f) / count - 0.5f) * length,
                new(length / count, 0.02f, 0.35f)
            );
    }

    public static void Computer(MeshBuilder mesh)
    {
        mesh.Block(Enamel, new(0, 1.2f, 0.2f), new(2.4f, 2.4f, 0.8f));
        mesh.Block(Enamel * 1.2f, new(0, 0.5f, -0.45f), new(2.2f, 1, 0.7f), 0.9f);
        mesh.Block(Carpentry.Soot, new(0, 1.02f, -0.5f), new(0.6f, 0.04f, 0.12f));
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0.6f])
        {
            // The cabinet's front is at z = -0.2 (0.2 minus half of 0.8). Both discs start there,
            // and the dark hub reaches 0.03 further out than the pale reel, so it isn't hidden
            // inside it.
            mesh.Pole(Palette.Bone, new(x, 1.9f, -0.2f), new(x, 1.9f, -0.28f), 0.36f, 10);
            mesh.Pole(Carpentry.Soot, new(x, 1.9f, -0.2f), new(x, 1.9f, -0.31f), 0.13f, 6);
        }
    }

    /// <summary>
    /// Lamps for the front of Computer, in the same coordinates. They span z from -0.25 to -0.19,
    /// so they sink 0.01 into the cabinet and stand out by 0.05, in the gap between the desk top at
    /// y = 1 and the reels' lower edge at 1.54. Lamps 0, 3 and 6 glow, which keeps the row
    /// symmetrical.
    /// </summary>
    public static void Indicators(MeshBuilder mesh)
    {
        for (var i = 0; i < 7; i++)
            mesh.Block(
                i % 3 == 0 ? RimeGlow : Palette.Amber,
                new(i * 0.28f - 0.84f, 1.3f, -0.22f),
                new(0.15f, 0.15f, 0.06f)
            );
    }

    public static void Generator(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Iron, new(0, 0.15f, 0), new(3, 0.3f, 1.8f));
        mesh.Pole(Palette.Rust * 1.15f, new(-1.3f, 0.95f, 0.1f), new(0.7f, 0.95f, 0.1f), 0.68f, 10);
        // The bands have a radius of 0.72 against the drum's 0.68, so they stand 0.04 proud of it.
        // A radius at or below the drum's would bury them.
        for (var i = 0; i < 4; i++)
            mesh.Pole(Metals.Brass, new(i * 0.5f - 1.1f, 0.95f, 0.1f), new(i * 0.5f - 1, 0.95f, 0.1f), 0.72f, 10);
        mesh.Block(Enamel, new(1.05f, 0.85f, 0.1f), new(0.75f, 1.3f, 1.3f), 0.85f);
        mesh.Pole(Carpentry.Iron, new(1.05f, 1.4f, 0.3f), new(1.05f, 3.2f, 0.3f), 0.16f, 6);
        Stripes(mesh, new(0, 0.05f, -1.35f), 3);
    }

    /// <summary>Lies flat, so that it spins about y.</summary>
    public static void Flywheel(MeshBuilder mesh)
    {
        // The quarter turn about x lays the cog down. The transform stays in force until the
        // method ends, so it covers the whole cog.
        using var _ = mesh.At(default, new(90, 0, 0), 4);
        Metals.Cog(mesh, Metals.Brass);
    }

    public static void FuseBox(MeshBuilder mesh)
    {
        var (paint, rim) = (Enamel * 0.8f, Enamel * 0.6f);
        mesh.Block(paint, new(0, 0.95f, 0), new(1.4f, 1.9f, 0.5f));
        mesh.Block(Carpentry.Soot, new(0, 1.3f, -0.25f), new(1.15f, 0.8f, 0.04f));
        // One pass per sign: it draws one upright of the window frame, one crossbar and one
        // conduit, so both halves stay mirrored.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            mesh.Block(rim, new(side * 0.6f, 1.3f, -0.28f), new(0.07f, 0.9f, 0.08f));
            mesh.Block(rim, new(0, 1.3f + side * 0.42f, -0.28f), new(1.2f, 0.07f, 0.08f));
            mesh.Pole(Carpentry.Iron * 1.4f, new(side * 0.45f, 1.85f, 0), new(side * 0.45f, 2.6f, 0), 0.07f);
        }
        // The open lid.
        using (mesh.At(new(-0.66f, 1.3f, -0.26f), new(0, 28, 0)))
        {
            mesh.Block(paint, new(-0.5f, 0, 0), new(1, 0.94f, 0.05f));
            mesh.Block(Palette.Amber * 0.9f, new(-0.5f, 0.05f, -0.03f), new(0.34f, 0.42f, 0.02f));
            mesh.Block(Carpentry.Soot, new(-0.5f, 0.05f, -0.045f), new(0.07f, 0.26f, 0.02f));
        }
        for (var i = 0; i < FuseCount; i++)
        {
            // Only x is kept from the fuse's position, so each lamp plate stays above its own fuse
            // when the spacing changes.
            mesh.Block(Carpentry.Soot, FusePosition(i) with { Y = LampHeight, Z = -0.26f }, new(0.16f, 0.13f, 0.04f));
            // Two brass clips per fuse, at y = 0.98 and 1.63, between which FittedFuse puts the
            // fuse. They move with FusePosition, so box and fuses can't drift apart sideways.
            foreach (var y in (ReadOnlySpan<float>)[-0.02f, 0.63f])
                mesh.Block(Metals.Brass * 0.7f, FusePosition(i) + new Vector3(0, y, 0.04f), new(0.2f, 0.07f, 0.08f));
        }
        Stripes(mesh, new(0, 0.05f, -0.6f), 1.4f);
    }

    public static void FittedFuses(MeshBuilder mesh)
    {
        for (var i = 0; i < FuseCount; i++)
            FittedFuse(mesh, i);
    }

    /// <summary>
    /// Draws a single fuse in the coordinates of FuseBox, so the mesh needs the same placement as
    /// the box. The index runs from 0 to FuseCount - 1 and isn't checked; a larger one lands beside
    /// the clips.
    /// </summary>
    public static void FittedFuse(MeshBuilder mesh, int index)
    {
        using var _ = mesh.At(FusePosition(index), scale: 1.8f);
        VaultItems.Fuse(mesh);
    }

    /// <summary>
    /// Indices 0, 1 and 2 give x = -0.35, 0 and 0.35. The z of -0.33 lies in front of the box's
    /// face at -0.25.
    /// </summary>
    static Vector3 FusePosition(int index) => new((index - 1) * FuseSpacing, 1, -0.33f);

    public static void LeverBase(MeshBuilder mesh)
    {
        mesh.Block(Enamel, new(0, 0.45f, 0), new(1, 0.9f, 0.9f), 0.75f);
        Stripes(mesh, new(0, 0.05f, -0.8f), 1.4f);
    }

    /// <summary>
    /// The arm starts at the origin and points along +y with a length of 1, so rotating the mesh
    /// turns it about its foot and not about its middle.
    /// </summary>
    public static void LeverArm(MeshBuilder mesh)
    {
        mesh.Pole(Carpentry.Steel, default, Vector3.UnitY, 0.05f);
        mesh.Color = KitColors.Blood;
        mesh.Ball(Vector3.UnitY, new Vector3(0.3f));
    }

    public static void DoorLeaf(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Steel * 0.65f, new(0, 1.2f, 0), new(3.4f, 2.4f, 0.36f));
        // The straps are 0.46 deep against the leaf's 0.36, so they show by 0.05 on both faces.
        for (var i = -1; i <= 1; i++)
            mesh.Block(Palette.Rust, new(i * 1.1f, 1.2f, 0), new(0.22f, 2.3f, 0.46f));
        // The leaf is 2.4 high and the strip 0.02 thick, so a centre at 2.41 lays it exactly on
        // the top edge.
        Stripes(mesh, new(0, 2.41f, 0), 3.4f);
    }

    /// <summary>A rack of seed jars, dull so that plants to pick and enemies stand out.</summary>
    public static void Shelf(MeshBuilder mesh)
    {
        Color[] seeds = [Carpentry.Straw, Palette.Moss, Carpentry.Clay, Palette.Bone * 0.8f, Carpentry.Soil * 1.4f];
        foreach (var (x, z) in Carpentry.Corners(new Vector2(1.4f, 0.4f)))
            mesh.Block(Carpentry.Iron * 1.3f, new(x, 0.95f, z), new(0.09f, 1.9f, 0.09f));
        for (var board = 0; board < 3; board++)
        {
            var y = 0.2f + board * 0.65f;
            mesh.Block(Carpentry.Iron * 0.9f, new(0, y, 0), new(2.9f, 0.06f, 0.85f));
            for (var i = 0; i < 6; i++)
            {
                var foot = new Vector3(i * 0.46f - 1.15f, y, -0.12f);
                // Whether a place stays empty is decided from the jar's own position, so the gaps
                // differ along and between the boards. Moving the jars also changes which ones are
                // missing.
                if (MeshBuilder.Scatter(foot, 5).X > 0.6f)
                    continue;
                // Steps of 2 through 5 colours keep neighbours different: board 0 gets 0, 2, 4, 1,
                // 3, 0, and each higher board starts one colour later. Jar and lid take up 0.44 of
                // the 0.65 between boards.
                mesh.Pole(
                    Color.Lerp(seeds[(i * 2 + board) % seeds.Length], Palette.Slate, 0.45f),
                    foot,
                    foot + Vector3.UnitY * 0.38f,
                    0.16f,
                    6
                );
                mesh.Pole(Carpentry.Steel, foot + Vector3.UnitY * 0.38f, foot + Vector3.UnitY * 0.44f, 0.12f, 6);
            }
        }
    }

    public static void Planter(MeshBuilder mesh)
    {
        mesh.Block(FloorPlan.Concrete * 0.8f, new(0, 0.3f, 0), new(3.4f, 0.6f, 1.3f), 1.06f);
        mesh.Block(Carpentry.Soil, new(0, 0.6f, 0), new(3.2f, 0.06f, 1.1f));
        for (var i = 0; i < 14; i++)
        {
            // The integer division i / 2 picks one of seven columns and i % 2 one of two rows. For
            // i = 5 the column is 2, so x = 0.9 - 1.35 = -0.45 and z = 0.25. The foot at 0.6 is
            // covered by soil that reaches up to 0.63.
            var foot = new Vector3(i / 2 * 0.45f - 1.35f, 0.6f, i % 2 * 0.5f - 0.25f);
            mesh.Color = i % 3 == 0 ? Rime : Carpentry.Withy * 0.7f;
            mesh.Post(foot, foot + Vector3.UnitY * 0.6f + MeshBuilder.Scatter(foot, 1) * 0.25f, 0.05f, 0, 4);
        }
    }

    public static void Pillar(MeshBuilder mesh)
    {
        mesh.Block(FloorPlan.Concrete * 0.7f, new(0, 0.25f, 0), new(1.5f, 0.5f, 1.5f));
        mesh.Block(FloorPlan.Concrete, new(0, 1.4f, 0), new(1.1f, 2.8f, 1.1f));
        mesh.Color = Rime * 0.8f;
        // A root that winds up the pillar: nine points 70 degrees apart make 560 degrees, over one
        // and a half turns, while y climbs from 0 to 2.8, the top of the shaft. The radius falls
        // from 0.24 to 0.064. Both lists need nine entries, one radius for each point.
        mesh.Tube(
            [.. Enumerable.Range(0, 9).Select(static i => Angles.Direction(i * 70) * 0.8f + Vector3.UnitY * i * 0.35f)],
            [.. Enumerable.Range(0, 9).Select(static i => 0.24f - i * 0.022f)],
            5
        );
    }

    /// <summary>A clump of pale mushrooms.</summary>
    public static Mesh Caps(int seed, Color color) =>
        TemplateParts.Shared($"rime caps {seed} {color}", mesh => DrawCaps(mesh, seed, color));

    public static void DrawCaps(MeshBuilder mesh, int seed, Color color)
    {
        foreach (var (foot, top, size) in Stalks(seed))
        {
            mesh.Pole(Color.Lerp(Rime, color, 0.55f) * 0.75f, foot, top, 0.1f * size);
            // The profile is given as pairs of radius and height above the stalk's top. It starts
            // at -0.04, so the brim hangs slightly below the top and covers the stalk's end.
            mesh.Turned(color, top, 7, new(0.3f * size, -0.04f), new(0.22f * size, 0.1f * size), new(0, 0.2f * size));
        }
    }

    /// <summary>The cut stalks of a clump with the same seed. They fit inside its own.</summary>
    public static Mesh CutStalks(int seed) =>
        TemplateParts.Shared(
            $"cut stalks {seed}",
            mesh =>
            {
                foreach (var (foot, top, size) in Stalks(seed))
                {
                    // The stump follows the lower 30% of the full stalk, and a paler slice up to
                    // 34% forms the cut face. Radii of 0.09 and 0.08 stay under the 0.1 that
                    // DrawCaps uses.
                    var cut = Vector3.Lerp(foot, top, 0.3f);
                    mesh.Pole(Rime * 0.6f, foot, cut, 0.09f * size);
                    mesh.Pole(Rime, cut, Vector3.Lerp(foot, top, 0.34f), 0.08f * size);
                }
            }
        );

    /// <summary>
    /// The one source of stalk positions for whole and cut clumps, so a change here moves both
    /// alike. The seed only turns the clump, by 50 degrees a step; distances and sizes are the same
    /// for every seed.
    /// </summary>
    static IEnumerable<(Vector3 Foot, Vector3 Top, float Size)> Stalks(int seed)
    {
        for (var i = 0; i < 5; i++)
        {
            // The first stalk stands in the centre and each next one is 0.14 further out, 137.5
            // degrees on and 0.15 smaller. The last, i = 4, has its foot at 0.56 and size 0.4, and
            // its top leans out to 0.728 at a height of 0.28.
            var (foot, size) = (Angles.Direction(seed * 50 + i * 137.5f) * i * 0.14f, 1 - i * 0.15f);
            yield return (foot, foot * 1.3f + Vector3.UnitY * 0.7f * size, size);
        }
    }

    /// <summary>Shoots that bend over under a glowing bud.</summary>
    public static void Buds(MeshBuilder mesh)
    {
        for (var i = 0; i < 3; i++)
        {
            var (away, size) = (Angles.Direction(i * 120), 1 - i * 0.2f);
            var tip = (away * 0.62f + Vector3.UnitY * 1.05f) * size;
            mesh.Color = Rime * 0.42f;
            // The shoot rises to 1.25 and then drops to the tip at 1.05, further out, which makes
            // the bend. Height and reach shrink with size: 1, 0.8 and 0.6 for the three shoots.
            mesh.Tube(
                [
                    away * 0.08f,
                    (away * 0.12f + Vector3.UnitY * 0.8f) * size,
                    (away * 0.36f + Vector3.UnitY * 1.25f) * size,
                    tip,
                ],
                [0.13f * size, 0.08f * size, 0.06f * size, 0.04f * size],
                5
            );
            // The bud starts 0.5 below the tip and closes 0.54 higher, so it encloses the end of
            // the shoot. At size 1 it spans heights 0.55 to 1.09 and is widest low down, like a
            // drop.
            mesh.Turned(
                RimeGlow,
                tip - Vector3.UnitY * 0.5f * size,
                6,
                new(0, 0),
                new(0.21f * size, 0.18f * size),
                new(0.14f * size, 0.4f * size),
                new(0, 0.54f * size)
            );
        }
    }

    /// <summary>Roots that creep outwards over the floor.</summary>
    public static Mesh Roots(int count, float length) =>
        TemplateParts.Shared(
            $"rime roots {count} {length}",
            mesh =>
            {
                const int joints = 8;
                for (var root = 0; root < count; root++)
                {
                    // The remainder of root * 7 by 5 runs 0, 2, 4, 1, 3, so neighbouring roots
                    // differ in reach, between 0.65 and 1.01 of the length.
                    var reach = length * (0.65f + root * 7 % 5 * 0.09f);
                    var heading = root * 360f / count;
                    mesh.Color = Carpentry.Shade(Rime * 0.72f, root);
                    // Each joint swings up to 11 degrees off the heading, with a phase that
                    // depends on the root. Joint distances run from 0.3 / 8 to 7.3 / 8 of the
                    // reach, so a tip ends short of it. For a length of 2 the radius falls from
                    // about 0.163 to 0.051; the added 0.04 keeps the tip from vanishing.
                    mesh.Tube(
                        [
                            .. Enumerable
                                .Range(0, joints)
                                .Select(i =>
                                    Angles.Direction(heading + MathF.Sin(i * 1.3f + root * 2) * 11)
                                    * (i + 0.3f)
                                    * reach
                                    / joints
                                ),
                        ],
                        [
                            .. Enumerable
                                .Range(0, joints)
                                .Select(i => (0.06f + length * 0.026f) * (1.1f - i / (joints - 1f)) + 0.04f),
                        ],
                        5
                    );
                }
            }
        );

    /// <summary>An arm 1 m long along z, with fingers at its end.</summary>
    public static void Tendril(MeshBuilder mesh)
    {
        mesh.Color = Rime;
        mesh.Tube([default, new(0, 0.12f, 0.4f), new(0, 0.04f, 0.8f)], [0.13f, 0.07f, 0.06f], 5);
        mesh.Color = RimeGlow;
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 4);
            // The fingers begin at 0.78, inside the arm that ends at 0.8, so no gap shows. They
            // spread to 0.17 and close again to 0.08, like a hand about to grip.
            mesh.Tube(
                [new(0, 0.04f, 0.78f), new(sin * 0.17f, cos * 0.17f, 0.92f), new(sin * 0.08f, cos * 0.08f, 1.05f)],
                [0.04f, 0.03f, 0],
                4
            );
        }
    }

    public static void Rinse(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Steel * 0.8f, new(0, 0.04f, 0), new(1.6f, 0.08f, 1.6f));
        mesh.Pole(Enamel, new(0, 0, 1.15f), new(0, 1.7f, 1.15f), 0.42f, 8);
        mesh.Color = Metals.Brass;
        // The pipe climbs from the tank's top at 1.7, crosses over the floor plate and points down
        // at its centre. The jump from 0.05 to 0.24 at the last point flares it into the shower
        // head.
        mesh.Tube(
            [new(0, 1.7f, 1.15f), new(0, 2.7f, 1.1f), new(0, 2.75f, 0), new(0, 2.5f, 0)],
            [0.05f, 0.05f, 0.05f, 0.24f],
            6
        );
    }

    /// <summary>The concrete prow over the gatehouse, from waist height up.</summary>
    public static void Prow(MeshBuilder mesh)
    {
        mesh.Color = FloorPlan.Concrete * 0.9f;
        // The profile is a side view, with depth as x and height as y. The turn of -90 degrees
        // about y makes its x run along +z, so the prow reaches from z = 1.6 back to 12.5.
        using (mesh.At(default, new(0, -90, 0)))
            mesh.Extrude([new(1.6f, 3), new(3.4f, 6), new(12.5f, 3.9f), new(12.5f, 3)], 12.7f);
        mesh.Color = FloorPlan.Concrete * 0.6f;
        // The ribs use the same side view, but their outline rises to 6.6 where the roof peaks at
        // 6, so they stand out above it. Their front legs go down to 1.1, the foot of the walls
        // below.
        foreach (var x in (ReadOnlySpan<float>)[-6.2f, -2.3f, 2.3f, 6.2f])
            using (mesh.At(new(x, 0, 0), new(0, -90, 0)))
                mesh.Extrude(
                    [
                        new(1.1f, 1.1f),
                        new(1.2f, 3.2f),
                        new(3.2f, 6.6f),
                        new(12.6f, 4.4f),
                        new(12.6f, 3),
                        new(2.4f, 3),
                        new(2.4f, 1.1f),
                    ],
                    0.6f
                );
        foreach (var x in (ReadOnlySpan<float>)[-4.2f, 4.2f])
            mesh.Turned(
                Carpentry.Iron,
                new(x, 4.6f, 7.5f),
                7,
                new(0.45f, 0),
                new(0.45f, 1.5f),
                new(0.8f, 1.55f),
                new(0, 2)
            );
        mesh.Color = Palette.Snow;
        using (mesh.At(default, new(0, -90, 0)))
            mesh.Extrude([new(3.5f, 5.9f), new(3.9f, 6.1f), new(12.4f, 4.1f), new(12.4f, 3.8f)], 12.2f);
        mesh.Block(FloorPlan.Concrete * 0.85f, new(-6, 2.05f, 7), new(0.7f, 1.9f, 10.6f));
        // Each front wall is 4.5 wide around x = 4.1 or -4.1, so its inner edge is at 1.85 and a
        // mouth 3.7 wide stays open.
        foreach (var x in (ReadOnlySpan<float>)[-4.1f, 4.1f])
            mesh.Block(FloorPlan.Concrete * 0.85f, new(x, 2.05f, 2), new(4.5f, 1.9f, 0.7f));
    }

    /// <summary>A heavy frame around the mouth of the gatehouse.</summary>
    public static void Portal(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-2.6f, 2.6f])
        {
            mesh.Block(FloorPlan.Concrete * 0.62f, new(x, 1.9f, 0.5f), new(1, 3.8f, 2.6f), 0.9f);
            mesh.Block(Palette.Rust, new(x, 2.9f, 0.4f), new(1.06f, 0.25f, 2.5f));
        }
        mesh.Block(FloorPlan.Concrete * 0.7f, new(0, 4.1f, 0.5f), new(6.6f, 0.8f, 2.7f), 0.94f);
        mesh.Block(Palette.Snow, new(0, 4.55f, 0.6f), new(6, 0.16f, 2.3f), 0.9f);
        Stripes(mesh, new(0, 0.05f, -1.1f), 4.2f);
    }

    /// <summary>Strips of light on the inner edges of the portal.</summary>
    public static void PortalLight(MeshBuilder mesh)
    {
        // The strips straddle the pillars' inner edge at 2.1 and their front at z = -0.8, so they
        // show from the front and from within the passage. Changes to Portal's pillars must be
        // repeated here.
        foreach (var x in (ReadOnlySpan<float>)[-2.06f, 2.06f])
            mesh.Block(RimeGlow, new(x, 1.8f, -0.82f), new(0.16f, 3.6f, 0.14f));
        mesh.Block(RimeGlow, new(0, 3.66f, -0.84f), new(4.2f, 0.16f, 0.14f));
    }

    /// <summary>Light that falls out of the mouth onto the snow.</summary>
    public static void Spill(MeshBuilder mesh)
    {
        for (var i = 0; i < 4; i++)
        {
            var (left, right) = (i / 2f - 1, (i + 1) / 2f - 1);
            // Four strips side by side, for corners at x = -2, -1, 0, 1 and 2 along the mouth; the
            // inner ones are needed for the fade below. The height of 0.07 clears Portal's warning
            // strip, whose top is at 0.06.
            mesh.Quad(
                new(left * 3.4f, 0.07f, -8.5f),
                new(left * 2, 0.07f, -0.9f),
                new(right * 2, 0.07f, -0.9f),
                new(right * 3.4f, 0.07f, -8.5f)
            );
        }
        // Runs after the quads because it picks the alpha from the corners' positions: 0.55 along
        // the mouth, 0.12 at its two ends where x is 2 or -2, and 0 at the far edge. A single quad
        // would have only the dim ends and no bright middle.
        mesh.Paint(
            static (at, _, _) =>
                RimeGlow.WithAlpha(
                    at.Z > -2
                        ? MathF.Abs(at.X) > 1.9f
                            ? 0.12f
                            : 0.55f
                        : 0
                )
        );
    }

    /// <summary>Snow and roots that have taken the roof, and the rock into which the building is sunk.</summary>
    public static void Overgrowth(MeshBuilder mesh)
    {
        var drifts = new MeshBuilder { Color = Palette.Snow };
        foreach (
            var (x, y, z, width) in (ReadOnlySpan<(float, float, float, float)>)
                [(-4.6f, 4.6f, 9, 4.6f), (3.4f, 4.8f, 8.2f, 5), (0.6f, 4.1f, 11.4f, 6), (5.2f, 4.2f, 11, 4)]
        )
            drifts.Rock(new(x, y, z), new(width, 1.5f, width * 0.8f), (int)(x * 3 + 40), 0.12f);
        mesh.Color = Color.White;
        mesh.Add(drifts.Build("drifts"));
        for (var i = 0; i < 5; i++)
        {
            mesh.Color = Carpentry.Shade(Rime * 0.62f, i);
            var x = i * 2.7f - 5.2f;
            // Each root starts at the back of the roof, passes over the ridge near z = 3.5 and
            // hangs down in front of the prow, thinning to 0.03. The remainders by 2 and 3 vary
            // the bend and the height of the end: 2.6, 3.1 or 3.6.
            mesh.Tube(
                [
                    new(x + 1.2f, 4.6f, 9),
                    new(x + 0.4f, 5.9f, 5.6f + i % 2),
                    new(x, 6.1f, 3.5f),
                    new(x - 0.3f, 4.2f, 2),
                    new(x - 0.1f, 2.6f + i % 3 * 0.5f, 1.3f),
                ],
                [0.34f, 0.3f, 0.24f, 0.15f, 0.03f],
                5
            );
        }
    }

    /// <summary>An ear of barley in glass, on the face of the prow.</summary>
    public static void Emblem(MeshBuilder mesh)
    {
        // The tilt matches the prow's face, which goes back 1.8 over a rise of 3: the arctangent
        // of 0.6 is about 31 degrees. If that profile changes, this angle must follow, or the
        // emblem cuts into the concrete.
        using var _ = mesh.At(new(0, 3.15f, 1.6f), new(31, 0, 0));
        mesh.Block(RimeGlow, new(0, 1.4f, 0), new(0.12f, 2.8f, 0.1f));
        for (var i = 0; i < 8; i++)
            using (mesh.At(new(i % 2 * 0.9f - 0.45f, 0.9f + i / 2 * 0.6f, 0), new(0, 0, 45 - i % 2 * 90)))
                mesh.Ball(default, new(0.4f, 1, 0.15f), 0);
    }
}
