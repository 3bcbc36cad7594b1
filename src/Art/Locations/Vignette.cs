using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>
/// Darkens the corners of a camera's picture, below the interface, which leads the eye to the player. It covers only the corners: a
/// layer over the whole picture would cost a software renderer a millisecond.
/// </summary>
static class Vignette
{
    const float Strength = 0.38f;

    static readonly Color Shade = Color.FromHex("#080E1C");

    static readonly Material Material = new("vignette")
    {
        Blend = Blend.Transparent,
        VisibleSides = Sides.Both,
        TestsDepth = false,
        Order = 1000,
    };

    public static void AddTo(Camera camera)
    {
        // Anywhere in view, so that it is not culled.
        var holder = camera.Object.AddChild("vignette", new Vector3(0, 0, 20));
        holder.Layer = Layers.Effects;
        var corners = holder.AddComponent(new MeshRenderer(TemplateParts.Shared("vignette", Draw), Material));
        (corners.CastsShadow, corners.ReceivesShadow) = (false, false);
    }

    /// <summary>Rings between an ellipse that touches the edges and the corners.</summary>
    static void Draw(MeshBuilder mesh)
    {
        const int steps = 8;
        const int rings = 4;
        foreach (var (x, y) in Carpentry.Corners(Vector2.One))
            for (var ring = 0; ring < rings; ring++)
            for (var step = 0; step < steps; step++)
            {
                var first = mesh.VertexCount;
                mesh.Quad(At(step, ring), At(step + 1, ring), At(step + 1, ring + 1), At(step, ring + 1));
                mesh.Paint((at, _, _) => Shade.WithAlpha(AlphaAt(at)), first);

                Vector3 At(int along, int outward)
                {
                    var (sin, cos) = MathF.SinCos(along * MathF.PI / 2 / steps);
                    var inner = new Vector2(cos, sin);
                    var edge = inner / Math.Max(cos, sin);
                    var point = Vector2.Lerp(inner, edge, (float)outward / rings);
                    return new Vector3(point.X * x, point.Y * y, 0);
                }
            }
    }

    static float AlphaAt(Vector3 at)
    {
        var outward = Math.Clamp((at.Length() - 1) / 0.41f, 0, 1);
        return Strength * outward * (2 - outward);
    }
}
