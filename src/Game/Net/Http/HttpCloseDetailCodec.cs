/*
 * Packs a failure's result, status and text into one string, so that structured details can travel
 * through a reason parameter that is plain text. Encode writes the three fields, each preceded by
 * the separator; TryDecode reverses that, and Strip uses it to keep the text alone.
 */
using System.Globalization;

namespace Emberhold.Game.Net.Http;

/// <summary>Encodes the details of an HTTP failure into a close reason string.</summary>
public static class HttpCloseDetailCodec
{
    public const char Separator = '\u0001';

    /// <summary>
    /// A ConnectionError with status 0 and text "SSL error" becomes the separator, 2, the
    /// separator, 0, the separator, then "SSL error".
    /// </summary>
    public static string Encode(WebResult result, long responseCode, string? errorText) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{Separator}{(int)result}{Separator}{responseCode}{Separator}{errorText}"
        );

    public static bool TryDecode(string? text, out WebResult result, out long responseCode, out string errorText)
    {
        // These defaults stand on failure, so a caller still gets the unencoded text back.
        result = WebResult.Success;
        responseCode = 0;
        errorText = text ?? "";
        if (string.IsNullOrEmpty(text) || text[0] != Separator)
            return false;
        var second = text.IndexOf(Separator, 1);
        var third = second < 0 ? -1 : text.IndexOf(Separator, second + 1);
        // The test of third comes first because a missing separator would give the slices negative
        // lengths.
        if (
            third < 0
            || !int.TryParse(
                text.AsSpan(1, second - 1),
                NumberStyles.Integer,
                CultureInfo.InvariantCulture,
                out var kind
            )
            || !long.TryParse(
                text.AsSpan(second + 1, third - second - 1),
                NumberStyles.Integer,
                CultureInfo.InvariantCulture,
                out var code
            )
        )
        {
            return false;
        }
        result = (WebResult)kind;
        responseCode = code;
        // Takes the rest of the string, so separators inside the error text survive.
        errorText = text[(third + 1)..];
        return true;
    }

    /// <summary>Returns only the human-readable error text. A plain reason is returned unchanged.</summary>
    public static string Strip(string text) => TryDecode(text, out _, out _, out var errorText) ? errorText : text;
}
