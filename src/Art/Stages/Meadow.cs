using Emberhold.Art.Nature;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Backdrop for model stages: a meadow in front of a forest.</summary>
static class Meadow
{
    const float Size = 60;

    /// <param name="worn">0 for tall grass, 1 for bare earth.</param>
    public static void Build(SceneObject root, float worn)
    {
        root.AddComponent(
            new MeshRenderer(Ground.Meadow(160, 2, _ => worn), new Material("lit")) { CastsShadow = false }
        );
        Grass.Sow(new SceneObject("grass", root), Size, 4, _ => 1 - worn * 1.4f);
        Litter.Strew(new SceneObject("litter", root), Size, 5, static _ => false);
        Forest.Grow(new SceneObject("forest", root), 22, 60, 260, seed: 6, static at => at.Z < 8);
        new SceneObject("hills", root).AddComponent(
            new MeshRenderer(Ground.Hills(75, 5), new Material("lit")) { CastsShadow = false }
        );
    }
}
