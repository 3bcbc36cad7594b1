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
}
