namespace Emberhold.Framework.Numbers;

/// <summary>
/// The hash of texts that lasts: in saves, in seeds and between parts of the program. C#'s own changes with every start.
/// </summary>
public static class TextHash
{
    /// <summary>FNV-1a over the characters. 0 is kept for "no text".</summary>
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
