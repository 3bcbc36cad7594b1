/*
 * Extends MeshBuilder with the small building blocks of wooden structures, next to a shared set of
 * colours. The drawing helpers set the builder's current colour and leave it set, so code that
 * follows them must choose its own colour again. Boards works through Block and Shade, and Legs
 * through Corners and Pole, so a change to one of the simple helpers also reaches those. Corners
 * and Ring draw nothing and only return positions.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Parts;

/// <summary>Colours and shapes shared by the structure models.</summary>
static class Carpentry
{
    public static readonly Color Plank = Color.FromHex("#A67F52");
    public static readonly Color Withy = Color.FromHex("#AD9668");
    public static readonly Color Straw = Color.FromHex("#C2A862");
    public static readonly Color Clay = Color.FromHex("#9C7658");
    public static readonly Color Soil = Color.FromHex("#4A3A2C");
    public static readonly Color Iron = Color.FromHex("#454C55");
    public static readonly Color Steel = Color.FromHex("#9FAAB5");
    public static readonly Color Soot = Color.FromHex("#22211F");

    /// <summary>Varies a colour's brightness repeatably, so that neighbouring boards and stones differ.</summary>
    public static Color Shade(Color color, int index) => color * (0.86f + (index * 37 + 11) % 9 * 0.032f);

    public static void Block(this MeshBuilder mesh, Color color, Vector3 center, Vector3 size, float top = 1)
    {
        mesh.Color = color;
        mesh.Box(center, size, top);
    }

    public static void Pole(this MeshBuilder mesh, Color color, Vector3 from, Vector3 to, float radius, int sides = 5)
    {
        mesh.Color = color;
        mesh.Post(from, to, radius, radius * 0.92f, sides);
    }

    public static void Stone(this MeshBuilder mesh, Color color, Vector3 center, Vector3 size, int seed)
    {
        mesh.Color = Shade(color, seed);
        mesh.Rock(center, size, seed, detail: 0);
    }

    /// <summary>A log with a pale cut face at both ends.</summary>
    public static void Beam(this MeshBuilder mesh, Color bark, Vector3 from, Vector3 to, float radius)
    {
        mesh.Color = bark;
        mesh.Post(from, to, radius, radius, 6, capped: false);
        mesh.Color = Timber.Cut;
        // The cut faces are flat cones that stick out by a fifth of the radius, so the log ends up
        // slightly longer than the distance given. The two ends must differ, since normalizing a
        // zero vector gives NaN.
        var tip = Vector3.Normalize(to - from) * radius * 0.2f;
        mesh.Post(from, from - tip, radius, 0, 6, capped: false);
        mesh.Post(to, to + tip, radius, 0, 6, capped: false);
    }

    /// <summary>Fills a box with boards that lie side by side along an axis.</summary>
    public static void Boards(this MeshBuilder mesh, Color color, Vector3 center, Vector3 size, Vector3 axis, int count)
    {
        // The axis must be a positive unit vector along x, y or z, as it serves as a mask. With
        // size (2, 0.1, 1), the x axis and 4 boards, the pitch is 0.5, each board is 0.482 wide
        // and the centres lie at -0.75, -0.25, 0.25 and 0.75.
        var pitch = size * axis / count;
        var board = size * (Vector3.One - axis) + pitch - axis * 0.018f;
        for (var i = 0; i < count; i++)
            mesh.Block(Shade(color, i), center + pitch * (i - (count - 1) / 2f), board);
    }

    /// <summary>Four legs under the corners of a rectangle, splayed outwards at the ground.</summary>
    public static void Legs(this MeshBuilder mesh, Vector2 half, float height, float radius, float splay = 1)
    {
        foreach (var (x, z) in Corners(half))
            mesh.Pole(Timber.Wood, new(x * splay, 0, z * splay), new(x, height, z), radius);
    }

    public static (float X, float Z)[] Corners(Vector2 half) =>
        [(-half.X, -half.Y), (half.X, -half.Y), (half.X, half.Y), (-half.X, half.Y)];

    /// <summary>Returns points on a horizontal circle, starting at +z.</summary>
    public static IEnumerable<(int Index, Vector3 Point)> Ring(int count, float radius, float height) =>
        Enumerable
            .Range(0, count)
            .Select(i =>
                (
                    i,
                    new Vector3(
                        MathF.Sin(i * MathF.Tau / count) * radius,
                        height,
                        MathF.Cos(i * MathF.Tau / count) * radius
                    )
                )
            );

    public static void Turned(
        this MeshBuilder mesh,
        Color color,
        Vector3 at,
        int sides,
        params ReadOnlySpan<Vector2> profile
    )
    {
        // The discard-like variable holds the transform until the method returns, so the lathe is
        // still drawn at the given place.
        using var _ = mesh.At(at);
        mesh.Color = color;
        mesh.Lathe(profile, sides);
    }
}
