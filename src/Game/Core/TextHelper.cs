using System.Buffers.Text;
using System.Globalization;
using System.Text;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Game.Core;

/// <summary>UI text formatting: durations, names and Roman numerals.</summary>
public static class TextHelper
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

    /// <summary>
    /// Sanitizes a player-entered name: removes control characters and glyphs that the font (optionally with fallbacks)
    /// lacks. The result can be empty.
    /// </summary>
    public static string CorrectName(Font font, string? name, bool withFallbacks = false)
    {
        var result = new StringBuilder();
        foreach (var rune in (name ?? "").EnumerateRunes())
            if (!Rune.IsControl(rune) && font.Has(rune.Value, withFallbacks))
                result.Append(rune);
        // Typed escape sequences would break the line in labels. Repeat, because removing one can form another.
        for (var length = -1; length != result.Length; )
        {
            length = result.Length;
            result.Replace("\\n", "").Replace("\\r", "").Replace("\\t", "");
        }
        return result.ToString().TrimEnd(' ');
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

    static TimeSpan Duration(double seconds) =>
        TimeSpan.FromMilliseconds(Math.Round(seconds * 1000, MidpointRounding.AwayFromZero));

    static string Format(TimeSpan time, params ReadOnlySpan<string?> terms)
    {
        var template = new StringBuilder();
        foreach (var term in terms)
            if (term is not null)
                template.Append(World.Current.Texts.Translate(term));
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
