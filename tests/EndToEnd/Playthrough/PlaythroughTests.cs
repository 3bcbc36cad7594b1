using Emberhold.Framework.Numbers;
using Emberhold.Tests;
using Xunit;
using Xunit.Sdk;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>One sitting of the playthrough. It starts with the game launching and ends with the window being closed.</summary>
interface IChapter
{
    string Name { get; }

    void Play(ScriptedPlayer player);
}

/// <summary>The process has one user folder, so nothing else may run meanwhile.</summary>
[CollectionDefinition(nameof(PlaythroughTests), DisableParallelization = true)]
[Collection(nameof(PlaythroughTests))]
public sealed class PlaythroughTests
{
    /// <summary>
    /// Creatures wander, so the script sometimes dies or gets stuck. It then replays the chapter from the previous save,
    /// as a player would. A logged error is never retried.
    /// </summary>
    const int MaxAttempts = 3;

    /// <summary>In the tutorial the player follows only the guidance, and the fire must burn within five minutes.</summary>
    static readonly IChapter[] NearShore =
    [
        new ArrivalChapter(),
        new GuidedChapter("quest_tutorial_step_02", timeLimit: 300) { Name = "tutorial_02" },
        new GuidedChapter("quest_tutorial_step_04_eat", timeLimit: 120) { Name = "tutorial_04_eat" },
        new GuidedChapter("quest_tutorial_step_06_ruins", timeLimit: 300) { Name = "tutorial_06_ruins" },
        new GuidedChapter("quest_tutorial_step_08", timeLimit: 600) { Name = "tutorial_08" },
        new StoveChapter(),
        new ContractChapter(),
        new GuidedChapter("quest_11_iron", timeLimit: 1800) { Name = "guided_iron" },
        new IronChapter(),
        new FursChapter(),
        new KennelChapter(),
        new HoundChapter(),
        new StampedeChapter(),
        new FerryChapter(),
        new ShopChapter(),
        new ClaimsKeptChapter(),
    ];

    static readonly IChapter[] FarShore =
    [
        new QuarryChapter(),
        new GuidedChapter("quest_15", timeLimit: 1800) { Name = "guided_forge" },
        new ForgeChapter(),
        new MillerChapter(),
        new StockadeChapter(),
        new GuidedChapter("quest_16_sledge", timeLimit: 1800) { Name = "guided_sledge" },
        new VaultChapter(),
        new MotherStumpChapter(),
        new HarvestChapter(),
        new EpilogueChapter(),
    ];

    [Fact]
    public void ScriptedPlayerCompletesEveryQuest() => Play([.. NearShore, .. FarShore]);

    [Fact]
    public void TutorialCompletesAfterEarlyStepsAndADeath() =>
        Play(
            new ArrivalChapter { Name = "arrival_early" },
            new GatheringChapter(),
            new SurvivalChapter(),
            new BuildingChapter(),
            new DepartureChapter(),
            new RoundTripChapter(),
            new HuntChapter(),
            new GuidedChapter("quest_tutorial_step_08", timeLimit: 900) { Name = "tutorial_late" }
        );

    /// <summary>
    /// Each chapter continues from the data folder that the previous one left in artifacts/playthrough. Set EMBERHOLD_CHAPTER to
    /// a chapter's name to start there.
    /// </summary>
    internal static void Play(params IChapter[] chapters) => Play(inRealWindow: false, chapters);

    internal static void Play(bool inRealWindow, params IChapter[] chapters)
    {
        var first = Math.Max(
            0,
            Array.FindIndex(
                chapters,
                static chapter => chapter.Name == Environment.GetEnvironmentVariable("EMBERHOLD_CHAPTER")
            )
        );
        var seed = 100 * int.Parse(Environment.GetEnvironmentVariable("EMBERHOLD_SEED") ?? "0");
        for (var index = first; index < chapters.Length; index++)
        for (var attempt = 1; ; attempt++)
        {
            var folder = GetDataFolder(chapters[index]);
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            Directory.CreateDirectory(folder);
            if (index > 0)
                DataFolder.Copy(GetDataFolder(chapters[index - 1]), folder);
            File.Delete(Path.Combine(folder, "journal.txt"));
            RandomSource.World.Seed(seed + index + 1 + 10_000 * (attempt - 1));
            HangDetectionAttribute.Restart();
            using var session = new GameSession(folder, inRealWindow);
            try
            {
                chapters[index].Play(new ScriptedPlayer(session));
            }
            catch (Exception exception) when (attempt < MaxAttempts && !session.HasLoggedErrors)
            {
                var reason = exception is XunitException ? exception.Message : exception.ToString();
                TestContext.Current.AddWarning($"Replaying chapter {chapters[index].Name} after: {reason}");
                continue;
            }
            session.Quit();
            break;
        }
    }

    static string GetDataFolder(IChapter chapter) => Path.Combine(GameSession.Artifacts, chapter.Name, "Emberhold");
}
