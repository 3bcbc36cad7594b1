using Emberhold.KillRun;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

public sealed class KillTests
{
    /// <summary>For a longer run: <c>dotnet run --project tests/KillRun -c Release</c></summary>
    [Fact]
    public void KilledGameResumesFromNewestSave()
    {
        var seed = Environment.TickCount;
        var (saves, error) = Killer.Run(kills: 12, seed);
        Assert.True(error is null, $"Seed {seed}: {error}");
        Assert.NotEqual(0, saves);
    }
}
