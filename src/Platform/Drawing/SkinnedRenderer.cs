using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Shows a mesh that bends with its bones, which are objects of the scene: whoever moves them last before the picture
/// decides. Many bodies of one mesh and material are drawn in one go.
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

    /// <summary>In the order of the mesh's bind poses. The first one carries the whole body: the box around it goes along.</summary>
    public Transform[] Bones
    {
        get => bones;
        set
        {
            bones = value;
            Rejoin();
        }
    }

    /// <summary>How far a body has swollen, from 0 to 1, if its mesh can.</summary>
    public float Swelling { get; set; }

    /// <summary>Wide enough for any pose.</summary>
    public override Bounds Bounds
    {
        get
        {
            var place = bones.Length > 0 ? bones[0] : Transform;
            var reach = (Mesh?.Bounds.Extents.Length() ?? 0) * place.LocalToWorld.GetRow(0).Length();
            return new Bounds(place.Position, new System.Numerics.Vector3(reach));
        }
    }

    internal override Mesh? Shape => Mesh;

    internal override bool Streams => true;

    internal override void Write(InstanceStream stream)
    {
        if (Mesh is not { } mesh)
            return;
        if (written != stream.Picture)
        {
            written = stream.Picture;
            firstRow = stream.BoneRows;
            var poses = mesh.BindPoses;
            for (var i = 0; i < bones.Length; i++)
                stream.AddBone(i < poses.Length ? poses[i] * bones[i].LocalToWorld : bones[i].LocalToWorld);
        }
        stream.Add(new Instance { X = new(firstRow, Swelling, 0, 0), Tint = Tint });
    }
}
