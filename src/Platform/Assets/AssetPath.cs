namespace Emberhold.Platform.Assets;

/// <summary>
/// How things are named that the game finds by path. Many of these names come from downloaded data: they can only lead
/// downwards, and carry no ending.
/// </summary>
public static class AssetPath
{
    /// <summary>Letters, digits, <c>_</c>, <c>-</c> and spaces, in parts between slashes; none of them empty.</summary>
    public static bool IsValid(string path)
    {
        var before = '/';
        foreach (var letter in path)
        {
            if (!char.IsAsciiLetterOrDigit(letter) && letter is not ('_' or '-' or ' ' or '/'))
                return false;
            if (letter == '/' && before == '/')
                return false;
            before = letter;
        }
        return before != '/';
    }
}
