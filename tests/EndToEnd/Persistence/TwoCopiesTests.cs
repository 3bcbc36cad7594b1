using System.Diagnostics;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

public sealed class TwoCopiesTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("emberhold").FullName;

    public void Dispose() => Directory.Delete(home, recursive: true);

    [Fact]
    public async Task ASecondCopyTellsWhyItDoesNotStart()
    {
        using var first = new FolderLock(Path.Combine(home, "Emberhold"));
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "emberhold.dll")])
        {
            RedirectStandardError = true,
            Environment = { ["XDG_DATA_HOME"] = home },
        };
        using var second = Process.Start(start)!;
        string told;
        try
        {
            told = await second.StandardError.ReadToEndAsync().WaitAsync(TimeSpan.FromSeconds(30));
        }
        finally
        {
            second.Kill();
        }
        Assert.Contains("Emberhold runs already", told);
        Assert.Equal(
            ["in_use"],
            Directory.GetFileSystemEntries(Path.Combine(home, "Emberhold")).Select(Path.GetFileName)
        );
    }
}
