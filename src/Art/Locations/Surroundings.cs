using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>
/// Scenery sized to the location: woods beyond the border and clutter on the ground. It has a random generator of its own, so
/// changing it never moves a generated object. Its decor must stand at the origin.
/// </summary>
/// <param name="trees">Drawn with equal chance; list a mesh twice to make it more common.</param>
/// <param name="clutter">Square patches of <see cref="Litter.Patch"/> metres.</param>
sealed class Surroundings(Mesh[] trees, Mesh[] undergrowth, Mesh[] clutter) : Component, ILocationPart
{
    const float Spacing = 2.9f;

    /// <summary>Positions to leave empty, such as trails and water.</summary>
    public Func<Vector3, bool> IsOpen { get; init; } = static _ => false;

    public static void Register(AssetLibrary assets, string name, Func<Surroundings> create) =>
        Decor.Register(assets, name, decor => decor.Root.AddComponent(create()));

    /// <summary>The gap in the woods where the trail leaves to the south.</summary>
    public static bool SouthTrail(Vector3 position) => position.Z < -20 && MathF.Abs(position.X) < 2.6f;

    public void Init(LocationController location)
    {
        var (size, random) = (location.Description, new RandomSource(location.LocationModel.Seed));
        var extent = new Vector2(size.ChunksCountX, size.ChunksCountZ) * size.ChunkScale / 2;
        AddHorizon(location.ViewDescription.BorderColor);
        foreach (var cell in Grid(extent, Spacing))
        {
            var at = cell + new Vector3(random.Range(-1f, 1f), 0, random.Range(-1f, 1f));
            var beyond = Math.Max(MathF.Abs(at.X) - size.MaxBorderX, MathF.Abs(at.Z) - size.MaxBorderZ);
            if (beyond < 0.8f || IsOpen(at))
                continue;
            if (beyond > location.Generator.ExitWallDistance + 0.5f && random.Value < 0.8f)
                Plant(trees, at, random.Range(0.6f, 0.95f), TemplateParts.Swaying);
            else if (beyond < 10)
                Plant(undergrowth, at, random.Range(0.8f, 1.4f), TemplateParts.Lit);
        }
        if (clutter.Length == 0)
            return;
        foreach (var cell in Grid(extent - new Vector2(Litter.Patch * 2), Litter.Patch).Where(cell => !IsOpen(cell)))
        {
            var patch = Object.AddMesh(clutter[random.Range(0, clutter.Length)], cell, random.Range(0, 4) * 90);
            (patch.CastsShadow, patch.DrawDistance) = (false, 45);
        }

        void Plant(Mesh[] meshes, Vector3 at, float scale, Material material) =>
            Object.AddMesh(meshes[random.Range(0, meshes.Length)], at, random.Range(0f, 360f), scale, material).Tint =
                Color.White * random.Range(0.74f, 0.95f);
    }

    static IEnumerable<Vector3> Grid(Vector2 extent, float spacing)
    {
        for (var x = spacing / 2 - extent.X; x < extent.X; x += spacing)
        for (var z = spacing / 2 - extent.Y; z < extent.Y; z += spacing)
            yield return new Vector3(x, 0, z);
    }

    /// <summary>A plane below the terrain, seen past its edge when the camera zooms out.</summary>
    void AddHorizon(Color color)
    {
        var plane = Object.AddMesh(Mesh.Square, new Vector3(0, -0.7f, 0), scale: 400);
        plane.Transform.LocalAngles = new Vector3(90, 0, 0);
        (plane.Tint, plane.CastsShadow, plane.ReceivesShadow) = (color, false, false);
    }
}
