using System.Numerics;
using Emberhold.Client.Scene.Locations;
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
        var circle = Enumerable
            .Range(0, CircleSegments + 1)
            .Select(i => Angles.Direction(i * 360f / CircleSegments) * radius)
            .ToList();
        Line(color, [.. circle.Select(point => center + point)]);
        Line(color, [.. circle.Select(point => center + new Vector3(point.X, point.Z, 0))]);
        Line(color, [.. circle.Select(point => center + new Vector3(0, point.X, point.Z))]);
    }
}

public static class DebugBounds
{
    /// <summary>Shows the twelve edges of a box for some seconds.</summary>
    public static void DrawBounds(Bounds bounds, float duration)
    {
        var draw = new DebugDraw("debug bounds");
        LineRenderer? line = null;
        for (var corner = 0; corner < 8; corner++)
        for (var axis = 1; axis < 8; axis *= 2)
            if ((corner & axis) == 0)
                line = draw.Line(new Color(0, 1, 0), Corner(corner), Corner(corner | axis));
        line!.After(duration, draw.Root.Destroy);

        Vector3 Corner(int bits) => bounds.Min + bounds.Size * new Vector3(bits & 1, bits >> 1 & 1, bits >> 2);
    }
}
