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
/// Scenery sized to the location: woods, banks and a belt of undergrowth beyond the border, thickets and clutter inside. It has a
/// random generator of its own, so changing it never moves a generated object, and no colliders. Its decor must stand at the
/// origin.
/// </summary>
/// <param name="trees">Drawn with equal chance; list a mesh twice to make it more common.</param>
/// <param name="clutter">Square patches of <see cref="Litter.Patch"/> metres.</param>
sealed class Surroundings(Mesh[] trees, Mesh[] undergrowth, Mesh[] clutter) : Component, ILocationPart
{
    const float Spacing = 2.9f;
    const float BeltSpacing = 1.3f;
    const float BankSpacing = 6.5f;
    const float EdgeSpacing = 0.75f;
    const float EdgeGap = 1.5f;

    /// <summary>Swamp noise where the ground is dry enough for undergrowth.</summary>
    const float ShoreNoise = 0.85f;

    static readonly Mesh[] EdgeStones = [EdgeStone(1), EdgeStone(2), EdgeStone(3)];
    static readonly Mesh EdgePost = TemplateParts.Shared(
        "edge post",
        static builder =>
        {
            builder.Pole(Color.FromHex("#6E5A48"), new(-0.1f, -0.6f, 0), new(0.16f, 0.5f, 0), 0.1f, 5);
            builder.Pole(Color.White, new(0.15f, 0.46f, 0), new(0.2f, 0.68f, 0), 0.12f, 5);
        }
    );

    Func<Vector3, bool> isWet = static _ => false;

    /// <summary>Placed beyond the exit walls, out of reach.</summary>
    public Mesh[] Banks { get; init; } = [Rocks.Bank(1), Rocks.Bank(2)];

    /// <summary>Grows inside, low enough to be walked through; the undergrowth if omitted.</summary>
    public Mesh[]? Thicket { get; init; }

    /// <summary>Brightness of the undergrowth, which keeps it behind what can be gathered.</summary>
    public float Shade { get; init; } = 0.75f;

    /// <summary>Plants in a group, from and below.</summary>
    public (int Min, int Max) ThicketSize { get; init; } = (6, 15);

    /// <summary>Positions to leave empty, such as trails and water.</summary>
    public Func<Vector3, bool> IsOpen { get; init; } = static _ => false;

    public static void Register(AssetLibrary assets, string name, Func<Surroundings> create) =>
        Decor.Register(assets, name, decor => decor.Root.AddComponent(create()));

    /// <summary>The gap in the woods where the trail leaves to the south.</summary>
    public static bool SouthTrail(Vector3 position) => position.Z < -20 && MathF.Abs(position.X) < 2.6f;

    public void Init(LocationController location)
    {
        var (size, random) = (location.Description, new RandomSource(location.LocationModel.Seed));
        isWet = position =>
            location.ViewDescription.GroundSwamp && location.GeneratorNoise.GetSwampValue(position) < ShoreNoise;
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
            else if (beyond < 10 && MathF.Abs(beyond - size.LeaveBorder) > 1.5f && !isWet(at))
                Plant(undergrowth, at, random.Range(0.8f, 1.4f), TemplateParts.Lit);
        }
        GrowBorder(location, random);
        AddEdge(
            new Vector2(size.MaxBorderX, size.MaxBorderZ) + new Vector2(size.LeaveBorder),
            location.ViewDescription.BorderColor,
            random
        );
        var thickets = Object.AddComponent(
            new Thickets(location, random, Thicket ?? undergrowth, ThicketSize, Shade, at => IsOpen(at) || isWet(at))
        );
        thickets.Grow();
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

    /// <summary>Plants a walkable belt of undergrowth along the border, and places banks behind the exit walls.</summary>
    void GrowBorder(LocationController location, RandomSource random)
    {
        var size = location.Description;
        var (half, wall) = (new Vector2(size.MaxBorderX, size.MaxBorderZ), location.Generator.ExitWallDistance);
        foreach (var cell in Grid(half + new Vector2(wall), BeltSpacing))
        {
            var at = cell + new Vector3(random.Range(-0.5f, 0.5f), 0, random.Range(-0.5f, 0.5f));
            var beyond = Math.Max(MathF.Abs(at.X) - half.X, MathF.Abs(at.Z) - half.Y);
            var drift = MathF.Sin(at.X * 0.55f + 1) * MathF.Sin(at.Z * 0.5f);
            var mesh = undergrowth[random.Range(0, undergrowth.Length)];
            var hidesEdge = MathF.Abs(beyond - size.LeaveBorder) < mesh.Bounds.Size.X / 2;
            if (beyond < 0.3f || hidesEdge || drift + beyond * 0.2f < -0.1f || IsOpen(at) || isWet(at))
                continue;
            var plant = Object.AddMesh(mesh, at, random.Range(0f, 360f), random.Range(0.7f, 1.2f));
            (plant.Tint, plant.CastsShadow) = (Color.White * (Shade * random.Range(0.85f, 1.1f)), false);
        }
        for (var side = 0; side < 4; side++)
        {
            var (outward, along) = (Angles.Direction(side * 90), Angles.Direction(side * 90 + 90));
            var (distance, length) = side % 2 == 0 ? (half.Y, half.X) : (half.X, half.Y);
            // The camera looks towards +x and +z, where banks may rise behind the player.
            var height = side < 2 ? 1.6f : 0.85f;
            for (var step = -length; step < length; step += BankSpacing)
            {
                var at = outward * (distance + wall + random.Range(1.6f, 2.6f)) + along * (step + random.Range(0f, 3f));
                if (random.Value < 0.75f && !IsOpen(at))
                    Object.AddMesh(
                        Banks[random.Range(0, Banks.Length)],
                        at,
                        side * 90 + random.Range(-14f, 14f),
                        height * random.Range(0.8f, 1.25f)
                    );
            }
        }
    }

    /// <summary>Groups of flat stones where the player leaves the location, and posts in the water.</summary>
    void AddEdge(Vector2 half, Color ground, RandomSource random)
    {
        // Pale stones would be lost in snow.
        var color = Color.FromHex(ground.G > 0.45f ? "#343A44" : "#DCD4BC");
        for (var side = 0; side < 4; side++)
        {
            var (outward, along) = (Angles.Direction(side * 90), Angles.Direction(side * 90 + 90));
            var (distance, length) = side % 2 == 0 ? (half.Y, half.X) : (half.X, half.Y);
            var left = 0;
            for (var step = -length; step < length; step += left > 0 ? EdgeSpacing : EdgeGap)
            {
                left = left > 0 ? left - 1 : random.Range(2, 5);
                var at = outward * (distance + random.Range(-0.12f, 0.12f)) + along * step;
                if (IsOpen(at) && !SouthTrail(at))
                    continue;
                var yaw = side * 90 + random.Range(-25f, 25f);
                var mesh = EdgeStones[random.Range(0, EdgeStones.Length)];
                if (isWet(at))
                    // The factor spreads the small angles over the full circle: posts that lean alike look like a dashed line.
                    (mesh, left, yaw) = (EdgePost, 0, yaw * 7);
                var mark = Object.AddMesh(mesh, at, yaw, random.Range(0.7f, 1.2f));
                (mark.Tint, mark.CastsShadow) = (color, false);
            }
        }
    }

    static Mesh EdgeStone(int seed) =>
        TemplateParts.Shared(
            $"edge stone {seed}",
            builder => builder.Rock(Vector3.Zero, new Vector3(0.72f, 0.22f, 0.34f), seed, detail: 0)
        );

    internal static IEnumerable<Vector3> Grid(Vector2 extent, float spacing)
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
