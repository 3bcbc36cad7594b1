/*
 * Builds the meshes of four debris structures and gives each the junk controller as its behaviour.
 * All lists them through Junk, which pairs an id and a size with a drawing callback, so geometry
 * is made only when a callback is handed a MeshBuilder. The callbacks place primitives directly
 * and open a scope with At where a group must share an offset and a tilt. Wreck is a public
 * scatter of broken boards that Beams also uses as its bottom layer.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Construction;

/// <summary>Debris that the player clears away.</summary>
static class JunkModels
{
    static readonly Color Weathered = Color.Lerp(Timber.Wood, Palette.Stone, 0.35f) * 0.85f;

    public static IEnumerable<StructureModel> All =>
        [
            Junk("junk_beams", new(1.6f, 0.9f, 1.4f), Beams),
            Junk("junk_rubble", new(1.4f, 0.8f, 1.3f), Rubble),
            Junk("junk_cart", new(1.7f, 1, 1.3f), Cart),
            Junk("junk_ward", new(0.9f, 1.3f, 0.9f), BurntWard),
        ];

    static StructureModel Junk(string id, Vector3 size, Action<MeshBuilder> draw) =>
        new(id, size, draw) { Behaviour = static _ => new JunkStructureController() };

    /// <summary>The broken look of furniture.</summary>
    public static void Wreck(MeshBuilder mesh)
    {
        // Remainders of the index give repeatable variety: lengths cycle through 0.5, 0.66 and
        // 0.82, and the last angle alternates between 8 and 18.
        foreach (var (i, point) in Carpentry.Ring(7, 0.36f, 0.1f))
            using (mesh.At(point, new(i % 3 * 9, i * 77, 8 + i % 2 * 10)))
                mesh.Block(Carpentry.Shade(Timber.Wood, i), default, new(0.5f + i % 3 * 0.16f, 0.05f, 0.15f));
        mesh.Stone(Palette.Stone, new(0.05f, 0.08f, 0), new(0.36f, 0.24f, 0.3f), 5);
    }

    static void Beams(MeshBuilder mesh)
    {
        Wreck(mesh);
        mesh.Beam(Weathered, new(-0.8f, 0.14f, 0.3f), new(0.75f, 0.14f, 0.55f), 0.13f);
        mesh.Beam(Timber.Bark, new(-0.6f, 0.12f, -0.65f), new(0.45f, 0.48f, 0.75f), 0.12f);
        mesh.Beam(Weathered * 1.15f, new(0.75f, 0.12f, -0.6f), new(-0.5f, 0.85f, 0.45f), 0.11f);
        mesh.Stone(Palette.Moss, new(-0.5f, 0.12f, -0.1f), new(0.6f, 0.3f, 0.5f), 2);
        mesh.Stone(Palette.Moss, new(0.55f, 0.1f, 0.1f), new(0.45f, 0.24f, 0.4f), 6);
    }

    static void Rubble(MeshBuilder mesh)
    {
        mesh.Turned(Carpentry.Soot * 1.5f, default, 8, new(0.68f, 0.04f), new(0.2f, 0.2f));
        foreach (var (i, point) in Carpentry.Ring(8, 0.5f, 0.14f))
            mesh.Stone(Palette.Stone, point, new Vector3(0.42f, 0.34f, 0.38f) * (0.7f + i % 3 * 0.22f), i);
        // Each block sits 0.24 above the last, is 0.23 tall and loses 0.22 of length, so the third
        // is 0.41 long. The growing angles make the stack lean.
        for (var i = 0; i < 3; i++)
            using (mesh.At(new(0.12f - i * 0.07f, 0.25f + i * 0.24f, 0.3f), new(0, i * 14, i * 4)))
                mesh.Block(Carpentry.Shade(Palette.Stone, i), default, new(0.85f - i * 0.22f, 0.23f, 0.42f), 0.95f);
        mesh.Pole(Carpentry.Clay, new(-0.55f, 0.3f, -0.35f), new(0.1f, 0.34f, -0.15f), 0.15f, 4);
    }

    static void Cart(MeshBuilder mesh)
    {
        // This scope tilts the bed with its sides, shafts and cog. The wheels are drawn after it
        // closes, so their angles don't depend on the bed's.
        using (mesh.At(new(0.15f, 0.42f, 0), new(-17, 0, 10)))
        {
            mesh.Boards(Weathered, default, new(1.2f, 0.06f, 0.9f), Vector3.UnitZ, 4);
            mesh.Boards(Weathered, new(0, 0.2f, 0.45f), new(1.2f, 0.36f, 0.05f), Vector3.UnitY, 2);
            mesh.Boards(Weathered, new(0.6f, 0.2f, 0), new(0.05f, 0.36f, 0.9f), Vector3.UnitY, 2);
            mesh.Block(Weathered, new(0.2f, 0.11f, -0.45f), new(0.8f, 0.16f, 0.05f));
            foreach (var z in (ReadOnlySpan<float>)[-0.3f, 0.3f])
                mesh.Pole(Timber.Bark, new(0.5f, -0.07f, z), new(-1.1f, -0.07f, z), 0.04f);
            using (mesh.At(new(0.2f, 0.07f, 0.05f), new(80, 0, 0), 1.2f))
                Metals.Cog(mesh, Palette.Rust);
        }
        using (mesh.At(new(0.25f, 0.46f, 0.62f), new(82, 0, 0)))
            Wheel(mesh);
        using (mesh.At(new(-0.3f, 0.1f, -0.5f), new(6, 0, 4)))
            Wheel(mesh);
    }

    static void Wheel(MeshBuilder mesh)
    {
        // An array, because each rim point is read twice by index; the modulo joins the last point
        // to the first. The hub runs along y, so callers choose the pose by tilting: 82 is nearly
        // upright, 6 nearly flat.
        var rim = Carpentry.Ring(8, 0.42f, 0).Select(spoke => spoke.Point).ToArray();
        for (var i = 0; i < rim.Length; i++)
        {
            mesh.Pole(Palette.Rust * 0.85f, rim[i], rim[(i + 1) % rim.Length], 0.05f, 4);
            mesh.Pole(Weathered, default, rim[i], 0.025f, 3);
        }
        mesh.Pole(Timber.Bark, new(0, -0.08f, 0), new(0, 0.08f, 0), 0.09f);
    }

    static void BurntWard(MeshBuilder mesh)
    {
        StationModels.WardPost(mesh, Carpentry.Soot * 1.4f, 1.25f);
        // Marks where the skull's vertices begin, so that Paint darkens those and leaves the post,
        // already drawn in a soot colour, as it is.
        var skull = mesh.VertexCount;
        using (mesh.At(new(0.3f, 0.14f, -0.5f), new(0, -30, 35), 1.7f))
            Trophies.BoarSkull(mesh);
        mesh.Paint((_, _, color) => Color.Lerp(color, Carpentry.Soot, 0.5f), skull);
    }
}
