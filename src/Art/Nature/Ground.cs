using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Meshes for flat ground and backdrop hills.</summary>
public static class Ground
{
    static readonly Color Grass = Color.FromHex("#5E6B41");
    static readonly Color DryGrass = Color.FromHex("#7C7A4A");
    static readonly Color Earth = Color.FromHex("#7A6246");

    /// <summary>
    /// A flat square, tessellated more finely at the centre. Vertex colours blend grass and worn earth; perturbed
    /// normals fake relief.
    /// </summary>
    public static Mesh Meadow(float size, int seed, Func<Vector3, float> worn)
    {
        const int cells = 48;
        var builder = new MeshBuilder();
        for (var x = 0; x < cells; x++)
        for (var z = 0; z < cells; z++)
        {
            var (a, b, c, d) = (Corner(x, z), Corner(x, z + 1), Corner(x + 1, z + 1), Corner(x + 1, z));
            // Alternate the diagonal to avoid visible lines.
            if ((x + z) % 2 == 0)
                (a, b, c, d) = (b, c, d, a);
            Side(a, b, c);
            Side(a, c, d);
        }
        builder.Paint((at, _, shade) => shade * ColorAt(at));
        var meadow = builder.Build("meadow");
        meadow.SetPositions(Array.ConvertAll(meadow.Positions.ToArray(), static at => at with { Y = 0 }));
        meadow.RecalculateBounds();
        return meadow;

        Vector3 Corner(int x, int z)
        {
            var off = MeshBuilder.Scatter(new Vector3(x, 0, z), seed);
            var isEdge = x is 0 or cells || z is 0 or cells;
            var shake = isEdge ? 0 : 0.3f;
            var (atX, wide) = Along(x + off.X * shake);
            var (atZ, deep) = Along(z + off.Z * shake);
            return new Vector3(atX, off.Y * 0.05f * MathF.Min(wide, deep), atZ);
        }

        // Coordinate of a grid line and the spacing to the next.
        (float At, float Next) Along(float line)
        {
            var fraction = line * 2 / cells - 1;
            return (
                size / 2 * fraction * (0.45f + 0.55f * fraction * fraction),
                size / cells * (0.45f + 1.65f * fraction * fraction)
            );
        }

        void Side(Vector3 a, Vector3 b, Vector3 c)
        {
            builder.Color = Color.White * (1 + 0.05f * MeshBuilder.Scatter(a + b + c, seed).X);
            builder.Triangle(a, b, c);
        }

        Color ColorAt(Vector3 at)
        {
            var patches = MathF.Sin(at.X * 0.21f + seed) * MathF.Sin(at.Z * 0.17f - seed) * 0.5f + 0.5f;
            var spots = MathF.Sin(at.X * 0.9f - seed) * MathF.Sin(at.Z * 0.8f + seed);
            var green = Color.Lerp(Grass, DryGrass, patches * 0.8f + spots * 0.15f);
            return Color.Lerp(green, Earth, worn(at) + spots * 0.1f);
        }
    }

    /// <summary>An uneven patch of bare ground, which ties an object to the ground that it stands on.</summary>
    public static void AddBed(MeshBuilder builder, Vector3 center, float radius, Color color, int seed)
    {
        const int sides = 9;
        var rim = new Vector3[sides];
        for (var i = 0; i < sides; i++)
        {
            var reach = radius * (1 + 0.28f * MeshBuilder.Scatter(new Vector3(i), seed).X);
            rim[i] = center + Angles.Direction(i * 360f / sides) * reach;
            rim[i].Y += 0.014f;
        }
        for (var i = 0; i < sides; i++)
        {
            builder.Color = color * (1 + 0.1f * MeshBuilder.Scatter(new Vector3(i), seed).Y);
            builder.Triangle(center + new Vector3(0, 0.05f, 0), rim[i], rim[(i + 1) % sides]);
        }
    }

    /// <summary>Concentric ridges that rise with distance.</summary>
    public static Mesh Hills(float near, int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        const int parts = 48;
        for (var ridge = 0; ridge < 3; ridge++)
        {
            var (distance, height) = (near * (1 + ridge * 0.44f), 5f + ridge * 12);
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
            Angles.Direction(part % parts * 360f / parts) * distance - new Vector3(0, 0.1f, 0);
    }
}
