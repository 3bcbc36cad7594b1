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
    static readonly IChapter[] Chapters =
    [
        new ArrivalChapter(),
        new GatheringChapter(),
        new SurvivalChapter(),
        new BuildingChapter(),
        new DepartureChapter(),
        new RoundTripChapter(),
        new HuntChapter(),
    ];

    /// <summary>
    /// Each chapter continues from the data folder that the previous one left in artifacts/playthrough. Set EMBERHOLD_CHAPTER to
    /// a chapter's name to start there.
    /// </summary>
    [Fact]
    public void ScriptedPlayerCompletesEveryChapter()
    {
        var first = Math.Max(
            0,
            Array.FindIndex(
                Chapters,
                static chapter => chapter.Name == Environment.GetEnvironmentVariable("EMBERHOLD_CHAPTER")
            )
        );
        for (var index = first; index < Chapters.Length; index++)
        {
            var folder = GetDataFolder(index);
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            Directory.CreateDirectory(folder);
            if (index > 0)
                CopyFolder(GetDataFolder(index - 1), folder);
            RandomSource.World.Seed(index + 1);
            using var session = new GameSession(folder);
            Chapters[index].Play(new ScriptedPlayer(session));
            session.Quit();
        }
    }

    static string GetDataFolder(int index) => Path.Combine(GameSession.Artifacts, Chapters[index].Name, "Emberhold");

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
