namespace Emberhold.Framework.Numbers;

/// <summary>
/// Stable string hash for saves, seeds and ids. <see cref="string.GetHashCode()"/> differs between runs.
/// </summary>
public static class TextHash
{
    /// <summary>FNV-1a over UTF-16 code units. 0 is reserved for the empty string.</summary>
    public static int Of(ReadOnlySpan<char> text)
    {
        if (text.IsEmpty)
            return 0;
        var hash = 2166136261;
        foreach (var character in text)
            hash = (hash ^ character) * 16777619;
        return hash == 0 ? 1 : (int)hash;
    }
}
