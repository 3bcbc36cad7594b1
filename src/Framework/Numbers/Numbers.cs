namespace Emberhold.Framework.Numbers;

/// <summary>
/// The one way in which the game's rules turn floating-point numbers into whole ones: toward zero, and infinity, NaN and
/// what does not fit give the lowest value. C#'s own casts give other results for those.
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
