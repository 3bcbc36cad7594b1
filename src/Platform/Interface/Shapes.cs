using System.Collections.Concurrent;
using System.Numerics;
using Emberhold.Framework.Numbers;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>Procedural sprites, mostly nine-slice. Plain shapes are white so that images can tint them.</summary>
public static class Shapes
{
    static readonly ConcurrentDictionary<float, Sprite> Panels = new();
    static readonly ConcurrentDictionary<(float Radius, float Width), Sprite> Frames = new();

    public static readonly Sprite Disc = new(
        "disc",
        new Vector2(64),
        static canvas =>
        {
            using var paint = Paint(Color.White);
            canvas.DrawOval(32, 32, 32, 32, paint);
        }
    );

    /// <summary>A filled rounded rectangle, cached per radius.</summary>
    public static Sprite Panel(float radius) =>
        Panels.GetOrAdd(
            radius,
            static radius =>
                NineSlice(
                    $"panel {radius}",
                    radius,
                    0,
                    (canvas, size) =>
                    {
                        using var paint = Paint(Color.White);
                        canvas.DrawRoundRect(Area(size, 0), radius, radius, paint);
                    }
                )
        );

    /// <summary>A rounded rectangle outline, cached per radius and width.</summary>
    public static Sprite Frame(float radius, float width) =>
        Frames.GetOrAdd(
            (radius, width),
            static frame =>
                NineSlice(
                    $"frame {frame.Radius} {frame.Width}",
                    Math.Max(frame.Radius, frame.Width),
                    0,
                    (canvas, size) => Outline(canvas, Area(size, 0), frame.Radius, frame.Width, Color.White)
                )
        );

    /// <summary>A coloured panel with a soft drop shadow.</summary>
    public static Sprite Card(float radius, Color surface, Color edge, float shadow, float darkness) =>
        NineSlice(
            $"card {radius}",
            radius + shadow,
            shadow,
            (canvas, size) =>
            {
                using (var paint = Paint(Color.Black.WithAlpha(darkness)))
                using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shadow / 3))
                {
                    paint.MaskFilter = blur;
                    var below = Area(size, shadow);
                    below.Offset(0, shadow / 4);
                    canvas.DrawRoundRect(below, radius, radius, paint);
                }
                // Replace the shadow's pixels so that it does not show through a translucent panel.
                using (var paint = Paint(surface))
                {
                    paint.BlendMode = SKBlendMode.Src;
                    canvas.DrawRoundRect(Area(size, shadow), radius, radius, paint);
                }
                Outline(canvas, Area(size, shadow), radius, 1.5f, edge);
            }
        );

    /// <summary>Creates an icon from SVG path data in a 24×24 view box.</summary>
    public static Sprite Icon(string name, string outline, float size = 24) =>
        new(
            name,
            new Vector2(size),
            canvas =>
            {
                canvas.Scale(size / 24);
                using var path =
                    SKPath.ParseSvgPathData(outline) ?? throw new FormatException($"Icon {name} has invalid path data");
                using var paint = Paint(Color.White);
                canvas.DrawPath(path, paint);
            }
        );

    /// <summary>Creates a nine-slice sprite with a centre two units wide.</summary>
    static Sprite NineSlice(string name, float edge, float overhang, Action<SKCanvas, float> draw)
    {
        edge = MathF.Ceiling(edge + 1);
        var size = 2 * edge + 2;
        return new Sprite(name, new Vector2(size), canvas => draw(canvas, size))
        {
            Border = new Edges(edge),
            Overhang = new Edges(overhang),
        };
    }

    static SKRect Area(float size, float inset) => new(inset, inset, size - inset, size - inset);

    static void Outline(SKCanvas canvas, SKRect area, float radius, float width, Color color)
    {
        using var paint = Paint(color);
        (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, width);
        area.Inflate(-width / 2, -width / 2);
        radius = Math.Max(radius - width / 2, 0);
        canvas.DrawRoundRect(area, radius, radius, paint);
    }

    static SKPaint Paint(Color color) =>
        new() { ColorF = new SKColorF(color.R, color.G, color.B, color.A), IsAntialias = true };
}
