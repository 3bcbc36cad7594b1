using System.Numerics;
using Emberhold.Platform.Text;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>Cache of rasterised glyphs and sprites, keyed by display size.</summary>
sealed class RasterCache : IDisposable
{
    /// <summary>Subpixel positions per pixel, which keep letter spacing even at any resolution.</summary>
    const int SubpixelSteps = 4;

    const int MaxPages = 6;

    /// <summary>Largest font size in pixels whose glyphs fit a page. Larger text is scaled up from it.</summary>
    public const float MaxFontSize = 1000;

    readonly Dictionary<GlyphKey, RasterGlyph> glyphs = [];
    readonly Dictionary<(Sprite Sprite, int Scale), AtlasRegion> sprites = [];
    readonly Dictionary<Face, SKFont> fonts = [];
    readonly SKPaint white = new()
    {
        Color = SKColors.White,
        IsAntialias = true,
        StrokeJoin = SKStrokeJoin.Round,
    };
    readonly Atlas atlas = new();

    readonly record struct GlyphKey(Face Face, ushort Id, int Size, int Subpixel, int Thickness);

    /// <summary>
    /// A rasterised glyph; the region is empty for blank glyphs. The offset runs from the baseline origin to the top
    /// left corner.
    /// </summary>
    public readonly record struct RasterGlyph(AtlasRegion Region, Vector2 Offset);

    /// <summary>Drops all entries, for example after a resolution change.</summary>
    public void Clear()
    {
        glyphs.Clear();
        sprites.Clear();
        atlas.Clear();
    }

    /// <param name="size">Font size in pixels.</param>
    /// <param name="x">Pen position; only its fractional part is used.</param>
    /// <param name="thickness">Outline width in pixels.</param>
    public RasterGlyph Get(Face face, ushort id, float size, float x, float thickness)
    {
        var subpixel = (int)((x - MathF.Floor(x)) * SubpixelSteps);
        var key = new GlyphKey(face, id, (int)MathF.Round(size * 8), subpixel, (int)MathF.Round(thickness * 8));
        if (!glyphs.TryGetValue(key, out var picture))
            glyphs[key] = picture = Draw(key);
        return picture;
    }

    /// <param name="scale">Pixels per sprite unit.</param>
    public AtlasRegion Get(Sprite sprite, float scale)
    {
        scale = Math.Min(scale, sprite.MaxScale);
        scale = Math.Min(scale, AtlasPage.MaxEntrySize / Math.Max(sprite.Size.X, sprite.Size.Y));
        var key = (sprite, (int)MathF.Round(scale * 256));
        if (sprites.TryGetValue(key, out var region))
            return region;
        return sprites[key] = Draw(sprite, scale);
    }

    /// <summary>True when the cache should be cleared because most entries are probably stale.</summary>
    public bool IsFull => atlas.PageCount > MaxPages;

    /// <summary>A page to use for solid fills.</summary>
    public AtlasPage AnyPage => atlas.AnyPage;

    public void Dispose()
    {
        atlas.Dispose();
        white.Dispose();
        foreach (var font in fonts.Values)
            font.Dispose();
    }

    static int PixelsOf(float units, float scale) => Math.Max(1, (int)MathF.Round(units * scale));

    AtlasRegion Draw(Sprite sprite, float scale)
    {
        var (width, height) = (PixelsOf(sprite.Size.X, scale), PixelsOf(sprite.Size.Y, scale));
        return atlas.Add(
            width,
            height,
            canvas =>
            {
                canvas.Scale(width / sprite.Size.X, height / sprite.Size.Y);
                sprite.Draw(canvas);
            }
        );
    }

    RasterGlyph Draw(in GlyphKey key)
    {
        if (!fonts.TryGetValue(key.Face, out var font))
            fonts[key.Face] = font = new SKFont(key.Face.Typeface)
            {
                Subpixel = true,
                Hinting = SKFontHinting.None,
                Edging = SKFontEdging.Antialias,
            };
        font.Size = key.Size / 8f;
        using var outline = font.GetGlyphPath(key.Id);
        if (outline is null || outline.IsEmpty)
            return default;
        var thickness = key.Thickness / 8f;
        white.Style = thickness > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        white.StrokeWidth = 2 * thickness;
        var bounds = outline.TightBounds;
        bounds.Inflate(thickness, thickness);
        var shift = key.Subpixel / (float)SubpixelSteps;
        var (left, top) = (MathF.Floor(bounds.Left + shift), MathF.Floor(bounds.Top));
        var (right, bottom) = (MathF.Ceiling(bounds.Right + shift), MathF.Ceiling(bounds.Bottom));
        var region = atlas.Add(
            (int)(right - left),
            (int)(bottom - top),
            canvas =>
            {
                canvas.Translate(shift - left, -top);
                canvas.DrawPath(outline, white);
            }
        );
        return new RasterGlyph(region, new Vector2(left, -top));
    }
}
