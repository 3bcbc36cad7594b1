using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>The opaque background of full screens: spruce ridges at dusk, lit from below by a fire.</summary>
static class ScreenBackdrop
{
    static readonly Vector2 Size = new(1280, 540);

    // Drawn at half resolution; the soft edges read as depth of field behind the panels.
    static readonly Texture Picture = Paint();
    static readonly Texture Mist = PaintMist();

    public static void Add(SceneObject root)
    {
        root.AddComponent(new Image { Color = Color.FromHex("#0B0F14") });
        var picture = SceneObject.Rectangle("backdrop", root);
        (picture.Rect.AnchorMin, picture.Rect.AnchorMax) = (new Vector2(0.5f, 0), new Vector2(0.5f, 1));
        picture.Rect.SizeDelta = new Vector2(Size.X * 2, 0);
        picture.AddComponent(new Image { Texture = Picture });
        var mist = SceneObject.Rectangle("mist", picture);
        mist.Rect.Stretch().AnchorMax = new Vector2(1, 0.5f);
        var image = new Image
        {
            Texture = Mist,
            Material = new Material(ParalaxEffect.Shader),
            IsPointerTarget = false,
        };
        mist.AddComponent(new ParalaxEffect(mist.AddComponent(image)) { Period = 240 });
    }

    /// <summary>Soft banks that stay clear of the left and right edges, so that the texture tiles.</summary>
    static Texture PaintMist() =>
        new Sprite(
            "mist",
            new Vector2(256, 64),
            static canvas =>
            {
                using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4);
                using var paint = new SKPaint { Color = SKColor.Parse("#26AFBBD6"), MaskFilter = blur };
                foreach (var (x, y, width) in new[] { (52, 30, 38), (104, 42, 46), (158, 26, 30), (204, 38, 38) })
                    canvas.DrawOval(x, y, width, 5, paint);
            }
        ).ToTexture(64);

    static Texture Paint()
    {
        var texture = new Sprite("backdrop", Size, Draw).ToTexture((int)Size.Y);
        (texture.Repeats, texture.Mipmaps) = (false, false);
        return texture;
    }

    static void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, IsDither = true };
        using var sky = SKShader.CreateLinearGradient(
            default,
            new SKPoint(0, Size.Y),
            [SKColor.Parse("#0E141D"), SKColor.Parse("#1D2A3C"), SKColor.Parse("#4A4150"), SKColor.Parse("#8A5844")],
            [0, 0.3f, 0.55f, 0.72f],
            SKShaderTileMode.Clamp
        );
        paint.Shader = sky;
        canvas.DrawPaint(paint);
        paint.Shader = null;

        var random = new RandomSource(7);
        foreach (
            var (ground, height, color, next) in new[]
            {
                (385f, 55f, "#2B3342", "#19222B"),
                (445f, 110f, "#19222B", "#0C1215"),
                (535f, 230f, "#0C1215", "#0C1215"),
            }
        )
        {
            using var soil = SKShader.CreateLinearGradient(
                new SKPoint(0, ground - 2),
                new SKPoint(0, Math.Min(ground + 45, Size.Y)),
                [SKColor.Parse(color), SKColor.Parse(next)],
                SKShaderTileMode.Clamp
            );
            // Turns to the next row's colour, or the gaps between its lowest branches look like arrowheads in the air.
            paint.Shader = soil;
            canvas.DrawRect(0, ground - 2, Size.X, Size.Y, paint);
            paint.Shader = null;
            paint.Color = SKColor.Parse(color);
            for (var x = 0f; x < Size.X + height; x += height * random.Range(0.12f, 0.3f))
                DrawSpruce(canvas, paint, x, ground, height * random.Range(0.6f, 1.15f));
        }

        using var glow = SKShader.CreateRadialGradient(
            new SKPoint(Size.X / 2, Size.Y + 170),
            430,
            [SKColor.Parse("#70F2A33A"), SKColor.Parse("#00C9502A")],
            SKShaderTileMode.Clamp
        );
        paint.Shader = glow;
        canvas.DrawPaint(paint);
    }

    static void DrawSpruce(SKCanvas canvas, SKPaint paint, float x, float ground, float height)
    {
        const int Tiers = 6;
        for (var tier = 0; tier < Tiers; tier++)
        {
            var top = ground - height + height * 0.8f * tier / Tiers;
            var (bottom, half) = (top + height * 0.34f, height * (0.07f + 0.03f * tier));
            using var path = SKPath.ParseSvgPathData($"M{x} {top}L{x + half} {bottom}H{x - half}Z");
            canvas.DrawPath(path, paint);
        }
    }
}
