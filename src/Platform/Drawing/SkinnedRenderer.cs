using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Draws a mesh skinned to scene transforms, read at render time. Renderers with the same mesh and material are
/// instanced.
/// </summary>
public sealed class SkinnedRenderer : Renderer
{
    Transform[] bones = [];
    int firstRow;
    int written;

    public SkinnedRenderer() { }

    public SkinnedRenderer(Mesh mesh, Transform[] bones, params ReadOnlySpan<Material> materials)
    {
        Mesh = mesh;
        Bones = bones;
        SetMaterials(materials);
    }

    public Mesh? Mesh
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>In bind pose order. The first is the root, which the bounds follow.</summary>
    public Transform[] Bones
    {
        get => bones;
        set
        {
            bones = value;
            Rebatch();
        }
    }

    /// <summary>Morph weight from 0 to 1, for meshes with swelling offsets.</summary>
    public float Swelling { get; set; }

    /// <summary>Conservative bounds that fit any pose.</summary>
    public override Bounds Bounds
    {
        get
        {
            var root = bones.Length > 0 ? bones[0] : Transform;
            var radius = (Mesh?.Bounds.Extents.Length() ?? 0) * root.LocalToWorld.GetRow(0).Length();
            return new Bounds(root.Position, new System.Numerics.Vector3(radius));
        }
    }

    internal override Mesh? Shape => Mesh;

    internal override bool Streams => true;

    internal override void Write(InstanceStream stream)
    {
        if (Mesh is not { } mesh)
            return;
        if (written != stream.ViewId)
        {
            written = stream.ViewId;
            firstRow = stream.BoneRows;
            var poses = mesh.BindPoses;
            for (var i = 0; i < bones.Length; i++)
                stream.AddBone(i < poses.Length ? poses[i] * bones[i].LocalToWorld : bones[i].LocalToWorld);
        }
        stream.Add(new Instance { X = new(firstRow, Swelling, 0, 0), Tint = Tint });
    }
}
