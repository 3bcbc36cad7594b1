/*
 * Registers two kinds of woods and three layouts for the reavers' places, and draws the meshes
 * they need. Register stores the factories; when one runs, the layout methods position trails,
 * cleared areas and props on the Decor. Most props are drawn by a builder method further down and
 * shared by name, so a seed or a size that changes the shape has to be part of that name. The
 * quarry's tramway is the one piece of shared geometry: RailAt fixes the curve for both the rails
 * and the cart.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>The Old Quarry and the yard of the Reaver Stockade, in world coordinates. Their walls are a ready-made base.</summary>
static class ReaverPlaces
{
    static readonly Color Limestone = Color.FromHex("#B9B29E");
    static readonly Color Dust = Color.FromHex("#857C68");

    /// <summary>Colours of the quarry walls, bright because the cuts are fresh.</summary>
    static readonly Color[] Strata =
    [
        Color.FromHex("#B89468"),
        Color.FromHex("#E2D8BE"),
        Color.FromHex("#A9A59C"),
        Color.FromHex("#D6CAAC"),
    ];
    static readonly Color Mud = Color.FromHex("#5C5448");
    static readonly Color Blood = Color.FromHex("#9A3226");

    /// <summary>Stone dust that drifts through the sunlight.</summary>
    static readonly ParticleLook Motes = ParticleLooks.Snow with
    {
        Rate = 9,
        Life = 7,
        Size = (0.035f, 0.07f),
        Speed = 0.05f,
        Area = new Vector3(11, 2.2f, 7),
        WindFactor = 0.3f,
        Colors = Gradient.Of(Color.FromHex("#F4E6C4"), Color.FromHex("#F4E6C4")),
    };

    public static void Register(AssetLibrary assets)
    {
        // The lists are read when the factory runs, not at registration. Ledges take the place of
        // most undergrowth here, and rubble joins a single kind of the usual litter.
        Surroundings.Register(
            assets,
            "quarry_woods",
            static () =>
                new(
                    [.. Forest.Pines, Forest.Spruces[0]],
                    [Rocks.Ledge(17), Rocks.Ledge(18), Forest.Undergrowth[0]],
                    [Rubble(1), Rubble(2), Litter.Low[2]]
                )
                {
                    ThicketSize = (2, 5),
                    Shade = 0.95f,
                    IsOpen = Surroundings.SouthTrail,
                }
        );
        Surroundings.Register(
            assets,
            "burnt_woods",
            static () =>
                new(
                    [MirePlants.DeadTree(1), MirePlants.DeadTree(2), Forest.Spruces[2]],
                    [Forest.Undergrowth[0], Forest.Undergrowth[2]],
                    [Debris(1), Debris(2), .. Litter.Low]
                )
                {
                    IsOpen = Surroundings.SouthTrail,
                }
        );
        Decor.Register(assets, "quarry", Quarry);
        Decor.Register(assets, "quarry_yard", QuarryYard);
        Decor.Register(assets, "stockade_yard", StockadeYard);
        StockadeGates.Register(assets);
    }

    static void Quarry(Decor decor)
    {
        decor.AddTrail(Dust, new(0, 1.4f, -36), new(1, 1.4f, -12), new(0, 5, 4), new(9, 2, 3));
        decor.KeepClear(2, 7, 24, 14);
        // A face is about 7.2 wide and the step is 7, so neighbours overlap slightly and leave no
        // gap. Every second one stands 1 nearer, which breaks up the straight line.
        for (var i = 0; i < 5; i++)
            decor.AddSolid(Face(i), i * 7 - 14, 19.5f - i % 2);
        // The east side reuses faces 1 to 3, turned by 90 degrees so that their benches rise
        // towards +x. It adds no new meshes.
        for (var i = 0; i < 3; i++)
            decor.AddSolid(Face(i + 1), 20.5f - i % 2, 14 - i * 7, 90);
        // The solid footprint is set to 1.6 by hand, much less than the jib's reach of 3.
        decor.AddSolid(TemplateParts.Shared("derrick", Derrick), -2, 11.5f, 150, size: new Vector2(1.6f), radius: 0.8f);
        // The yaw is derived from x only to turn each pile differently.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-9, 12), (-8, -4), (7, -7), (15, 3), (-16, 0)])
            decor.AddSolid(TemplateParts.Shared("cut blocks", Blocks), x, z, x * 23);
        decor.Add(TemplateParts.Shared("quarry rails", Rails));

        // Within the area that is kept clear already, so that no other object moves.
        var cart = RailAt(19, 0, 0);
        // At sleeper 19 the radius of the curve points to 204 - 19 * 1.75 = 170.75 degrees. The
        // rails run at right angles to that, hence the yaw of 81. Moving the cart to another
        // sleeper means working out the yaw again.
        decor
            .Add(TemplateParts.Shared("quarry cart", Cart), cart.X, cart.Z, 81)
            .AddSolidBox(new Vector3(1.3f, 1.1f, 1.9f));
        decor.Root.AddChild("dust", new Vector3(3, 2.5f, 9)).AddComponent(new Particles(Motes));
        decor.AddFire(0, 5.5f);
        decor.AddEntranceMark(-25, "quarry tripod", EntranceMarks.Quarry);
        decor.AddSolid(TemplateParts.Shared("reaver banner", Banner), 3.2f, -9, 40, size: new Vector2(0.4f));
    }

    /// <summary>Three rooms in a row behind a walled yard, around the middle door. Doors, roofs and chests are location objects.</summary>
    static void QuarryYard(Decor decor)
    {
        const float roomWall = 2.5f;
        const float yardWall = 1;
        // Middle and size: this covers x from -7.5 to 7.5 and z from -9 to 7, a margin around the
        // outer walls.
        decor.KeepClear(0, -1, 15, 16);
        decor.RemoveGrass(0, 2.5f, 12, 5);
        decor.AddTrail(Dust, new(-4, 1.4f, -2), new(4, 1.4f, -2), new(0, 1.2f, -3), new(0, 1.2f, -7), new(16, 1, -8));
        decor.Add(
            TemplateParts.Shared(
                "quarry floor",
                static mesh =>
                    mesh.Boards(Carpentry.Plank * 0.8f, new(0, 0, 2.5f), new(12, 0.05f, 5), Vector3.UnitX, 24)
            )
        );
        Wall(0, 5, 12.5f, roomWall, 0);
        // The four cross walls stand 4 apart and make three rooms. Each is 4.5 long, so it fits
        // between the 0.5 thick walls at z = 0 and z = 5 without running into them.
        foreach (var x in (ReadOnlySpan<float>)[-6, -2, 2, 6])
        {
            Wall(x, 2.5f, 4.5f, roomWall, 90);
            // Front pieces beside the doors. The inner ones cover 1.15 to 2.85 on either side, and
            // the outer ones, pulled in to 5.7, cover 5.15 to 6.25. That leaves three openings of
            // 2.3 and ends flush with the back wall, which is 12.5 long.
            Wall(Math.Clamp(x, -5.7f, 5.7f), 0, Math.Abs(x) < 6 ? 1.7f : 1.1f, roomWall, 0);
        }
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            Wall(side * 6, -2.5f, 4.5f, yardWall, 90);
            // Each half covers 1.15 to 6.25, so the yard's gate is 2.3 wide as well and lies in
            // line with the middle door.
            Wall(side * 3.7f, -5, 5.1f, yardWall, 0);
        }
        decor.Add(Landmarks.Sack, -5.1f, 4.1f);
        decor.AddSolid(Landmarks.Barrel, -5, -4);
        decor.AddSolid(Landmarks.Crate, 4.9f, -4, 20);

        // Length and height are both in the name, so walls of equal size share a mesh and others
        // cannot collide. The 0.5 depth of the box matches the depth of the stones in Ashlar.
        void Wall(float x, float z, float length, float height, float yaw) =>
            decor
                .Add(TemplateParts.Shared($"ashlar {length} {height}", mesh => Ashlar(mesh, length, height)), x, z, yaw)
                .AddWallBox(new Vector3(length, height, 0.5f));
    }

    /// <summary>A wall along x, of squared stones in running bond.</summary>
    static void Ashlar(MeshBuilder builder, float length, float height)
    {
        const float course = 0.5f;
        // Rows are added until they reach the height, so a height that is not a multiple of 0.5 is
        // rounded up: 2.5 gives five rows and 1 gives two.
        for (var row = 0; row * course < height; row++)
        for (var i = 0; i - row % 2 * 0.5f < length; i++)
        {
            // Odd rows start half a stone early, and the next line trims the stones to the wall.
            // For a length of 1.7, row 0 has stones 0 to 1 and 1 to 1.7, while row 1 has 0 to 0.5,
            // 0.5 to 1.5 and 1.5 to 1.7.
            var start = i - row % 2 * 0.5f;
            var (from, to) = (Math.Max(start, 0), Math.Min(start + 1, length));
            builder.Block(
                Carpentry.Shade(Limestone, i + row * 4),
                new((from + to - length) / 2, (row + 0.5f) * course, 0),
                new(to - from, course, 0.5f),
                0.96f
            );
        }
    }

    static void StockadeYard(Decor decor)
    {
        // Two separate trails: the first comes in from the south and widens to 4.6 around the
        // fire, the second leaves the yard to the north.
        decor.AddTrail(Mud, new(0, 1.3f, -36), new(-1, 1.4f, -8), new(0, 4.6f, 0.5f), new(5, 1.4f, 5));
        decor.AddTrail(Mud, new(-0.4f, 1.3f, 6), new(-1, 1.2f, 15), new(-2, 1.2f, 24));
        decor.KeepClear(0, 3, 28, 28);
        decor.KeepClear(-6, -14.5f, 36, 7);
        decor.KeepClear(-18, 2.5f, 12, 27);

        // The tower stands in for one wall of the palisade; a closed ring of walls would be roofed.
        decor.AddSolid(TemplateParts.Shared("watchtower", Watchtower), 10, -5, size: new Vector2(2.2f));
        decor.AddFire(0.6f, 0);
        decor.AddSolid(Landmarks.Woodpile, -8, 2, 90);
        decor.AddSolid(Landmarks.Barrel, 8.6f, 3.6f);
        decor.Add(Landmarks.Bones, -4, -11, 40);
        decor.AddEntranceMark(-25, "reaver banner", Banner);
        // The same name and builder as the entrance mark above, so all these banners share a mesh.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-2.8f, -9.6f), (1.4f, -9.6f), (0, 9)])
            decor.AddSolid(TemplateParts.Shared("reaver banner", Banner), x, z, 20, size: new Vector2(0.4f));
    }

    /// <summary>Seven metres of rock face, cut in three benches that rise towards +z.</summary>
    static Mesh Face(int seed) =>
        TemplateParts.Shared(
            $"quarry face {seed}",
            builder =>
            {
                for (var i = 0; i < 12; i++)
                {
                    // Twelve columns, four to a bench: column 6 lies on bench 1, third from the
                    // left. The noise depends on column and seed alone, so any column's height can
                    // be worked out again later.
                    var (bench, noise) = (i / 4, MeshBuilder.Scatter(new Vector3(i), seed));
                    var height = 1.3f * (bench + 1) + noise.Y * 0.45f;
                    var foot = new Vector3(i % 4 * 1.8f - 2.7f, 0, bench * 1.7f - 1.7f + noise.Z * 0.25f);
                    // The number of layers grows with the bench, 2, 4 and 6, which keeps a layer
                    // near 0.65 high on all of them.
                    var strata = 2 * (bench + 1);
                    for (var layer = 0; layer < strata; layer++)
                        builder.Block(
                            Carpentry.Shade(Strata[layer % Strata.Length], i + seed),
                            foot with
                            {
                                Y = height * (layer + 0.5f) / strata,
                            },
                            new(1.78f, height / strata, 2),
                            0.96f
                        );
                    // The front bench has no other bench before it, so only the two behind get a
                    // crevice. Its height is that of the column in front, i - 4, and repeats the
                    // formula for height above; the two must be changed together.
                    if (bench > 0)
                    {
                        // A dark crevice at the foot, where the shadow map is too coarse for a clean edge.
                        var step = 1.3f * bench + MeshBuilder.Scatter(new Vector3(i - 4), seed).Y * 0.45f;
                        builder.Block(
                            Carpentry.Shade(Dust * 0.5f, i),
                            foot + new Vector3(0, step, -1),
                            new(1.78f, 0.12f, 0.16f)
                        );
                    }
                    // The top bench is always covered with moss, the lower ones only on columns
                    // where the noise is high enough.
                    if (bench == 2 || noise.X > 0.4f)
                        builder.Stone(Palette.Moss, foot with { Y = height }, new(0.7f + bench * 0.5f, 0.3f, 1.4f), i);
                }
            }
        );

    /// <summary>A patch of stone chips.</summary>
    static Mesh Rubble(int seed) =>
        Scattered(
            $"rubble {seed}",
            seed,
            14,
            static (builder, i) =>
                builder.Block(
                    Carpentry.Shade(Strata[i % Strata.Length] * 0.66f, i),
                    new(0, 0.03f, 0),
                    new Vector3(0.3f, 0.14f, 0.2f) * (0.4f + i % 4 * 0.25f),
                    0.7f
                )
        );

    /// <summary>A patch of gnawed bones, charred wood and spent arrows.</summary>
    static Mesh Debris(int seed) =>
        Scattered(
            $"debris {seed}",
            seed,
            7,
            static (builder, i) =>
            {
                // Of the seven pieces, 0, 3 and 6 are charred wood, 1, 2 and 4 are bones, and only
                // 5 is an arrow. A higher count would add wood and arrows but no bones.
                if (i % 3 == 0)
                    builder.Pole(Carpentry.Soot * 1.5f, new(-0.3f, 0.02f, 0), new(0.3f, 0.02f, 0), 0.06f, 4);
                else if (i < 5)
                    builder.Pole(Palette.Bone * 0.9f, new(-0.16f, 0.02f, 0), new(0.16f, 0.02f, 0), 0.03f, 4);
                else
                {
                    builder.Pole(Timber.Cut, default, new(0.3f, 0.45f, 0), 0.015f, 3);
                    builder.Pole(Blood, new(0.22f, 0.33f, 0), new(0.3f, 0.45f, 0), 0.04f, 3);
                }
            }
        );

    /// <summary>
    /// Draws each piece around its own origin and lets the moved frame put it in place, so the add
    /// callback need not know where it lands. The name has to include the seed, since patches with
    /// different seeds have different shapes.
    /// </summary>
    static Mesh Scattered(string name, int seed, int count, Action<MeshBuilder, int> add) =>
        TemplateParts.Shared(
            name,
            builder =>
            {
                for (var i = 0; i < count; i++)
                {
                    var noise = MeshBuilder.Scatter(new Vector3(i), seed);
                    // X and Z of the noise spread the pieces over the patch. Y is cleared from the
                    // position and used for the turn instead.
                    using (builder.At(noise with { Y = 0 } * Litter.Patch / 2, new Vector3(0, noise.Y * 180, 0)))
                        add(builder, i);
                }
            }
        );

    /// <summary>A disused tramway that curves from the derrick to the east face.</summary>
    static void Rails(MeshBuilder builder)
    {
        const int sleepers = 24;
        for (var i = 0; i < sleepers; i++)
        {
            builder.Pole(Carpentry.Shade(Timber.Bark * 1.3f, i), At(i, -0.65f, 0), At(i, 0.65f, 0), 0.1f, 4);
            // Rail pieces reach half a sleeper to either side, so each begins exactly where the
            // last one ended and the straight pieces follow the curve.
            foreach (var side in (ReadOnlySpan<float>)[-0.4f, 0.4f])
                builder.Pole(Palette.Rust, At(i - 0.5f, side, 0.11f), At(i + 0.5f, side, 0.11f), 0.04f, 4);
        }

        static Vector3 At(float sleeper, float side, float height) => RailAt(sleeper, side, height);
    }

    /// <summary>
    /// A point on a circle around (10, 30) with a radius of 23.2. One sleeper is 1.75 degrees, or
    /// about 0.71 along the track; side moves the point outwards from the centre line, and
    /// fractions of a sleeper are valid.
    /// </summary>
    static Vector3 RailAt(float sleeper, float side, float height) =>
        new Vector3(10, height, 30) + Angles.Direction(204 - sleeper * 1.75f) * (23.2f + side);

    /// <summary>A tipping cart full of rubble, with its wheels on the rails along z.</summary>
    static void Cart(MeshBuilder builder)
    {
        // The wheels sit 0.42 from the middle to meet the rails, which lie 0.4 from it.
        foreach (var (x, z) in Carpentry.Corners(new Vector2(0.42f, 0.5f)))
            builder.Pole(Carpentry.Iron, new(x - 0.05f, 0.3f, z), new(x + 0.05f, 0.3f, z), 0.2f, 8);
        builder.Block(Timber.Bark, new(0, 0.42f, 0), new(0.8f, 0.14f, 1.7f));
        // The block narrows towards its top, so it is turned upside down to give a tub that is
        // wider at the rim.
        using (builder.At(new Vector3(0, 0.82f, 0), new Vector3(180, 0, 0)))
            builder.Block(Palette.Rust, default, new(1.25f, 0.68f, 1.8f), 0.72f);
        // A grid of three by three: i % 3 is the column and i / 3 the row. The stones start near
        // the rim at 1.16 and alternate in height, so the load looks heaped.
        for (var i = 0; i < 9; i++)
            builder.Stone(
                Strata[i % Strata.Length],
                new(i % 3 * 0.32f - 0.32f, 1.14f + i % 2 * 0.08f, i / 3 * 0.48f - 0.48f),
                new(0.5f, 0.4f, 0.52f),
                i
            );
    }

    static void Blocks(MeshBuilder builder)
    {
        // Two blocks lie side by side with a gap of 0.05, and the third rests on both: its middle
        // at 1.05 puts its underside at 0.7, the top of the lower ones.
        for (var i = 0; i < 3; i++)
            builder.Block(
                Carpentry.Shade(Limestone, i) * 1.1f,
                i < 2 ? new(i * 1.05f - 0.52f, 0.35f, 0) : new(0, 1.05f, 0.1f),
                new(1, 0.7f, 1.4f)
            );
    }

    static void Derrick(MeshBuilder builder)
    {
        // Mast, jib and cords all use these two points, so moving one keeps them joined.
        var (top, tip) = (new Vector3(0, 5, 0), new Vector3(0, 4.4f, 3));
        builder.Beam(Timber.Bark, default, top, 0.17f);
        builder.Beam(Timber.Wood, new(0, 1, 0), tip, 0.12f);
        foreach (var (_, foot) in Carpentry.Ring(4, 0.95f, 0))
            builder.Pole(Timber.Wood, foot, new(0, 1.7f, 0), 0.08f);
        builder.Pole(ItemColors.Cord, top, tip, 0.03f, 4);
        builder.Pole(ItemColors.Cord, tip, tip with { Y = 3 }, 0.03f, 4);
        // The stone's top is at about 3.03, just above the end of the cord at 3, so the cord runs
        // into it.
        builder.Block(Limestone * 1.15f, tip with { Y = 2.7f }, new(0.9f, 0.65f, 1.2f));
        using (builder.At(new Vector3(0.35f, 1.1f, 0), new Vector3(0, 90, 0)))
        {
            builder.Color = Palette.Rust;
            Landmarks.Wheel(builder, 0.7f, 8);
        }
    }

    static void Watchtower(MeshBuilder builder)
    {
        builder.Boards(Timber.Bark * 1.2f, new(0, 1.3f, 0), new(2.1f, 2.6f, 2.1f), Vector3.UnitY, 8);
        builder.Boards(Carpentry.Plank, new(0, 3.3f, 0), new(2.7f, 0.14f, 2.7f), Vector3.UnitX, 6);
        var corners = Carpentry.Corners(new Vector2(1.1f));
        foreach (var (index, (x, z)) in corners.Index())
        {
            // The remainder wraps round, so that the last corner is joined to the first. The
            // railing only closes if Corners lists its points in order around the square.
            var next = corners[(index + 1) % corners.Length];
            builder.Beam(Timber.Bark, new(x, 0, z), new(x, 4.5f, z), 0.14f);
            builder.Pole(Timber.Wood, new(x, 4.1f, z), new(next.X, 4.1f, next.Z), 0.06f);
        }
        // Lifts the banner's foot from the ground to the platform.
        using (builder.At(new Vector3(0, 3.3f, 0)))
            Banner(builder);
    }

    static void Banner(MeshBuilder builder)
    {
        builder.Pole(Timber.Bark, default, new(0, 3.6f, 0), 0.07f);
        builder.Pole(Timber.Bark, new(-0.6f, 3.2f, -0.08f), new(0.6f, 3.2f, -0.08f), 0.04f);
        for (var i = 0; i < 4; i++)
        {
            // Four strips of 0.26 span -0.52 to 0.52. Their lower corners follow i % 2 and i % 3,
            // which do not repeat together within four strips, so the hem looks torn.
            var x = i * 0.26f - 0.52f;
            builder.Color = Carpentry.Shade(Blood, i);
            builder.Sheet(
                new(x, 3.2f, -0.12f),
                new(x + 0.26f, 3.2f, -0.12f),
                new(x + 0.26f, 1.9f - i % 2 * 0.3f, -0.12f),
                new(x, 1.6f + i % 3 * 0.2f, -0.12f)
            );
        }
        builder.Color = Palette.Bone;
        builder.Ball(new Vector3(0, 3.7f, -0.05f), new Vector3(0.32f, 0.3f, 0.42f), detail: 0);
    }
}
