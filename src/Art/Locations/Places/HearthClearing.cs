using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Homestead;
using Emberhold.Art.Nature;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Locations.Places;

/// <summary>The player's home: a clearing in the spruce forest, with an old camp around the fire ring.</summary>
static class HearthClearing
{
    public static readonly Color Earth = Color.FromHex("#86694A");

    public static void Register(AssetLibrary assets)
    {
        Decor.Register(
            assets,
            "spruce_woods",
            static decor =>
                decor.Root.AddComponent(
                    new Surroundings(
                        [.. Forest.Spruces, .. Forest.Spruces, .. Forest.Pines, Forest.Birches[0]],
                        Forest.Undergrowth,
                        Litter.Low
                    )
                    {
                        IsOpen = static at => at.Z < 0 && MathF.Abs(at.X + 12) < 3 && at.Z < -38,
                    }
                )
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
            static decor => decor.AddSolid(TemplateParts.Shared("old stump", static () => Trees.Stump(10)), scale: 1.4f)
        );
    }

    /// <summary>Laid out in world coordinates, around the fire ring at (-5, -5).</summary>
    static void Camp(Decor decor)
    {
        decor.AddTrail(
            Earth,
            new(1, 1.6f, -1),
            new(-5, 3.4f, -5),
            new(-8, 1.3f, -10),
            new(-8, 1.2f, -16),
            new(-12.5f, 1.1f, -25),
            new(-10.5f, 1.1f, -34),
            new(-12, 1.3f, -52)
        );
        decor.KeepClear(-5, -5, 5, 5);
        var seat = TemplateParts.Shared("seat", CampfireMeshes.Seat);
        decor.AddSolid(seat, -5.6f, -2.7f, -12, 0.9f);
        decor.AddSolid(seat, -7.4f, -5.3f, 86, 0.9f);
        decor.AddSolid(TemplateParts.Shared("woodpile", Stores.Woodpile), -8.6f, -1.6f, -40);
        decor.AddSolid(TemplateParts.Shared("waystone", Landmarks.Waystone), -10.4f, -11.5f, 30);
        decor.Root.AddLamp(new Vector3(-10.4f, 1.5f, -11.5f), Palette.Amber, 5, 1.2f);
    }
}
