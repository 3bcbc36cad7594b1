/*
 * Assembles iron and steel weapons from a few shared parts: Rod for anything round along z, Stock
 * for the wooden body with its trigger, and DrawBolt for ammunition. Plain and masterwork guns run
 * through the same Draw method with other colours, so a change of shape there affects both.
 * Barrels are drawn along z inside an At scope that lifts them above the stock. Rod and Stock
 * change the builder's Color, and shapes that follow directly inherit it.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Weapons of iron and steel. The grip is at the origin, they point along +z, and +y is up.</summary>
static class Weapons
{
    /// <summary>
    /// CrankGunBarrels draws around its own z axis, without this offset. Whoever places the barrels
    /// on the frame has to apply it, as CrankGun does, or they miss the housing.
    /// </summary>
    public static readonly Vector3 CrankAxle = new(0, 0.08f, 0);

    public static void BarbedSpear(MeshBuilder item)
    {
        Rod(item, Timber.Bark * 1.2f, -0.55f, 0.72f, 0.023f);
        Rod(item, ItemColors.DarkLeather, -0.12f, 0.12f, 0.029f);
        Rod(item, Carpentry.Iron, 0.6f, 0.86f, 0.03f, 0.018f);
        Rod(item, Carpentry.Steel, 0.84f, 1.08f, 0.05f, 0);
        // Two pairs of barbs slant backwards: the one that starts at z 0.76 ends at 0.65, 0.1 from
        // the axis.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        foreach (var z in (ReadOnlySpan<float>)[0.76f, 0.87f])
            item.Post(new(0, 0, z), new(0, side * 0.1f, z - 0.11f), 0.024f, 0, 4);
    }

    public static void Scythe(MeshBuilder item)
    {
        Rod(item, Timber.Wood, -0.45f, 0.85f, 0.024f);
        // The side handle takes its wood colour from the Rod before it, so it has to come before
        // the leather grip. It points to +y, opposite the blade.
        item.Post(new(0, 0, 0.24f), new(0, 0.13f, 0.24f), 0.02f, 0.024f, 6);
        Rod(item, ItemColors.DarkLeather, -0.1f, 0.1f, 0.03f);
        Rod(item, Carpentry.Iron, 0.76f, 0.87f, 0.034f);
        // Spine and edge are paired by index and need equally many points. Four pairs give three
        // sheets, and the width shrinks from 0.13 at the shaft to about 0.01 at the tip.
        Vector3[] spine = [new(0, 0, 0.85f), new(0, -0.2f, 0.86f), new(0, -0.42f, 0.79f), new(0, -0.6f, 0.62f)];
        Vector3[] edge = [new(0, 0, 0.72f), new(0, -0.19f, 0.74f), new(0, -0.39f, 0.71f), new(0, -0.59f, 0.615f)];
        item.Tube(spine, [0.02f, 0.018f, 0.014f, 0.004f], 4);
        item.Color = Carpentry.Steel;
        for (var i = 1; i < spine.Length; i++)
            item.Sheet(spine[i - 1], spine[i], edge[i], edge[i - 1]);
    }

    public static void Arbalest(MeshBuilder item)
    {
        Stock(item, Timber.Wood, 0.52f);
        item.Color = Carpentry.Steel;
        // The ends are shared by the steel limb and both halves of the string, so the string stays
        // attached when they move. It meets at the nut, drawn back to z 0.1.
        Vector3 left = new(-0.36f, 0.06f, 0.33f),
            right = new(0.36f, 0.06f, 0.33f),
            nut = new(0, 0.085f, 0.1f);
        item.Tube(
            [left, new(-0.18f, 0.06f, 0.44f), new(0, 0.06f, 0.47f), new(0.18f, 0.06f, 0.44f), right],
            [0.012f, 0.022f, 0.028f, 0.022f, 0.012f],
            5
        );
        item.Color = Palette.Bone;
        item.Post(left, nut, 0.007f, 0.007f, 4);
        item.Post(right, nut, 0.007f, 0.007f, 4);
        // The bolt reaches 0.2 behind its origin, so its tail is at z 0.12, just in front of the
        // nut.
        using (item.At(new Vector3(0, 0.09f, 0.32f)))
            DrawBolt(item, barbed: false);
    }

    /// <summary>The small crossbow for the off hand.</summary>
    public static void BeltCrossbow(MeshBuilder item)
    {
        using (item.At(Vector3.Zero, scale: 0.55f))
            Arbalest(item);
    }

    public static void Scattergun(MeshBuilder item) => DrawScattergun(item, Timber.Wood, Carpentry.Iron);

    public static void MasterworkScattergun(MeshBuilder item) => DrawScattergun(item, Palette.Rust, Metals.Brass);

    public static void Mortar(MeshBuilder item) => DrawMortar(item, Timber.Wood, Carpentry.Iron);

    public static void MasterworkMortar(MeshBuilder item) => DrawMortar(item, Palette.Rust, Metals.Brass);

    public static void MasterworkBow(MeshBuilder item)
    {
        Tools.Bow(item);
        item.Color = Metals.Brass;
        // Brass sleeves of radius 0.043 enclose the grip of 0.037, and the end caps continue past
        // the limb tips from z 0.56 to 0.66. They rely on the dimensions in Tools.Bow.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            item.Post(new(0, 0, side * 0.08f), new(0, 0.02f, side * 0.19f), 0.043f, 0.035f, 6);
            item.Tube(
                [new(0, 0.12f, side * 0.44f), new(0, 0.17f, side * 0.56f), new(0, 0.11f, side * 0.66f)],
                [0.028f, 0.024f, 0.006f],
                6
            );
        }
    }

    public static void SignalPistol(MeshBuilder item)
    {
        item.Color = Timber.Wood;
        item.Tube([new(0, -0.08f, -0.04f), new(0, 0, -0.01f), new(0, 0.06f, 0.03f)], [0.03f, 0.023f, 0.027f], 6);
        item.Color = Carpentry.Iron;
        item.Post(new(0, 0.08f, 0), new(0, 0.125f, -0.03f), 0.012f, 0.007f, 4);
        item.Post(new(0, 0.05f, 0.06f), new(0, 0, 0.05f), 0.007f, 0.005f, 4);
        using (item.At(new Vector3(0, 0.07f, 0)))
        {
            Rod(item, Metals.Brass, 0, 0.22f, 0.033f);
            Rod(item, Palette.Rust * 1.2f, 0.2f, 0.25f, 0.04f);
            // A thin dark disc, 0.002 in front of the muzzle, suggests the bore without a hollow
            // barrel. Its smaller radius leaves a ring of the muzzle visible.
            Rod(item, Carpentry.Soot, 0.25f, 0.252f, 0.029f);
        }
    }

    public static void CrankGun(MeshBuilder item)
    {
        CrankGunFrame(item);
        using (item.At(CrankAxle))
            CrankGunBarrels(item);
    }

    public static void CrankGunBarrels(MeshBuilder item)
    {
        item.Color = Carpentry.Iron;
        // Six barrels, 60 degrees apart. Their outer reach of 0.052 + 0.018 = 0.07 fits inside the
        // frame's front ring of 0.08.
        for (var roll = 0; roll < 360; roll += 60)
            using (item.At(Vector3.Zero, new Vector3(0, 0, roll)))
                item.Post(new(0, 0.052f, 0.26f), new(0, 0.052f, 0.74f), 0.018f, 0.018f, 5);
    }

    public static void CrankGunFrame(MeshBuilder item)
    {
        Stock(item, Timber.Bark * 1.2f, 0.2f);
        using (item.At(CrankAxle))
        {
            Rod(item, Metals.Brass, 0.02f, 0.26f, 0.09f);
            Rod(item, Metals.Brass, 0.62f, 0.66f, 0.08f);
            // Takes the brass of the Rod above. Its lower end at y 0.065 is sunk into the housing,
            // which has a radius of 0.09.
            item.Box(new Vector3(0, 0.15f, 0.14f), new Vector3(0.05f, 0.17f, 0.1f));
            item.Color = Carpentry.Iron;
            // The crank leaves the housing sideways, bends up and ends in a thicker handle that
            // points outwards again.
            item.Tube(
                [new(0, 0, 0.08f), new(0.14f, 0, 0.08f), new(0.14f, 0.1f, 0.02f), new(0.22f, 0.1f, 0.02f)],
                [0.012f, 0.012f, 0.012f, 0.02f],
                5
            );
        }
    }

    public static void Bolts(MeshBuilder item) => DrawBundle(item, barbed: false);

    public static void BarbedBolts(MeshBuilder item) => DrawBundle(item, barbed: true);

    /// <summary>A cylinder or cone along z.</summary>
    public static void Rod(MeshBuilder item, Color color, float from, float to, float radius, float? endRadius = null)
    {
        item.Color = color;
        // Without an end radius the rod is a cylinder. An explicit 0 is kept, since only null is
        // replaced, and gives a point.
        item.Post(new Vector3(0, 0, from), new Vector3(0, 0, to), radius, endRadius ?? radius, 8);
    }

    static void DrawScattergun(MeshBuilder item, Color wood, Color metal)
    {
        Stock(item, wood, 0.38f);
        using (item.At(new Vector3(0, 0.085f, 0)))
        {
            Rod(item, metal, 0.02f, 0.52f, 0.032f);
            // The barrel flares from 0.032 to 0.075; the dark disc at its mouth has a radius of
            // 0.06 and leaves a metal rim.
            Rod(item, metal, 0.52f, 0.68f, 0.032f, 0.075f);
            Rod(item, Carpentry.Steel, 0.3f, 0.33f, 0.05f);
            Rod(item, Carpentry.Soot, 0.68f, 0.682f, 0.06f);
        }
    }

    static void DrawMortar(MeshBuilder item, Color wood, Color metal)
    {
        Stock(item, wood, 0.36f);
        using (item.At(new Vector3(0, 0.13f, 0)))
        {
            // The breech widens from 0.04 to the 0.095 of the barrel, where the next rod continues
            // without a step.
            Rod(item, metal, 0.04f, 0.14f, 0.04f, 0.095f);
            Rod(item, metal, 0.14f, 0.52f, 0.095f);
            Rod(item, Carpentry.Steel, 0.24f, 0.28f, 0.108f);
            Rod(item, Carpentry.Steel, 0.48f, 0.54f, 0.115f);
            Rod(item, Carpentry.Soot, 0.54f, 0.542f, 0.085f);
        }
    }

    /// <summary>
    /// The length is the z of the front end, not the total, as the butt starts at -0.3. It has to
    /// exceed 0.08, the point before it, or the tube would fold back.
    /// </summary>
    static void Stock(MeshBuilder item, Color wood, float length)
    {
        item.Color = wood;
        item.Tube(
            [
                new(0, -0.06f, -0.3f),
                new(0, -0.03f, -0.16f),
                new(0, 0.015f, -0.02f),
                new(0, 0.04f, 0.08f),
                new(0, 0.045f, length),
            ],
            [0.062f, 0.046f, 0.028f, 0.038f, 0.03f],
            6
        );
        item.Color = Carpentry.Iron;
        item.Post(new(0, 0.02f, 0.06f), new(0, -0.06f, 0.04f), 0.01f, 0.006f, 4);
    }

    static void DrawBundle(MeshBuilder item, bool barbed)
    {
        // The outer bolts lie 0.06 from the middle one and 0.03 further back, which gives the
        // bundle a stepped front.
        foreach (var y in (ReadOnlySpan<float>)[-0.06f, 0, 0.06f])
            using (item.At(new Vector3(0, y, -Math.Abs(y) / 2)))
                DrawBolt(item, barbed);
    }

    static void DrawBolt(MeshBuilder item, bool barbed)
    {
        Rod(item, Timber.Cut, -0.2f, 0.15f, 0.011f);
        Rod(item, barbed ? Palette.Rust * 1.2f : ItemColors.Leather, -0.2f, -0.1f, 0.026f, 0.011f);
        Rod(item, Carpentry.Steel, 0.14f, 0.23f, 0.022f, 0);
        // The barbs start inside the head and slant back to 0.034 from the axis, beyond the head's
        // radius of 0.022, so they stand out.
        if (barbed)
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                item.Post(new(0, 0, 0.16f), new(0, side * 0.034f, 0.085f), 0.012f, 0, 4);
    }
}
