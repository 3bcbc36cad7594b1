/*
 * Draws coloured lines and wire spheres by adding line renderers to one root object, which each
 * instance creates in the current scene on construction.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Behaviours;

/// <summary>Wireframe shapes in world space for developer stages. They last until <see cref="Root"/> is destroyed.</summary>
/// <param name="width">Line width in metres.</param>
public sealed class DebugDraw(string name, float width = 0.03f)
{
    const int CircleSegments = 32;

    readonly Dictionary<Color, Material> materials = [];

    public SceneObject Root { get; } = World.Current.Scene.Create(name);

    public LineRenderer Line(Color color, params ReadOnlySpan<Vector3> points)
    {
        // Lines of one colour share a material, so changing the material of a returned line
        // recolours the others too.
        if (!materials.TryGetValue(color, out var material))
            materials[color] = material = new Material("unlit", "debug lines") { Color = color };
        var line = Root.AddComponent(
            new LineRenderer
            {
                Material = material,
                StartWidth = width,
                EndWidth = width,
            }
        );
        line.SetPoints(points);
        return line;
    }

    public void WireSphere(Color color, Vector3 center, float radius)
    {
        // 33 points in steps of 360 / 32 = 11.25 degrees: the last, at 360, falls on the first and
        // closes the ring.
        var circle = Enumerable
            .Range(0, CircleSegments + 1)
            .Select(i => Angles.Direction(i * 360f / CircleSegments) * radius)
            .ToList();
        Line(color, [.. circle.Select(point => center + point)]);
        // The ring lies flat in x and z, so its z becomes y here, and its x becomes y below, to
        // stand it upright.
        Line(color, [.. circle.Select(point => center + new Vector3(point.X, point.Z, 0))]);
        Line(color, [.. circle.Select(point => center + new Vector3(0, point.X, point.Z))]);
    }
}
