using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>A trimmed spruce in a tub. Its one addition is the heap of gifts.</summary>
static class FestiveTree
{
    public static StructureModel Model { get; } =
        new("festive_tree", new Vector3(1.4f, 2.2f, 1.4f), DrawTree)
        {
            Additions = [DrawGifts],
            Behaviour = static build => new ChristmasTreeChestController { GiftsGo = build.Parts.Additions[0] },
        };

    static void DrawTree(MeshBuilder mesh)
    {
        mesh.Turned(Carpentry.Plank, Vector3.Zero, 8, new(0.2f, 0), new(0.26f, 0.3f));
        mesh.Pole(Timber.Bark, Vector3.Zero, Vector3.UnitY * 0.7f, 0.08f);
        for (var tier = 0; tier < 3; tier++)
        {
            var (foot, radius) = (Vector3.UnitY * (0.6f + tier * 0.4f), 0.7f - tier * 0.17f);
            mesh.Color = Palette.Spruce * (1.2f + tier * 0.15f);
            mesh.Post(foot, foot + Vector3.UnitY * 0.75f, radius, 0, 7);
            for (var i = 0; i < 5; i++)
            {
                mesh.Color = i % 2 == 0 ? Palette.Amber : Palette.Bone;
                mesh.Ball(foot + Angles.Direction(i * 72 + tier * 30) * radius * 0.95f, new Vector3(0.12f));
            }
        }
        mesh.Ball(Vector3.UnitY * 2.15f, new Vector3(0.16f));
    }

    static void DrawGifts(MeshBuilder mesh)
    {
        for (var i = 0; i < 4; i++)
        {
            var size = new Vector3(0.26f + i % 2 * 0.08f);
            var center = Angles.Direction(110 + i * 50) * 0.62f + Vector3.UnitY * size.Y / 2;
            mesh.Block(i % 2 == 0 ? Palette.Rust : Palette.Moss, center, size);
            mesh.Block(Palette.Bone, center, size * new Vector3(0.2f, 1.04f, 1.04f));
        }
    }
}
