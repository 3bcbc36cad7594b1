/*
 * Builds the meshes of a bottle, a salve box, a spyglass and a zither from primitive shapes added
 * to the caller's MeshBuilder. The builder's current colour applies to the shapes added after it
 * is set, so each colour assignment has to stay ahead of its shapes.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Remedies and instruments that start an action when used.</summary>
static class Gear
{
    public static void SpruceTonic(MeshBuilder item)
    {
        item.Color = ItemColors.Green;
        item.Lathe([new(0.06f, 0), new(0.085f, 0.05f), new(0.08f, 0.15f), new(0.03f, 0.21f), new(0.035f, 0.27f)], 8);
        item.Color = ItemColors.Cord;
        item.Post(new Vector3(0, 0.21f, 0), new Vector3(0, 0.23f, 0), 0.04f, 0.04f, 8);
        item.Color = Timber.Cut;
        item.Post(new Vector3(0, 0.27f, 0), new Vector3(0, 0.31f, 0), 0.024f, 0.03f, 6);
    }

    public static void Salve(MeshBuilder item)
    {
        item.Color = ItemColors.BirchBark;
        item.Post(Vector3.Zero, new Vector3(0, 0.1f, 0), 0.11f, 0.11f, 10);
        item.Color = ItemColors.BarkInside;
        item.Post(new Vector3(0, 0.08f, 0), new Vector3(0, 0.11f, 0), 0.118f, 0.118f, 10);
        item.Color = Palette.Amber;
        item.Ball(new Vector3(0, 0.11f, 0), new Vector3(0.2f, 0.07f, 0.2f));
    }

    public static void Spyglass(MeshBuilder item)
    {
        // Each section starts where the previous one ends, so moving a joint means changing two
        // numbers.
        Weapons.Rod(item, Metals.Brass, -0.2f, -0.08f, 0.02f);
        Weapons.Rod(item, Metals.Brass, -0.08f, 0.04f, 0.028f);
        Weapons.Rod(item, ItemColors.Leather, 0.04f, 0.2f, 0.037f);
        Weapons.Rod(item, Metals.Brass, 0.2f, 0.24f, 0.044f);
        Weapons.Rod(item, Palette.Snow, 0.24f, 0.242f, 0.034f);
    }

    public static void Zither(MeshBuilder item)
    {
        item.Color = Timber.Wood;
        item.Box(Vector3.Zero, new Vector3(0.5f, 0.05f, 0.26f));
        item.Color = Carpentry.Soot;
        // The box is 0.05 high around the origin, so its top lies at 0.025; ending the dark disc
        // at 0.027 keeps the two faces out of one plane.
        item.Post(Vector3.Zero, new Vector3(0, 0.027f, 0), 0.06f, 0.06f, 10);
        item.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-0.2f, 0.2f])
            item.Box(new Vector3(x, 0.035f, 0), new Vector3(0.03f, 0.025f, 0.22f));
        item.Color = Palette.Bone;
        // Five strings run at z from -0.08 to 0.08, level with the tops of the two bridges.
        for (var i = -2; i <= 2; i++)
            item.Post(new Vector3(-0.22f, 0.05f, i * 0.04f), new Vector3(0.22f, 0.05f, i * 0.04f), 0.004f, 0.004f, 4);
    }
}
