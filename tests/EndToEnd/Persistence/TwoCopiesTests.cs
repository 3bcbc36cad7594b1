using System.Diagnostics;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

public sealed class TwoCopiesTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("emberhold").FullName;

    string Folder => Path.Combine(home, "Emberhold");

    public void Dispose() => Directory.Delete(home, recursive: true);

    [Fact]
    public async Task SecondInstanceExitsWithMessage()
    {
        using var first = new FolderLock(Folder);
        Assert.Contains("Emberhold runs already", await Start());
        Assert.Equal(["in_use"], Directory.GetFileSystemEntries(Folder).Select(Path.GetFileName));
    }

    [Fact]
    public async Task SecondInstanceForwardsLinkToFirst()
    {
        using var first = new FolderLock(Folder);
        Assert.Equal("", await Start("emberhold://shop"));
        Assert.Equal("emberhold://shop", await File.ReadAllTextAsync(Path.Combine(Folder, "opened_link")));
    }

    /// <returns>The process's stderr.</returns>
    async Task<string> Start(params string[] args)
    {
        var start = BuiltGame.StartInfo(home, args);
        start.RedirectStandardError = true;
        using var second = Process.Start(start)!;
        try
        {
            return await second.StandardError.ReadToEndAsync().WaitAsync(TimeSpan.FromSeconds(30));
        }
        finally
        {
            second.Kill();
        }
    }
}
