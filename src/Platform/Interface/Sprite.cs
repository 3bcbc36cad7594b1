using System.Numerics;
using Emberhold.Platform.Drawing;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>Widths along the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Bottom, float Right, float Top)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    /// <summary>Left and lower width.</summary>
    public Vector2 Low => new(Left, Bottom);

    /// <summary>Right and upper width.</summary>
    public Vector2 High => new(Right, Top);

    public Vector2 Sum => Low + High;
}

/// <summary>
/// A picture of the interface, drawn by code at whatever size in pixels the screen needs. Its own size is in units; the
/// canvas it draws on has the same units and counts from the upper left corner, down.
/// </summary>
public sealed class Sprite(string name, Vector2 size, Action<SKCanvas> draw)
{
    public string Name { get; } = name;

    public Vector2 Size { get; } = size;

    /// <summary>What keeps its size at the edges when the sprite is stretched; nothing is cut for a plain picture.</summary>
    public Edges Border { get; init; }

    /// <summary>How far it reaches beyond the rectangle that it is shown in: a shadow or a glow. Part of its size.</summary>
    public Edges Overhang { get; init; }

    internal Action<SKCanvas> Draw { get; } = draw;

    /// <summary>A picture that a camera took, of an item for example, shown in units of this size.</summary>
    public static Sprite FromPicture(string name, Vector2 size, Picture picture)
    {
        var image = picture.ToImage();
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        return new Sprite(name, size, canvas => canvas.DrawImage(image, new SKRect(0, 0, size.X, size.Y), sampling));
    }

    /// <summary>For things of the world: the mark on a chest, a brush, a cloud. Its height in pixels is given.</summary>
    public Texture ToTexture(int height)
    {
        var width = (int)MathF.Ceiling(height * Size.X / Size.Y);
        var form = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var drawn = new SKBitmap(form);
        using (var canvas = new SKCanvas(drawn))
        {
            // Textures begin with their lowest row.
            canvas.Scale(width / Size.X, -height / Size.Y);
            canvas.Translate(0, -Size.Y);
            Draw(canvas);
        }
        // Materials want full colours, however clear they are.
        using var full = new SKBitmap(form.WithAlphaType(SKAlphaType.Unpremul));
        drawn.PeekPixels().ReadPixels(full.Info, full.GetPixels(), full.RowBytes);
        return new Texture(Name, width, height, full.GetPixelSpan());
    }

    public override string ToString() => Name;
}
