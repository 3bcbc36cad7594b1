/*
 * Interpolates between colour keys that are expected in ascending order, holds the end colours
 * outside their range and gives white without keys.
 */
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>Piecewise linear colour gradient over 0 to 1.</summary>
public sealed class Gradient(params ReadOnlySpan<(float At, Color Color)> keys)
{
    readonly (float At, Color Color)[] keys = keys.ToArray();

    public int Count => keys.Length;

    /// <summary>Keys are not re-sorted: moving one past its neighbour hides the neighbour.</summary>
    public (float At, Color Color) this[int key]
    {
        get => keys[key];
        set => keys[key] = value;
    }

    public static Gradient Of(Color from, Color to) => new((0, from), (1, to));

    public Color Evaluate(float at)
    {
        if (keys.Length == 0)
            return Color.White;
        if (at <= keys[0].At)
            return keys[0].Color;
        // Here the position is at or past the previous key, so the divisor is positive even with
        // duplicate keys, which give a hard step. With keys at 0, 0.5 and 1, position 0.75 blends
        // the last two equally.
        for (var i = 1; i < keys.Length; i++)
            if (at < keys[i].At)
                return Color.Lerp(
                    keys[i - 1].Color,
                    keys[i].Color,
                    (at - keys[i - 1].At) / (keys[i].At - keys[i - 1].At)
                );
        return keys[^1].Color;
    }
}
