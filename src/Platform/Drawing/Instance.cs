using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Per-instance data: three rows of the world matrix and a tint. Skinned meshes reuse the rows for bone offset and
/// morph weight.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
struct Instance(in Matrix4x4 matrix, Color tint)
{
    public Vector4 X = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
    public Vector4 Y = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
    public Vector4 Z = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
    public Vector4 Tint = tint;
}

/// <summary>Collects the instances and bone matrices of one view for a single upload.</summary>
sealed class InstanceStream
{
    Instance[] instances = new Instance[1024];
    Vector4[] bones = new Vector4[1024];

    /// <summary>Incremented for each rendered view.</summary>
    public int ViewId { get; private set; }

    /// <summary>Billboard rotation.</summary>
    public Quaternion Facing { get; private set; }

    /// <summary>The camera's forward direction.</summary>
    public Vector3 Forward { get; private set; }

    public Vector3 Eye { get; private set; }

    public int Count { get; private set; }

    public int BoneRows { get; private set; }

    public ReadOnlySpan<Instance> Instances => instances.AsSpan(0, Count);

    public ReadOnlySpan<Vector4> Bones => bones.AsSpan(0, BoneRows);

    public void Begin(Vector3 eye, Quaternion facing)
    {
        Count = BoneRows = 0;
        ViewId++;
        (Eye, Facing) = (eye, facing);
        Forward = Vector3.Transform(Vector3.UnitZ, facing);
    }

    public void Add(in Instance instance)
    {
        if (Count == instances.Length)
            Array.Resize(ref instances, Count * 2);
        instances[Count++] = instance;
    }

    public void AddBone(in Matrix4x4 matrix)
    {
        if (BoneRows + 3 > bones.Length)
            Array.Resize(ref bones, bones.Length * 2);
        bones[BoneRows++] = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        bones[BoneRows++] = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        bones[BoneRows++] = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
    }
}
