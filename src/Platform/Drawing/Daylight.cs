/*
 * Computes the lighting for an hour from a table of keyframes. At finds the two keyframes around
 * the hour and blends them, RotationAt computes the light's direction separately, and Apply copies
 * the colours, intensity and stars to the sun, sky and fog. Apply sets no rotation, so a caller
 * needs both At and RotationAt for the same hour.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Lighting at one time of day: sun or moon, sky and fog. Can be interpolated.</summary>
public readonly record struct Daylight(
    Color Sun,
    float Intensity,
    Color Above,
    Color Below,
    Color SkyHigh,
    Color SkyLow,
    Color Glow,
    Color Fog,
    float Stars
)
{
    /// <summary>
    /// Sunrise and Sunset are also keyframes with intensity 0, which hides the jump in RotationAt.
    /// Keep that when changing either.
    /// </summary>
    const float Sunrise = 5.5f;
    const float Sunset = 20.4f;

    /// <summary>
    /// Must stay above Day: static fields initialise in textual order, and Day copies this value.
    /// </summary>
    static readonly Daylight Night = Of(
        "#8FA8D8",
        0.4f,
        "#405274",
        "#20242E",
        "#0B1220",
        "#1E2C44",
        "#7088B028",
        "#1A2436",
        1
    );

    /// <summary>
    /// Hours must ascend strictly, because At divides by the gap between neighbours. Night at both
    /// 0 and 24 makes midnight seamless.
    /// </summary>
    static readonly (float Hour, Daylight Light)[] Day =
    [
        (0, Night),
        (4.3f, Night),
        (Sunrise, Of("#E08A6A", 0, "#4A5C7C", "#2A2C34", "#1C2A44", "#6E6472", "#E89A7080", "#4A4C5C", 0.35f)),
        (6.6f, Of("#FF9C60", 1.7f, "#6E82A4", "#4A4244", "#3E5A80", "#E0A078", "#FFB070CC", "#A08E8E", 0)),
        (8.5f, Of("#FFD6A6", 1.4f, "#84A2C2", "#54564E", "#4A7CAA", "#CFDCDC", "#FFE0A8A8", "#B4C6CC", 0)),
        (13, Of("#FFE9C8", 1.6f, "#8CA8C6", "#565A50", "#4F86B4", "#CFE0E2", "#FFE8C090", "#BCD0D6", 0)),
        (16.8f, Of("#FFD8A0", 1.7f, "#88A0BC", "#565448", "#4C7CA6", "#D8D8C8", "#FFDCA0B0", "#BCC4C0", 0)),
        (18.9f, Of("#FF9A54", 2.2f, "#5C78A8", "#4A4248", "#2C4260", "#D0805C", "#FFB070CC", "#8C747A", 0)),
        (Sunset, Of("#E06A48", 0, "#465A7E", "#2C2C36", "#141E34", "#6A4A58", "#C9785A70", "#3C3E50", 0.35f)),
        (21.6f, Night),
        (24, Night),
    ];

    /// <param name="hour">0 to 24.</param>
    public static Daylight At(float hour)
    {
        // Stops at the last entry, so hour 24 gives weight 1 there instead of running off the
        // table. Hour 5 lies between 4.3 and 5.5, with weight 0.7 / 1.2 = 0.58.
        var next = 1;
        while (next < Day.Length - 1 && Day[next].Hour <= hour)
            next++;
        var (from, to) = (Day[next - 1], Day[next]);
        return Blend(from.Light, to.Light, (hour - from.Hour) / (to.Hour - from.Hour));
    }

    /// <summary>Rotation of the sun or moon. The two swap while the light's intensity is zero.</summary>
    public static Quaternion RotationAt(float hour)
    {
        var isDay = hour is >= Sunrise and < Sunset;
        // The night spans midnight, so hours become degrees, 15 each, to wrap. Hour 0 gives -306,
        // which wraps to 54, or 3.6 hours after sunset: 0.40 of the 9.1-hour night.
        var progress = isDay
            ? (hour - Sunrise) / (Sunset - Sunrise)
            : Angles.Normalise((hour - Sunset) * 15) / 15 / (24 - Sunset + Sunrise);
        // Zero at both ends and 1 halfway, so by day the first angle goes from 6 to 54 and back to
        // 6.
        var height = MathF.Sin(progress * MathF.PI);
        return isDay
            ? Angles.ToRotation(6 + 48 * height, 15 + 130 * progress, 0)
            : Angles.ToRotation(35 + 15 * height, 100 - 60 * progress, 0);
    }

    /// <summary>
    /// float.Lerp extrapolates, so the weight is clamped for intensity and stars.
    /// </summary>
    public static Daylight Blend(in Daylight from, in Daylight to, float t) =>
        new(
            Color.Lerp(from.Sun, to.Sun, t),
            float.Lerp(from.Intensity, to.Intensity, Math.Clamp(t, 0, 1)),
            Color.Lerp(from.Above, to.Above, t),
            Color.Lerp(from.Below, to.Below, t),
            Color.Lerp(from.SkyHigh, to.SkyHigh, t),
            Color.Lerp(from.SkyLow, to.SkyLow, t),
            Color.Lerp(from.Glow, to.Glow, t),
            Color.Lerp(from.Fog, to.Fog, t),
            float.Lerp(from.Stars, to.Stars, Math.Clamp(t, 0, 1))
        );

    public void Apply(Graphics graphics, SunLight sun)
    {
        (sun.Color, sun.Intensity) = (Sun, Intensity);
        var sky = graphics.Sky;
        (sky.LightFromAbove, sky.LightFromBelow) = (Above, Below);
        (sky.High, sky.Low, sky.SunGlow, sky.Stars) = (SkyHigh, SkyLow, Glow, Stars);
        graphics.Fog.Color = Fog;
    }

    static Daylight Of(
        string sun,
        float intensity,
        string above,
        string below,
        string high,
        string low,
        string glow,
        string fog,
        float stars
    ) =>
        new(
            Color.FromHex(sun),
            intensity,
            Color.FromHex(above),
            Color.FromHex(below),
            Color.FromHex(high),
            Color.FromHex(low),
            Color.FromHex(glow),
            Color.FromHex(fog),
            stars
        );
}
