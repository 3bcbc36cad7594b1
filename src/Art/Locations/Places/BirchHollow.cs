/*
 * Registers the birch wood surroundings and the "elder_birch" decor, whose layout runs in
 * ElderBirch when the decor is built. ElderBirch places everything around one centre at x 4, z 4:
 * the trunk, three crowns, the stone ring, the cleared area and the leaves. Trunk and RuneStone
 * only build meshes around their own origin, so moving the tree means changing the coordinates in
 * ElderBirch and not the meshes.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>A golden birch wood around an ancient tree in a ring of rune stones.</summary>
static class BirchHollow
{
    static readonly Color Gold = Color.FromHex("#E0A83C");

    public static void Register(AssetLibrary assets)
    {
        Surroundings.Register(
            assets,
            "birch_woods",
            static () =>
                new([.. Forest.Birches, .. Forest.Birches, Forest.Spruces[0]], Forest.Undergrowth, Litter.Leafy)
                {
                    IsOpen = Surroundings.SouthTrail,
                }
        );
        Decor.Register(assets, "elder_birch", ElderBirch);
    }

    /// <summary>Laid out in world coordinates.</summary>
    static void ElderBirch(Decor decor)
    {
        decor.AddTrail(
            Color.FromHex("#8A8062"),
            new(0, 1.2f, -46),
            new(0, 1.1f, -27),
            new(-4, 1, -18),
            new(-1, 1, -9),
            new(-2, 1.2f, -3),
            new(2, 1.4f, 2)
        );
        decor.AddTrail(Color.FromHex("#886F3C"), new Vector3(4, 4.6f, 4));
        decor.KeepClear(4, 4, 12, 12);
        decor.AddWaystone(2.2f, -24);
        decor.AddSolid(TemplateParts.Shared("elder trunk", Trunk), 4, 4, size: new Vector2(1.5f));
        for (var i = 0; i < 3; i++)
        {
            var crown = decor.Root.AddMesh(
                Forest.Birches[i % 2],
                new Vector3(4, 0.9f, 4),
                material: TemplateParts.Swaying
            );
            // The yaws come to -55, 45 and 145 degrees, so the tilted crowns lean apart and the
            // first and third, which use the same birch, don't coincide.
            crown.Transform.LocalAngles = new Vector3(24, 45 + (i - 1) * 100, 0);
            crown.Transform.LocalScale = new Vector3(1.15f, 0.9f, 1.15f);
        }
        // Starting at 1 leaves out the place at 225 degrees, so seven stones fill an eight-place
        // ring with one gap.
        for (var i = 1; i < 8; i++)
        {
            var (yaw, seed) = (225 + i * 45, i % 3);
            var at = new Vector3(4, 0, 4) + Angles.Direction(yaw) * 4.7f;
            // The name holds the seed because each seed gives a different mesh; stones with the
            // same seed use the same name.
            decor.AddSolid(
                TemplateParts.Shared($"rune stone {seed}", builder => RuneStone(builder, seed)),
                at.X,
                at.Z,
                35 + i * 17 % 30
            );
        }
        // With no acceleration, the negative speed makes the leaves sink: 0.8 for a life of 6 is
        // 4.8, about the 4.6 they start above the ground.
        var leaves = Gatherables.Burst(Gold, 0) with
        {
            Loops = true,
            Prewarm = true,
            Rate = 12,
            Life = 6,
            Speed = -0.8f,
            Spread = 10,
            Area = new Vector3(4, 0.5f, 4),
            Spin = (-200, 200),
            Acceleration = default,
            Turbulence = 0.6f,
            WindFactor = 0.5f,
        };
        decor.Root.AddChild("falling leaves", new Vector3(3, 4.6f, 3)).AddComponent(new Particles(leaves));
    }

    static void Trunk(MeshBuilder builder)
    {
        builder.Color = Color.FromHex("#D6D0C0");
        builder.Lathe([new(0.95f, 0), new(0.68f, 0.4f), new(0.58f, 1.5f), new(0.52f, 2.7f), new(0.3f, 3.5f)], 8);
        for (var i = 0; i < 6; i++)
        {
            var (near, far) = (Angles.Direction(i * 62), Angles.Direction(i * 62 + 22));
            builder.Tube(
                [near * 0.45f + new Vector3(0, 0.45f, 0), near * 1.05f + new Vector3(0, 0.1f, 0), far * 1.9f],
                [0.3f, 0.2f, 0.04f],
                5
            );
            // Only even roots get a bough, which gives three, at 22, 146 and 270 degrees.
            if (i % 2 == 0)
                builder.Post(new Vector3(0, 2.5f, 0), far * 1.5f + new Vector3(0, 4.3f, 0), 0.26f, 0.1f, 5);
        }
        // Painted before the slate marks are added, so they keep their plain colour. The blend
        // reaches the pale bark at a height of about 0.64.
        builder.Paint((at, _, color) => Color.Lerp(Timber.Bark, color, at.Y * 1.4f + 0.1f));
        builder.Color = Palette.Slate;
        // Turning 137.5 degrees per step keeps the marks from lining up, and the shrinking offset
        // follows the trunk's taper.
        for (var i = 0; i < 20; i++)
            using (builder.At(new Vector3(0, 0.7f + i * 0.1f, 0), new Vector3(0, i * 137.5f, 0)))
                builder.Box(new Vector3(0, 0, 0.55f - i * 0.005f), new Vector3(0.24f, 0.05f, 0.08f));
    }

    static void RuneStone(MeshBuilder builder, int seed)
    {
        var height = 1.5f + seed * 0.35f;
        builder.Color = Palette.Stone;
        // The centre is lowered by 0.1, so the foot sits below the ground at any height.
        builder.Box(new Vector3(0, height / 2 - 0.1f, 0), new Vector3(1, height, 0.55f), new Vector2(0.62f, 0.9f));
        builder.Shake(0.06f, seed);
        builder.Paint(static (at, _, color) => Color.Lerp(Palette.Moss, color, at.Y + 0.4f));
        // The strokes come after the shake and the moss, which would otherwise bend and tint them.
        builder.Color = Palette.Bone;
        var middle = new Vector3(0, height * 0.55f, -0.31f);
        builder.Post(middle - new Vector3(0, 0.35f, 0), middle + new Vector3(0, 0.35f, 0), 0.03f, 0.03f, 4);
        // A stone has seed + 1 side strokes, at alternating sides: seed 2 gives left, right, left
        // in x.
        for (var i = 0; i <= seed; i++)
            builder.Post(
                middle + new Vector3(0, i * 0.12f - 0.1f, 0),
                middle + new Vector3(i % 2 * 0.4f - 0.2f, i * 0.12f + 0.12f, 0),
                0.03f,
                0.03f,
                4
            );
    }
}
