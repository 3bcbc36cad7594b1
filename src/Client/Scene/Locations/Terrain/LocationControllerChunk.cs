using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Terrain;

/// <summary>One square of the location's grid, with its terrain and the merged meshes of the objects on it.</summary>
public sealed class LocationControllerChunk : IDisposable
{
    readonly Dictionary<string, ChunkBatch> resources = [];
    readonly Dictionary<string, ChunkBatch> bushes = [];
    readonly Dictionary<int, ChunkBatch> decors = [];
    readonly float scale;

    public LocationControllerChunk(ILocationSizeData size, int x, int z, SceneObject parent)
    {
        (X, Z, scale) = (x, z, size.ChunkScale);
        Position = new Vector3(x - size.ChunksCountX * 0.5f + 0.5f, 0, z - size.ChunksCountZ * 0.5f + 0.5f) * scale;
        var ring = Math.Min(Math.Min(x, size.ChunksCountX - 1 - x), Math.Min(z, size.ChunksCountZ - 1 - z));
        (IsBorder, IsFrontier) = (ring < size.ChunkBorder, ring == size.ChunkBorder);
        ChunkObject = new SceneObject($"Chunk({x},{z})", parent);
        ChunkObject.Transform.Position = Position;
    }

    public int X { get; }

    public int Z { get; }

    /// <summary>The centre.</summary>
    public Vector3 Position { get; }

    public Bounds Bounds => new(Position, new Vector3(scale, 3, scale) / 2);

    /// <summary>Outside the playable area.</summary>
    public bool IsBorder { get; }

    /// <summary>Playable and next to the border.</summary>
    public bool IsFrontier { get; }

    public SceneObject ChunkObject { get; }

    public LocationControllerChunkTerrain? ChunkTerrain { get; internal set; }

    public ChunkBatch ResourceBatch(string type) => Batch(resources, type, type, Layers.ShadowCasterDynamic);

    public ChunkBatch BushBatch(string type) => Batch(bushes, type, type, Layers.ShadowReceiver);

    public ChunkBatch DecorBatch(Material material) =>
        Batch(decors, material.Id, material.Name, Layers.ShadowCasterDynamic);

    /// <summary>The centres of a square grid of cells, relative to the chunk, row by row along z.</summary>
    public IEnumerable<Vector3> Cells(int resolution)
    {
        for (var row = 0; row < resolution; row++)
        for (var column = 0; column < resolution; column++)
            yield return new Vector3(Offset(column), 0, Offset(row));

        float Offset(int index) => (index - resolution * 0.5f + 0.5f) / resolution * scale;
    }

    public void Dispose() => ChunkObject.Destroy();

    internal void CombineBatches()
    {
        foreach (var batch in resources.Values.Concat(bushes.Values).Concat(decors.Values))
            batch.Combine();
    }

    ChunkBatch Batch<TKey>(Dictionary<TKey, ChunkBatch> batches, TKey key, string name, int layer)
        where TKey : notnull =>
        batches.TryGetValue(key, out var batch) ? batch : batches[key] = new ChunkBatch(ChunkObject, name, layer);
}

/// <summary>Static batch: draws all objects of one kind on a chunk as a single mesh.</summary>
public sealed class ChunkBatch(SceneObject chunk, string name, int layer)
{
    readonly MeshRenderer renderer = new SceneObject(name, chunk) { Layer = layer }.AddComponent<MeshRenderer>();

    /// <summary>Parent of the batched objects.</summary>
    public SceneObject Holder => renderer.Object;

    public void Attach(SceneObject view) => view.SetParent(Holder, keepWorldPose: true);

    /// <summary>The first material set wins.</summary>
    public void SetMaterial(Material material) => renderer.Material ??= material;

    public void Combine() => ProceduralMeshHelper.CombineMesh(Holder, includeInactive: false);
}
