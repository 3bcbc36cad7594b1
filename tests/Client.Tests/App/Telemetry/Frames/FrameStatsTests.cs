/*
 * Drives the frame statistics gate, the measurement and the segment sender, and judges them by the
 * text they write to the log. The constructor installs a new cloud adapter and subscribes to the
 * static log event, so a test's output gathers in the lines list. xunit builds a new instance for
 * each test case, so that list starts empty, while the adapter and the log subscription are static
 * and have to be undone in Dispose. The class itself also serves as the counter source whose
 * reading fails.
 */
using Emberhold.Client.App.Telemetry.Frames;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry.Frames;

public sealed class FrameStatsTests : IFrameCounterSource, IDisposable
{
    readonly List<string> lines = [];

    public FrameStatsTests()
    {
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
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
        // Levels 0 and -2 leave the gate unenrolled, so neither the resolve nor the two disable
        // calls may log anything. Level 3 is cut to 1 with limit_reason=client_max, while
        // resolved_level keeps the 3.
        var gate = new FrameStatsFeatureGate();
        gate.Resolve(level, fromRemote);
        gate.ReportContextDisabled("update:IOException");
        // The first reason wins: this second call must add no line.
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
        // Enter has already swallowed the exception and switched the measurement off, so Update
        // must cope with that state and Leave returns null with a skip reason.
        measurement.Update();
        Assert.Null(measurement.Leave(out var skipReason));
        Assert.Equal("not_active", skipReason);
        Assert.Contains("frame_stats.disabled_reason=enter:NullReferenceException", Assert.Single(lines));
    }

    /// <param name="hasCounters">False uses the real counters, which are missing without a graphics device.</param>
    [Theory]
    [InlineData(false, "counter_create:render_missing")]
    [InlineData(true, "counter_read:main_stopped")]
    public void CounterFailureDisablesGateButNotFrameSampling(bool hasCounters, string reason)
    {
        using var game = new TestGame();
        // With a start configuration present Enter succeeds, which leaves the counters as the one
        // thing that fails.
        game.Manager.Context.ConnectionInfo = new ConnectionInfo([], "android", new ConnectionParams());
        var measurement = new FrameMeasurement(game.Manager) { CounterFactory = hasCounters ? () => this : null };
        measurement.Gate.Resolve(1, fromRemote: false);
        // Drops the enrolment line, so that the final check sees the disabling alone.
        lines.Clear();
        // The second visit shows that the failure is not logged again and that frames are still
        // sampled after the gate is off.
        for (var visit = 0; visit < 2; visit++)
        {
            measurement.Enter("home");
            measurement.Update();
            measurement.Update();
            measurement.Leave(out var skipReason);
            Assert.NotEqual("not_active", skipReason);
        }
        Assert.Matches($"status=self_disabled level=0 resolved_level=1 .* reason={reason}$", Assert.Single(lines));
    }

    [Fact]
    public void FailingTransportIsReportedOnceAndKeepsGateEnabled()
    {
        var gate = new FrameStatsFeatureGate();
        gate.Resolve(1, fromRemote: false);
        lines.Clear();
        // The sender catches the exception of the transport and passes it to the gate, which logs
        // the first one and keeps level=1.
        var sender = new FrameSegmentEventSender(_ => throw new IOException(), gate.ReportSendFailed);
        sender.Send([]);
        sender.Send([]);
        Assert.Matches("status=send_failed level=1 .* reason=send:IOException$", Assert.Single(lines));
    }

    [Fact]
    public void FailingStatusReportBecomesCrashKey()
    {
        // Runs after OnLog, which subscribed earlier, so the line is recorded before the exception
        // is thrown.
        static void Throw(LogLevel level, string text) => throw new IOException();
        Log.Written += Throw;
        var escaped = Record.Exception(() => new FrameStatsFeatureGate().SelfDisable("reason"));
        // Has to go before TrackException, which writes to the same log.
        Log.Written -= Throw;
        Assert.Null(escaped);
        // The failed report leaves a crash key behind, which becomes visible with the next tracked
        // exception.
        AnalyticsService.TrackException(new TimeoutException());
        Assert.Contains("frame_stats.status_send_failed=IOException", lines[^1]);
    }

    FrameCounterSample IFrameCounterSource.Read() => throw new FrameCounterUnavailableException("main_stopped");

    void OnLog(LogLevel level, string text) => lines.Add(text);
}
