using System.Diagnostics;
using System.Globalization;

namespace Emberhold.KillRun;

/// <summary>
/// Crash test: repeatedly kills a continuously saving game at a random moment and checks that the next launch loads the
/// newest completed save intact.
/// </summary>
public static class Killer
{
    const int MaxLifetimeMs = 600;
    const int MaxFileEvents = 36;

    /// <summary>Runs the test.</summary>
    /// <returns>The number of completed saves, and an error message or null.</returns>
    public static (int Saves, string? Trouble) Run(int kills, int seed)
    {
        var random = new Random(seed);
        var folder = Directory.CreateTempSubdirectory("emberhold-kills-").FullName;
        var (newest, saves) = (0, 0);
        for (var kill = 0; kill <= kills; kill++)
        {
            using var game = Process.Start(
                new ProcessStartInfo("dotnet", [typeof(Killer).Assembly.Location, "play", folder])
                {
                    RedirectStandardOutput = true,
                    // A killed process would leave its diagnostics sockets behind.
                    Environment = { ["DOTNET_EnableDiagnostics"] = "0" },
                }
            )!;
            var loaded = game.StandardOutput.ReadLine();
            if (kill % 4 == 0)
                Thread.Sleep(random.Next(MaxLifetimeMs));
            else
                WaitForFileEvents(folder, random.Next(MaxFileEvents));
            game.Kill();
            if (!int.TryParse(loaded, CultureInfo.InvariantCulture, out var changes) || changes < newest)
                return (saves, $"Start {kill} in {folder}: {newest} changes were saved, and it found: {loaded}");
            newest = changes;
            // The last line may be truncated.
            foreach (var line in game.StandardOutput.ReadToEnd().Split('\n')[..^1])
                (newest, saves) = (int.Parse(line, CultureInfo.InvariantCulture), saves + 1);
        }
        Directory.Delete(folder, recursive: true);
        return (saves, null);
    }

    /// <summary>Waits for file activity, the riskiest moment to be killed.</summary>
    static void WaitForFileEvents(string folder, int count)
    {
        using var watcher = new FileSystemWatcher(folder);
        using var reached = new CountdownEvent(count + 1);
        watcher.Created += OnEvent;
        watcher.Changed += OnEvent;
        watcher.Renamed += OnEvent;
        watcher.EnableRaisingEvents = true;
        reached.Wait(10 * MaxLifetimeMs);

        void OnEvent(object sender, FileSystemEventArgs args)
        {
            if (!reached.IsSet)
                reached.Signal();
        }
    }
}
