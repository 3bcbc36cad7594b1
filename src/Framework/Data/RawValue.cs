using System.Globalization;

namespace Emberhold.Framework.Data;

/// <summary>
/// Turns one value of a node into the type that the caller needs. Null is 0, false or no text; a floating number becomes
/// the nearest whole one, halves the even one; a text is read as a number or as True and False.
/// </summary>
public static class RawValue
{
    public static int ToInt(object? value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);

    public static long ToLong(object? value) => Convert.ToInt64(value, CultureInfo.InvariantCulture);

    public static byte ToByte(object? value) => Convert.ToByte(value, CultureInfo.InvariantCulture);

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

    public static bool ToBool(object? value) => Convert.ToBoolean(value, CultureInfo.InvariantCulture);

    public static string ToText(object? value) =>
        value switch
        {
            string text => text,
            double number => number.ToString("G15", CultureInfo.InvariantCulture),
            float number => number.ToString("G7", CultureInfo.InvariantCulture),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
        };
}
