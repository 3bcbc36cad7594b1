using System.Diagnostics;

namespace Emberhold.EndToEnd;

/// <summary>The game as it was built beside the tests.</summary>
static class BuiltGame
{
    /// <param name="userFolder">Takes the place of the player's own.</param>
    /// <param name="words">What it is told on its command line.</param>
    public static ProcessStartInfo Told(string userFolder, params string[] words) =>
        new("dotnet", [Path.Combine(AppContext.BaseDirectory, "emberhold.dll"), .. words])
        {
            // One that is killed would leave what debuggers listen to.
            Environment = { ["XDG_DATA_HOME"] = userFolder, ["DOTNET_EnableDiagnostics"] = "0" },
        };
}
