namespace Emberhold.Platform.Assets;

/// <summary>
/// Validates asset paths. Many come from downloaded data, so they must be relative, without ".." and without an
/// extension.
/// </summary>
public static class AssetPath
{
    /// <summary>
    /// Accepts non-empty, slash-separated segments of letters, digits, <c>_</c>, <c>-</c> and spaces.
    /// </summary>
    public static bool IsValid(string path)
    {
        var previous = '/';
        foreach (var character in path)
        {
            if (!char.IsAsciiLetterOrDigit(character) && character is not ('_' or '-' or ' ' or '/'))
                return false;
            if (character == '/' && previous == '/')
                return false;
            previous = character;
        }
        return previous != '/';
    }
}
