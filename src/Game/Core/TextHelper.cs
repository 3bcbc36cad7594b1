using System.Buffers.Text;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Game.Core;

/// <summary>UI text formatting: durations, names and Roman numerals.</summary>
public static partial class TextHelper
{
    // Format arguments of these terms: {0} days, {1} hours, {2} minutes, {3} seconds.
    const string Days = "time_days";
    const string Hours = "time_hours";
    const string Minutes = "time_minutes";
    const string Seconds = "time_seconds";

    static readonly (int Value, string Letters)[] Romans =
    [
        (1000, "M"),
        (900, "CM"),
        (500, "D"),
        (400, "CD"),
        (100, "C"),
        (90, "XC"),
        (50, "L"),
        (40, "XL"),
        (10, "X"),
        (9, "IX"),
        (5, "V"),
        (4, "IV"),
        (1, "I"),
    ];

    /// <summary>Returns fractional Unix time in seconds.</summary>
    public static double ConvertToUnixTimestamp(DateTime date) =>
        (date.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>
    /// Decodes a base64url token segment. Invalid input returns null and is logged without its content.
    /// </summary>
    public static string? Base64UrlDecodeToString(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        if (Base64Url.IsValid(text))
            return Encoding.UTF8.GetString(Base64Url.DecodeFromChars(text));
        AnalyticsService.TrackClientError(
            text.Length % 4 == 1 ? "Invalid base64url length!" : "Invalid base64url characters!"
        );
        return null;
    }

    /// <summary>Returns the character if the font has it, otherwise NUL.</summary>
    public static char CorrectChar(Font font, char character, bool withFallbacks = false) =>
        font.Has(character, withFallbacks) ? character : '\0';

    /// <summary>Like <see cref="CorrectString"/>, and trims trailing spaces. The result can be empty.</summary>
    public static string CorrectName(Font font, string? name, bool withFallbacks = false) =>
        CorrectString(font, name, withFallbacks).TrimEnd(' ');

    /// <summary>
    /// Sanitizes player-entered text: removes control characters and glyphs that the font lacks. A text of only spaces
    /// becomes empty.
    /// </summary>
    public static string CorrectString(Font font, string? text, bool withFallbacks = false)
    {
        var kept = new StringBuilder();
        foreach (var rune in (text ?? "").EnumerateRunes())
            if (!Rune.IsControl(rune) && font.Has(rune.Value, withFallbacks))
                kept.Append(rune);

        // Typed escape sequences would break the line in labels.
        var result = StringReplace(kept.ToString(), "\\n", "\\r", "\\t");
        return result.AsSpan().ContainsAnyExcept(' ') ? result : "";
    }

    /// <summary>Removes all occurrences, including those that a removal forms.</summary>
    public static string StringReplace(string text, params ReadOnlySpan<string> unwanted)
    {
        for (var length = -1; length != text.Length; )
        {
            length = text.Length;
            foreach (var part in unwanted)
                if (part != "")
                    text = text.Replace(part, "");
        }
        return text;
    }

    /// <summary>Collapses each run of white space into one space.</summary>
    public static string FilterSpaces(string text) => WhiteSpace().Replace(text, " ");

    public static string IndexToString(long index) => $"{index:000}";

    public static string Translate(string term) => World.Current.Texts.Translate(term);

    /// <summary>Formats a number with the decimal separator of the current language.</summary>
    public static string FormatNumber(double number, string format) =>
        number.ToString(format, CultureInfo.InvariantCulture).Replace(".", Translate("decimal_separator"));

    /// <summary>The same as <see cref="ParsTime"/>, in the current language.</summary>
    public static string ParseTime(double seconds, bool minutesRequired = false) => ParsTime(seconds, minutesRequired);

    /// <summary>Formats a localized duration with two digits for every unit from the largest non-zero one down.</summary>
    public static string ParsTimeFull(double seconds)
    {
        var time = Duration(seconds);
        object[] parts = [$"{time.Days:00}", $"{time.Hours:00}", $"{time.Minutes:00}", $"{time.Seconds:00}"];
        var first =
            time.Days > 0 ? 0
            : time.Hours > 0 ? 1
            : time.Minutes > 0 ? 2
            : 3;
        string[] terms = [Days, Hours, Minutes, Seconds];
        return string.Format(CultureInfo.InvariantCulture, string.Concat(terms[first..].Select(Translate)), parts)
            .TrimEnd();
    }

    /// <summary>Formats as "dd:hh:mm:ss" from the largest non-zero unit, at least "mm:ss".</summary>
    public static string ParsTimeDigitsFull(double seconds)
    {
        var time = Duration(seconds);
        return time.Days > 0 ? $"{time.Days:00}:{time.Hours:00}:{time.Minutes:00}:{time.Seconds:00}"
            : time.Hours > 0 ? $"{time.Hours:00}:{time.Minutes:00}:{time.Seconds:00}"
            : $"{time.Minutes:00}:{time.Seconds:00}";
    }

    /// <summary>Formats a localized duration with its two largest units.</summary>
    public static string ParsTime(double seconds, bool minutesRequired = false)
    {
        var time = Duration(seconds);
        return time switch
        {
            { Days: > 0 } => Format(time, Days, time.Hours != 0 ? Hours : null, minutesRequired ? Minutes : null),
            { Hours: > 0 } => Format(time, Hours, time.Minutes != 0 ? Minutes : null),
            { Minutes: > 0 } => Format(time, Minutes, time.Seconds != 0 ? Seconds : null),
            _ => Format(time, Seconds),
        };
    }

    /// <summary>Like <see cref="ParsTime"/>, but shows seconds only below one minute.</summary>
    public static string ParsTimeWithoutSeconds(double seconds)
    {
        var time = Duration(seconds);
        return time is { TotalHours: < 1, Minutes: > 0 } ? Format(time, Minutes) : ParsTime(seconds);
    }

    /// <summary>Formats the two largest units as "dd:hh", "hh:mm" or "mm:ss".</summary>
    public static string ParsTimeDigits(double seconds, bool isHours = false)
    {
        var time = Duration(seconds);
        return time.Days > 0 ? $"{time.Days:00}:{time.Hours:00}"
            : time.Hours > 0 || isHours ? $"{time.Hours:00}:{time.Minutes:00}"
            : $"{time.Minutes:00}:{time.Seconds:00}";
    }

    /// <summary>Formats as "hh:mm" with unbounded hours, or "mm:ss" below one hour.</summary>
    public static string ParsTimeDigitsDaysInHours(double seconds)
    {
        var time = Duration(seconds);
        var hours = time.Days * 24 + time.Hours;
        return hours > 0 ? $"{hours:00}:{time.Minutes:00}" : $"{time.Minutes:00}:{time.Seconds:00}";
    }

    /// <summary>From 4000 up, the thousands are written in parentheses.</summary>
    public static string ArabicToRoman(int number)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(number);
        if (number >= 4000)
            return $"({ArabicToRoman(number / 1000)}){ArabicToRoman(number % 1000)}";
        var result = new StringBuilder();
        foreach (var (value, letters) in Romans)
            for (; number >= value; number -= value)
                result.Append(letters);
        return result.ToString();
    }

    [GeneratedRegex(@"\s+")]
    private static partial Regex WhiteSpace();

    static TimeSpan Duration(double seconds) =>
        TimeSpan.FromMilliseconds(Math.Round(seconds * 1000, MidpointRounding.AwayFromZero));

    static string Format(TimeSpan time, params ReadOnlySpan<string?> terms)
    {
        var template = new StringBuilder();
        foreach (var term in terms)
            if (term is not null)
                template.Append(Translate(term));
        return string.Format(
                CultureInfo.InvariantCulture,
                template.ToString(),
                time.Days,
                time.Hours,
                time.Minutes,
                time.Seconds
            )
            .TrimEnd();
    }
}
