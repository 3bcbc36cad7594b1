/*
 * Checks how a text setting becomes a log level per channel, made of an optional default level and
 * channel=level overrides, and how Including widens the result.
 */
using Emberhold.Framework.Diagnostics;
using Xunit;

namespace Emberhold.Framework.Tests.Diagnostics;

/// <summary>
/// In the theory, a row without expected levels means that TryParse must fail: for an unknown
/// level, a number, an unknown channel, an empty level or null. When the text names no default
/// level, Info applies, as "analytics=none" shows.
/// </summary>
public class LogLevelsTests
{
    [Fact]
    public void IncludingLowersOnlyQuieterChannels()
    {
        Assert.True(LogLevels.TryParse("none,analytics=debug", out var terminal));
        // Default goes from None to Info, but Analytics stays at Debug, which already lets Info
        // through.
        var file = terminal.Including(LogLevel.Info);
        Assert.Equal((LogLevel.Info, LogLevel.Debug), (file[LogChannel.Default], file[LogChannel.Analytics]));
    }

    /// <summary>Expected levels are for the Default, Analytics and GameLoading channels.</summary>
    [Theory]
    [InlineData("warning", "Warning Warning Warning")]
    [InlineData("Error,analytics=none,gameLoading=debug", "Error None Debug")]
    [InlineData("analytics=none", "Info None Info")]
    [InlineData("loud")]
    [InlineData("7")]
    [InlineData("info,gossip=none")]
    [InlineData("info,analytics=")]
    [InlineData(null)]
    public void ParsesDefaultLevelAndChannelOverrides(string? text, string? levels = null) =>
        Assert.Equal(
            levels,
            LogLevels.TryParse(text, out var read)
                ? $"{read[LogChannel.Default]} {read[LogChannel.Analytics]} {read[LogChannel.GameLoading]}"
                : null
        );
}
