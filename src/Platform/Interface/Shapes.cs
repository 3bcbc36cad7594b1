using System.Numerics;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>Plain white shapes that images colour and stretch: panels, frames, shadows, discs.</summary>
public static class Shapes
{
    public static readonly Sprite Disc = new(
        "disc",
        new Vector2(64),
        static canvas => canvas.DrawOval(32, 32, 32, 32, Paint())
    );

    /// <summary>A filled panel with round corners.</summary>
    public static Sprite Panel(float radius) =>
        Stretched(
            $"panel {radius}",
            radius + 1,
            (canvas, size) => canvas.DrawRoundRect(0, 0, size, size, radius, radius, Paint())
        );

    /// <summary>Only the edge of a panel.</summary>
    public static Sprite Frame(float radius, float width) =>
        Stretched(
            $"frame {radius} {width}",
            Math.Max(radius, width) + 1,
            (canvas, size) =>
            {
                using var paint = Paint();
                (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, width);
                var inner = Math.Max(radius - width / 2, 0);
                canvas.DrawRoundRect(width / 2, width / 2, size - width, size - width, inner, inner, paint);
            }
        );

    /// <summary>What a panel with this radius throws on what lies behind it; it reaches out by the softness on each side.</summary>
    public static Sprite Shadow(float radius, float softness) =>
        Stretched(
            $"shadow {radius} {softness}",
            radius + 2 * softness,
            (canvas, size) =>
            {
                using var paint = Paint();
                using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, softness / 2);
                paint.MaskFilter = blur;
                canvas.DrawRoundRect(
                    softness,
                    softness,
                    size - 2 * softness,
                    size - 2 * softness,
                    radius,
                    radius,
                    paint
                );
            }
        );

    /// <summary>An icon from the outline notation of vector pictures, drawn in a square of this many units.</summary>
    public static Sprite Icon(string name, string outline, float size = 24) =>
        new(
            name,
            new Vector2(size),
            canvas =>
            {
                using var path =
                    SKPath.ParseSvgPathData(outline) ?? throw new FormatException($"Icon {name} is no outline");
                using var paint = Paint();
                canvas.DrawPath(path, paint);
            }
        );

    /// <summary>Its edges keep their width; the two units between them are stretched.</summary>
    static Sprite Stretched(string name, float edge, Action<SKCanvas, float> draw)
    {
        edge = MathF.Ceiling(edge);
        var size = 2 * edge + 2;
        return new Sprite(name, new Vector2(size), canvas => draw(canvas, size)) { Border = new Edges(edge) };
    }

    static SKPaint Paint() => new() { Color = SKColors.White, IsAntialias = true };
}
