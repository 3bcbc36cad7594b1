using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Text;

namespace Emberhold.Platform.Interface;

/// <summary>UI vertex layout as uploaded to the GPU.</summary>
[StructLayout(LayoutKind.Sequential)]
struct WidgetVertex
{
    public Vector2 Position;
    public Vector2 Uv;

    /// <summary>Components above 1 brighten the texture.</summary>
    public Color Color;
    public ClipArea Clip;
}

/// <summary>A clip rectangle with optional rounded corners.</summary>
readonly record struct ClipArea(Vector2 Min, Vector2 Max, float Radius)
{
    public static readonly ClipArea Everything = new(new Vector2(-1e6f), new Vector2(1e6f), 0);

    /// <summary>Intersects two areas. Rounded corners survive only if one area contains the other.</summary>
    public ClipArea Intersect(in ClipArea other)
    {
        var area = new ClipArea(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max), 0);
        if (area.Min == other.Min && area.Max == other.Max)
            return other;
        return area.Min == Min && area.Max == Max ? this : area;
    }

    public bool IsEmpty => Min.X >= Max.X || Min.Y >= Max.Y;

    public bool Contains(Vector2 point)
    {
        if (point.X < Min.X || point.Y < Min.Y || point.X > Max.X || point.Y > Max.Y)
            return false;
        var corner = Vector2.Max(Min + new Vector2(Radius) - point, point - Max + new Vector2(Radius));
        return corner.X <= 0 || corner.Y <= 0 || corner.LengthSquared() <= Radius * Radius;
    }
}

/// <summary>One draw call, or a nested canvas to draw at this point in the order.</summary>
readonly record struct WidgetBatch(Texture? Texture, Material? Material, int First, int Count, Canvas? Inner);

/// <summary>
/// Builds a canvas's batched geometry. Widgets draw in local units (x right, y up from the pivot), which are converted
/// to pixels and snapped when axis-aligned.
/// </summary>
public sealed class WidgetPainter
{
    readonly RasterCache rasterCache;
    readonly List<WidgetBatch> batches = [];
    WidgetVertex[] vertices = new WidgetVertex[256];
    uint[] indices = new uint[384];
    int vertexCount;
    int indexCount;
    int batchStart;

    Texture? texture;
    Material? material;
    ClipArea clip;
    Color tint;
    Vector2 right;
    Vector2 up;
    Vector2 origin;
    bool isAxisAligned;
    bool isExact;
    Vector3 firstCut;
    Vector3 secondCut;
    bool isCut;

    internal WidgetPainter(RasterCache rasterCache) => this.rasterCache = rasterCache;

    internal ReadOnlySpan<WidgetVertex> Vertices => vertices.AsSpan(0, vertexCount);

    internal ReadOnlySpan<uint> Indices => indices.AsSpan(0, indexCount);

    internal ReadOnlySpan<WidgetBatch> Batches => CollectionsMarshal.AsSpan(batches);

    /// <summary>Rasterisation scale in pixels per widget unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>True if the rectangle is entirely clipped, so its content can be skipped.</summary>
    public bool IsHidden(Vector2 min, Vector2 max) => IsClipped(ToPixels(min), ToPixels(max));

    /// <summary>Draws a sprite into a rectangle, nine-sliced if it has a border.</summary>
    public void Draw(Sprite sprite, Vector2 min, Vector2 max, Color color, bool withMiddle = true)
    {
        (min, max) = (min - sprite.Overhang.Low, max + sprite.Overhang.High);
        if (IsHidden(min, max))
            return;
        var border = sprite.Border;
        if (border == default)
        {
            // Rasterise an enlarged sprite at a higher resolution.
            var stretch = (max - min) / sprite.Size;
            var region = rasterCache.Get(sprite, Scale * QuantizeScale(Math.Max(stretch.X, stretch.Y)));
            Use(region.Page);
            Quad(min, max, region.LowerLeft, region.UpperRight, color);
            return;
        }
        var whole = rasterCache.Get(sprite, Scale);
        Use(whole.Page);
        // Shrink the border if the rectangle is too small for it.
        var fit = Vector2.Min(Vector2.One, (max - min) / Vector2.Max(border.Sum, new Vector2(0.001f)));
        var (low, high) = (border.Low, border.High);
        var unit = (whole.UpperRight - whole.LowerLeft) / sprite.Size;
        Span<Vector2> positions = [min, min + low * fit, max - high * fit, max];
        Span<Vector2> uvs =
        [
            whole.LowerLeft,
            whole.LowerLeft + low * unit,
            whole.UpperRight - high * unit,
            whole.UpperRight,
        ];
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
            if (withMiddle || x != 1 || y != 1)
                Quad(
                    new Vector2(positions[x].X, positions[y].Y),
                    new Vector2(positions[x + 1].X, positions[y + 1].Y),
                    new Vector2(uvs[x].X, uvs[y].Y),
                    new Vector2(uvs[x + 1].X, uvs[y + 1].Y),
                    color
                );
    }

    public void Draw(Texture picture, Vector2 min, Vector2 max, Color color)
    {
        Use(picture);
        Quad(min, max, Vector2.Zero, Vector2.One, color);
    }

    public void Fill(Vector2 min, Vector2 max, Color color)
    {
        UseAnyPage();
        Quad(min, max, AtlasPage.WhiteUv, AtlasPage.WhiteUv, color);
    }

    /// <summary>
    /// Draws part of a sprite, or a solid colour, on an arbitrary quad. Corners are bottom left, top left, top right,
    /// bottom right; the part is in 0..1 from the sprite's bottom left.
    /// </summary>
    public void Draw(Sprite? sprite, ReadOnlySpan<Vector2> corners, Vector2 partMin, Vector2 partMax, Color color)
    {
        var (low, size) = (AtlasPage.WhiteUv, Vector2.Zero);
        if (sprite is null)
            UseAnyPage();
        else
        {
            var shown = sprite.Size * Vector2.Abs(partMax - partMin);
            var stretch = Math.Max(
                Vector2.Distance(corners[0], corners[3]) / shown.X,
                Vector2.Distance(corners[0], corners[1]) / shown.Y
            );
            var region = rasterCache.Get(sprite, Scale * QuantizeScale(stretch));
            Use(region.Page);
            (low, size) = (region.LowerLeft, region.UpperRight - region.LowerLeft);
        }
        color *= tint;
        var first = (uint)vertexCount;
        Add(ToPixels(corners[0]), low + size * partMin, color);
        Add(ToPixels(corners[1]), low + size * new Vector2(partMin.X, partMax.Y), color);
        Add(ToPixels(corners[2]), low + size * partMax, color);
        Add(ToPixels(corners[3]), low + size * new Vector2(partMax.X, partMin.Y), color);
        AddTriangles(first, 4);
    }

    /// <summary>
    /// Draws a glyph of a text whose top left is at the given corner. Colours are top left, top right, bottom left,
    /// bottom right. A thickness expands the glyph for outlines.
    /// </summary>
    public void Draw(in PlacedGlyph glyph, Vector2 corner, ReadOnlySpan<Color> colors, float thickness = 0)
    {
        var position = ToPixels(corner + glyph.Position);
        var scale = Math.Min(Scale, RasterCache.MaxFontSize / glyph.Size);
        var isSharp = isExact && scale == Scale;
        if (isSharp)
        {
            // Snap the text's origin rather than each glyph, so that spacing stays constant while it moves.
            var start = ToPixels(corner);
            position += new Vector2(MathF.Round(start.X), MathF.Round(start.Y)) - start;
        }
        var picture = rasterCache.Get(
            glyph.Face,
            glyph.Id,
            glyph.Size * scale,
            isSharp ? position.X : 0,
            thickness * scale
        );
        if (picture.Region.Page is null)
            return;
        Use(picture.Region.Page);

        var (offset, size) = (picture.Offset, new Vector2(picture.Region.Width, picture.Region.Height));
        Span<Vector2> corners = stackalloc Vector2[4];
        if (isSharp)
        {
            var left = MathF.Floor(position.X) + offset.X;
            var top = MathF.Round(position.Y) + offset.Y;
            corners[0] = new Vector2(left, top - size.Y);
            corners[2] = new Vector2(left + size.X, top);
            corners[1] = new Vector2(corners[0].X, corners[2].Y);
            corners[3] = new Vector2(corners[2].X, corners[0].Y);
        }
        else
        {
            var (x, y) = (right / scale, up / scale);
            corners[1] = position + offset.X * x + offset.Y * y;
            corners[0] = corners[1] - size.Y * y;
            corners[2] = corners[1] + size.X * x;
            corners[3] = corners[0] + size.X * x;
        }
        if (IsClipped(corners[0], corners[2]))
            return;
        var (low, high) = (picture.Region.LowerLeft, picture.Region.UpperRight);
        var first = (uint)vertexCount;
        Add(corners[0], low, colors[2] * tint);
        Add(corners[1], new Vector2(low.X, high.Y), colors[0] * tint);
        Add(corners[2], high, colors[1] * tint);
        Add(corners[3], new Vector2(high.X, low.Y), colors[3] * tint);
        AddTriangles(first, 4);
    }

    /// <summary>
    /// Clips subsequent quads to two half-planes. A half-plane (x, y, d) keeps the points p where dot((x, y), p) is at
    /// most d.
    /// </summary>
    internal void Cut(Vector3 first, Vector3 second) => (firstCut, secondCut, isCut) = (first, second, true);

    internal void EndCut() => isCut = false;

    internal void Clear()
    {
        vertexCount = indexCount = batchStart = 0;
        batches.Clear();
        (texture, material) = (null, null);
    }

    /// <summary>Starts the next widget.</summary>
    /// <param name="pixels">Transform from widget units to pixels.</param>
    /// <param name="canvasScale">Pixels per canvas unit.</param>
    internal void Begin(in Matrix4x4 pixels, float canvasScale, Color tint, in ClipArea clip, Material? material)
    {
        right = new Vector2(pixels.M11, pixels.M12);
        up = new Vector2(pixels.M21, pixels.M22);
        origin = new Vector2(pixels.M41, pixels.M42);
        var size = MathF.Sqrt(MathF.Abs(right.X * up.Y - right.Y * up.X));
        Scale = canvasScale * QuantizeScale(size / canvasScale);
        isAxisAligned = MathF.Abs(right.Y) + MathF.Abs(up.X) < size * 1e-4f;
        isExact = isAxisAligned && MathF.Abs(right.X - Scale) + MathF.Abs(up.Y - Scale) < Scale * 1e-3f;
        (this.tint, this.clip, isCut) = (tint, clip, false);
        if (this.material == material)
            return;
        EndBatch();
        this.material = material;
    }

    internal void AddInner(Canvas canvas)
    {
        EndBatch();
        batches.Add(new WidgetBatch(null, null, 0, 0, canvas));
    }

    internal void EndBatch()
    {
        if (indexCount > batchStart)
            batches.Add(new WidgetBatch(texture, material, batchStart, indexCount - batchStart, null));
        batchStart = indexCount;
    }

    /// <summary>
    /// Quantises a scale to half-octave steps, so that a scaling widget is not rasterised again every frame.
    /// </summary>
    static float QuantizeScale(float stretch) =>
        MathF.Abs(stretch - 1) < 0.01f || stretch <= 0 ? 1 : MathF.Pow(2, MathF.Ceiling(MathF.Log2(stretch) * 2) / 2);

    void Use(Texture next)
    {
        if (texture == next)
            return;
        EndBatch();
        texture = next;
    }

    /// <summary>Every atlas page has the white block that solid fills sample.</summary>
    void UseAnyPage()
    {
        if (texture is not AtlasPage)
            Use(rasterCache.AnyPage);
    }

    void Quad(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color)
    {
        if (max.X <= min.X || max.Y <= min.Y)
            return;
        Span<Vector2> corners = stackalloc Vector2[8];
        Span<Vector2> uvs = stackalloc Vector2[8];
        (corners[0], corners[2]) = (min, max);
        (corners[1], corners[3]) = (new Vector2(min.X, max.Y), new Vector2(max.X, min.Y));
        (uvs[0], uvs[2]) = (uvMin, uvMax);
        (uvs[1], uvs[3]) = (new Vector2(uvMin.X, uvMax.Y), new Vector2(uvMax.X, uvMin.Y));
        var count = 4;
        if (isCut)
        {
            count = ClipPolygon(firstCut, corners, uvs, count);
            count = ClipPolygon(secondCut, corners, uvs, count);
        }
        for (var i = 0; i < count; i++)
        {
            corners[i] = ToPixels(corners[i]);
            if (isAxisAligned)
                corners[i] = new Vector2(MathF.Round(corners[i].X), MathF.Round(corners[i].Y));
        }
        if (count < 3 || !isCut && IsClipped(corners[0], corners[2]))
            return;
        var first = (uint)vertexCount;
        color *= tint;
        for (var i = 0; i < count; i++)
            Add(corners[i], uvs[i], color);
        AddTriangles(first, count);
    }

    /// <summary>Sutherland-Hodgman clip against one half-plane; adds at most one vertex.</summary>
    static int ClipPolygon(Vector3 line, Span<Vector2> corners, Span<Vector2> uvs, int count)
    {
        Span<Vector2> before = stackalloc Vector2[8];
        Span<Vector2> uvsBefore = stackalloc Vector2[8];
        corners[..count].CopyTo(before);
        uvs[..count].CopyTo(uvsBefore);
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            var (here, there) = (SignedDistance(line, before[i]), SignedDistance(line, before[next]));
            if (here <= 0)
                (corners[kept], uvs[kept++]) = (before[i], uvsBefore[i]);
            if (here * there >= 0)
                continue;
            var part = here / (here - there);
            corners[kept] = Vector2.Lerp(before[i], before[next], part);
            uvs[kept++] = Vector2.Lerp(uvsBefore[i], uvsBefore[next], part);
        }
        return kept;
    }

    static float SignedDistance(Vector3 line, Vector2 point) => line.X * point.X + line.Y * point.Y - line.Z;

    Vector2 ToPixels(Vector2 position) => origin + position.X * right + position.Y * up;

    bool IsClipped(Vector2 corner, Vector2 opposite) =>
        isAxisAligned
        && (
            Math.Max(corner.X, opposite.X) <= clip.Min.X
            || Math.Max(corner.Y, opposite.Y) <= clip.Min.Y
            || Math.Min(corner.X, opposite.X) >= clip.Max.X
            || Math.Min(corner.Y, opposite.Y) >= clip.Max.Y
        );

    void Add(Vector2 position, Vector2 uv, Color color)
    {
        if (vertexCount == vertices.Length)
            Array.Resize(ref vertices, vertexCount * 2);
        ref var vertex = ref vertices[vertexCount++];
        (vertex.Position, vertex.Uv, vertex.Color, vertex.Clip) = (position, uv, color, clip);
    }

    /// <summary>Triangulates a convex polygon as a fan.</summary>
    void AddTriangles(uint first, int corners)
    {
        if (indexCount + corners * 3 > indices.Length)
            Array.Resize(ref indices, indices.Length * 2);
        for (var i = 2u; i < corners; i++)
        {
            indices[indexCount++] = first;
            indices[indexCount++] = first + i - 1;
            indices[indexCount++] = first + i;
        }
    }
}
