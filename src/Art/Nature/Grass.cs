using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Wind-animated meadow grass.</summary>
public static class Grass
{
    const float Patch = 10;
    const int TuftsPerPatch = 800;

    /// <summary>Draw distance in metres.</summary>
    const float DrawDistance = 36;

    static readonly Material Blades = MakeBlades();

    /// <param name="density">0 for bare ground, 1 for a full meadow.</param>
    public static void Sow(SceneObject parent, float size, int seed, Func<Vector3, float> density)
    {
        var random = new RandomSource(seed);
        for (var x = -size / 2; x < size / 2; x += Patch)
        for (var z = -size / 2; z < size / 2; z += Patch)
        {
            var builder = new GrassBuilder(random.Range(1, 1 << 20));
            for (var i = 0; i < TuftsPerPatch; i++)
            {
                var at = new Vector3(x + random.Range(0, Patch), 0, z + random.Range(0, Patch));
                // Vary the density in broad patches.
                var drift = 0.55f + 0.45f * MathF.Sin(at.X * 0.7f + seed) * MathF.Sin(at.Z * 0.6f);
                if (random.Value < density(at) * drift)
                    builder.Tuft(at, random.Range(0.18f, 0.42f), brightness: random.Range(0.85f, 1.15f));
            }
            var patch = new SceneObject("grass");
            patch.AddComponent(
                new MeshRenderer(builder.Build("grass"), Blades) { CastsShadow = false, DrawDistance = DrawDistance }
            );
            patch.SetParent(parent);
        }
    }

    static Material MakeBlades()
    {
        var blades = new Material("grass", "meadow grass")
        {
            Color = Color.FromHex("#76804A"),
            VisibleSides = Sides.Both,
        };
        blades.Values.Set("_FadeDistance", DrawDistance);
        return blades;
    }
}
