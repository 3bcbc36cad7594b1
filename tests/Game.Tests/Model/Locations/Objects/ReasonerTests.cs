/*
 * Checks that a reasoner keeps one reason per priority and lists them from the lowest number to
 * the highest.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations.Objects;

public sealed class ReasonerTests
{
    [Fact]
    public void LowestPriorityValueComesFirst()
    {
        var reasoner = new Reasoner();
        Assert.Null(reasoner.GetPriorityReason());
        reasoner.AddReason(1000, "too far");
        reasoner.AddReason(1, "locked", new Arguments { ["key"] = "rusty" });
        reasoner.AddReason(100, "dark");
        reasoner.AddReason(100, "wet");
        reasoner.AddReason(1, "locked");
        // At priority 100, "wet" replaces "dark". Adding "locked" again at 1 without arguments
        // keeps the arguments from the first call, so the key is still "rusty" below.
        Assert.Equal(["locked", "wet", "too far"], reasoner);
        Assert.Equal("locked", reasoner.GetPriorityReason());
        Assert.Equal("rusty", reasoner.GetReasonArguments("locked")?.GetString("key"));
        reasoner.Clear();
        Assert.False(reasoner.HasReasons);
    }
}
