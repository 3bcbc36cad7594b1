using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>One sitting of the playthrough. It starts with the game launching and ends with the window being closed.</summary>
interface IChapter
{
    string Name { get; }

    void Play(ScriptedPlayer player);
}

/// <summary>The game's statics exist once per process, so nothing else may run meanwhile.</summary>
[CollectionDefinition(nameof(PlaythroughTests), DisableParallelization = true)]
[Collection(nameof(PlaythroughTests))]
public sealed class PlaythroughTests
{
    /// <summary>In the tutorial the player follows only the guidance, and the fire must burn within five minutes.</summary>
    static readonly IChapter[] NearShore =
    [
        new ArrivalChapter(),
        new TutorialChapter("02", timeLimit: 300),
        new TutorialChapter("04_eat", timeLimit: 120),
        new TutorialChapter("06_ruins", timeLimit: 300),
        new TutorialChapter("08", timeLimit: 600),
        new StoveChapter(),
        new ContractChapter(),
        new ClaimsKeptChapter(),
        new IronChapter(),
        new FursChapter(),
        new KennelChapter(),
        new HoundChapter(),
        new StampedeChapter(),
        new FerryChapter(),
    ];

    static readonly IChapter[] FarShore =
    [
        new QuarryChapter(),
        new ForgeChapter(),
        new MillerChapter(),
        new StockadeChapter(),
        new VaultChapter(),
        new MotherStumpChapter(),
        new HarvestChapter(),
        new EpilogueChapter(),
    ];

    [Fact]
    public void ScriptedPlayerCompletesEveryQuest() => Play([.. NearShore, .. FarShore]);

    [Fact]
    public void NewPlayerOrdersAmberAndSpendsIt() => Play(new ArrivalChapter(), new ShopChapter());

    [Fact]
    public void TutorialCompletesAfterEarlyStepsAndADeath() =>
        Play(
            new ArrivalChapter(),
            new GatheringChapter(),
            new SurvivalChapter(),
            new BuildingChapter(),
            new DepartureChapter(),
            new RoundTripChapter(),
            new HuntChapter(),
            new TutorialChapter("08", timeLimit: 900) { Name = "tutorial_late" }
        );

    /// <summary>
    /// Each chapter continues from the data folder that the previous one left in artifacts/playthrough. Set EMBERHOLD_CHAPTER to
    /// a chapter's name to start there.
    /// </summary>
    internal static void Play(params IChapter[] chapters)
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
        {
            var folder = GetDataFolder(chapters[index]);
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            Directory.CreateDirectory(folder);
            if (index > 0)
                CopyFolder(GetDataFolder(chapters[index - 1]), folder);
            File.Delete(Path.Combine(folder, "journal.txt"));
            RandomSource.World.Seed(seed + index + 1);
            using var session = new GameSession(folder);
            chapters[index].Play(new ScriptedPlayer(session));
            session.Quit();
        }
    }

    static string GetDataFolder(IChapter chapter) => Path.Combine(GameSession.Artifacts, chapter.Name, "Emberhold");

    /// <summary>Keeps modification times, one of which is the server's clock.</summary>
    static void CopyFolder(string source, string target)
    {
        foreach (var file in Directory.GetFiles(source, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(target, Path.GetRelativePath(source, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
            File.SetLastWriteTimeUtc(copy, File.GetLastWriteTimeUtc(file));
        }
    }
}
