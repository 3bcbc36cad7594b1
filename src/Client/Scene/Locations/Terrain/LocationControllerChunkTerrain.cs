/*
 * Builds the meshes of one chunk from the location's noise, so that ground height, layer colours,
 * grass and reeds agree with one another. The constructor makes the ground, then the grass, then
 * reeds if the ground is swamp. Grass and reeds draw from one shared random source, so the order
 * of these steps, and of the draws inside them, decides what the world looks like. Noise is
 * sampled at world positions, while vertices are stored relative to the chunk. After construction,
 * FlexGrass alone changes a mesh, moving tufts down and up.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Terrain;

/// <summary>The ground, grass and reeds of one chunk, one mesh each.</summary>
public sealed class LocationControllerChunkTerrain
{
    const float SwampGroundMinY = -0.5f;
    const float SwampGroundMaxY = 0.05f;
    const float SwampGroundOffsetY = 0.1f;
    /// <summary>
    /// The noise value at which SwampHeight gives 0: (0.5 - 0.1) / 0.55, about 0.727. It is derived
    /// from the heights, so it follows when they change.
    /// </summary>
    const float SwampWaterlineNoiseC = (-SwampGroundMinY - SwampGroundOffsetY) / (SwampGroundMaxY - SwampGroundMinY);
    const float SwampShoreBandSolidNoiseC = 1.05f;
    const float SwampShoreBandFadeNoiseC = 0.2f;
    const float SwampInlandBareGroundScale = 0.5f;
    const int ReedGridResolution = 20;
    const float FlexDepth = 5;

    readonly LocationController location;
    readonly LocationControllerChunk chunk;

    public LocationControllerChunkTerrain(
        LocationController location,
        LocationControllerChunk chunk,
        LocationControllerGeneratorTerrain terrain
    )
    {
        (this.location, this.chunk) = (location, chunk);
        GroundMesh = BuildGround(CreatePart("Ground", terrain.GroundMaterial));
        GrassMesh = ProceduralMeshHelper.GenerateGrassMesh(CreatePart("Grass", terrain.GrassMaterial), SampleGrass());
        if (View.GroundSwamp)
            BuildReeds();
    }

    public Mesh GroundMesh { get; }

    /// <summary>Four vertices per tuft: two roots, then two tips.</summary>
    public Mesh GrassMesh { get; }

    LocationViewDescription View => location.ViewDescription;

    LocationControllerGeneratorNoise Noise => location.GeneratorNoise;

    static RandomSource Random => RandomSource.World;

    /// <summary>Sinks or raises the tufts whose tips lie in the zone. Calls nest: each flex needs its own unflex.</summary>
    public void FlexGrass(GroundRect zone, bool flex)
    {
        var vertices = GrassMesh.Positions.ToArray();
        // Tufts are blocks of four vertices, and offsets 2 and 3 are the tips. The whole block
        // moves by FlexDepth, so the tuft keeps its shape.
        for (var first = 0; first < vertices.Length; first += 4)
            if (
                zone.Contains(chunk.Position + vertices[first + 2])
                || zone.Contains(chunk.Position + vertices[first + 3])
            )
                foreach (ref var vertex in vertices.AsSpan(first, 4))
                    vertex.Y += flex ? -FlexDepth : FlexDepth;
        GrassMesh.SetPositions(vertices);
    }

    /// <summary>
    /// Stays 0 until a * (1 - b) passes 0.375 and reaches 1 at 0.875. With a = 0.8 and b = 0.1 it
    /// gives 1.44 - 0.75 = 0.69.
    /// </summary>
    static float SnowDrift(float a, float b) => Math.Clamp(a * (1 - b) * 2 - 0.75f, 0, 1);

    /// <summary>
    /// 0 to 1: gathers the grass in clumps with bare ground between. It scales the tufts, because their number decides the random
    /// draws of everything that is placed after them.
    /// </summary>
    static float Clumping(Vector3 position)
    {
        var wave =
            MathF.Sin(position.X * 0.62f + 1.8f * MathF.Sin(position.Z * 0.27f))
            * MathF.Sin(position.Z * 0.71f + 1.5f * MathF.Sin(position.X * 0.33f));
        // The wave lies between -1 and 1. Tufts shrink to nothing below about -0.35 and have full
        // size from about 0.24.
        return Math.Clamp(0.6f + wave * 1.7f, 0, 1);
    }

    /// <summary>
    /// Ranges from -0.4 at c = 0 to 0.15 at c = 1; noise outside 0 to 1 is held at these ends.
    /// </summary>
    static float SwampHeight(float c) =>
        float.Lerp(SwampGroundMinY, SwampGroundMaxY, Math.Clamp(c, 0, 1)) + SwampGroundOffsetY;

    /// <summary>
    /// Is 0 below the waterline, jumps to 1 there, stays solid up to c = 1.05 and fades to 0 at
    /// 1.25. At c = 1.15 it is 0.5.
    /// </summary>
    static float ShoreBand(float c) =>
        c < SwampWaterlineNoiseC
            ? 0
            : Math.Clamp((SwampShoreBandSolidNoiseC + SwampShoreBandFadeNoiseC - c) / SwampShoreBandFadeNoiseC, 0, 1);

    SceneObject CreatePart(string name, Material material)
    {
        var part = new SceneObject(name, chunk.ChunkObject) { Layer = Layers.ShadowCasterDynamic };
        part.AddComponent(new MeshRenderer { Material = material, CastsShadow = false });
        return part;
    }

    Mesh BuildGround(SceneObject ground)
    {
        var (resolution, scale) = (location.Description.ChunkRes, location.Description.ChunkScale);
        if (!View.GroundSnow && !View.GroundSwamp)
            return Shape(ProceduralMeshHelper.GeneratePlaneMesh(ground, resolution, scale));

        // An extra ring of cells makes the normals of neighbouring chunks agree along their edge.
        var padded = Shape(ProceduralMeshHelper.GeneratePlaneMeshWithOffset(ground, resolution, scale));
        // Must follow Shape, since the normals depend on the raised heights, and precede the
        // cropping, since edge normals need the outer ring.
        padded.RecalculateNormals();
        // Supplies the triangles; its vertex data is replaced below by the inner part of the
        // padded mesh.
        var mesh = ProceduralMeshHelper.GeneratePlaneMesh(ground, resolution + 1, scale);
        mesh.SetPositions(Inner(padded.Positions));
        mesh.SetNormals(Inner(padded.Normals));
        mesh.SetUvs(Inner(padded.Uvs));
        mesh.SetColors(Array.ConvertAll(Inner(padded.Colors), static color => (Color)(Color32)color));
        mesh.RecalculateBounds();
        if (View.GroundSwamp)
            new SceneObject("GroundMeshCollider", chunk.ChunkObject) { Layer = Layers.Ground }
                .AddComponent<MeshCollider>()
                .SetTriangles(mesh.Positions, mesh.GetTriangles());
        return mesh;

        T[] Inner<T>(ReadOnlySpan<T> values)
        {
            var side = resolution + 1;
            var inner = new T[side * side];
            // Skips the outer ring of a grid that is side + 2 wide. At resolution 2, side is 3 and
            // the padded rows hold 5 values, so the copied runs start at 6, 11 and 16.
            for (var row = 0; row < side; row++)
                values.Slice((row + 1) * (side + 2) + 1, side).CopyTo(inner.AsSpan(row * side));
            return inner;
        }
    }

    /// <summary>Writes the layer weights into the vertex colours and raises snow and swamp ground.</summary>
    Mesh Shape(Mesh mesh)
    {
        var vertices = mesh.Positions.ToArray();
        var colors = new Color[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            // World position makes vertices shared by two chunks sample the same noise, which
            // keeps their edges level.
            var position = chunk.Position + vertices[i];
            var (a, b) = Noise.GetRiggedBillowValue(position);
            var c = Noise.GetSwampValue(position);
            var green = Math.Clamp(b, 0, 1);
            // Green takes precedence: with a = 1 and b = 0.3, red is 0.7, so the two sum to no
            // more than 1. Swamp ground replaces green afterwards and leaves red as it is.
            var red = Math.Clamp(a, 0, 1) * (1 - green);
            if (View.GroundSwamp)
                (vertices[i].Y, green) = (SwampHeight(c), Math.Max(ShoreBand(c), green * SwampInlandBareGroundScale));
            else if (View.GroundSnow)
                vertices[i].Y = SnowDrift(a, b) * 0.5f;
            colors[i] = new Color(red, green, c + 4, chunk.IsBorder ? 0 : 1);
        }
        mesh.SetPositions(vertices);
        mesh.SetColors(colors);
        return mesh;
    }

    List<ProceduralMeshHelper.GrassInfo> SampleGrass()
    {
        var tufts = new List<ProceduralMeshHelper.GrassInfo>();
        var tiling = View.GrassAtlasTiling is { Count: >= 2 } configured ? configured : [1, 1];
        foreach (var local in chunk.Cells(View.GrassGridResolution))
        {
            var position = chunk.Position + local;
            // Skipped before any random draw, so changing a grassless zone shifts the draws of
            // everything after it.
            if (location.Generator.Zones.GrasslessZonesContains(position))
                continue;
            var a = Noise.GetRiggedValue(position);
            var height =
                View.GroundSwamp ? SwampHeight(Noise.GetSwampValue(position))
                : View.GroundSnow ? SnowDrift(a, Noise.GetRiggedBillowValue(position).B) * 0.1f
                : 0;
            // Ground under the waterline grows nothing: with a = 0 the test below rejects the cell
            // at any density up to 1, but still uses up one draw.
            if (height < 0)
                a = 0;
            // A tuft needs Random.Value * a above 1 - density. At density 0.7 and a = 0.5 the draw
            // must pass 0.6, so about 40% of such cells grow one; at a = 0.3 or less none do.
            if (Random.Value * a <= 1 - View.GrassDensity)
                continue;
            var root = local + Angles.Direction(Random.Range(0f, 360f)) * Random.Value * View.GrassTranslate;
            var size = a * Random.Range(View.GrassScale.X, View.GrassScale.Y) * Clumping(position);
            tufts.Add(
                new()
                {
                    Position = root with { Y = height },
                    // Leaning back from the game camera, which looks along yaw 45.
                    Rotation = Angles.ToRotation(20, Random.Range(30f, 60f), 0),
                    Scale = new Vector3(size, size, a),
                    Tiling = tiling,
                    IsBorder = chunk.IsBorder,
                    Order = root.X + root.Z,
                }
            );
        }
        // Largest x + z first, which along the camera's yaw of 45 means from far to near.
        tufts.Sort(static (a, b) => b.Order.CompareTo(a.Order));
        return tufts;
    }

    void BuildReeds()
    {
        var container = location.LocationContainer;
        var reeds = new List<(Mesh, Matrix4x4)>();
        foreach (var local in chunk.Cells(ReedGridResolution))
        {
            var c = Noise.GetSwampValue(chunk.Position + local);
            // Reeds keep to a strip just above the waterline, where the ground lies between 0.04
            // and about 0.12. Within it the second test passes about 37% of cells at c = 0.8 and
            // 47% at 0.95.
            if (c is < 0.8f or > 0.95f || c * Random.Value <= 0.5f)
                continue;
            // Scale, then turn, then move: another order would scale or swing the reed's offset
            // from the chunk's centre. Taking off the ground offset sets the root 0.1 below the
            // surface.
            var matrix =
                Matrix4x4.CreateScale(Random.Range(0.5f, 1f))
                * Matrix4x4.CreateFromQuaternion(Angles.FromYaw(Random.Range(0f, 360f)))
                * Matrix4x4.CreateTranslation(local with { Y = SwampHeight(c) - SwampGroundOffsetY });
            reeds.Add((container.SwampReed, matrix));
        }
        var part = CreatePart("SwampReed", container.SwampReedMaterial);
        part.GetComponent<MeshRenderer>()!.Mesh = Mesh.Combine(part.Name, reeds);
    }
}
