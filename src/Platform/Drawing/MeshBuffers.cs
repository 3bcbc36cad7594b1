/*
 * Keeps the GPU copy of a mesh: a vertex array, one buffer for vertex data and one for indices.
 * Update returns early while the mesh's Version equals the last one uploaded, and otherwise
 * refills both buffers in full. Attributes lie in consecutive blocks, not interleaved, and
 * sub-meshes follow one another in the index buffer. Call Update before reading Part or HasBones,
 * which describe the last upload.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>GPU buffers of a mesh.</summary>
sealed unsafe class MeshBuffers(GraphicsDevice device)
{
    readonly uint vertices = device.Gl.GenBuffer();
    readonly uint indices = device.Gl.GenBuffer();
    readonly List<(int First, int Count)> parts = [];
    /// <summary>
    /// Differs from the 0 of a new mesh, so the first Update uploads.
    /// </summary>
    int version = -1;

    ~MeshBuffers()
    {
        // Finalizers run on a runtime thread, while GL calls need one where the context is
        // current, so deletions go through the device.
        Device.Release(Device.Gl.DeleteVertexArray, VertexArray);
        Device.Release(Device.Gl.DeleteBuffer, vertices);
        Device.Release(Device.Gl.DeleteBuffer, indices);
    }

    public GraphicsDevice Device { get; } = device;

    public uint VertexArray { get; } = device.Gl.GenVertexArray();

    public bool HasBones { get; private set; }

    public (int First, int Count) Part(int subMesh) => subMesh < parts.Count ? parts[subMesh] : default;

    public void Update(Mesh mesh)
    {
        if (version == mesh.Version)
            return;
        version = mesh.Version;
        HasBones = mesh.Weights.Length > 0;
        // Bound first, because the vertex array records the attribute settings and index buffer
        // binding made below.
        Device.BindVertices(VertexArray);
        var gl = Device.Gl;
        // The rows match the four vectors of Instance. A divisor of 1 advances them per instance,
        // not per vertex.
        for (var row = GraphicsDevice.Attribute.Instance; row < GraphicsDevice.Attribute.Instance + 4; row++)
        {
            gl.EnableVertexAttribArray(row);
            gl.VertexAttribDivisor(row, 1);
        }

        var size =
            mesh.Positions.Length * sizeof(Vector3)
            + mesh.Normals.Length * sizeof(Vector3)
            + mesh.Colors.Length * sizeof(Color)
            + (mesh.Uvs.Length + mesh.Uvs2.Length) * sizeof(Vector2)
            + mesh.Weights.Length * sizeof(BoneWeights)
            + mesh.Swelling.Length * sizeof(Vector3);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        // Null data reserves space that Put then fills. Mesh.Square takes 48 bytes of positions,
        // 48 of normals and 32 of UVs, so its UVs start at 96.
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)size, null, BufferUsageARB.StaticDraw);
        var at = 0;
        Put(GraphicsDevice.Attribute.Position, 3, mesh.Positions, mesh.VertexCount, ref at);
        Put(GraphicsDevice.Attribute.Normal, 3, mesh.Normals, mesh.VertexCount, ref at);
        Put(GraphicsDevice.Attribute.Color, 4, mesh.Colors, mesh.VertexCount, ref at);
        Put(GraphicsDevice.Attribute.Uv, 2, mesh.Uvs, mesh.VertexCount, ref at);
        Put(GraphicsDevice.Attribute.Uv2, 2, mesh.Uvs2, mesh.VertexCount, ref at);
        // Put has pointed Weights at the block's start and moved past it. Bones is the second
        // vector of the same records, so its pointer goes back one block and forward 16 bytes.
        if (Put(GraphicsDevice.Attribute.Weights, 4, mesh.Weights, mesh.VertexCount, ref at))
        {
            gl.EnableVertexAttribArray(GraphicsDevice.Attribute.Bones);
            gl.VertexAttribPointer(
                GraphicsDevice.Attribute.Bones,
                4,
                VertexAttribPointerType.Float,
                false,
                (uint)sizeof(BoneWeights),
                (void*)(at - mesh.Weights.Length * sizeof(BoneWeights) + sizeof(Vector4))
            );
        }

        Put(GraphicsDevice.Attribute.Swelling, 3, mesh.Swelling, mesh.VertexCount, ref at);

        parts.Clear();
        var count = 0;
        // Ranges count indices, not bytes: sub-meshes of 6 and 12 indices give (0, 6) and (6, 12).
        for (var i = 0; i < mesh.SubMeshCount; i++)
        {
            parts.Add((count, mesh.GetTriangles(i).Length));
            count += mesh.GetTriangles(i).Length;
        }
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        gl.BufferData(
            BufferTargetARB.ElementArrayBuffer,
            (nuint)(count * sizeof(int)),
            null,
            BufferUsageARB.StaticDraw
        );
        for (var i = 0; i < parts.Count; i++)
            fixed (int* data = mesh.GetTriangles(i))
                gl.BufferSubData(
                    BufferTargetARB.ElementArrayBuffer,
                    parts[i].First * sizeof(int),
                    (nuint)(parts[i].Count * sizeof(int)),
                    data
                );
    }

    bool Put<T>(uint attribute, int numbers, ReadOnlySpan<T> data, int expected, ref int at)
        where T : unmanaged
    {
        var gl = Device.Gl;
        // Data that does not cover the vertices would make the GPU read past its block, so the
        // attribute is switched off. The offset still advances, as the buffer size includes that
        // data.
        if (data.Length < expected || data.Length == 0)
        {
            gl.DisableVertexAttribArray(attribute);
            at += data.Length * sizeof(T);
            return false;
        }
        fixed (T* start = data)
            gl.BufferSubData(BufferTargetARB.ArrayBuffer, at, (nuint)(data.Length * sizeof(T)), start);
        gl.EnableVertexAttribArray(attribute);
        gl.VertexAttribPointer(attribute, numbers, VertexAttribPointerType.Float, false, (uint)sizeof(T), (void*)at);
        at += data.Length * sizeof(T);
        return true;
    }
}
