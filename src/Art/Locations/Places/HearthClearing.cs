/*
 * Registers the woods, the camp and two single props of the home clearing in the asset library,
 * under fixed string keys. Register hands over factories rather than finished objects, so a lambda
 * or Camp runs only when its factory is called. Camp then places everything on the Decor it is
 * given, with shared meshes from Landmarks.
 */
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;

namespace Emberhold.Art.Locations.Places;

/// <summary>The player's home: a clearing in the spruce forest, with an old camp around the fire ring.</summary>
static class HearthClearing
{
    public static readonly Color Earth = Color.FromHex("#655E48");

    public static void Register(AssetLibrary assets)
    {
        // Spruces are listed twice, which weights the tree list towards them; of the birches only
        // the first model is used.
        Surroundings.Register(
            assets,
            "spruce_woods",
            static () =>
                new(
                    [.. Forest.Spruces, .. Forest.Spruces, .. Forest.Pines, Forest.Birches[0]],
                    Forest.Undergrowth,
                    Litter.Low
                )
                {
                    IsOpen = Surroundings.SouthTrail,
                }
        );
        Decor.Register(assets, "home_camp", Camp);
        Decor.Register(
            assets,
            "fallen_trunk",
            static decor => decor.AddSolid(TemplateParts.Shared("fallen trunk", static () => Trees.FallenTrunk(3)))
        );
        Decor.Register(
            assets,
            "old_stump",
            // Round, so that characters slide past it.
            static decor =>
                decor.AddSolid(
                    TemplateParts.Shared("old stump", static () => Trees.Stump(10)),
                    scale: 1.4f,
                    radius: 0.36f
                )
        );
    }

    /// <summary>Laid out in world coordinates, around the fire ring at (-4.5, -4.5).</summary>
    static void Camp(Decor decor)
    {
        // The middle number of a trail point is a width, not a height: it grows to 2.9 where the
        // trail passes the fire ring.
        decor.AddTrail(
            Earth,
            new(-0.5f, 1.2f, 2),
            new(-1.2f, 1.1f, -1),
            new(-4.5f, 2.9f, -4.5f),
            new(-7, 1.1f, -8.5f),
            new(-8, 1, -16),
            new(-3, 1, -25),
            new(-4, 1, -34),
            new(0, 1.2f, -42),
            new(0, 1.2f, -56)
        );
        decor.KeepClear(-3.2f, -5, 8, 6);
        // Both seats stand 2.5 from the middle of the ring, at offsets (-0.7, 2.4) and (-2.5,
        // -0.2).
        decor.AddSolid(Landmarks.Seat, -5.2f, -2.1f, -14, 0.9f);
        decor.AddSolid(Landmarks.Seat, -7, -4.7f, 86, 0.9f);
        decor.AddSolid(Landmarks.Fence, -8, -0.8f, 20);
        decor.AddWaystone(-9.4f, -9.6f);
    }
}
