using System.Security.Cryptography;
using System.Text;

namespace Emberhold.Platform.Preferences;

/// <summary>The user's data folder: preferences, saves and accounts.</summary>
public static class UserFolder
{
    /// <summary>Override it before anything reads from the folder.</summary>
    public static string Path { get; set; } =
        System.IO.Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "Emberhold"
        );

    /// <summary>Returns the subfolder for the saves and login of a remote server. Each URL has its own.</summary>
    public static string OfServer(Uri startUrl)
    {
        var host = string.Concat(
            startUrl
                .Authority.Take(60)
                .Select(letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' ? letter : '-')
        );
        // The host is only for the reader: two paths, or two long names, may share it.
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(startUrl.AbsoluteUri));
        return System.IO.Path.Combine(Path, "joined", $"{host}-{Convert.ToHexStringLower(hash.AsSpan(0, 8))}");
    }
}
