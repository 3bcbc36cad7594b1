using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Nature;

/// <summary>Level ground to walk on, and hills around it that nobody reaches.</summary>
public static class Ground
{
    static readonly Color Grass = Color.FromHex("#5E6B41");
    static readonly Color DryGrass = Color.FromHex("#7C7A4A");
    static readonly Color Earth = Color.FromHex("#5B4A38");

    /// <summary>A square of flat land whose colours change from place to place; bare earth where it is worn.</summary>
    public static Mesh Meadow(float size, int seed, Func<Vector3, float> worn)
    {
        const float cell = 2.5f;
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        var cells = (int)(size / cell);
        for (var x = 0; x < cells; x++)
        for (var z = 0; z < cells; z++)
        {
            var corner = new Vector3(x * cell - size / 2, 0, z * cell - size / 2);
            var (right, far) = (new Vector3(cell, 0, 0), new Vector3(0, 0, cell));
            builder.Color = ColorAt(corner + (right + far * 2) / 3);
            builder.Triangle(corner, corner + far, corner + right + far);
            builder.Color = ColorAt(corner + (right * 2 + far) / 3);
            builder.Triangle(corner, corner + right + far, corner + right);
        }
        return builder.Build("meadow");

        Color ColorAt(Vector3 at)
        {
            var patches = MathF.Sin(at.X * 0.21f + seed) * MathF.Sin(at.Z * 0.17f - seed) * 0.5f + 0.5f;
            var green = Color.Lerp(Grass, DryGrass, patches * 0.8f + random.Range(-0.12f, 0.12f));
            return Color.Lerp(green, Earth, worn(at) + random.Range(-0.08f, 0.08f));
        }
    }

    /// <summary>A ring of ridges, each farther one higher.</summary>
    public static Mesh Hills(float near, int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        const int parts = 48;
        for (var ridge = 0; ridge < 3; ridge++)
        {
            var (distance, height) = (near * (1 + ridge * 0.75f), 5f + ridge * 13);
            var tops = new float[parts];
            for (var i = 0; i < parts; i++)
                tops[i] =
                    height * (0.65f + 0.45f * MathF.Sin(i * (0.55f + ridge * 0.2f) + seed) + random.Range(0, 0.35f));
            builder.Color = Color.Lerp(Palette.Spruce, Palette.Stone, ridge * 0.3f);
            for (var i = 0; i < parts; i++)
            {
                var next = (i + 1) % parts;
                var (a, b) = (Around(i, distance), Around(i + 1, distance));
                var (c, d) = (Around(i + 1, distance * 1.45f), Around(i, distance * 1.45f));
                c.Y = Math.Max(tops[next], 0.5f);
                d.Y = Math.Max(tops[i], 0.5f);
                builder.Quad(a, d, c, b);
            }
        }
        return builder.Build("hills");

        static Vector3 Around(int part, float distance) =>
            Platform.Scenes.Angles.Direction(part % parts * 360f / parts) * distance - new Vector3(0, 0.1f, 0);
    }
}
