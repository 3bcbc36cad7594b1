using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>A line through points, with its broad side to the camera. Its material decides whether it glows.</summary>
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

    /// <summary>Points are places in the world; otherwise they move with the object.</summary>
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

    /// <summary>How often a texture is repeated along the line.</summary>
    public float Repeats
    {
        get;
        set => Reshape(ref field, value);
    } = 1;

    /// <summary>From the first point to the last. Set it again after changing a key.</summary>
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

    /// <summary>Copies them; the caller's array can be used again. Fewer than two show nothing.</summary>
    public void SetPoints(ReadOnlySpan<Vector3> values)
    {
        if (points.Length < values.Length)
            points = new Vector3[values.Length];
        values.CopyTo(points);
        count = values.Length;
        isStale = true;
        PlaceChanged();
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
        PlaceChanged();
    }

    void Build()
    {
        if (!isStale)
            return;
        isStale = false;
        ribbon.Build(Points, Colors, StartWidth, EndWidth, Repeats);
    }
}

/// <summary>A band that stays behind where its object was: blades, arrows, sparks of a fire.</summary>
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

    /// <summary>Seconds until a place is forgotten.</summary>
    public float Life { get; set; } = 0.3f;

    /// <summary>At the object; it ends in a point.</summary>
    public float Width { get; set; } = 0.2f;

    /// <summary>From the object backwards.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>No new place nearer to the last one than this.</summary>
    public float Step { get; set; } = 0.05f;

    /// <summary>Off: what is there fades, and nothing new comes.</summary>
    public bool Emits { get; set; } = true;

    public override Bounds Bounds => ribbon.Mesh.Bounds;

    internal override Mesh Shape => ribbon.Mesh;

    internal override bool Streams => true;

    /// <summary>Forgets all places: after a leap there is no band across the world.</summary>
    public void Clear()
    {
        points.Clear();
        times.Clear();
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
