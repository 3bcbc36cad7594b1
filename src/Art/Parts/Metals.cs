/*
 * Draws small metal items into a builder that the caller supplies and later builds. Shapes come
 * first, and Shake or Paint then roughens or recolours them. Those passes are given no start
 * index, so they are not limited to the item's own vertices and the methods that use them expect a
 * builder with nothing else in it. Seeds are fixed, which makes an item look the same each time.
 * Both gears share Cog and differ in colour and finish.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Parts;

/// <summary>Ore, bars and machine parts.</summary>
static class Metals
{
    public static readonly Color Brass = Color.FromHex("#C9A65A");

    public static void BogOre(MeshBuilder item)
    {
        item.Color = Palette.Rust;
        item.Rock(new Vector3(0, 0.1f, 0), new Vector3(0.3f, 0.22f, 0.26f), 21, rough: 0.4f);
        item.Rock(new Vector3(0.17f, 0.06f, -0.1f), new Vector3(0.17f, 0.13f, 0.15f), 22, rough: 0.4f);
        item.Rock(new Vector3(-0.14f, 0.05f, -0.14f), new Vector3(0.13f, 0.1f, 0.12f), 23, detail: 0);
        item.Paint(
            static (_, normal, color) =>
                MeshBuilder.Scatter(normal, 1).X switch
                {
                    > 0.55f => Carpentry.Iron,
                    < -0.4f => Color.Lerp(color, Palette.Amber, 0.35f),
                    _ => color,
                }
        );
    }

    /// <summary>Dark bars with a crust of rust, so that a small icon does not look like steel.</summary>
    public static void Iron(MeshBuilder item)
    {
        foreach (var (bar, x) in (ReadOnlySpan<(int, float)>)[(0, -0.09f), (1, 0.09f)])
            using (item.At(new Vector3(x, 0.05f, 0), new(0, bar * 14 - 4, 0)))
            {
                item.Block(Carpentry.Iron * (1.25f - bar * 0.2f), default, new(0.13f, 0.08f, 0.38f), 0.75f);
                // The rust band is slightly wider and taller than the bar, so it shows on the
                // sides and top instead of coinciding with them. The lift of 0.004 keeps its
                // underside at -0.039, just inside the bar's -0.04. The bands sit at different
                // places along the two bars.
                item.Block(Palette.Rust * 0.75f, new(0, 0.004f, 0.06f - bar * 0.17f), new(0.14f, 0.086f, 0.13f), 0.75f);
            }
        item.Shake(0.012f, 3);
    }

    /// <summary>Two bars with a third across them.</summary>
    public static void Steel(MeshBuilder item)
    {
        (float X, float Y, float Angle)[] bars = [(-0.075f, 0.035f, 0), (0.075f, 0.035f, 6), (0, 0.105f, 55)];
        foreach (var (index, bar) in bars.Index())
            using (item.At(new Vector3(bar.X, bar.Y, 0), new(0, bar.Angle, 0)))
                item.Block(Carpentry.Shade(Carpentry.Steel * 1.25f, index), default, new(0.13f, 0.07f, 0.36f), 0.8f);
    }

    public static void RustyGear(MeshBuilder item)
    {
        Cog(item, Palette.Rust);
        item.Shake(0.006f, 3);
        item.Paint(static (at, _, color) => color * (0.95f + MeshBuilder.Scatter(at, 2).X * 0.22f));
    }

    public static void Gear(MeshBuilder item) => Cog(item, Brass);

    /// <summary>A gear wheel 0.32 m across, centred on the origin and facing -z.</summary>
    public static void Cog(MeshBuilder mesh, Color color)
    {
        const int Teeth = 9;
        var outline = new Vector2[Teeth * 4];
        for (var i = 0; i < outline.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / outline.Length);
            // Each tooth takes four points, two on the outer radius and two on the inner. With
            // nine teeth that makes 36 points, 10 degrees apart.
            outline[i] = new Vector2(sin, cos) * (i % 4 < 2 ? 0.16f : 0.12f);
        }
        mesh.Color = color;
        mesh.Extrude(outline, 0.04f);
        mesh.Pole(color * 0.8f, new(0, 0, -0.035f), new(0, 0, 0.035f), 0.06f, 8);
        // The axle hole is really a dark rod. It extends 0.002 beyond the hub at both ends, so its
        // faces do not coincide with the hub's and flicker.
        mesh.Pole(Carpentry.Soot, new(0, 0, -0.037f), new(0, 0, 0.037f), 0.028f, 6);
    }
}
