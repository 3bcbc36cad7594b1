using System.Numerics;

namespace Emberhold.Framework.Numbers;

/// <summary>Chance without leaps, the same at the same place: for what trembles, wanders or rolls.</summary>
public static class SmoothNoise
{
    /// <summary>From 0 to 1, around 0.5. It goes up and down about once in each unit.</summary>
    public static float At(float x, float y)
    {
        var (left, low) = (MathF.Floor(x), MathF.Floor(y));
        var (right, up) = (x - left, y - low);
        var (column, row) = ((int)left, (int)low);
        var below = float.Lerp(Slope(0, 0), Slope(1, 0), Soft(right));
        var above = float.Lerp(Slope(0, 1), Slope(1, 1), Soft(right));
        return 0.5f + float.Lerp(below, above, Soft(up)) * MathF.Sqrt(0.5f);

        // What a slope of its own at each corner would give here.
        float Slope(int i, int j)
        {
            var bits = (uint)(column + i) * 0x9E3779B9u ^ (uint)(row + j) * 0x85EBCA6Bu;
            bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
            bits = (bits ^ bits >> 12) * 0x297A2D39u;
            var (sin, cos) = MathF.SinCos((bits >> 8) * (MathF.Tau / (1 << 24)));
            return Vector2.Dot(new Vector2(cos, sin), new Vector2(right - i, up - j));
        }

        static float Soft(float share) => share * share * share * (share * (share * 6 - 15) + 10);
    }
}
