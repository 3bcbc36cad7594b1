/*
 * Lets the monkey play on a fresh or an existing save and checks at intervals that the controls
 * still respond. Both tests hand a data folder to Run, which opens one session after another on it
 * and counts down the remaining seconds of game time. One random generator serves all sessions, so
 * a restart continues the sequence of moves instead of repeating it.
 */
using System.Globalization;
using Emberhold.EndToEnd.Playthrough;
using Xunit;

namespace Emberhold.EndToEnd.Soak;

[Collection(nameof(PlaythroughTests))]
public sealed class MonkeyTests
{
    const double SecondsPerCheck = 120;

    [Fact]
    public void NewGameSurvivesRandomInput()
    {
        using var folder = new DataFolder();
        // This session must be disposed before Run opens its own on the same folder.
        using (var session = new GameSession(folder.Path))
        {
            new ArrivalChapter().Play(new ScriptedPlayer(session));
            session.Quit();
        }
        Run(folder, seconds: 240, seed: 1);
    }

    /// <summary>Run by tools/monkey.</summary>
    [Fact(Explicit = true)]
    public void SavedGameSurvivesRandomInput()
    {
        using var folder = new DataFolder(Environment.GetEnvironmentVariable("EMBERHOLD_SAVE")!);
        Run(folder, 60 * ReadNumber("EMBERHOLD_MINUTES"), ReadNumber("EMBERHOLD_SEED"));

        static int ReadNumber(string name) =>
            int.Parse(Environment.GetEnvironmentVariable(name)!, CultureInfo.InvariantCulture);
    }

    /// <summary>Restarts the game whenever the monkey quits it, and once more at the end to prove that the save loads.</summary>
    static void Run(DataFolder folder, double seconds, int seed)
    {
        var random = new Random(seed);
        for (var isDone = false; !isDone; )
        {
            // Decided before the session starts: once the time is used up, one more session loads
            // the save, checks the controls and quits without playing.
            isDone = seconds <= 0;
            using var session = new GameSession(folder.Path);
            var player = new ScriptedPlayer(session);
            var monkey = new Monkey(player, random);
            player.WaitUntil(() => player.IsInScene, 120);
            monkey.AssertControlsWork();
            while (seconds > 0 && !session.World.Application.HasQuit)
            {
                var start = session.World.Time.Now;
                monkey.Play(Math.Min(seconds, SecondsPerCheck));
                // Subtracts the measured time, since Play ends early if the game quits and can
                // overrun during its last move.
                seconds -= session.World.Time.Now - start;
                monkey.AssertControlsWork();
                Console.WriteLine($"{seconds:F0} s left, heap {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB");
            }
            session.Quit();
            Console.WriteLine($"Seen: {string.Join(' ', monkey.Seen)}");
        }
    }
}
