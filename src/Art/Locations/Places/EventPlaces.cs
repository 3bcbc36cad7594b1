/*
 * Lays out three small outdoor scenes and builds the special meshes that stand in them. Register
 * ties each layout method to an asset name; a layout then fills the Decor it is given with trails,
 * props, lights and an entrance mark. Most props pass a name and a mesh method to
 * TemplateParts.Shared and are placed by x, z and yaw. The mesh methods work around their own
 * origin, so a prop is moved in the layout and reshaped in its mesh method. A colour set on the
 * MeshBuilder holds for the parts after it until another is set.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>The small places of map events. Each is laid out in world coordinates and entered from the south.</summary>
static class EventPlaces
{
    static readonly Color Felt = Color.FromHex("#6E5A84");

    public static void Register(AssetLibrary assets)
    {
        Decor.Register(assets, "lost_sledge", LostSledge);
        Decor.Register(assets, "herbwife_camp", HerbwifeCamp);
        Decor.Register(assets, "miller_camp", MillerCamp);
    }

    static void LostSledge(Decor decor)
    {
        decor.Add(TemplateParts.Shared("sledge tracks", Tracks));
        decor.AddSolid(
            TemplateParts.Shared("snowy trunk", static () => Trees.Snowed(Trees.FallenTrunk(3))),
            2.4f,
            4.2f,
            20,
            1.3f
        );
        decor.AddSolid(TemplateParts.Shared("sledge", Chests.Sledge), 3.6f, 1.8f, -50, 1.3f);
        decor.Add(Landmarks.Bones, -3.4f, 3, 70);
        decor.AddLanternPost(-1.8f, 4.6f, 30);
        decor.KeepClear(0, 1, 12, 12);
        decor.AddEntranceMark(-15, "sledge sign", EntranceMarks.Sledge);
    }

    static void HerbwifeCamp(Decor decor)
    {
        decor.AddTrail(HearthClearing.Earth, new(0, 1, -36), new(0, 1, -14), new(-2, 1, -7), new(0.5f, 3.6f, 0.5f));
        decor.KeepClear(1, 1, 13, 13);
        decor.AddSolid(TemplateParts.Shared("herbwife's tent", Tent), 3.2f, 3.4f, 45, size: new Vector2(3.4f));
        decor.AddFire(-1.6f, 0.6f);
        // Shares the fire's x and z, because the tripod and pot are built around their own origin.
        // Move both together, or the pot no longer hangs over the flames.
        decor.Add(TemplateParts.Shared("cauldron", Cauldron), -1.6f, 0.6f);
        decor.AddSolid(TemplateParts.Shared("drying rack", DryingRack), -1.8f, 4.6f, 10);
        decor.AddSolid(TemplateParts.Shared("drying rack", DryingRack), 5, -1, 80);
        decor.AddSolid(Landmarks.Sack, 3.9f, 0.8f);
        decor.AddLanternPost(1.4f, -3.6f, 90);
        decor.AddEntranceMark(-15, "herb pole", EntranceMarks.Herbwife);
    }

    static void MillerCamp(Decor decor)
    {
        decor.AddTrail(
            HearthClearing.Earth,
            new(0, 1.3f, -36),
            new(0, 1.3f, -10),
            new(0, 4.4f, 1),
            new(7, 1.3f, 9),
            new(30, 1.3f, 16)
        );
        decor.KeepClear(0, 1, 16, 16);
        decor.AddEntranceMark(-15, "lost wheel", EntranceMarks.Miller);
        decor.AddSolid(TemplateParts.Shared("miller's cart", Cart), 2.4f, 3.6f, 20);
        decor.AddFire(2.6f, -2.4f);
        decor.Add(TemplateParts.Shared("scarecrow", Scarecrow), 4.9f, -2.5f, 40);
        decor.AddTrail(Palette.Bone, new(4, 0.7f, 0.5f), new(3, 0.3f, -0.2f));
        // The yaw is worked out from x, so the sacks turn differently without a third number: 4.6
        // gives 230, 5.1 gives 255 and -0.6 gives -30.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(4.6f, 1.2f), (5.1f, 0.6f), (-0.6f, 4.8f)])
            decor.AddSolid(Landmarks.Sack, x, z, x * 50, 1.2f);
        // One angle both places a fence piece on the ring and turns it, so every piece faces the
        // centre in the same way. The uneven list leaves wide gaps, such as -10 to 100, instead of
        // a closed ring.
        foreach (var yaw in (ReadOnlySpan<float>)[-70, -50, -10, 100, 120, 215, 235])
        {
            var at = Angles.Direction(yaw) * 6.2f;
            // The ring has a radius of 6.2 around (0, 1), the same centre as the KeepClear call,
            // hence the 1 added to z.
            decor.AddSolid(Landmarks.Fence, at.X, at.Z + 1, yaw);
        }
    }

    /// <summary>Faces -z.</summary>
    static void Scarecrow(MeshBuilder builder)
    {
        // The using declaration lasts to the end of the method, so every part below shares the 6
        // degree tilt around z.
        using var lean = builder.At(default, new Vector3(0, 0, 6));
        var coat = Color.FromHex("#4C6488");
        builder.Pole(Timber.Bark, default, new(0, 2.2f, 0), 0.05f);
        // The straw reaches 1.05 to each side and the coat sleeve only 0.8, which leaves 0.25 of
        // straw showing as hands.
        builder.Pole(Carpentry.Straw, new(-1.05f, 1.85f, 0), new(1.05f, 1.85f, 0), 0.07f);
        builder.Pole(coat, new(-0.8f, 1.85f, 0), new(0.8f, 1.85f, 0), 0.13f);
        builder.Block(coat, new(0, 1.45f, 0), new(0.7f, 0.95f, 0.34f), 0.75f);
        builder.Block(Palette.Rust, new(0.14f, 1.3f, -0.16f), new(0.2f, 0.22f, 0.04f));
        // Rises from 0.7 to 1.05, while the coat's lower edge is at 1.45 - 0.475 = 0.975, so the
        // straw ends inside the coat and no gap shows.
        builder.Turned(Carpentry.Straw, new(0, 0.7f, 0), 6, new(0.32f, 0), new(0.16f, 0.35f));
        builder.Stone(Palette.Bone, new(0, 2.2f, 0), new Vector3(0.46f), 1);
        builder.Turned(Timber.Bark, new(0, 2.36f, 0.04f), 7, new(0.42f, 0), new(0.18f, 0.08f), new(0.04f, 0.42f));
    }

    static void Tracks(MeshBuilder builder)
    {
        builder.Color = Color.FromHex("#A8B8CC");
        // Two strips 0.14 wide, 1 apart, made of 36 quads each. A quad's far edge uses the same z
        // as the next one's near edge, so the strip has no breaks.
        foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            for (var z = -36f; z < 0; z++)
                builder.Quad(
                    At(z, side - 0.07f),
                    At(z + 1, side - 0.07f),
                    At(z + 1, side + 0.07f),
                    At(z, side + 0.07f)
                );

        // Both runners follow one sine curve and differ only by the offset. At z = 0 the sine is
        // 0, so the tracks end centred on x = 0; the height of 0.06 lifts them off the ground.
        static Vector3 At(float z, float offset) => new(MathF.Sin(z * 0.3f) * 1.6f + offset, 0.06f, z);
    }

    /// <summary>A cone of felt with its door towards -z.</summary>
    static void Tent(MeshBuilder builder)
    {
        ReadOnlySpan<Color> bands = [Felt * 0.85f, Palette.Amber * 0.85f, Felt, Palette.Bone * 0.9f, Felt * 1.1f];
        // One more height than there are bands, since band i spans heights i to i + 1. Add to both
        // lists together.
        ReadOnlySpan<float> heights = [0, 0.6f, 0.8f, 2, 2.15f, 3.3f];
        for (var i = 0; i < bands.Length; i++)
        {
            builder.Color = bands[i];
            // Every ring lies on the line radius = 2.2 - 0.6 * height, so neighbouring bands meet
            // exactly. The radius is 2.2 at the ground and 0.22 at 3.3, where the uncapped top
            // stays open.
            builder.Lathe(
                [new(2.2f - heights[i] * 0.6f, heights[i]), new(2.2f - heights[i + 1] * 0.6f, heights[i + 1])],
                10,
                capped: false
            );
        }
        builder.Color = Color.FromHex("#1C1824");
        // The dark door lies just outside the felt so that the two don't cover each other: at
        // height 1.7 the cone's radius is 1.18 and the door's tip is at 1.24.
        builder.Sheet(new(-0.65f, 0, -2.12f), new(0, 1.7f, -1.24f), new(0.65f, 0, -2.12f), new(0, 0, -2.26f));
        builder.Color = Timber.Bark;
        // Each pole starts 2.3 out and ends 0.3 beyond the axis on the other side, so all five
        // cross at a height of about 3.7, above the felt's top at 3.3.
        for (var i = 0; i < 5; i++)
            builder.Post(
                Angles.Direction(i * 72) * 2.3f,
                Angles.Direction(i * 72) * -0.3f + new Vector3(0, 4.2f, 0),
                0.06f,
                0.035f,
                4
            );
    }

    static void Cauldron(MeshBuilder builder)
    {
        builder.Color = Timber.Bark;
        for (var i = 0; i < 3; i++)
            builder.Post(Angles.Direction(i * 120 + 45), new Vector3(0, 2.2f, 0), 0.04f, 0.03f, 4);
        builder.Color = Palette.Slate;
        builder.Lathe([new(0.2f, 0.75f), new(0.48f, 0.95f), new(0.42f, 1.3f)], 8, capped: false);
        builder.Color = Color.FromHex("#8CD070");
        // A flat disc just below the rim at 1.3. The pot is uncapped, so this is what closes it
        // from above.
        builder.Lathe([new(0.42f, 1.26f), new(0, 1.26f)], 8, capped: false);
    }

    static void DryingRack(MeshBuilder builder)
    {
        builder.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
            builder.Post(new Vector3(x, 0, 0), new Vector3(x, 1.8f, 0), 0.06f, 0.05f, 5);
        builder.Post(new Vector3(-1.35f, 1.7f, 0), new Vector3(1.35f, 1.7f, 0), 0.04f, 0.04f, 5);
        ReadOnlySpan<Color> herbs = [Palette.Moss * 1.3f, Color.FromHex("#A88CC4"), Palette.Amber];
        // Colours repeat every three bundles and lengths every two, so all six differ. The bundles
        // run evenly from x = -0.95 to 0.95, inside the posts at 1.2.
        for (var i = 0; i < 6; i++)
        {
            builder.Color = herbs[i % herbs.Length];
            builder.Post(
                new Vector3(i * 0.38f - 0.95f, 1.7f, 0),
                new Vector3(i * 0.38f - 0.95f, 1 - i % 2 * 0.15f, 0),
                0.03f,
                0.17f,
                5
            );
        }
    }

    /// <summary>It has lost a wheel and leans on the axle.</summary>
    static void Cart(MeshBuilder builder)
    {
        // Everything in this block is placed relative to the tilted cart bed, so the load, shafts
        // and remaining wheel lean with it.
        using (builder.At(new Vector3(0, 0.62f, 0), new Vector3(-14, 0, 4)))
        {
            Landmarks.Planks(builder, default, 3, 1.7f, Timber.Wood);
            foreach (var z in (ReadOnlySpan<float>)[-0.85f, 0.85f])
            {
                using (builder.At(new Vector3(0, 0.28f, z), new Vector3(90, 0, 0)))
                    Landmarks.Planks(builder, default, 3, 0.55f, Timber.Wood * 1.1f);
                builder.Post(new Vector3(-1.4f, 0, z * 0.7f), new Vector3(-3, -0.3f, z * 0.6f), 0.06f, 0.05f, 5);
            }
            builder.Color = Timber.Bark;
            using (builder.At(new Vector3(0.2f, -0.1f, 1)))
                Landmarks.Wheel(builder, 0.7f, 8);
            builder.Color = Palette.Stone;
            // The millstone: 0.68 in radius, with its top sinking from 0.36 near the middle to 0.1
            // at the centre.
            using (builder.At(new Vector3(0.7f, 0.04f, 0)))
                builder.Lathe([new(0.68f, 0), new(0.68f, 0.34f), new(0.14f, 0.36f), new(0, 0.1f)], 12, capped: false);
            builder.Color = Color.White * 1.25f;
            for (var i = 0; i < 3; i++)
                using (builder.At(new Vector3(-1.1f + i % 2 * 0.6f, 0, i * 0.42f - 0.42f)))
                    builder.Add(Landmarks.Sack);
        }
        builder.Color = Timber.Bark;
        // Placed after the tilted block has ended, so the lost wheel is measured from the ground
        // and lies nearly flat, turned 88 degrees.
        using (builder.At(new Vector3(0.5f, 0.08f, -1.7f), new Vector3(88, 0, 0)))
            Landmarks.Wheel(builder, 0.7f, 8);
    }
}
