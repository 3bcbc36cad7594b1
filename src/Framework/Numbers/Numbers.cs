namespace Emberhold.Framework.Numbers;

/// <summary>
/// Float-to-integer conversion for game rules: truncates toward zero, and returns MinValue for infinity, NaN and
/// overflow. A C# cast saturates instead.
/// </summary>
public static class Numbers
{
    public static int ToInt(this double value) =>
        value is > int.MinValue - 1.0 and < int.MaxValue + 1.0 ? (int)value : int.MinValue;

    public static int ToInt(this float value) => ToInt((double)value);

    public static long ToLong(this double value) =>
        value is >= long.MinValue and < -(double)long.MinValue ? (long)value : long.MinValue;

    public static long ToLong(this float value) => ToLong((double)value);
}
