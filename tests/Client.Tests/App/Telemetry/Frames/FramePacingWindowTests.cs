/*
 * Checks how FramePacingWindow infers from measured frame intervals by which rounding rule a
 * device fits a requested frame rate to its refresh rate. Begin sets the rates, AddIntervalMs
 * collects samples, and Analyse compares them with the interval that each rule predicts. The
 * predictions and the classification of a rate switch are static and are tested without a window.
 */
using Emberhold.Client.App.Telemetry.Frames;
using Xunit;
using static Emberhold.Client.App.Telemetry.Frames.FramePacingWindow;

namespace Emberhold.Client.Tests.App.Telemetry.Frames;

public sealed class FramePacingWindowTests
{
    /// <param name="expected">Intervals for rounding down, half to even and half away from zero.</param>
    [Theory]
    [InlineData(60, 1, 30, "33.333 33.333 33.333")]
    [InlineData(90, 1, 60, "22.222 22.222 22.222")]
    [InlineData(120, 1, 50, "25.000 16.667 16.667")]
    [InlineData(75, 1, 30, "40.000 26.667 40.000")]
    [InlineData(144, 1, 60, "20.833 13.889 13.889")]
    [InlineData(60000, 1001, 60, "16.683 16.683 16.683")]
    [InlineData(30, 1, 60, "33.333 33.333 33.333")]
    public void PredictsIntervalForEachRule(int numerator, int denominator, int fps, string expected) =>
        Assert.Equal(
            expected,
            string.Join(
                ' ',
                Enum.GetValues<Rule>().Select(rule => $"{Predict(rule, numerator, denominator, fps).IntervalMs:F3}")
            )
        );

    /// <param name="slowCount">Number of the 100 samples that take <paramref name="slowMs"/> instead of 26.7 ms.</param>
    [Theory]
    [InlineData(0, 0, 0, 1, true)]
    [InlineData(4, 200, 4, 1, true)]
    [InlineData(5, 40, 0, 0.95, true)]
    [InlineData(6, 40, 0, 0.94, false)]
    public void AnalysisSeparatesOutliersFromJitter(
        int slowCount,
        double slowMs,
        int outliers,
        double steady,
        bool isAcceptable
    )
    {
        var window = new FramePacingWindow(100);
        // At 75 Hz, 30 fps means 2.5 refreshes of 13.333 ms. Half to even makes that 2, or 26.667
        // ms, and the other rules make it 3, or 40 ms. Samples of 26.7 ms can therefore tell the
        // rules apart.
        window.Begin(30, 75, 1);
        // The window holds 100 samples and ignores the last 20. If it dropped the oldest instead,
        // the slow ones at the start would be lost.
        for (var i = 0; i < 120; i++)
            window.AddIntervalMs(i < slowCount ? slowMs : 26.7);
        var analysis = window.Analyse(refreshHeldSteady: true);
        // Intervals of 200 ms are outliers and don't lower the steady fraction. Those of 40 ms are
        // jitter and do: five of 100 leave 0.95, which is just acceptable, and six leave 0.94,
        // which is not.
        Assert.Equal((100, outliers, steady), (analysis.SampleCount, analysis.OutlierCount, analysis.SteadyFraction));
        Assert.Equal(isAcceptable, analysis.IsAcceptable);
        Assert.True(
            analysis is { IsDiscriminating: true, MatchesNearestHalfEven: true, MatchesNearestHalfAway: false }
        );
        Assert.Equal((true, false), (analysis.IsTrustworthyAt(20), analysis.IsTrustworthyAt(30)));
        // The same samples prove nothing if the refresh rate may have changed meanwhile.
        Assert.False(window.Analyse(refreshHeldSteady: false).IsAcceptable);
    }

    [Fact]
    public void AnalysisNeedsConfigurationButNoSamples()
    {
        var window = new FramePacingWindow(1);
        // Before Begin there is no requested rate to predict from, so the call throws.
        Assert.Equal("requestedFps", Assert.Throws<ArgumentOutOfRangeException>(() => window.Analyse(true)).ParamName);
        // At 50 Hz no frame can be shorter than one refresh, so 60 fps is predicted as 20 ms.
        window.Begin(60, 50, 1);
        Assert.True(window.Analyse(true) is { SampleCount: 0, FastestPredictionMs: 20, IsAcceptable: false });
        // Slower than predicted, but steady: the measured 25 ms become the device's floor and are
        // accepted.
        window.AddIntervalMs(25);
        Assert.True(window.Analyse(true) is { DeviceFloorMs: 25, IsAcceptable: true });
    }

    /// <summary>
    /// Without a baseline, a reported switch isn't confirmed even if the cadence agrees. A change
    /// seen in the cadence alone needs none.
    /// </summary>
    [Theory]
    [InlineData(true, true, false, SwitchOutcome.BaselineNotEstablished)]
    [InlineData(true, true, true, SwitchOutcome.ReportedAndCadenceAgree)]
    [InlineData(true, false, false, SwitchOutcome.CadenceOnly)]
    [InlineData(false, true, true, SwitchOutcome.ReportedOnly)]
    public void ReportedSwitchNeedsBaseline(bool cadence, bool reported, bool baseline, SwitchOutcome expected) =>
        Assert.Equal(expected, ClassifySwitch(cadence, reported, baseline));
}
