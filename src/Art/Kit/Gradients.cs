using System.Numerics;
using Emberhold.Platform.Interface;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>Sprites of one smooth gradient. They are drawn small, because a gradient loses nothing when it is stretched.</summary>
static class Gradients
{
    const int Size = 128;
    const float Middle = Size / 2f;

    /// <summary>A soft pool of white light, for behind a showpiece.</summary>
    public static readonly Sprite Glow = Radial(
        "glow",
        1,
        [SKColors.White, SKColors.White.WithAlpha(90), SKColors.White.WithAlpha(20), SKColors.White.WithAlpha(0)],
        [0, 0.45f, 0.78f, 1]
    );

    /// <summary>Colours from the centre outwards.</summary>
    /// <param name="radius">Relative to half the side: 1.42 reaches the corners.</param>
    /// <param name="positions">One for each colour, from 0 to 1.</param>
    public static Sprite Radial(string name, float radius, SKColor[] colors, float[] positions) =>
        Create(
            name,
            () =>
                SKShader.CreateRadialGradient(
                    new SKPoint(Middle, Middle),
                    radius * Middle,
                    colors,
                    positions,
                    SKShaderTileMode.Clamp
                )
        );

    /// <summary>Colours from the top left corner, to the right or downwards.</summary>
    /// <param name="positions">One for each colour, from 0 to 1.</param>
    public static Sprite Linear(string name, bool isVertical, SKColor[] colors, float[] positions) =>
        Create(
            name,
            () =>
                SKShader.CreateLinearGradient(
                    default,
                    isVertical ? new SKPoint(0, Size) : new SKPoint(Size, 0),
                    colors,
                    positions,
                    SKShaderTileMode.Clamp
                )
        );

    static Sprite Create(string name, Func<SKShader> createShader) =>
        new(
            name,
            new Vector2(Size),
            canvas =>
            {
                using var shader = createShader();
                using var paint = new SKPaint { Shader = shader, IsDither = true };
                canvas.DrawPaint(paint);
            }
        )
        {
            MaxScale = 1,
        };
}
