/*
 * Holds geometry on the CPU in arrays that can be longer than their contents; separate counts say
 * how much is valid, and the span properties expose just that part. The vertex and index setters
 * go through Copy, which raises Version, and MeshBuffers compares that number to decide on a new
 * upload. Bounds and normals do not follow changes by themselves: call the Recalculate methods
 * after setting positions and triangles. Combine skips the setters and hands freshly filled arrays
 * to a new mesh.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Skinning weights of a vertex: up to four bones, heaviest first, summing to 1.</summary>
public readonly record struct BoneWeights(Vector4 Weights, Vector4 Bones)
{
    /// <summary>
    /// Unused slots name bone 0 with weight 0, so they add nothing.
    /// </summary>
    public static BoneWeights Rigid(int bone) => new(new Vector4(1, 0, 0, 0), new Vector4(bone, 0, 0, 0));

    /// <summary>Blends two bones, given the weight of the second.</summary>
    public static BoneWeights Blend(int first, int second, float weight) =>
        weight <= 0.5f
            ? new(new Vector4(1 - weight, weight, 0, 0), new Vector4(first, second, 0, 0))
            : new(new Vector4(weight, 1 - weight, 0, 0), new Vector4(second, first, 0, 0));
}

/// <summary>
/// Vertex and index data, always readable on the CPU. Front faces are clockwise. Setters copy, reusing storage when it
/// fits.
/// </summary>
public sealed class Mesh(string name = "")
{
    Vector3[] positions = [];
    Vector3[] normals = [];
    Color[] colors = [];
    Vector2[] uvs = [];
    Vector2[] uvs2 = [];
    BoneWeights[] weights = [];
    Vector3[] swelling = [];
    readonly List<Triangles> subMeshes = [];
    /// <summary>
    /// Valid lengths of the arrays above. Setters take the length as given, so match it to
    /// VertexCount; MeshBuffers switches off an attribute that is shorter.
    /// </summary>
    int normalCount;
    int colorCount;
    int uvCount;
    int uv2Count;
    int weightCount;
    int swellingCount;

    /// <summary>
    /// A class rather than a struct, so that SetTriangles can pass its fields by reference and
    /// change the object held in the list.
    /// </summary>
    sealed class Triangles
    {
        public int[] Indices = [];
        public int Count;
    }

    /// <summary>Unit quad centred on the origin, facing -z.</summary>
    public static Mesh Square { get; } = MakeSquare();

    public string Name { get; set; } = name;

    public int VertexCount { get; private set; }

    public ReadOnlySpan<Vector3> Positions => positions.AsSpan(0, VertexCount);

    public ReadOnlySpan<Vector3> Normals => normals.AsSpan(0, normalCount);

    public ReadOnlySpan<Color> Colors => colors.AsSpan(0, colorCount);

    public ReadOnlySpan<Vector2> Uvs => uvs.AsSpan(0, uvCount);

    public ReadOnlySpan<Vector2> Uvs2 => uvs2.AsSpan(0, uv2Count);

    public ReadOnlySpan<BoneWeights> Weights => weights.AsSpan(0, weightCount);

    /// <summary>Per-vertex morph offsets, weighted by <see cref="SkinnedRenderer.Swelling"/>.</summary>
    public ReadOnlySpan<Vector3> Swelling => swelling.AsSpan(0, swellingCount);

    /// <summary>Inverse bind matrices: mesh space to each bone's space.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>Each can have its own material.</summary>
    public int SubMeshCount => subMeshes.Count;

    public int TriangleCount
    {
        get
        {
            // Integer division drops an incomplete last triangle: 7 indices count as 2.
            var count = 0;
            foreach (var part in subMeshes)
                count += part.Count / 3;
            return count;
        }
    }

    /// <summary>Local-space bounds. Set them by hand when a shader displaces vertices.</summary>
    public Bounds Bounds
    {
        get;
        set
        {
            field = value;
            BoundsVersion++;
        }
    }

    /// <summary>The shader expands its vertices, see <see cref="Ribbon"/>.</summary>
    internal bool IsRibbon { get; init; }

    /// <summary>Incremented on every change.</summary>
    internal int Version { get; private set; }

    /// <summary>
    /// Counts assignments to Bounds separately from Version, so new bounds alone cause no buffer
    /// upload.
    /// </summary>
    internal int BoundsVersion { get; private set; }

    /// <summary>GPU copy.</summary>
    internal MeshBuffers? Buffers { get; set; }

    /// <summary>Also sets the vertex count.</summary>
    public void SetPositions(ReadOnlySpan<Vector3> values)
    {
        // Copy needs a variable to write to, as a property cannot be passed by reference.
        var count = 0;
        Copy(values, ref positions, ref count);
        VertexCount = count;
    }

    public void SetNormals(ReadOnlySpan<Vector3> values) => Copy(values, ref normals, ref normalCount);

    public void SetColors(ReadOnlySpan<Color> values) => Copy(values, ref colors, ref colorCount);

    public void SetUvs(ReadOnlySpan<Vector2> values) => Copy(values, ref uvs, ref uvCount);

    public void SetUvs2(ReadOnlySpan<Vector2> values) => Copy(values, ref uvs2, ref uv2Count);

    public void SetWeights(ReadOnlySpan<BoneWeights> values) => Copy(values, ref weights, ref weightCount);

    public void SetSwelling(ReadOnlySpan<Vector3> values) => Copy(values, ref swelling, ref swellingCount);

    /// <summary>
    /// An index past the last sub-mesh gives an empty span instead of throwing. The span views live
    /// storage, so a later SetTriangles can change its contents.
    /// </summary>
    public ReadOnlySpan<int> GetTriangles(int subMesh = 0) =>
        subMesh < subMeshes.Count ? subMeshes[subMesh].Indices.AsSpan(0, subMeshes[subMesh].Count) : [];

    /// <summary>Three indices per triangle. Creates missing sub-meshes up to this one.</summary>
    public void SetTriangles(ReadOnlySpan<int> indices, int subMesh = 0)
    {
        // Setting sub-mesh 2 of an empty mesh first adds 0 and 1 without indices.
        while (subMeshes.Count <= subMesh)
            subMeshes.Add(new Triangles());
        var part = subMeshes[subMesh];
        Copy(indices, ref part.Indices, ref part.Count);
    }

    public void Clear()
    {
        // The vertex arrays stay allocated for reuse, with zero counts hiding their old contents.
        // Index arrays go with their sub-meshes.
        VertexCount = normalCount = colorCount = uvCount = uv2Count = weightCount = swellingCount = 0;
        subMeshes.Clear();
        BindPoses = [];
        Bounds = default;
        // Clear bypasses Copy, so without this MeshBuffers would keep the old geometry.
        Version++;
    }

    public void RecalculateBounds() => Bounds = Bounds.Of(Positions);

    /// <summary>Area-weighted normals: shared vertices are smooth, unshared ones flat.</summary>
    public void RecalculateNormals()
    {
        // An index at or above VertexCount throws when its sum is updated.
        var sums = new Vector3[VertexCount];
        foreach (var part in subMeshes)
            for (var i = 0; i + 2 < part.Count; i += 3)
            {
                var (a, b, c) = (part.Indices[i], part.Indices[i + 1], part.Indices[i + 2]);
                // The cross product is twice as long as the triangle's area, so adding it
                // unnormalized gives large faces more say. It points to the front: the first
                // triangle of Square gives (0, 0, -1).
                var side = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
                sums[a] += side;
                sums[b] += side;
                sums[c] += side;
            }
        // Vertices without triangles, or whose faces cancel out, have no direction to normalize
        // and get straight up instead of NaN.
        for (var i = 0; i < sums.Length; i++)
            sums[i] = sums[i].LengthSquared() > 1e-20f ? Vector3.Normalize(sums[i]) : Vector3.UnitY;
        SetNormals(sums);
    }

    /// <summary>
    /// Merges transformed meshes into one sub-mesh. Bone weights are copied, second UVs are not; the caller sets
    /// bind poses. No parts give an empty mesh.
    /// </summary>
    public static Mesh Combine(string name, IReadOnlyList<(Mesh Mesh, Matrix4x4 Matrix)> parts)
    {
        var vertices = parts.Sum(part => part.Mesh.VertexCount);
        var positions = GC.AllocateUninitializedArray<Vector3>(vertices);
        var normals = GC.AllocateUninitializedArray<Vector3>(vertices);
        var colors = GC.AllocateUninitializedArray<Color>(vertices);
        // Zeroed, unlike the arrays above, because parts without UVs leave their range unwritten.
        var uvs = new Vector2[vertices];
        // Stays empty unless some part has weights. If one does, vertices of parts without them
        // keep zero weights.
        var weights = parts.Any(part => part.Mesh.weightCount > 0) ? new BoneWeights[vertices] : [];
        // Counts whole triangles, as the copy loop below does, so the array is filled exactly.
        var indices = GC.AllocateUninitializedArray<int>(parts.Sum(part => part.Mesh.TriangleCount) * 3);
        var (first, at) = (0, 0);
        foreach (var (mesh, matrix) in parts)
        {
            for (var i = 0; i < mesh.VertexCount; i++)
                positions[first + i] = Vector3.Transform(mesh.positions[i], matrix);
            // Normals need the inverse transpose under non-uniform scale.
            var normalMatrix = Matrix4x4.Invert(matrix, out var inverse) ? Matrix4x4.Transpose(inverse) : matrix;
            for (var i = 0; i < mesh.VertexCount; i++)
            {
                var normal = Vector3.TransformNormal(
                    i < mesh.normalCount ? mesh.normals[i] : Vector3.UnitY,
                    normalMatrix
                );
                normals[first + i] = normal.LengthSquared() > 1e-20f ? Vector3.Normalize(normal) : Vector3.UnitY;
            }
            // White goes in first, so vertices without a colour of their own keep it.
            colors.AsSpan(first, mesh.VertexCount).Fill(Color.White);
            mesh.Colors.CopyTo(colors.AsSpan(first));
            mesh.Uvs.CopyTo(uvs.AsSpan(first));
            // Clamped because slicing an empty array at a later part's offset, such as 4, would
            // throw.
            mesh.Weights.CopyTo(weights.AsSpan(Math.Min(first, weights.Length)));
            // Indices count from the start of their own mesh, so they shift by the vertices
            // already placed: after 24 vertices, index 2 becomes 26.
            foreach (var part in mesh.subMeshes)
                for (var i = 0; i < part.Count / 3 * 3; i++)
                    indices[at++] = first + part.Indices[i];
            first += mesh.VertexCount;
        }
        // Takes over the arrays without copying. Version stays 0, which MeshBuffers still uploads
        // because its own starts at -1.
        var combined = new Mesh(name)
        {
            positions = positions,
            normals = normals,
            colors = colors,
            uvs = uvs,
            weights = weights,
            VertexCount = vertices,
            normalCount = vertices,
            colorCount = vertices,
            uvCount = vertices,
            weightCount = weights.Length,
        };
        combined.subMeshes.Add(new Triangles { Indices = indices, Count = indices.Length });
        combined.RecalculateBounds();
        return combined;
    }

    static Mesh MakeSquare()
    {
        var mesh = new Mesh("square");
        mesh.SetPositions([new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)]);
        mesh.SetNormals([-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ]);
        mesh.SetUvs([Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        mesh.RecalculateBounds();
        return mesh;
    }

    void Copy<T>(ReadOnlySpan<T> values, ref T[] into, ref int count)
    {
        // At least doubles when too small: an array of 100 given 101 values becomes 200, so steady
        // growth seldom reallocates. Shorter input keeps the array, and old values remain beyond
        // count.
        if (into.Length < values.Length)
            into = GC.AllocateUninitializedArray<T>(Math.Max(values.Length, into.Length * 2));
        values.CopyTo(into);
        count = values.Length;
        Version++;
    }
}
