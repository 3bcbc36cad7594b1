using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Base class of components drawn by cameras whose mask includes the object's layer.</summary>
public abstract class Renderer : Component, ITransformListener
{
    readonly List<Material> materials = [];
    Material? own;

    /// <summary>The first material. Assigning it does not affect other renderers.</summary>
    public Material? Material
    {
        get => materials.Count > 0 ? materials[0] : null;
        set
        {
            if (value is null)
                SetMaterials([]);
            else if (materials.Count == 0)
                SetMaterials([value]);
            else if (materials[0] != value)
            {
                materials[0] = value;
                Rebatch();
            }
        }
    }

    /// <summary>One per sub-mesh; the last is used for any remaining sub-meshes.</summary>
    public IReadOnlyList<Material> Materials => materials;

    /// <summary>Multiplies the material's colour, at no extra cost.</summary>
    public Color Tint
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            OnTransformChanged();
        }
    } = Color.White;

    /// <summary>Per-renderer shader values that override the material's. They break instancing.</summary>
    public ShaderValues? Overrides
    {
        get;
        set => Change(ref field, value);
    }

    public bool CastsShadow
    {
        get;
        set => Change(ref field, value);
    } = true;

    public bool ReceivesShadow
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>
    /// Added to the material's order. Transparent renderers with a higher value draw later, regardless of distance.
    /// </summary>
    public int Order { get; set; }

    /// <summary>Maximum draw distance in metres; 0 is unlimited.</summary>
    public float DrawDistance { get; set; }

    /// <summary>World-space AABB.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>The mesh to draw, or null.</summary>
    internal abstract Mesh? Shape { get; }

    /// <summary>True if it writes its own instances for every view.</summary>
    internal virtual bool Streams => false;

    /// <summary>Its entries in the draw list.</summary>
    internal List<DrawSlot> Slots { get; } = [];

    internal int ListIndex { get; set; } = -1;

    internal bool AwaitsRefresh { get; set; }

    public void SetMaterials(params ReadOnlySpan<Material> next)
    {
        materials.Clear();
        materials.AddRange(next);
        Rebatch();
    }

    /// <summary>Returns a private copy of the first material, created on first use.</summary>
    public Material OwnMaterial()
    {
        if (own is null || Material != own)
            Material = own =
                Material?.Copy() ?? throw new InvalidOperationException($"{Object.Path} has no material to copy");
        return own;
    }

    /// <summary>Schedules a draw list refresh before the next render.</summary>
    public void OnTransformChanged()
    {
        if (Slots.Count > 0 && !AwaitsRefresh)
            World.Graphics.RefreshLater(this);
    }

    internal abstract void Write(InstanceStream stream);

    protected override void OnEnabled()
    {
        Transform.AddListener(this);
        World.Graphics.Add(this);
    }

    protected override void OnDisabled()
    {
        Transform.RemoveListener(this);
        World.Graphics.Remove(this);
    }

    /// <summary>Sets a field that affects batching.</summary>
    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Rebatch();
    }

    private protected void Rebatch()
    {
        if (ListIndex >= 0)
            World.Graphics.Rebatch(this);
    }
}

/// <summary>Draws a mesh at its object's transform.</summary>
public sealed class MeshRenderer : Renderer
{
    public MeshRenderer() { }

    public MeshRenderer(Mesh mesh, params ReadOnlySpan<Material> materials)
    {
        Mesh = mesh;
        SetMaterials(materials);
    }

    public Mesh? Mesh
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Draws the mesh as a billboard.</summary>
    public bool FacesCamera
    {
        get;
        set => Change(ref field, value);
    }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh is not { } mesh)
                return new Bounds(Transform.Position, default);
            var box = mesh.Bounds.Transformed(Transform.LocalToWorld);
            return FacesCamera ? box with { Extents = new Vector3(box.Extents.Length()) } : box;
        }
    }

    internal override Mesh? Shape => Mesh;

    internal override bool Streams => FacesCamera;

    internal override void Write(InstanceStream stream)
    {
        var matrix =
            Matrix4x4.CreateScale(Transform.WorldScale)
            * Matrix4x4.CreateFromQuaternion(stream.Facing)
            * Matrix4x4.CreateTranslation(Transform.Position);
        stream.Add(new Instance(matrix, Tint));
    }
}
