/*
 * Computes how many display refreshes a frame lasts at a requested rate under three rounding
 * rules, and checks measured intervals against the results. Predict is stateless and also supplies
 * the vsync interval for the frame deadline in FrameMeasurementContext. An instance is used in
 * order: Begin sets the rates, AddIntervalMs fills the window, and Analyse summarises it. Without
 * Begin the rates are 0 and Analyse throws. Analyse sorts in a buffer shared by its calls, so an
 * instance must not be analysed concurrently.
 */
using System.Runtime.CompilerServices;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>
/// Predicts the frame interval that vsync gives for a requested rate, and compares a window of measured intervals with
/// those predictions.
/// </summary>
public sealed class FramePacingWindow
{
    /// <summary>
    /// With a median of 16.7 ms, an interval above 66.8 ms is an outlier.
    /// </summary>
    const double OutlierMedianMultiple = 4;
    const double MaxStableSpreadRatio = 1.1;
    const double MinSteadyFraction = 0.95;

    /// <summary>
    /// Only the first Count entries are valid; Begin leaves old values behind them.
    /// </summary>
    readonly double[] samples;
    /// <summary>
    /// Scratch copy for Analyse, allocated once so that an analysis needs no new array.
    /// </summary>
    readonly double[] sorted;

    public FramePacingWindow(int capacity)
    {
        RequirePositive(capacity, "Window capacity must be positive.");
        samples = new double[capacity];
        sorted = new double[capacity];
    }

    /// <summary>Rounding of refresh rate / requested rate to a swap interval.</summary>
    public enum Rule
    {
        /// <summary>
        /// Rounds the achieved rate down, so the swap interval goes up on any remainder: 144 Hz at
        /// 60 fps gives 3 refreshes, or 48 fps.
        /// </summary>
        RoundDownToDivisor,
        /// <summary>
        /// An exact half goes to the even interval: 60 Hz at 24 fps is 2.5, which gives 2
        /// refreshes.
        /// </summary>
        NearestHalfEven,
        /// <summary>
        /// An exact half goes up: 60 Hz at 24 fps gives 3 refreshes, or 50 ms.
        /// </summary>
        NearestHalfAway,
    }

    /// <summary>Evidence that the display switched its refresh rate.</summary>
    public enum SwitchOutcome
    {
        NotObserved,
        ReportedAndCadenceAgree,
        CadenceOnly,
        ReportedOnly,
        BaselineNotEstablished,
    }

    public int Capacity => samples.Length;

    public int Count { get; private set; }

    public bool IsFull => Count >= Capacity;

    public int RequestedFps { get; private set; }

    public int RefreshNumerator { get; private set; }

    public int RefreshDenominator { get; private set; }

    /// <summary>
    /// The refresh rate is a fraction, so 60000/1001 at 60 fps stays exact: the divisor is 60060,
    /// the quotient 0 and the remainder 60000. All three rules round that up to 1 refresh, or about
    /// 16.683 ms.
    /// </summary>
    public static Prediction Predict(Rule rule, int refreshNumerator, int refreshDenominator, int requestedFps)
    {
        Validate(requestedFps, refreshNumerator, refreshDenominator);
        // Widened to long because the product can exceed the int range.
        var divisor = (long)requestedFps * refreshDenominator;
        var (quotient, remainder) = Math.DivRem(refreshNumerator, divisor);
        var roundsUp = rule switch
        {
            Rule.RoundDownToDivisor => remainder > 0,
            Rule.NearestHalfEven => 2 * remainder > divisor || (2 * remainder == divisor && quotient % 2 == 1),
            Rule.NearestHalfAway => 2 * remainder >= divisor,
            _ => throw new ArgumentOutOfRangeException(nameof(rule), rule, "Unknown pacing rule."),
        };
        // A display much slower than the request gives quotient 0, as with 30 Hz at 120 fps. A
        // frame still lasts at least one refresh, and 0 would break the divisions below.
        var swapInterval = (int)Math.Max(1, roundsUp ? quotient + 1 : quotient);
        var period = (double)refreshDenominator * swapInterval;
        return new Prediction(swapInterval, refreshNumerator / period, period * 1000 / refreshNumerator);
    }

    /// <summary>
    /// The 2 ms floor applies up to 40 ms; above that 5% is larger, so 50 ms allows 2.5 ms.
    /// </summary>
    public static double ToleranceForMs(double predictedIntervalMs) => Math.Max(2, 0.05 * predictedIntervalMs);

    /// <summary>
    /// A reported change without an earlier baseline is inconclusive, whatever the cadence did, so
    /// that arm has to come first. A cadence shift alone does not need the baseline.
    /// </summary>
    public static SwitchOutcome ClassifySwitch(
        bool cadenceShifted,
        bool reportedRatioShifted,
        bool baselineEstablishedBeforeReport
    ) =>
        (cadenceShifted, reportedRatioShifted) switch
        {
            (_, true) when !baselineEstablishedBeforeReport => SwitchOutcome.BaselineNotEstablished,
            (true, true) => SwitchOutcome.ReportedAndCadenceAgree,
            (true, false) => SwitchOutcome.CadenceOnly,
            (false, true) => SwitchOutcome.ReportedOnly,
            _ => SwitchOutcome.NotObserved,
        };

    /// <summary>Empties the window and sets its configuration.</summary>
    public void Begin(int requestedFps, int refreshNumerator, int refreshDenominator)
    {
        // Validates before assigning, so rejected arguments leave the previous window intact.
        Validate(requestedFps, refreshNumerator, refreshDenominator);
        (RequestedFps, RefreshNumerator, RefreshDenominator) = (requestedFps, refreshNumerator, refreshDenominator);
        Count = 0;
    }

    /// <summary>Ignored once the window is full.</summary>
    public void AddIntervalMs(double intervalMs)
    {
        if (!IsFull)
            samples[Count++] = intervalMs;
    }

    public Prediction Expect(Rule rule) => Predict(rule, RefreshNumerator, RefreshDenominator, RequestedFps);

    public Analysis Analyse(bool refreshHeldSteady)
    {
        var roundDown = Expect(Rule.RoundDownToDivisor).IntervalMs;
        var halfEven = Expect(Rule.NearestHalfEven).IntervalMs;
        var halfAway = Expect(Rule.NearestHalfAway).IntervalMs;
        // These fields need no samples, so an empty window returns them too, with its statistics
        // at 0. Comparing doubles exactly works because equal swap intervals go through identical
        // arithmetic.
        var analysis = new Analysis
        {
            FastestPredictionMs = Math.Min(roundDown, Math.Min(halfEven, halfAway)),
            IsDiscriminating = roundDown != halfEven || halfEven != halfAway,
            IsHeadroomBracket = RefreshNumerator < (long)RefreshDenominator * RequestedFps,
            RefreshHeldSteady = refreshHeldSteady,
        };
        if (Count == 0)
            return analysis;

        // Sorting a copy keeps the samples in arrival order, so more can be added after an
        // analysis.
        Array.Copy(samples, sorted, Count);
        Array.Sort(sorted, 0, Count);
        var median = Percentile(0.5);
        // Outliers are tested first and leave the steady fraction altogether: 100 samples with 10
        // outliers and 81 steady ones give 81/90 = 0.9.
        var (outliers, steady) = (0, 0);
        foreach (var sample in sorted.AsSpan(0, Count))
            if (sample > OutlierMedianMultiple * median)
                outliers++;
            else if (IsNear(sample, median))
                steady++;
        return analysis with
        {
            SampleCount = Count,
            OutlierCount = outliers,
            MedianMs = median,
            Percentile05Ms = Percentile(0.05),
            Percentile95Ms = Percentile(0.95),
            SteadyFraction = outliers < Count ? (double)steady / (Count - outliers) : 0,
            MatchesRoundDownToDivisor = IsNear(median, roundDown),
            MatchesNearestHalfEven = IsNear(median, halfEven),
            MatchesNearestHalfAway = IsNear(median, halfAway),
        };
    }

    /// <summary>
    /// Needs sorted data and Count above 0. The index is truncated without interpolation: for 10
    /// samples, 0.95 gives index 8, the second largest.
    /// </summary>
    double Percentile(double fraction) => sorted[(int)((Count - 1) * fraction)];

    static bool IsNear(double intervalMs, double expectedMs) =>
        Math.Abs(intervalMs - expectedMs) <= ToleranceForMs(expectedMs);

    static void Validate(int requestedFps, int refreshNumerator, int refreshDenominator)
    {
        RequirePositive(requestedFps, "Requested rate must be a positive number of frames per second.");
        RequirePositive(refreshNumerator, "Refresh numerator must be positive.");
        RequirePositive(refreshDenominator, "Refresh denominator must be positive.");
    }

    /// <summary>
    /// The compiler passes the caller's argument text as name, so the exception names the caller's
    /// parameter.
    /// </summary>
    static void RequirePositive(int value, string message, [CallerArgumentExpression(nameof(value))] string name = "")
    {
        if (value < 1)
            throw new ArgumentOutOfRangeException(name, value, message);
    }

    /// <summary>Frame pacing that a rule predicts.</summary>
    /// <param name="SwapInterval">Display refreshes per frame.</param>
    public readonly record struct Prediction(int SwapInterval, double AchievedFps, double IntervalMs);

    /// <summary>Statistics of a window.</summary>
    /// <param name="SteadyFraction">Fraction of the non-outliers within the median's tolerance.</param>
    /// <param name="IsHeadroomBracket">The display is slower than the requested rate.</param>
    /// <param name="IsDiscriminating">The rules predict different intervals, so the window can tell them apart.</param>
    public readonly record struct Analysis(
        int SampleCount,
        int OutlierCount,
        double MedianMs,
        double Percentile05Ms,
        double Percentile95Ms,
        double SteadyFraction,
        bool IsHeadroomBracket,
        double FastestPredictionMs,
        bool RefreshHeldSteady,
        bool MatchesRoundDownToDivisor,
        bool MatchesNearestHalfEven,
        bool MatchesNearestHalfAway,
        bool IsDiscriminating
    )
    {
        /// <summary>
        /// The check for a positive median also avoids 0/0 on an empty window.
        /// </summary>
        public bool IsStable => MedianMs > 0 && Percentile95Ms / MedianMs < MaxStableSpreadRatio;

        /// <summary>The shortest interval that the device achieves; 0 if this window cannot show it.</summary>
        public double DeviceFloorMs => IsHeadroomBracket ? MedianMs : 0;

        /// <summary>
        /// A display slower than the request is exempt from the stability checks, but not from a
        /// steady refresh rate.
        /// </summary>
        public bool IsAcceptable =>
            SampleCount > 0
            && RefreshHeldSteady
            && (IsHeadroomBracket || (IsStable && SteadyFraction >= MinSteadyFraction));

        /// <summary>False if the device is too slow to reach the fastest prediction.</summary>
        public bool IsTrustworthyAt(double deviceFloorMs) => deviceFloorMs <= 0 || deviceFloorMs < FastestPredictionMs;
    }
}
