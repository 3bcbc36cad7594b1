using Emberhold.Client.App.Telemetry.Frames;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry.Frames;

public sealed class FrameStatsTests : IDisposable
{
    readonly List<string> lines = [];

    public FrameStatsTests()
    {
        CloudServicesAdapter.Instance.Init();
        Log.Written += OnLog;
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
    }

    [Theory]
    [InlineData(0, false, "")]
    [InlineData(-2, true, "")]
    [InlineData(1, false, "level=1 resolved_level=1 source=fallback limit_reason=none")]
    [InlineData(3, true, "level=1 resolved_level=3 source=remote limit_reason=client_max")]
    public void GateReportsEnrolmentAndDisablingOnce(int level, bool fromRemote, string expected)
    {
        var gate = new FrameStatsFeatureGate();
        gate.Resolve(level, fromRemote);
        gate.ReportContextDisabled("update:IOException");
        gate.ReportContextDisabled("once is enough");
        Assert.False(gate.IsEnabled);
        const string status = "event perf action=frame_stats_status schema_version=1 status=";
        Assert.Equal(
            expected == ""
                ? []
                :
                [
                    $"{status}enrolled {expected} reason=",
                    $"{status}context_disabled {expected.Replace("level=1 r", "level=0 r")} reason=update:IOException",
                ],
            lines
        );
    }

    /// <summary>The missing start configuration provokes the exception.</summary>
    [Fact]
    public void MeasurementExceptionDisablesItWithoutThrowing()
    {
        using var game = new TestGame();
        var measurement = new FrameMeasurement(game.Manager);
        measurement.Enter("home");
        measurement.Update();
        Assert.Null(measurement.Leave(out var skipReason));
        Assert.Equal("not_active", skipReason);
        Assert.Contains("frame_stats.disabled_reason=enter:NullReferenceException", Assert.Single(lines));
    }

    void OnLog(LogLevel level, string text) => lines.Add(text);
}
