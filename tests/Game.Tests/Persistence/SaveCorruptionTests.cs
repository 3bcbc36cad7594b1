/*
 * Damages save files on disk and checks that the newest readable save still loads and that saving
 * goes on. `Play` fills the five slots, a test then cuts, replaces or blocks files, and a fresh
 * `SavedGame` on the same folder stands for the next launch. Coins grow by one with each save, so
 * the loaded number tells which save was used. Several obstacles are Linux device or process
 * files, so those cases need that system.
 */
using System.Security.Cryptography;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Data;
using Emberhold.Framework.Files;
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
        // Loads what the folder holds, so repeated calls continue the count. Seven saves in five
        // slots leave 3, 4, 5, 6 and 7 coins, oldest first.
        using var game = new SavedGame(folder).Begin();
        for (var i = 0; i < saves; i++)
        {
            game.Player.Set(game.Player.Coins + 1);
            // Lets enough time pass for the changed player to be saved before the next coin is
            // added.
            game.Advance(10);
        }
    }

    /// <summary>Slot files, oldest first.</summary>
    List<FileInfo> Slots() =>
        [.. File.ReadLines(Index).Select(name => new FileInfo(folder + name)).Where(slot => slot.Exists)];

    /// <summary>
    /// Lists the slot files one per line, oldest first. Each name starts with a slash, which is why
    /// `Slots` can append it directly to the folder.
    /// </summary>
    string Index => Path.Combine(folder, "asn.fdat");

    /// <summary>The last column is the number of files that are renamed once the game has played on.</summary>
    public static TheoryData<string, int, LoadDiagnostics, Action<SaveCorruptionTests>, int> Corruptions =>
        new()
        {
            { "nothing", 7, new(5, 1, 0, 0), _ => { }, 0 },
            { "the newest is cut in half", 6, new(5, 1, 0, 1), test => Truncate(test.Slots()[^1]), 1 },
            { "the newest is empty", 6, new(5, 1, 1, 0), test => Write(test.Slots()[^1], ""), 0 },
            { "the newest is gone", 6, new(5, 1, 1, 0), test => test.Slots()[^1].Delete(), 0 },
            { "the newest holds something else", 6, new(5, 1, 0, 1), test => Write(test.Slots()[^1], "hello"), 1 },
            { "a bit of the newest flips", 6, new(5, 1, 0, 1), test => FlipCoinsBit(test.Slots()[^1]), 1 },
            { "the newest is a folder", 6, new(5, 1, 1, 0), test => ReplaceByFolder(test.Slots()[^1].FullName), 1 },
            { "the newest is unreadable", 6, new(5, 1, 0, 1), test => MakeUnreadable(test.Slots()[^1].FullName), 1 },
            { "all but the oldest are cut", 3, new(5, 1, 0, 4), test => test.Slots()[1..].ForEach(Truncate), 4 },
            { "the list is gone", 7, new(5, 1, 0, 0), test => File.Delete(test.Index), 0 },
            { "the list is a folder", 7, new(5, 1, 0, 0), test => ReplaceByFolder(test.Index), 1 },
            { "the list is unreadable", 7, new(5, 1, 0, 0), test => MakeUnreadable(test.Index), 1 },
            {
                "the list names other files",
                7,
                new(5, 1, 0, 0),
                test => File.WriteAllText(test.Index, "/../x.sdat\n/"),
                0
            },
            { "the newest comes from a backup", 7, new(5, 1, 0, 0), test => RestoreBackup(test.Slots()[^1]), 0 },
            { "the checksums are gone", 7, new(5, 1, 0, 0), test => test.Checksums.ForEach(File.Delete), 0 },
            {
                "the checksums are damaged",
                7,
                new(5, 1, 0, 0),
                test => test.Checksums.ForEach(path => Truncate(new FileInfo(path))),
                0
            },
            {
                "the game was killed between a checksum and its slot",
                7,
                new(5, 1, 0, 0),
                test => test.Slots().ForEach(slot => SlotChecksum.Prepare(slot.FullName, "the next save"u8)),
                0
            },
        };

    /// <summary>
    /// Checksum files lie beside the slots. Cases that remove or cut them still expect 7 coins and
    /// no corrupted slot, so a missing or unreadable checksum must not condemn a good save.
    /// </summary>
    List<string> Checksums => [.. Directory.GetFiles(folder, "*.crc")];

    [Theory]
    [MemberData(nameof(Corruptions))]
    public void LoadsNewestReadableSave(
        string description,
        int coins,
        LoadDiagnostics expected,
        Action<SaveCorruptionTests> damage,
        int renamed
    )
    {
        // The newest save has 7 coins, so 6 means one slot was passed over, and 3 means only the
        // oldest was left.
        Play(7);
        damage(this);
        // A launch that saves nothing must not change what the next launch finds.
        var files = Directory.GetFileSystemEntries(folder).Order().ToList();
        // Started twice without `Begin`, so nothing is saved. The second launch must find the same
        // files and reach the same result as the first.
        for (var start = 0; start < 2; start++)
        {
            using var game = new SavedGame(folder);
            Assert.True(coins == game.Player.Coins, $"{description}: {game.Player.Coins}");
            Assert.Equal(expected, game.Diagnostics);
            Assert.Equal(files, Directory.GetFileSystemEntries(folder).Order());
        }
        // Bad files are renamed only once the game has run and saved; the launches above left them
        // in place.
        Play(1);
        Assert.Equal(renamed, Directory.GetFileSystemEntries(folder, "*.unreadable").Length);
        // The new save replaced a bad slot or the oldest one; the other good slots are intact.
        var coinsOfSlots = Slots()
            .Select(slot => SaveText.Read(SavePacker.Unpack(File.ReadAllBytes(slot.FullName))))
            .Select(save => Convert.ToInt32(((DataNode)save["player"]!)["coins"]))
            .ToList();
        Assert.Equal(coins + 1, coinsOfSlots.Max());
        // Five slots minus the bad ones plus the new save, capped at five. With four slots cut, 6
        // - 4 = 2 remain: the oldest with 3 coins and the new one with 4.
        Assert.Equal(Math.Min(5, 6 - expected.SlotEmptyCount - expected.SlotCorruptedCount), coinsOfSlots.Count);
    }

    [Fact]
    public void NoSaveIsLoadedOrMovedIfAllAreDamaged()
    {
        Play(7);
        Slots().ForEach(Truncate);
        var files = Directory.GetFiles(folder).Order().ToList();
        for (var start = 0; start < 2; start++)
        {
            using var game = new SavedGame(folder);
            // Loading nothing is reported as null with five corrupted slots, never as a new game.
            // The second round shows that the first changed nothing.
            Assert.Equal((null, new(5, 0, 0, 5)), (game.Loaded, game.Diagnostics));
        }
        Assert.Equal(files, Directory.GetFiles(folder).Order());
    }

    /// <param name="blocked">File whose temporary file cannot be written.</param>
    [Theory]
    [InlineData("slot")]
    [InlineData("checksum")]
    [InlineData("index")]
    public void OneFileThatCannotBeWrittenDoesNotStopSaving(string blocked)
    {
        Play(7);
        // The slot that the next save would replace, so the obstacle is met at once.
        var oldest = Slots()[0].FullName;
        var path =
            blocked == "slot" ? oldest
            : blocked == "index" ? Index
            : SlotChecksum.PathOf(oldest);
        // A folder under the temporary file's name makes creating that file fail.
        Directory.CreateDirectory(path + ".new");
        using (var game = new SavedGame(folder).Begin())
        {
            // Without the skip, the last of them would go to the blocked slot.
            for (var coins = 8; coins < 19; coins++)
            {
                // The values 8 to 18 make eleven saves. Going round five slots, the first, sixth
                // and eleventh would hit the blocked one.
                game.Player.Set(coins);
                Assert.True(game.Finish(game.Saves.StartSaveAsync(forceAwait: true)));
            }
            // A single blocked file is worked around silently, and the player is not told.
            Assert.Empty(game.Messages);
        }
        using var next = new SavedGame(folder);
        Assert.Equal((18, 1), (next.Player.Coins, next.Diagnostics.SlotRealCount));
    }

    [Fact]
    public void StaleIndexStillLoadsNewestSave()
    {
        Play(2);
        // Keeps the list as it was after two saves. It is put back after the third, so 3 coins can
        // only be found if the list is not trusted to tell which save is newest.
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
        // Kept to prove later that failed attempts left the contents of the slots alone.
        var saves = Slots().ConvertAll(slot => File.ReadAllText(slot.FullName));
        // Block the temporary files of the atomic write. On a full disk the other slots are not tried.
        var blocked = failure == "disk full" ? Slots()[..1] : Slots();
        var obstacles = blocked.ConvertAll(slot => slot.FullName + ".new");
        using (var game = new SavedGame(folder).Begin())
        {
            // Too long for the space of the old save.
            game.Player.Uid = Convert.ToHexString(RandomNumberGenerator.GetBytes(10_000));
            // Before each attempt, because a failed one deletes its file.
            game.Player.OnSave = _ =>
                obstacles.ForEach(path =>
                {
                    // A folder makes the temporary file impossible to create, while the link to
                    // /dev/full lets it open and then fails each write with "no space left".
                    if (failure != "disk full")
                        Directory.CreateDirectory(path);
                    else if (!File.Exists(path))
                        File.CreateSymbolicLink(path, "/dev/full");
                });
            game.Player.Set(7);
            // Five waits give saving several chances to fail, yet only one message may be shown.
            for (var i = 0; i < 5; i++)
                game.Advance(100);
            Assert.Contains(message, Assert.Single(game.Messages));
            // The closing save has to report its failure to the caller instead of passing for a
            // success.
            Assert.False(game.Finish(game.Saves.SaveBeforeClosing()));
            Assert.Equal(saves, Slots().ConvertAll(slot => File.ReadAllText(slot.FullName)));

            // The hook goes first, or the next save would put the obstacles back. Folders then
            // have to be deleted here, while the links are already gone with the failed writes.
            game.Player.OnSave = null;
            if (failure != "disk full")
                obstacles.ForEach(Directory.Delete);
            // Waiting is enough: the save is retried without another change to the player.
            game.Advance(100);
        }
        using var next = new SavedGame(folder);
        Assert.Equal(7, next.Player.Coins);
    }

    /// <summary>The new save replaces the oldest one where that lies, and all later ones too.</summary>
    [Fact]
    public void FullDiskStillTakesSavesThatAreNotLonger()
    {
        Play(6);
        using (var game = new SavedGame(folder).Begin())
        {
            // Before each save, every file gets a link to /dev/full as its temporary file, so no
            // write through a temporary file can succeed and only overwriting in place is left.
            game.Player.OnSave = _ =>
            {
                foreach (var path in Directory.GetFiles(folder).Where(path => !path.EndsWith(".new")))
                    if (!File.Exists(path + ".new"))
                        File.CreateSymbolicLink(path + ".new", "/dev/full");
            };
            // Thirteen saves go round the five slots more than twice, so slots that were already
            // overwritten in place are overwritten again.
            for (var coins = 7; coins < 20; coins++)
            {
                game.Player.Set(coins);
                game.Advance(100);
            }
            Assert.Empty(game.Messages);
        }
        using var next = new SavedGame(folder);
        Assert.Equal(19, next.Player.Coins);
    }

    /// <summary>
    /// Keeps the first half, as if writing had been interrupted.
    /// </summary>
    static void Truncate(FileInfo slot)
    {
        using var file = slot.OpenWrite();
        file.SetLength(file.Length / 2);
    }

    /// <summary>Writes another save to the slot and leaves its checksum.</summary>
    static void RestoreBackup(FileInfo slot)
    {
        byte[] packed = [];
        // 7 coins and marker 7 match the newest save, but the other content differs, so the
        // checksum left behind does not fit. The case still expects it to load.
        var json = """{"player": {"uid": "me", "name": "Ada", "coins": 7, "save_marker": 7}, "locations": {}}"""u8;
        var length = new SavePacker().Pack(json, ref packed);
        File.WriteAllBytes(slot.FullName, packed[..length]);
    }

    static void Write(FileInfo slot, string text) => File.WriteAllText(slot.FullName, text);

    /// <summary>Flips the first bit that leaves a save which can be read but has other coins.</summary>
    static void FlipCoinsBit(FileInfo slot)
    {
        var packed = File.ReadAllBytes(slot.FullName);
        var coins = Coins(packed);
        // Bit 13, for example, is in byte 13 / 8 = 1 with the mask 1 << 5. Bits are tried one at a
        // time until the save still unpacks and parses but holds another amount, a change that
        // only the checksum can reveal.
        for (var bit = 0; bit < packed.Length * 8; bit++)
        {
            packed[bit / 8] ^= (byte)(1 << (bit % 8));
            if (Coins(packed) is { } other && other != coins)
            {
                File.WriteAllBytes(slot.FullName, packed);
                return;
            }
            // The same XOR again restores the bit, so no more than one bit ever differs from the
            // file.
            packed[bit / 8] ^= (byte)(1 << (bit % 8));
        }
        Assert.Fail("Every flipped bit is noticed without a checksum");
    }

    /// <summary>
    /// Null stands for a save that cannot be unpacked or parsed, which tells `FlipCoinsBit` that
    /// the flip would be noticed anyway.
    /// </summary>
    static double? Coins(byte[] packed)
    {
        try
        {
            return SaveText.Read(SavePacker.Unpack(packed)).GetNode("player").GetDouble("coins");
        }
        catch (Exception)
        {
            return null;
        }
    }

    static void ReplaceByFolder(string path)
    {
        File.Delete(path);
        Directory.CreateDirectory(path);
    }

    /// <summary>Reading this file fails even for root.</summary>
    static void MakeUnreadable(string path)
    {
        // The name must be free before the link can be created. The link exists like a normal
        // file, but reading from the start of the process memory gives an error.
        File.Delete(path);
        File.CreateSymbolicLink(path, "/proc/self/mem");
    }
}
