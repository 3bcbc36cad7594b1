/*
 * Cleans a GPU name in one pass, so that "Foo(TM) Bar, 12" becomes "Foo Bar 12", and returns
 * "unknown" if nothing is left.
 */
using System.Text;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Makes a driver-reported GPU name safe for a comma-separated record.</summary>
public static class GpuModelSanitizer
{
    const int MaxLength = 40;
    const string Unknown = "unknown";

    /// <summary>Drops separators and bracketed text such as "(TM)".</summary>
    public static string Sanitize(string rawDeviceName)
    {
        var name = new StringBuilder();
        // Counts open brackets. It stops at 0, so a stray closing bracket does not affect later
        // text.
        var depth = 0;
        foreach (var character in rawDeviceName)
            if (character is '(' or '[')
                depth++;
            else if (character is ')' or ']')
                depth = Math.Max(depth - 1, 0);
            else if (depth > 0 || character is ',' or ';')
                continue;
            else if (!char.IsWhiteSpace(character))
                name.Append(character);
            else if (name.Length > 0 && name[^1] != ' ')
                name.Append(' ');
        name.Length = Math.Min(name.Length, MaxLength);
        // Trims after the cut, which can itself leave a space at the end.
        return name.ToString().TrimEnd(' ') is { Length: > 0 } result ? result : Unknown;
    }
}
