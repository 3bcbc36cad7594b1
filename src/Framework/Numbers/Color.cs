using System.Globalization;
using System.Numerics;

namespace Emberhold.Framework.Numbers;

/// <summary>RGBA colour in display (gamma) space, 0 to 1. Light colours may exceed 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// <summary>Parses "#RRGGBB" or "#RRGGBBAA"; the # is optional.</summary>
    public static Color FromHex(string text) =>
        Color32.TryParseHex(text.AsSpan().TrimStart('#'), out var color)
            ? color
            : throw new FormatException($"\"{text}\" is not a colour");

    public static Color Lerp(Color from, Color to, float t) => Vector4.Lerp(from, to, Math.Clamp(t, 0, 1));

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>Scales RGB and keeps alpha.</summary>
    public static Color operator *(Color color, float factor) =>
        new(color.R * factor, color.G * factor, color.B * factor, color.A);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static implicit operator Vector4(Color color) => new(color.R, color.G, color.B, color.A);

    public static implicit operator Color(Vector4 vector) => new(vector.X, vector.Y, vector.Z, vector.W);
}

/// <summary>
/// Colour with 8 bits per channel. Some carry data rather than colour, so the bytes are preserved exactly.
/// </summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static implicit operator Color(Color32 color) =>
        new(color.R / 255f, color.G / 255f, color.B / 255f, color.A / 255f);

    /// <summary>Rounds to the nearest byte and clamps.</summary>
    public static explicit operator Color32(Color color)
    {
        return new Color32(ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

        static byte ToByte(float value) => (byte)Math.Clamp(MathF.Round(value * 255), 0, 255);
    }

    /// <summary>Parses hexadecimal RGB, RGBA, RRGGBB or RRGGBBAA, without a leading #.</summary>
    public static bool TryParseHex(ReadOnlySpan<char> digits, out Color32 color)
    {
        color = default;
        if (digits.Length is not (3 or 4 or 6 or 8))
            return false;
        Span<byte> channels = [0, 0, 0, 255];
        var width = digits.Length < 6 ? 1 : 2;
        for (var i = 0; i < digits.Length / width; i++)
        {
            var channel = digits.Slice(i * width, width);
            if (!byte.TryParse(channel, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
                return false;
            channels[i] = width == 1 ? (byte)(value * 17) : value;
        }
        color = new Color32(channels[0], channels[1], channels[2], channels[3]);
        return true;
    }
}
