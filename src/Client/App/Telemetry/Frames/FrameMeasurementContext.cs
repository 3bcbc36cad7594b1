namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>What a frame may cost, and why.</summary>
/// <param name="SegmentGeneration">Only frames with the same number can be compared.</param>
/// <param name="DeadlineMs">Exact only where the display is known.</param>
public readonly record struct FrameSampleContext(
    long SegmentGeneration,
    int RequestedFps,
    int QualityLevel,
    QualityProvenance QualityProvenance,
    DisplayMode Display,
    double DeadlineMs
)
{
    /// <summary>The world was drawn, and nothing has changed just before.</summary>
    public bool IsFrameUsable { get; init; }

    public bool IsDeadlineExact => Display.IsKnown;

    public long DeadlineNs => (long)Math.Round(DeadlineMs * 1e6);
}

/// <summary>
/// Knows what a frame may cost right now. Whenever that changes a new generation begins, and the first frames after any
/// change still pay for it.
/// </summary>
public sealed class FrameMeasurementContext
{
    const int FramesToSettle = 2;

    FrameSampleContext current;
    bool isWorldDrawn;
    long frame;
    long lastTransition;

    public FrameSampleContext Snapshot() =>
        current with
        {
            IsFrameUsable = isWorldDrawn && lastTransition + FramesToSettle < frame,
        };

    /// <summary>Once a frame, with everything as it is now.</summary>
    /// <param name="worldDrawn">Not so behind a dialog that hides the world, which then costs nothing.</param>
    public void Tick(
        int requestedFps,
        int qualityLevel,
        QualityProvenance provenance,
        DisplayMode display,
        bool worldDrawn
    )
    {
        frame++;
        if (requestedFps != current.RequestedFps || qualityLevel != current.QualityLevel || display != current.Display)
        {
            current = new FrameSampleContext(
                current.SegmentGeneration + 1,
                requestedFps,
                qualityLevel,
                provenance,
                display,
                DeadlineFor(requestedFps, display)
            );
            StampTransition();
        }
        current = current with { QualityProvenance = provenance };
        if (isWorldDrawn == worldDrawn)
            return;
        isWorldDrawn = worldDrawn;
        StampTransition();
    }

    /// <summary>Something begins that costs time of its own.</summary>
    public void StampTransition() => lastTransition = frame;

    /// <summary>
    /// A picture stands on the display for whole refreshes. The game holds its frames by the clock, so that a fast display
    /// does not shorten them, while a slow one gives them more time.
    /// </summary>
    static double DeadlineFor(int requestedFps, DisplayMode display)
    {
        var held = 1000.0 / requestedFps;
        if (!display.IsKnown)
            return held;
        var (numerator, denominator) = ((double)display.RefreshNumerator, (double)display.RefreshDenominator);
        var refreshes = Math.Round(numerator / (denominator * requestedFps), MidpointRounding.AwayFromZero);
        return Math.Max(held, Math.Max(refreshes, 1) * 1000 * denominator / numerator);
    }
}
