/*
 * Registers three icons whose models are built in code. Register stores a loader for each path;
 * when it runs, ModelPicture.SharedIcon draws the mesh or returns the sprite it already has. The
 * shapes use units far larger than those of the items, which does not matter because the renderer
 * scales each model to fit.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Icons of resources that are no items, rendered like those of items, under "Icons/Resources/".</summary>
static class ResourceIcons
{
    const int Size = 96;

    public static void Register(AssetLibrary assets)
    {
        Add("energy", Bolt, new Vector3(12, -24, 0));
        Add("research_points", Book, new Vector3(48, -20, 0));
        Add("points", Star, new Vector3(14, -20, 0));

        // The same name forms both the asset path and the cache key, so it has to be unique here.
        void Add(string name, Action<MeshBuilder> draw, Vector3 cameraAngles) =>
            assets.Add(
                $"Icons/Resources/{name}",
                () =>
                    ModelPicture.SharedIcon(
                        $"Icons/Resources/{name}",
                        Size,
                        () => TemplateParts.Shared($"resource {name}", draw),
                        cameraAngles
                    )
            );
    }

    static void Bolt(MeshBuilder mesh)
    {
        mesh.Color = Palette.Amber;
        mesh.Extrude([new(4, 21), new(-6, 9), new(1, 9), new(-2, 0), new(9, 13), new(2, 13), new(10, 21)], 5);
    }

    static void Book(MeshBuilder mesh)
    {
        // Builds both halves from one description: the sign mirrors the positions and the tilt of
        // 9 degrees.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            using var _ = mesh.At(default, new Vector3(0, 0, side * 9));
            mesh.Block(Palette.Rust, new(side * 3.1f, 0, 0), new(6.2f, 0.35f, 8.6f));
            mesh.Block(Palette.Bone, new(side * 2.8f, 0.7f, 0), new(5.6f, 1.1f, 7.8f), 0.96f);
            // The fourth line is shorter, like the end of a paragraph.
            for (var line = 0; line < 4; line++)
                mesh.Block(
                    Palette.Stone,
                    new(side * 2.9f, 1.27f, 2.1f - line * 1.4f),
                    new(line == 3 ? 2.4f : 3.8f, 0.06f, 0.4f)
                );
        }
        mesh.Block(Palette.Amber, new(0.3f, 1.3f, -2.2f), new(0.8f, 0.2f, 6));
    }

    /// <summary>A four-pointed star with a ridge along each arm.</summary>
    static void Star(MeshBuilder mesh)
    {
        const int corners = 8;
        mesh.Color = Palette.Amber;
        for (var i = 0; i < corners; i++)
        {
            var (from, to) = (Corner(i), Corner(i + 1));
            mesh.Triangle(new Vector3(0, 0, -3), from, to);
            // Swapped corners turn this face backwards, so the star is closed on both sides.
            mesh.Triangle(new Vector3(0, 0, 3), to, from);
        }

        static Vector3 Corner(int index)
        {
            // Even corners are arm tips at radius 10, odd ones notches at 4.4. Corner 8 is a full
            // turn and meets corner 0.
            var (sin, cos) = MathF.SinCos(index * MathF.Tau / corners);
            return new Vector3(sin, cos, 0) * (index % 2 == 0 ? 10 : 4.4f);
        }
    }
}
