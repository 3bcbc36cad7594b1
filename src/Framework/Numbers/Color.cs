using System.Globalization;
using System.Numerics;

namespace Emberhold.Framework.Numbers;

/// <summary>Red, green, blue and opacity, 0 to 1 as they look on the screen; light may go above 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// <summary>From "#RRGGBB" or "#RRGGBBAA", with or without the #.</summary>
    public static Color FromHex(string text) =>
        Color32.TryParseHex(text.AsSpan().TrimStart('#'), out var color)
            ? color
            : throw new FormatException($"\"{text}\" is no colour");

    public static Color Lerp(Color from, Color to, float part) => Vector4.Lerp(from, to, Math.Clamp(part, 0, 1));

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>Brighter or darker, as opaque as before.</summary>
    public static Color operator *(Color color, float by) => new(color.R * by, color.G * by, color.B * by, color.A);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static implicit operator Vector4(Color color) => new(color.R, color.G, color.B, color.A);

    public static implicit operator Color(Vector4 vector) => new(vector.X, vector.Y, vector.Z, vector.W);
}

/// <summary>A colour of exact bytes. Some carry data in their channels, so they are never scaled on their way.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static implicit operator Color(Color32 color) =>
        new(color.R / 255f, color.G / 255f, color.B / 255f, color.A / 255f);

    /// <summary>To the nearest byte; what is beyond full is full.</summary>
    public static explicit operator Color32(Color color)
    {
        return new Color32(ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

        static byte ToByte(float value) => (byte)Math.Clamp(MathF.Round(value * 255), 0, 255);
    }

    /// <summary>Reads RGB, RGBA, RRGGBB or RRGGBBAA in hexadecimal digits, without a sign in front.</summary>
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
