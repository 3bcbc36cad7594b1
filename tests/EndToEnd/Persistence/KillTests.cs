using Emberhold.KillRun;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

public sealed class KillTests
{
    /// <summary>For a longer run: <c>dotnet run --project tests/KillRun -c Release</c></summary>
    [Fact]
    public void KilledGameResumesFromNewestSave()
    {
        var (saves, error) = Killer.Run(kills: 12, seed: Environment.TickCount);
        Assert.Null(error);
        Assert.NotEqual(0, saves);
    }
}
