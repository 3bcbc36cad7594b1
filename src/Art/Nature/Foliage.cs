using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Covers ellipsoid clumps with leaf quads.</summary>
/// <param name="shade">Colour between the leaves.</param>
/// <param name="light">Colour of the topmost leaves.</param>
sealed class Foliage(MeshBuilder builder, RandomSource random, Color shade, Color light)
{
    readonly List<(Vector3 Middle, Vector3 Half)> clumps = [];

    public void Add(Vector3 middle, Vector3 half) => clumps.Add((middle, half));

    /// <summary>Builds all clumps and returns the positions and directions of their leaves.</summary>
    /// <param name="count">Leaves per clump, before those inside other clumps are dropped.</param>
    /// <param name="down">Coverage: 1 is the upper hemisphere, 2 the whole clump.</param>
    public List<(Vector3 At, Vector3 Direction)> Grow(int count, float length, float down)
    {
        var leaves = new List<(Vector3, Vector3)>();
        foreach (var (middle, half) in clumps)
        {
            var core = builder.VertexCount;
            builder.Ball(middle, half * 1.65f, detail: 0);
            builder.Paint((_, normal, _) => Color.Lerp(shade, light, 0.15f + normal.Y * 0.35f), core);
            for (var i = 0; i < count; i++)
            {
                // Jittered Fibonacci sphere.
                var height = Math.Clamp(1 - down * (i + random.Range(-0.6f, 1.6f)) / count, -0.97f, 0.97f);
                var direction =
                    Angles.Direction(i * 137.5f + random.Range(-24f, 24f)) * MathF.Sqrt(1 - height * height)
                    + new Vector3(0, height, 0);
                var at = middle + direction * half;
                if (clumps.Exists(other => ((at - other.Middle) / other.Half).LengthSquared() < 0.75f))
                    continue;
                leaves.Add((at, direction));
                builder.Color = Color.Lerp(shade, light, 0.6f + direction.Y * 0.3f + random.Range(-0.15f, 0.15f));
                Leaf(at, direction, length * random.Range(0.8f, 1.2f));
            }
        }
        return leaves;
    }

    /// <summary>The tip points outwards and down.</summary>
    void Leaf(Vector3 at, Vector3 direction, float length)
    {
        var side = Vector3.Normalize(new Vector3(direction.Z, 0.01f, -direction.X));
        var down = Vector3.Normalize(Vector3.Cross(direction, side));
        if (down.Y > 0)
            (down, side) = (-down, -side);
        var slant = random.Range(-0.5f, 0.5f);
        (down, side) = (Vector3.Normalize(down + side * slant), Vector3.Normalize(side - down * slant));
        side *= length * 0.55f;
        builder.Quad(at - down * length * 0.8f, at + side, at + down * length + direction * length * 0.3f, at - side);
    }
}
