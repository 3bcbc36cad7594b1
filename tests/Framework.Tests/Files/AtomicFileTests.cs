/*
 * Checks AtomicFile.Write on real files: the permissions it sets, what is left after a full disk,
 * and how it treats a target that cannot be read. Each test has its own temporary folder. Links to
 * special Linux files stand in for a full disk and for an unreadable file.
 */
using System.Text;
using Emberhold.Framework.Files;
using Xunit;

namespace Emberhold.Framework.Tests.Files;

public sealed class AtomicFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("emberhold").FullName;

    string FilePath => Path.Combine(folder, "save");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void OnlyTheOwnerCanReadIt()
    {
        AtomicFile.Write(FilePath, "secret"u8);
        // Windows has no Unix file modes to read, so there the test only shows that writing works.
        if (OperatingSystem.IsWindows())
            return;
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(FilePath));
    }

    /// <summary>
    /// The old file holds 100 bytes. Ten new bytes replace them only if overwriting is allowed;
    /// 5000 bytes fail even then, and the old text stays.
    /// </summary>
    [Theory]
    [InlineData(10, false, "old")]
    [InlineData(10, true, "new")]
    [InlineData(5000, true, "old")]
    public void FullDiskKeepsNoTemporaryFile(int length, bool canOverwrite, string expected)
    {
        File.WriteAllText(FilePath, "old" + new string('-', 97));
        // The new content goes to this name first, so the link makes that write fail as on a full
        // disk.
        File.CreateSymbolicLink(FilePath + ".new", "/dev/full");
        var content = Encoding.ASCII.GetBytes("new".PadRight(length, '-'));
        var exception = Record.Exception(() => AtomicFile.Write(FilePath, content, canOverwrite: canOverwrite));
        Assert.Equal(expected == "old", exception is not null && AtomicFile.IsDiskFull(exception));
        var text = File.ReadAllText(FilePath);
        // The length shows that no tail of the longer old text remains after the new one.
        Assert.Equal((expected, expected == "old" ? 100 : length), (text[..3], text.Length));
        Assert.Equal([FilePath], Directory.GetFiles(folder));
    }

    [Theory]
    [InlineData("folder")]
    [InlineData("unreadable file")]
    public void UnreadableTargetIsRenamedAndNeverOverwritten(string obstacle)
    {
        // The second pass finds "save.unreadable" taken and must pick "save.unreadable2" instead
        // of replacing it.
        for (var i = 0; i < 2; i++)
        {
            // Removes the file written by the first pass; in the first pass there is nothing to
            // delete and the call does nothing.
            File.Delete(FilePath);
            if (obstacle == "folder")
                Directory.CreateDirectory(FilePath);
            else
                // Reading fails even for root.
                File.CreateSymbolicLink(FilePath, "/proc/self/mem");
            AtomicFile.Write(FilePath, "new"u8);
            Assert.Equal("new", File.ReadAllText(FilePath));
        }
        Assert.Equal(
            ["save", "save.unreadable", "save.unreadable2"],
            Directory.GetFileSystemEntries(folder).Select(Path.GetFileName).Order()
        );
    }
}
