namespace Emberhold.Platform.Preferences;

/// <summary>Where the game keeps what belongs to its user: preferences, saves, accounts.</summary>
public static class UserFolder
{
    /// <summary>Another one is chosen before anything is read from it.</summary>
    public static string Path { get; set; } =
        System.IO.Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "Emberhold"
        );
}
