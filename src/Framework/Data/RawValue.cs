/*
 * Converts loosely typed values with the invariant culture, so results do not depend on the
 * machine's locale. The node getters pass these methods to Read, which catches their format,
 * overflow and cast exceptions and adds the key.
 */
using System.Globalization;

namespace Emberhold.Framework.Data;

/// <summary>
/// Converts a node value to the requested type. Null becomes 0, false or an empty string. Floating-point numbers round
/// half to even. Strings are parsed as numbers or booleans.
/// </summary>
public static class RawValue
{
    /// <summary>
    /// 2.5 gives 2 and 3.5 gives 4, but the string "2.5" throws FormatException.
    /// </summary>
    public static int ToInt(object? value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);

    public static long ToLong(object? value) => Convert.ToInt64(value, CultureInfo.InvariantCulture);

    public static byte ToByte(object? value) => Convert.ToByte(value, CultureInfo.InvariantCulture);

    /// <summary>
    /// NumberStyles.Float allows no thousands separators, so "1,5" throws instead of reading as 15.
    /// </summary>
    public static float ToFloat(object? value) =>
        value switch
        {
            double number => (float)number,
            string text => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture),
            _ => Convert.ToSingle(value, CultureInfo.InvariantCulture),
        };

    public static double ToDouble(object? value) =>
        value switch
        {
            double number => number,
            string text => double.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture),
            _ => Convert.ToDouble(value, CultureInfo.InvariantCulture),
        };

    /// <summary>
    /// Any nonzero number is true, but the string "1" throws: only "true" and "false" parse, in any
    /// case.
    /// </summary>
    public static bool ToBool(object? value) => Convert.ToBoolean(value, CultureInfo.InvariantCulture);

    /// <summary>
    /// Fifteen digits hide binary rounding noise: 0.1 + 0.2 gives "0.3".
    /// </summary>
    public static string ToText(object? value) =>
        value switch
        {
            string text => text,
            double number => number.ToString("G15", CultureInfo.InvariantCulture),
            float number => number.ToString("G7", CultureInfo.InvariantCulture),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
        };
}
