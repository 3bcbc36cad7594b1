using System.Numerics;
using Emberhold.Platform.Drawing;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>Insets on the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Bottom, float Right, float Top)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    /// <summary>Left and bottom insets.</summary>
    public Vector2 Low => new(Left, Bottom);

    /// <summary>Right and top insets.</summary>
    public Vector2 High => new(Right, Top);

    public Vector2 Sum => Low + High;
}

/// <summary>
/// A vector UI image, rasterised at whatever pixel size the screen needs. Its size is in UI units; the draw callback
/// uses the same units, with y down from the top left corner.
/// </summary>
public sealed class Sprite(string name, Vector2 size, Action<SKCanvas> draw)
{
    public string Name { get; } = name;

    public Vector2 Size { get; } = size;

    /// <summary>Nine-slice border; zero for a simple sprite.</summary>
    public Edges Border { get; init; }

    /// <summary>
    /// Distance by which the sprite extends beyond its widget's rectangle, for a shadow or glow. Included in its size.
    /// </summary>
    public Edges Overhang { get; init; }

    /// <summary>
    /// Upper limit of the raster's pixels per unit. A soft gradient is slow to rasterise and loses nothing when stretched.
    /// </summary>
    public float MaxScale { get; init; } = float.PositiveInfinity;

    internal Action<SKCanvas> Draw { get; } = draw;

    /// <summary>Wraps a bitmap, such as a rendered item icon, as a sprite of the given size.</summary>
    public static Sprite FromPicture(string name, Vector2 size, Picture picture)
    {
        var image = picture.ToImage();
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest);
        return new Sprite(name, size, canvas => canvas.DrawImage(image, new SKRect(0, 0, size.X, size.Y), sampling));
    }

    /// <summary>Rasterises the sprite into a texture of the given pixel height, for use on world materials.</summary>
    public Texture ToTexture(int height)
    {
        var width = (int)MathF.Ceiling(height * Size.X / Size.Y);
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var drawn = new SKBitmap(info);
        using (var canvas = new SKCanvas(drawn))
        {
            // Textures are stored bottom row first.
            canvas.Scale(width / Size.X, -height / Size.Y);
            canvas.Translate(0, -Size.Y);
            Draw(canvas);
        }
        // Materials expect straight (not premultiplied) alpha.
        using var straight = new SKBitmap(info.WithAlphaType(SKAlphaType.Unpremul));
        drawn.PeekPixels().ReadPixels(straight.Info, straight.GetPixels(), straight.RowBytes);
        return new Texture(Name, width, height, straight.GetPixelSpan());
    }

    public override string ToString() => Name;
}
