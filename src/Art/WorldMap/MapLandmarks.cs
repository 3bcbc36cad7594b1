/*
 * Models the small landmarks that stand on the world map, each put together in code from simple
 * solids. Get finds the builder method for an id, first among the places, then among the events,
 * and uses a cairn when neither has it. The builder methods share a MeshBuilder whose Color holds
 * for everything added after it, so the order of the statements decides the colours. Scopes opened
 * with At move, turn and scale what is added until they are disposed. Ground, Rock and Hut are the
 * pieces that several landmarks share.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.WorldMap;

/// <summary>Miniatures of the places on the world map, about five units across.</summary>
static class MapLandmarks
{
    static readonly Color Thatch = Color.FromHex("#B79A5C");
    /// <summary>
    /// Cloth of the tent and of the cart's cover.
    /// </summary>
    static readonly Color Canvas = Color.FromHex("#D8C9A4");
    /// <summary>
    /// Used for openings such as doors and the den, and doubled in brightness for smoke.
    /// </summary>
    static readonly Color Dark = Color.FromHex("#1B1F24");

    /// <summary>By map location id. A place without an entry gets a cairn.</summary>
    static readonly Dictionary<string, Action<MeshBuilder>> Places = new()
    {
        ["home"] = Home,
        ["Trees_01_1"] = BirchHollow,
        ["ferry_landing"] = FerryLanding,
        ["black_mire"] = BlackMire,
        ["wolf_fell"] = WolfFell,
        ["old_quarry"] = Quarry,
        ["seed_vault"] = Vault,
    };

    /// <summary>By the "event_3d_model" of a map location's view.</summary>
    public static readonly Dictionary<string, Action<MeshBuilder>> Events = new()
    {
        ["event_sledge"] = Sledge,
        ["event_tent"] = Tent,
        ["event_cart"] = Cart,
        ["event_stockade"] = Stockade,
        ["event_herd"] = Herd,
        ["event_revenge"] = Stockade,
    };

    /// <summary>
    /// The mesh is shared under a name made from the id, so an id must stand for one shape.
    /// "event_stockade" and "event_revenge" have the same builder but separate names.
    /// </summary>
    public static Mesh Get(string id) =>
        TemplateParts.Shared($"map {id}", Places.GetValueOrDefault(id) ?? Events.GetValueOrDefault(id) ?? Cairn);

    /// <summary>The stockade on fire.</summary>
    public static void RaidedStockade(MeshBuilder builder)
    {
        // The stockade comes first and unchanged; the fires are only added to it.
        Stockade(builder);
        for (var i = 0; i < 3; i++)
        {
            // Fires at 100, 185 and 270 degrees, 1.3 from the centre and so well inside the stakes
            // at 2.1.
            var foot = Angles.Direction(100 + i * 85) * 1.3f;
            builder.Color = Palette.Amber * 1.5f;
            // A radius that shrinks from 0.4 to 0 makes a pointed flame 1.5 high.
            builder.Post(foot, foot with { Y = 1.5f }, 0.4f, 0, 5);
            builder.Color = Dark * 2;
            // Each puff is higher, wider and further to the side than the last: heights 1.7, 2.15
            // and 2.6 with sizes 0.4, 0.55 and 0.7. The lowest is centred just above the tip of
            // the flame.
            for (var puff = 0; puff < 3; puff++)
                builder.Ball(
                    foot + new Vector3(puff * 0.25f, 1.7f + puff * 0.45f, 0),
                    new Vector3(0.4f + puff * 0.15f),
                    0
                );
        }
    }

    /// <summary>A bare dead tree, one unit high.</summary>
    public static void AddSnag(MeshBuilder builder)
    {
        // Stands at the origin, so place, lean and size come from the scope around the call;
        // BlackMire scales it by 2.7 and 1.9.
        builder.Color = Color.FromHex("#3A332C");
        builder.Post(Vector3.Zero, new(0.06f, 1, 0), 0.07f, 0.015f, 4, capped: false);
        builder.Post(new(0.02f, 0.4f, 0), new(0.32f, 0.75f, 0.05f), 0.035f, 0.01f, 3, capped: false);
        builder.Post(new(0.03f, 0.55f, 0), new(-0.22f, 0.85f, -0.1f), 0.03f, 0.01f, 3, capped: false);
    }

    static void Home(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#A08C60"), 2.1f);
        Hut(builder, new(1.4f, 0, 0.7f), 25, 1.15f, Thatch);
        // Seven stones 51 degrees apart cover 357 degrees, nearly a full ring around the flame
        // added next.
        for (var i = 0; i < 7; i++)
            Rock(builder, new Vector3(-1.1f, 0.08f, -0.6f) + Angles.Direction(i * 51) * 0.36f, 0.2f, i);
        builder.Color = Palette.Amber * 1.5f;
        builder.Post(new(-1.1f, 0, -0.6f), new(-1.1f, 0.6f, -0.6f), 0.22f, 0, 5);
        // A pile of three logs. The division is between integers, so i / 2 is 0, 0, 1: two logs
        // lie side by side, 0.22 apart, and the third is 0.18 higher and 0.11 across, midway
        // between them.
        for (var i = 0; i < 3; i++)
            Timber.Log(
                builder,
                new(-1.7f, 0.12f + i / 2 * 0.18f, 0.6f + i % 2 * 0.22f + i / 2 * 0.11f),
                new(-0.8f, 0.12f + i / 2 * 0.18f, 0.9f + i % 2 * 0.22f + i / 2 * 0.11f),
                0.11f
            );
    }

    static void BirchHollow(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#B39B4E"), 2.2f);
        // The trees stand in an arc from -108 to 108 degrees, which leaves the rest of the
        // clearing open. They alternate between 1.5 and 2 from the centre, and their scale goes
        // through 2, 2.35 and 2.7.
        for (var i = 0; i < 7; i++)
            using (
                builder.At(Angles.Direction(i * 36 - 108) * (1.5f + i % 2 * 0.5f), new(0, i * 40, 0), 2 + i % 3 * 0.35f)
            )
                MapTerrain.AddBirch(builder, Color.FromHex(i % 2 == 0 ? "#E6B23F" : "#D98F35"));
        Timber.Log(builder, new(-0.9f, 0.15f, -0.6f), new(0.5f, 0.15f, -1), 0.15f);
    }

    static void FerryLanding(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#A89B74"), 2.2f);
        Hut(builder, new(-1, 0, 0.8f), 15, 0.85f, Palette.Rust);
        builder.Color = Timber.Cut;
        // Boards of the landing, 0.26 wide at steps of 0.3, so gaps of 0.04 show between them. The
        // last is centred at 3.7, well beyond the ground's edge.
        for (var i = 0; i < 8; i++)
            builder.Box(new(1.6f + i * 0.3f, 0.08f, -0.2f), new(0.26f, 0.07f, 0.75f));
        builder.Color = Timber.Wood;
        builder.Box(new(4.9f, -0.15f, -0.1f), new(1.3f, 0.16f, 1.1f));
        // Four legs that lean inwards, from 0.55 off the axis at the foot to 0.35 at a height of
        // 2.3.
        foreach (var yaw in (int[])[45, 135, 225, 315])
            builder.Post(
                new Vector3(1.1f, 0, 1.3f) + Angles.Direction(yaw) * 0.55f,
                new Vector3(1.1f, 2.3f, 1.3f) + Angles.Direction(yaw) * 0.35f,
                0.06f,
                0.05f,
                4
            );
        builder.Box(new(1.1f, 1.9f, 1.3f), new(0.85f, 0.25f, 0.85f));
        builder.Color = Palette.Rust;
        builder.Box(new(1.1f, 2.55f, 1.3f), new(1, 0.45f, 1), 0.05f);
    }

    static void BlackMire(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#2C3A38"), 2);
        // Every snag leans 5 degrees more than the one before, from 0 to 15, so that copies of one
        // shape do not look alike.
        for (var i = 0; i < 4; i++)
            using (builder.At(Angles.Direction(i * 62 - 90) * 1.5f, new(0, i * 100, i * 5), 2.7f - i % 2 * 0.8f))
                AddSnag(builder);
        builder.Color = Color.FromHex("#A39A58");
        // Steps of 47 degrees scatter the reeds over several turns, at 1.7, 1.9 and 2.1 from the
        // centre. The "is var" test is true for every reed and serves only to name the foot.
        for (var i = 0; i < 26; i++)
            if (Angles.Direction(i * 47) * (1.7f + i % 3 * 0.2f) is var foot)
                builder.Post(foot, foot + new Vector3(0.08f, 0.55f, 0), 0.06f, 0, 3, capped: false);
        builder.Color = Palette.Rust;
        builder.Rock(new(0.8f, 0.1f, -0.7f), new(0.7f, 0.5f, 0.6f), 4);
    }

    static void Herd(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#8A7A5C"), 1.8f);
        // Steps of 137.5 degrees with a growing distance, from 0.3 to 1.26, form a loose spiral
        // without rows. The headings differ by only 6 degrees from one boar to the next, so the
        // herd moves one way.
        for (var i = 0; i < 5; i++)
            using (builder.At(Angles.Direction(i * 137.5f) * (0.3f + i * 0.24f), new Vector3(0, 30 + i * 6, 0), 0.9f))
                builder.Add(Boar.Figure.Mesh!);
    }

    static void WolfFell(MeshBuilder builder)
    {
        Rock(builder, new(-1, 0.6f, 1.2f), 2.1f, 2);
        Rock(builder, new(1.1f, 0.5f, 1.3f), 1.8f, 5);
        Rock(builder, new(0, 1.5f, 1.5f), 1.7f, 7);
        // Snow goes on faces that tilt less than about 45 degrees from level, where the normal's Y
        // is above 0.7; the others keep their colour. The call stands after the rocks and before
        // the den and the bone-coloured posts.
        builder.Paint(static (_, normal, color) => normal.Y > 0.7f ? Palette.Snow : color);
        builder.Color = Dark;
        builder.Ball(new(0.05f, 0.3f, 0.8f), new(1.1f, 1.2f, 1));
        builder.Color = Palette.Bone;
        for (var i = 0; i < 4; i++)
            builder.Post(new(1 + i * 0.2f, 0, -0.9f), new(1.05f + i * 0.2f, 0.45f, -0.6f), 0.05f, 0.02f, 3);
    }

    static void Quarry(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#B5AE9C"), 2.4f);
        // Three ledges with tops at 0.5, 1 and 1.5. Each is set back by 0.55 and is 0.6 narrower,
        // so a tread of the one below stays in view, and each is a little darker.
        for (var step = 0; step < 3; step++)
        {
            builder.Color = Color.FromHex("#A9A392") * (1 - step * 0.08f);
            builder.Box(new(0.4f, 0.25f + step * 0.5f, 1.2f + step * 0.55f), new(4 - step * 0.6f, 0.5f, 1.4f));
        }
        Hut(builder, new(-1.5f, 0, -0.5f), 20, 0.6f, Palette.Slate);
        builder.Color = Timber.Wood;
        builder.Post(new(1.5f, 0, -0.3f), new(1.5f, 2, -0.3f), 0.08f, 0.06f, 4);
        builder.Post(new(1.8f, 1.5f, -0.3f), new(0.3f, 2.2f, -0.3f), 0.06f, 0.05f, 4);
    }

    static void Stockade(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#7A6648"), 2.4f);
        Hut(builder, new(0, 0, 0.5f), 0, 0.9f, Palette.Rust);
        // The stakes run from 195 degrees round to 525, which is 165, and leave a gateway 30
        // degrees wide. Counting past 360 keeps this a single loop of 34 stakes.
        for (var yaw = 195; yaw <= 525; yaw += 10)
        {
            var foot = Angles.Direction(yaw) * 2.1f;
            // The remainder goes through 15, 25 and 5, so neighbouring stakes are 1.15, 1.25 and
            // 1.05 times the bark colour.
            builder.Color = Timber.Bark * (1 + yaw % 30 * 0.01f);
            // The radius drops to 0 between 0.8 and 1.1, which sharpens the top.
            builder.Tube([foot, foot with { Y = 0.8f }, foot with { Y = 1.1f }], [0.17f, 0.17f, 0], 4);
        }
    }

    static void Vault(MeshBuilder builder)
    {
        builder.Color = Palette.Stone;
        builder.Box(new(0, 1.2f, 1.6f), new(1.6f, 2.4f, 3), new Vector2(1, 0.6f));
        builder.Color = Dark;
        builder.Box(new(0, 0.5f, 0.15f), new(0.8f, 1, 0.3f));
        builder.Color = Color.FromHex("#9FE6DC") * 1.3f;
        builder.Box(new(0, 1.8f, 0.55f), new(1.1f, 0.7f, 0.2f));
        // Eight lumps scattered from 70 degrees on in steps of 43, in three distances and three
        // sizes. They keep the bright colour set for the window.
        for (var i = 0; i < 8; i++)
            builder.Ball(Angles.Direction(i * 43 + 70) * (1.5f + i % 3 * 0.3f), new Vector3(0.3f + i % 3 * 0.12f), 0);
    }

    static void Sledge(MeshBuilder builder)
    {
        Ground(builder, Palette.Snow, 1.7f);
        // Opened after the ground, so only the sledge is turned by 60 degrees and tipped by 8
        // while the snow stays level. It lasts until the method ends.
        using var scope = builder.At(Vector3.Zero, new(0, 60, 8));
        builder.Color = Timber.Bark;
        // Runners on both sides, level for most of their length and bent up to 0.6 at the front.
        foreach (var x in (float[])[-0.5f, 0.5f])
            builder.Tube([new(x, 0.15f, -1.1f), new(x, 0.15f, 0.9f), new(x, 0.6f, 1.35f)], [0.07f, 0.07f, 0.06f], 4);
        builder.Color = Timber.Wood;
        builder.Box(new(0, 0.35f, -0.1f), new(1.1f, 0.1f, 1.8f));
        builder.Color = Timber.Cut;
        builder.Box(new(0, 0.7f, -0.5f), new(0.75f, 0.6f, 0.7f));
        builder.Color = Palette.Rust;
        builder.Ball(new(0, 0.6f, 0.35f), new(0.8f, 0.55f, 0.75f));
    }

    static void Tent(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#7A8650"), 1.8f);
        builder.Color = Canvas;
        builder.Post(new(0, 0, 0.6f), new(0, 1.8f, 0.6f), 1, 0.08f, 7);
        builder.Color = Timber.Bark;
        // Pole ends that start inside the cone at 1.6 and spread out above its tip at 1.8.
        for (var i = 0; i < 3; i++)
            builder.Post(
                new(0, 1.6f, 0.6f),
                new Vector3(0, 2.2f, 0.6f) + Angles.Direction(i * 120) * 0.25f,
                0.04f,
                0.03f,
                3
            );
        builder.Color = Dark;
        builder.Ball(new(1.1f, 0.25f, -0.6f), new Vector3(0.55f));
        // The dark entrance lies about 0.05 in front of the sloping cloth, at the foot and at the
        // top alike. Flush with the cone, it would flicker or vanish into it.
        builder.Triangle(new(-0.3f, 0.06f, -0.42f), new(0, 0.95f, 0.03f), new(0.3f, 0.06f, -0.42f));
    }

    static void Cart(MeshBuilder builder)
    {
        Ground(builder, Color.FromHex("#A08C60"), 1.7f);
        using var scope = builder.At(Vector3.Zero, new(0, 70, 0));
        builder.Color = Timber.Wood;
        builder.Box(new(0, 0.6f, 0), new(1, 0.4f, 1.7f));
        builder.Color = Canvas;
        builder.Post(new(0, 0.85f, -0.75f), new(0, 0.85f, 0.6f), 0.55f, 0.55f, 8);
        builder.Color = Timber.Bark;
        // Wheels are posts laid on their side, 0.1 thick. Their centre is as high as their radius,
        // 0.45, so they just touch the ground.
        foreach (var x in (float[])[-0.6f, 0.6f])
            builder.Post(new(x - 0.05f, 0.45f, -0.2f), new(x + 0.05f, 0.45f, -0.2f), 0.45f, 0.45f, 8);
    }

    static void Cairn(MeshBuilder builder)
    {
        // Stones of 1.3, 0.95 and 0.6, each 0.6 above the last, with the index as seed so that
        // their shapes differ.
        for (var i = 0; i < 3; i++)
            Rock(builder, new(0, 0.3f + i * 0.6f, 0.5f), 1.3f - i * 0.35f, i);
    }

    static void Ground(MeshBuilder builder, Color color, float radius)
    {
        builder.Color = color;
        // The rim is wider than the top and lies at -0.05, below the zero level, so that no gap
        // shows under the edge.
        builder.Lathe([new(radius + 0.15f, -0.05f), new(radius, 0.06f)], 11);
    }

    static void Rock(MeshBuilder builder, Vector3 center, float size, int seed)
    {
        // Changes the builder's colour, so a caller must set its own again before it adds anything
        // that is not stone.
        builder.Color = Palette.Stone;
        builder.Rock(center, new Vector3(size), seed);
    }

    static void Hut(MeshBuilder builder, Vector3 position, float yaw, float scale, Color roof)
    {
        // All measures below are in the hut's own space, with the door towards negative Z; yaw and
        // scale apply to every part.
        using var scope = builder.At(position, new(0, yaw, 0), scale);
        builder.Color = Timber.Wood;
        builder.Box(new(0, 0.45f, 0), new(1.7f, 0.9f, 1.2f));
        builder.Color = roof;
        // The roof starts at 0.85, slightly below the top of the walls at 0.9, so no slit opens
        // between them, and it overhangs by 0.15 on each side.
        builder.Box(new(0, 1.2f, 0), new(2, 0.7f, 1.5f), new Vector2(0.9f, 0.04f));
        builder.Color = Dark;
        // Centred on the front wall at -0.6 and 0.06 deep, so the door stands out by 0.03 instead
        // of sharing the wall's surface. The window below does the same.
        builder.Box(new(-0.3f, 0.33f, -0.6f), new(0.36f, 0.62f, 0.06f));
        builder.Color = Palette.Amber * 1.4f;
        builder.Box(new(0.4f, 0.48f, -0.6f), new(0.3f, 0.26f, 0.06f));
        builder.Color = Palette.Stone;
        builder.Box(new(0.55f, 1.45f, 0.2f), new(0.26f, 0.7f, 0.26f));
    }
}
