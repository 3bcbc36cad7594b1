/*
 * Scatters blades by appending three vertices and three colours per blade to two parallel lists,
 * which Build then turns into a mesh. Build does not empty the lists, so a second call returns the
 * earlier tufts as well. All random values come from one seeded source, so reordering the draws
 * changes the grass for a given seed.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Builds tufts of single-triangle blades into one mesh for the "grass" shader. Use one mesh per patch of about ten
/// metres so that patches can be culled.
/// </summary>
public sealed class GrassBuilder(int seed)
{
    readonly RandomSource random = new(seed);
    readonly List<Vector3> positions = [];
    readonly List<Color> colors = [];

    public void Tuft(Vector3 foot, float height, int blades = 5, float width = 0.07f, float brightness = 1)
    {
        for (var i = 0; i < blades; i++)
        {
            var yaw = random.Range(0, MathF.Tau);
            var (sin, cos) = MathF.SinCos(yaw);
            var outward = new Vector3(sin, 0, cos);
            var side = new Vector3(cos, 0, -sin) * (width / 2);
            var tall = height * random.Range(0.6f, 1.1f);
            var start = foot + outward * (height * random.Range(0.02f, 0.25f));
            var tone = brightness * random.Range(0.88f, 1.08f);
            // For height 1, a blade is 0.6 to 1.1 tall and its tip leans outward by 0.35 of that.
            positions.AddRange([
                start - side,
                start + outward * (tall * 0.35f) + new Vector3(0, tall, 0),
                start + side,
            ]);
            colors.AddRange([new Color(0, tone, 1), new Color(1, tone, 1), new Color(0, tone, 1)]);
        }
    }

    public Mesh Build(string name)
    {
        var mesh = new Mesh(name);
        mesh.SetPositions(positions.ToArray());
        mesh.SetColors(colors.ToArray());
        mesh.SetTriangles(Enumerable.Range(0, positions.Count).ToArray());
        mesh.RecalculateBounds();
        // Must follow RecalculateBounds, which would overwrite the margin.
        mesh.Bounds = mesh.Bounds.Expanded(0.3f);
        return mesh;
    }
}
