using System.Globalization;

namespace Emberhold.Framework.Numbers;

/// <summary>A colour of four floats; 1 is full.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1);

/// <summary>A colour of exact bytes. Some carry data in their channels, so they are never scaled on their way.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static implicit operator Color(Color32 color) =>
        new(color.R / 255f, color.G / 255f, color.B / 255f, color.A / 255f);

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
