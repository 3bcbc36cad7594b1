/*
 * Runs a size-limited log file against the real disk. The tests check that runs append and rotate,
 * that a folder in the log's place is moved aside, and that failed writes do not throw. Each test
 * works in a temporary folder of its own, which Dispose deletes.
 */
using Emberhold.Framework.Diagnostics;
using Xunit;

namespace Emberhold.Framework.Tests.Diagnostics;

public sealed class LogFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("log").FullName;

    string LogPath => Path.Combine(folder, "game.log");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void AppendsAcrossRunsAndKeepsOneOlderFile()
    {
        for (var run = 0; run < 7; run++)
        {
            // Each pass opens and closes the file again, as a separate run would.
            using var file = new LogFile(LogPath, maxBytes: 20);
            file.WriteLine($"run {run}");
        }
        Assert.Equal(["run 6"], File.ReadAllLines(LogPath));
        // With a one-byte line end each line takes 6 bytes, so three make 18 and a fourth would
        // pass 20. Runs 0 to 2 are rotated out first, then replaced by runs 3 to 5.
        Assert.Equal(["run 3", "run 4", "run 5"], File.ReadAllLines(LogPath + ".old"));
        Assert.Equal(2, Directory.GetFiles(folder).Length);
    }

    [Fact]
    public void FolderInItsPlaceIsRenamed()
    {
        Directory.CreateDirectory(LogPath);
        using (var file = new LogFile(LogPath))
            file.WriteLine("first");
        Assert.Equal(["first"], File.ReadAllLines(LogPath));
        Assert.True(Directory.Exists(LogPath + ".unreadable"));
    }

    [Fact]
    public void FullDiskDoesNotThrow()
    {
        File.CreateSymbolicLink(LogPath, "/dev/full");
        using var file = new LogFile(LogPath);
        // Writes to /dev/full fail for lack of space. The second write checks that the log also
        // copes after an earlier failure.
        Assert.Null(Record.Exception(() => file.WriteLine("first")));
        Assert.Null(Record.Exception(() => file.WriteLine("second")));
    }
}
