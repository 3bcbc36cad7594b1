using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Makes its object visible, to the cameras that show the object's layer.</summary>
public abstract class Renderer : Component, IFollowsPlace
{
    readonly List<Material> materials = [];
    Material? own;

    /// <summary>The first one; others that share it are not touched when it is exchanged here.</summary>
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
                Rejoin();
            }
        }
    }

    /// <summary>One for each sub-mesh; the last one serves all further ones.</summary>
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
            PlaceChanged();
        }
    } = Color.White;

    /// <summary>Values of this one alone; they win over the material's. A renderer that has some is drawn by itself.</summary>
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

    /// <summary>Added to the material's own: clear things with a higher one are drawn later, however far away they are.</summary>
    public int Order { get; set; }

    /// <summary>Farther away than this it is not drawn: small things, by the hundred. 0 for everywhere.</summary>
    public float Reach { get; set; }

    /// <summary>Around all of it, in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>What is drawn, if there is anything.</summary>
    internal abstract Mesh? Shape { get; }

    /// <summary>It writes its instances itself, anew for each picture.</summary>
    internal virtual bool Streams => false;

    /// <summary>Its places in the world's lists of things to draw.</summary>
    internal List<DrawSlot> Slots { get; } = [];

    internal int ListIndex { get; set; } = -1;

    internal bool AwaitsRefresh { get; set; }

    public void SetMaterials(params ReadOnlySpan<Material> next)
    {
        materials.Clear();
        materials.AddRange(next);
        Rejoin();
    }

    /// <summary>A private copy of the first material, made once; changes to it show here only.</summary>
    public Material OwnMaterial()
    {
        if (own is null || Material != own)
            Material = own =
                Material?.Copy() ?? throw new InvalidOperationException($"{Object.Path} has no material to copy");
        return own;
    }

    /// <summary>The place or look changed: the lists are told before the next picture.</summary>
    public void PlaceChanged()
    {
        if (Slots.Count > 0 && !AwaitsRefresh)
            World.Graphics.RefreshLater(this);
    }

    internal abstract void Write(InstanceStream stream);

    protected override void OnEnabled()
    {
        Transform.Follow(this);
        World.Graphics.Add(this);
    }

    protected override void OnDisabled()
    {
        Transform.Unfollow(this);
        World.Graphics.Remove(this);
    }

    /// <summary>Sets a field that decides into which lists it belongs.</summary>
    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Rejoin();
    }

    private protected void Rejoin()
    {
        if (ListIndex >= 0)
            World.Graphics.Rejoin(this);
    }
}

/// <summary>Shows a mesh where its object stands.</summary>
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

    /// <summary>Turns to whoever looks, like a picture on a stick.</summary>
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
        var place =
            Matrix4x4.CreateScale(Transform.WorldScale)
            * Matrix4x4.CreateFromQuaternion(stream.Facing)
            * Matrix4x4.CreateTranslation(Transform.Position);
        stream.Add(new Instance(place, Tint));
    }
}
