using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Camera-facing polyline.</summary>
public sealed class LineRenderer : Renderer
{
    readonly Ribbon ribbon = new();
    Vector3[] points = [];
    int count;
    bool isStale;

    public LineRenderer()
    {
        CastsShadow = false;
        ReceivesShadow = false;
    }

    /// <summary>True for world-space points, false for local space.</summary>
    public bool IsInWorld { get; set; } = true;

    public float StartWidth
    {
        get;
        set => Reshape(ref field, value);
    } = 0.1f;

    public float EndWidth
    {
        get;
        set => Reshape(ref field, value);
    } = 0.1f;

    /// <summary>Texture repeats along the line.</summary>
    public float Repeats
    {
        get;
        set => Reshape(ref field, value);
    } = 1;

    /// <summary>Gradient from first to last point. Assign it again after changing a key.</summary>
    public Gradient? Colors
    {
        get;
        set
        {
            field = value;
            isStale = true;
        }
    }

    public ReadOnlySpan<Vector3> Points => points.AsSpan(0, count);

    public override Bounds Bounds
    {
        get
        {
            Build();
            return IsInWorld ? ribbon.Mesh.Bounds : ribbon.Mesh.Bounds.Transformed(Transform.LocalToWorld);
        }
    }

    internal override Mesh Shape => ribbon.Mesh;

    internal override bool Streams => true;

    /// <summary>Copies the points. Fewer than two draw nothing.</summary>
    public void SetPoints(ReadOnlySpan<Vector3> values)
    {
        if (points.Length < values.Length)
            points = new Vector3[values.Length];
        values.CopyTo(points);
        count = values.Length;
        isStale = true;
        OnTransformChanged();
    }

    internal override void Write(InstanceStream stream)
    {
        Build();
        stream.Add(new Instance(IsInWorld ? Matrix4x4.Identity : Transform.LocalToWorld, Tint));
    }

    void Reshape(ref float field, float value)
    {
        if (field == value)
            return;
        field = value;
        isStale = true;
        OnTransformChanged();
    }

    void Build()
    {
        if (!isStale)
            return;
        isStale = false;
        ribbon.Build(Points, Colors, StartWidth, EndWidth, Repeats);
    }
}

/// <summary>Fading ribbon behind a moving object: blades, arrows, sparks.</summary>
public sealed class Trail : Renderer, ILateUpdate
{
    readonly Ribbon ribbon = new();
    readonly List<Vector3> points = [];
    readonly List<double> times = [];

    public Trail()
    {
        CastsShadow = false;
        ReceivesShadow = false;
    }

    /// <summary>Lifetime of a point in seconds.</summary>
    public float Life { get; set; } = 0.3f;

    /// <summary>Width at the head; the tail tapers to zero.</summary>
    public float Width { get; set; } = 0.2f;

    /// <summary>Gradient from head to tail.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>Minimum distance between points.</summary>
    public float Step { get; set; } = 0.05f;

    /// <summary>When false, no points are added and existing ones fade.</summary>
    public bool Emits { get; set; } = true;

    public override Bounds Bounds => ribbon.Mesh.Bounds;

    internal override Mesh Shape => ribbon.Mesh;

    internal override bool Streams => true;

    /// <summary>Removes all points. Call it after a teleport.</summary>
    public void Clear()
    {
        if (points.Count == 0)
            return;
        points.Clear();
        times.Clear();
        ribbon.Build([], Colors, Width, 0, 1);
    }

    public void LateUpdate()
    {
        if (!World.Graphics.IsOpen)
            return;
        var (now, here) = (World.Time.Now, Transform.Position);
        var old = 0;
        while (old < times.Count && now - times[old] > Life)
            old++;
        if (old == 0 && !Emits && points.Count == 0)
            return;
        points.RemoveRange(0, old);
        times.RemoveRange(0, old);
        if (Emits && (points.Count == 0 || Vector3.DistanceSquared(points[^1], here) > Step * Step))
        {
            points.Add(here);
            times.Add(now);
        }
        Span<Vector3> band = points.Count < 256 ? stackalloc Vector3[points.Count + 1] : new Vector3[points.Count + 1];
        for (var i = 0; i < points.Count; i++)
            band[i + 1] = points[points.Count - 1 - i];
        band[0] = here;
        ribbon.Build(Emits ? band : band[1..], Colors, Width, 0, 1);
    }

    internal override void Write(InstanceStream stream) => stream.Add(new Instance(Matrix4x4.Identity, Tint));

    protected override void OnDisabled()
    {
        Clear();
        base.OnDisabled();
    }
}
