using Emberhold.Framework.Numbers;

namespace Emberhold.Game.Core;

/// <summary>Helpers for numbers, text, dates, streams and collections.</summary>
public static class ValueExtensions
{
    public static bool Equals7DigitPrecision(this double a, double b) => Math.Abs(a - b) < 1e-7;

    public static bool IsZero(this string text) => text == "0";

    /// <summary>Returns the digit's value, or -1 for any other character.</summary>
    public static int CharToInt(this char digit) => char.IsAsciiDigit(digit) ? digit - '0' : -1;

    /// <summary>Whole seconds since 1970, without converting the date to UTC.</summary>
    public static long TotalSeconds(this DateTime date) => (date - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond;

    public static byte[] ReadFully(this Stream input)
    {
        using var bytes = new MemoryStream();
        input.CopyTo(bytes);
        return bytes.ToArray();
    }

    public static bool ContainsAny<T>(this IEnumerable<T> items, ICollection<T> other)
    {
        foreach (var item in items)
            if (other.Contains(item))
                return true;
        return false;
    }

    /// <summary>Throws if the collection is empty.</summary>
    public static T GetFirst<T>(this IEnumerable<T> items) => items.First();

    /// <summary>
    /// Picks an element uniformly, by default with <see cref="RandomSource.World"/>. A single element draws no number.
    /// </summary>
    public static T Random<T>(this IReadOnlyList<T> list, RandomSource? source = null) =>
        list.Count switch
        {
            0 => throw new IndexOutOfRangeException("List requires at least one entry to call Random()"),
            1 => list[0],
            _ => list[(source ?? RandomSource.World).Range(0, list.Count)],
        };
}
