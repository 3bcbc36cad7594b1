using System.Diagnostics;

namespace Emberhold.EndToEnd;

/// <summary>Launches the game executable that was built with the tests.</summary>
static class BuiltGame
{
    /// <summary>Creates the process settings.</summary>
    /// <param name="userFolder">Replaces the user's data folder.</param>
    /// <param name="args">Command-line arguments.</param>
    public static ProcessStartInfo StartInfo(string userFolder, params string[] args) =>
        new("dotnet", [Path.Combine(AppContext.BaseDirectory, "emberhold.dll"), .. args])
        {
            // A killed process would leave its diagnostics socket behind.
            Environment = { ["XDG_DATA_HOME"] = userFolder, ["DOTNET_EnableDiagnostics"] = "0" },
        };
}
