using Emberhold.Game.Persistence.Slots;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

/// <summary>Recovery from corrupt, missing and unwritable save files.</summary>
public sealed class SaveCorruptionTests
{
    readonly string folder = SavedGame.NewFolder();

    /// <summary>Writes that many saves, adding one coin each.</summary>
    void Play(int saves)
    {
        using var game = new SavedGame(folder).Begin();
        for (var i = 0; i < saves; i++)
        {
            game.Player.Set(game.Player.Coins + 1);
            game.Advance(10);
        }
    }

    /// <summary>Slot files, oldest first.</summary>
    List<FileInfo> Slots() =>
        [.. File.ReadLines(Index).Select(name => new FileInfo(folder + name)).Where(slot => slot.Exists)];

    string Index => Path.Combine(folder, "asn.fdat");

    public static TheoryData<string, int, LoadDiagnostics, Action<SaveCorruptionTests>> Corruptions =>
        new()
        {
            { "nothing", 7, new(5, 1, 0, 0), _ => { } },
            { "the newest is cut in half", 6, new(5, 1, 0, 1), test => Truncate(test.Slots()[^1]) },
            { "the newest is empty", 6, new(5, 1, 1, 0), test => Write(test.Slots()[^1], "") },
            { "the newest is gone", 6, new(5, 1, 1, 0), test => test.Slots()[^1].Delete() },
            { "the newest holds something else", 6, new(5, 1, 0, 1), test => Write(test.Slots()[^1], "hello") },
            { "all but the oldest are cut", 3, new(5, 1, 0, 4), test => test.Slots()[1..].ForEach(Truncate) },
            { "the list is gone", 7, new(5, 1, 0, 0), test => File.Delete(test.Index) },
            {
                "the list names other files",
                7,
                new(5, 1, 0, 0),
                test => File.WriteAllText(test.Index, "/../x.sdat\n/")
            },
            { "everything is cut", 0, new(5, 0, 0, 5), test => test.Slots().ForEach(Truncate) },
        };

    [Theory]
    [MemberData(nameof(Corruptions))]
    public void LoadsNewestReadableSave(
        string description,
        int coins,
        LoadDiagnostics expected,
        Action<SaveCorruptionTests> damage
    )
    {
        Play(7);
        damage(this);
        // A launch that saves nothing must not change what the next launch loads.
        for (var start = 0; start < 2; start++)
        {
            using var game = new SavedGame(folder);
            Assert.True(coins == game.Player.Coins, $"{description}: {game.Player.Coins}");
            if (start == 0)
                Assert.Equal(expected, game.Diagnostics);
        }
        Assert.Equal(expected.SlotCorruptedCount, Directory.GetFiles(folder, "*.unreadable").Length);
        Play(1);
        // The new save replaced a bad slot or the oldest one; the other good slots are intact.
        var coinsOfSlots = Slots()
            .Select(slot => SaveText.Read(SavePacker.Unpack(File.ReadAllBytes(slot.FullName))))
            .Select(save => Convert.ToInt32(((Framework.Data.DataNode)save["player"]!)["coins"]))
            .ToList();
        Assert.Equal(coins + 1, coinsOfSlots.Max());
        Assert.Equal(Math.Min(5, 6 - expected.SlotEmptyCount - expected.SlotCorruptedCount), coinsOfSlots.Count);
    }

    [Fact]
    public void StaleIndexStillLoadsNewestSave()
    {
        Play(2);
        var index = File.ReadAllText(Index);
        Play(1);
        // Simulates a crash between writing the save and the index.
        File.WriteAllText(Index, index);
        using var game = new SavedGame(folder);
        Assert.Equal(3, game.Player.Coins);
    }

    [Theory]
    [InlineData("disk full", "The disk is full")]
    [InlineData("read-only", "cannot write to")]
    public void WriteFailureNotifiesOnceAndRetries(string failure, string message)
    {
        Play(6);
        var saves = Slots().ConvertAll(slot => File.ReadAllText(slot.FullName));
        // Block the temporary files of the atomic write.
        var obstacles = Slots().ConvertAll(slot => slot.FullName + ".new");
        if (failure == "disk full")
            obstacles.ForEach(path => File.CreateSymbolicLink(path, "/dev/full"));
        else
            obstacles.ForEach(path => Directory.CreateDirectory(path));
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(7);
            for (var i = 0; i < 5; i++)
                game.Advance(100);
            Assert.Contains(message, Assert.Single(game.Messages));
            Assert.Equal(saves, Slots().ConvertAll(slot => File.ReadAllText(slot.FullName)));

            if (failure == "disk full")
                obstacles.ForEach(File.Delete);
            else
                obstacles.ForEach(Directory.Delete);
            game.Advance(100);
        }
        using var next = new SavedGame(folder);
        Assert.Equal(7, next.Player.Coins);
    }

    static void Truncate(FileInfo slot)
    {
        using var file = slot.OpenWrite();
        file.SetLength(file.Length / 2);
    }

    static void Write(FileInfo slot, string text) => File.WriteAllText(slot.FullName, text);
}
