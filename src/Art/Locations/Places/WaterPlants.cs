/*
 * Scatters clumps of plants around its object and picks each kind from the swamp noise at that
 * spot. Init only stores the location; Start does the work and needs Init to have run, or it adds
 * nothing. Meshes are shared by name, so only placement, turn and size vary between clumps of one
 * variant.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>Clumps of lily pads on open water and of sedge along the shore, around its object.</summary>
sealed class WaterPlants : Component, ILocationPart, IStart
{
    const int Clumps = 12;

    /// <summary>Swamp noise at the waterline; lower is deeper.</summary>
    const float Waterline = 0.72f;

    LocationController? location;

    public void Init(LocationController location) => this.location = location;

    /// <summary>The decor has its position by now.</summary>
    public void Start()
    {
        if (location is null)
            return;
        // Seeding from the position gives the same spot the same plants each time; X = 10 and Z =
        // 4 give 378.
        var random = new RandomSource((int)(Transform.Position.X * 31 + Transform.Position.Z * 17));
        for (var clump = 0; clump < Clumps; clump++)
        {
            // A golden-angle spiral: the square root keeps the density even, from 1.7 out for the
            // first clump to about 8.1 for the last.
            var offset = Angles.Direction(clump * 137.5f) * (2.4f * MathF.Sqrt(clump + 0.5f));
            var (yaw, scale) = (random.Range(0f, 360f), random.Range(0.8f, 1.3f));
            // Positive under water. Noise above 0.82 leaves the spot bare, below 0.64 gives lily
            // pads, and between them sedge.
            var depth = Waterline - location.GeneratorNoise.GetSwampValue(Transform.Position + offset);
            if (depth < -0.1f)
                continue;
            var seed = clump % 3;
            var mesh =
                depth > 0.08f
                    ? TemplateParts.Shared($"lily pads {seed}", builder => LilyPads(builder, seed))
                    : TemplateParts.Shared("shore sedge", static () => MirePlants.Sedge(4));
            Object.AddMesh(mesh, offset + new Vector3(0, 0.02f, 0), yaw, scale).CastsShadow = false;
        }
    }

    static void LilyPads(MeshBuilder builder, int seed)
    {
        var random = new RandomSource(seed + 3);
        for (var i = 0; i < 6; i++)
        {
            // The root is zero for the first pad, so it lies in the middle, where the flower is
            // added.
            var at = Angles.Direction(i * 137.5f + seed * 50) * (0.45f * MathF.Sqrt(i));
            using var _ = builder.At(at, new Vector3(0, random.Range(0f, 360f), 0));
            var radius = random.Range(0.16f, 0.3f);
            builder.Color = Color.FromHex("#62804A") * random.Range(0.85f, 1.15f);
            builder.Polygon([
                default,
                .. Enumerable.Range(0, 7).Select(corner => Angles.Direction(corner * 53) * radius),
            ]);
            builder.Color = Palette.Bone;
            if (i == 0)
                builder.Lathe([new(0.04f, 0), new(0.12f, 0.09f), new(0, 0.05f)], 5, capped: false);
        }
    }
}
