using System.Numerics;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Locations.Places;

/// <summary>Meshes that several places share.</summary>
static class Landmarks
{
    /// <summary>A cairn with a lantern niche on top.</summary>
    public static void Waystone(MeshBuilder builder)
    {
        for (var i = 0; i < 4; i++)
        {
            builder.Color = Palette.Stone * (0.86f + i % 2 * 0.14f);
            builder.Rock(
                new Vector3(0, 0.15f + i * 0.3f, 0),
                new Vector3(1.25f - i * 0.19f, 0.5f, 1.15f - i * 0.17f),
                40 + i,
                0.15f
            );
        }
        builder.Color = Palette.Amber * 1.25f;
        builder.Box(new Vector3(0, 1.4f, 0), new Vector3(0.24f, 0.32f, 0.24f));
        builder.Color = Palette.Slate;
        builder.Box(new Vector3(0, 1.64f, 0), new Vector3(0.36f, 0.16f, 0.36f), top: 0.25f);
    }
}
