/*
 * Kills a running game again and again and checks that the next start loads the newest save on
 * disk. The rounds share one data folder, and the marker read after a kill is compared with the
 * one that the following start logs. Between rounds the marker may stay or rise but not fall, and
 * a corrupted slot found while reading it fails the run.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Emberhold.EndToEnd.Play;
using Emberhold.Game.Persistence.Slots;
using Xunit;

namespace Emberhold.EndToEnd.Soak;

public sealed class KilledGameTests
{
    static readonly string[] Keys = ["w", "a", "s", "d", "e", "e", "space", "p"];

    /// <summary>Run by tools/kill-game. The kills land at random moments of play, half of them while a file is written.</summary>
    [Fact(Explicit = true)]
    public void KilledGameComesBackWithItsLastFinishedSave()
    {
        using var folder = new DataFolder(Environment.GetEnvironmentVariable("EMBERHOLD_SAVE")!);
        using var player = new ScreenDriver(folder);
        var kills = int.Parse(Environment.GetEnvironmentVariable("EMBERHOLD_KILLS")!, CultureInfo.InvariantCulture);
        var first = ReadNewestMarker(folder);
        for (var (kill, finished) = (0, first); kill <= kills; kill++)
        {
            player.StartGame();
            var loaded = Regex.Match(player.WaitForLog("load_source"), @"selected_marker\D+(\d+)").Groups[1].Value;
            Assert.Equal(finished, double.Parse(loaded, CultureInfo.InvariantCulture));
            player.WaitForLog("BattleController::OnInit completed");
            for (var presses = Random.Shared.Next(2, 10); presses > 0; presses--)
                player.Press(Keys[Random.Shared.Next(Keys.Length)], Random.Shared.NextDouble());
            // The lower bound for what must survive this round's kill.
            finished = ReadNewestMarker(folder);
            // Waits up to four seconds for a file change, so that the kill comes right after it.
            if (kill % 2 == 0)
                using (var watcher = new FileSystemWatcher(folder.Path, "*.sdat*"))
                    watcher.WaitForChanged(WatcherChangeTypes.All, TimeSpan.FromSeconds(4));
            player.KillGame();
            Assert.Empty(player.Errors);
            Assert.InRange(ReadNewestMarker(folder), finished, double.MaxValue);
            finished = ReadNewestMarker(folder);
        }
        // With 5 kills, rounds 0 to 5 run, of which 0, 2 and 4 wait for a write, and the marker
        // must have risen by 5 / 2 = 2.
        Assert.InRange(ReadNewestMarker(folder), first + kills / 2, double.MaxValue);
    }

    static double ReadNewestMarker(DataFolder folder)
    {
        var catalogue = new SaveDataCatalogue(folder.Path);
        Assert.Equal(0, catalogue.LoadSavedPlayer().Diagnostics.SlotCorruptedCount);
        return catalogue.NewestMarker;
    }
}
