/*
 * Draws small item models by adding coloured primitives to the MeshBuilder that the caller passes
 * in. Each method stands alone and keeps nothing. Changes of position, angle or scale are made
 * with At, whose result has to be disposed to end them, hence the using statements.
 */
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Vault;

/// <summary>Models of the items that are found in the Seed Vault.</summary>
static class VaultItems
{
    public static void Fuse(MeshBuilder item)
    {
        // The body runs from 0.05 to 0.29 and so ends inside the two brass caps, which cover 0 to
        // 0.07 and 0.27 to 0.34. The amber band is 0.003 wider than the body, so that it shows on
        // the surface.
        item.Pole(Palette.Bone, new(0, 0.05f, 0), new(0, 0.29f, 0), 0.058f, 8);
        item.Pole(Palette.Amber, new(0, 0.14f, 0), new(0, 0.2f, 0), 0.061f, 8);
        foreach (var y in (ReadOnlySpan<float>)[0, 0.27f])
            item.Pole(Metals.Brass, new(0, y, 0), new(0, y + 0.07f, 0), 0.066f, 8);
    }

    public static void RimeCap(MeshBuilder item)
    {
        // Holds until the end of the method, so the whole drawing is scaled to 0.4.
        using var _ = item.At(default, scale: 0.4f);
        VaultModels.DrawCaps(item, 1, VaultModels.RimeGlow);
    }

    /// <summary>Faces +z, centred on the head.</summary>
    public static void SporeMask(MeshBuilder item)
    {
        item.Color = ItemColors.Leather;
        item.Ball(new(0, 0, 0.03f), new(0.28f, 0.27f, 0.27f));
        item.Post(new(0, -0.05f, 0.12f), new(0, -0.1f, 0.23f), 0.07f, 0.05f, 7);
        item.Pole(Metals.Brass, new(0, -0.09f, 0.21f), new(0, -0.115f, 0.265f), 0.062f, 8);
        foreach (var x in (ReadOnlySpan<float>)[-0.058f, 0.058f])
        {
            item.Pole(Metals.Brass, new(x, 0.03f, 0.1f), new(x * 1.1f, 0.03f, 0.165f), 0.048f, 8);
            // The lens is narrower than its brass ring but ends 0.005 further out, so it shows in
            // front of the ring instead of being hidden inside it.
            item.Pole(VaultModels.RimeGlow, new(x, 0.03f, 0.1f), new(x * 1.1f, 0.03f, 0.17f), 0.035f, 8);
        }
    }

    public static void Barley(MeshBuilder item)
    {
        for (var ear = -1; ear <= 1; ear++)
        {
            // Three stalks at -17, 0 and 17 degrees. The tilt ends with each pass of the loop, so
            // the angles do not add up.
            using var _ = item.At(default, new(0, 0, ear * 17));
            item.Pole(Carpentry.Straw * 0.9f, new(0, -0.15f, 0), new(0, 0.3f, 0), 0.007f, 4);
            item.Color = Color.FromHex("#E2BC5C");
            // Ten grains in five pairs: i % 2 picks the side and the whole-number division i / 2
            // the row. Grain 7 sits at x 0.018 and height 0.27, tilted by -22 degrees.
            for (var i = 0; i < 10; i++)
                using (item.At(new(i % 2 * 0.036f - 0.018f, 0.15f + i / 2 * 0.04f, 0), new(0, 0, 22 - i % 2 * 44)))
                    item.Ball(default, new(0.034f, 0.065f, 0.03f), 0);
        }
    }

    public static void Bread(MeshBuilder item)
    {
        item.Turned(
            Color.FromHex("#B57B3C"),
            default,
            10,
            new(0.17f, 0),
            new(0.19f, 0.05f),
            new(0.13f, 0.11f),
            new(0, 0.13f)
        );
        // The outer cuts lie 0.008 lower than the middle one, to follow the curve of the loaf.
        for (var i = -1; i <= 1; i++)
            item.Block(
                Carpentry.Straw * 1.2f,
                new(i * 0.07f, 0.118f - Math.Abs(i) * 0.008f, 0),
                new(0.022f, 0.025f, 0.17f)
            );
    }
}
