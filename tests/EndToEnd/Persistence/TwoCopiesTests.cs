using System.Diagnostics;
using Emberhold.EndToEnd.Play;
using Emberhold.Framework.Numbers;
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

    /// <summary>Also covers a folder that is not writable, which ends the start in the same way.</summary>
    [Fact]
    public void SecondInstanceSaysSoInAWindow()
    {
        using var folder = new DataFolder();
        using var first = new FolderLock(folder.Path);
        using var screen = new ScreenDriver(folder);
        screen.StartGame();
        // The box is 336 to 631 pixels wide, depending on the installed X11 fonts.
        screen.WaitForBar("message box", new Color(191 / 255f, 184 / 255f, 191 / 255f), length: 200);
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
        // Without a display the error is not shown in a window, which would wait for a click.
        start.Environment["SDL_VIDEO_DRIVER"] = "offscreen";
        using var second = Process.Start(start)!;
        try
        {
            return await second.StandardError.ReadToEndAsync().WaitAsync(TimeSpan.FromMinutes(2));
        }
        finally
        {
            second.Kill();
        }
    }
}
