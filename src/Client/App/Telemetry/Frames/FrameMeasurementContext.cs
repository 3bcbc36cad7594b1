namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>The frame budget and the settings it derives from.</summary>
/// <param name="SegmentGeneration">Only frames of the same generation are comparable.</param>
/// <param name="DeadlineMs">Exact only if the display mode is known.</param>
public readonly record struct FrameSampleContext(
    long SegmentGeneration,
    int RequestedFps,
    int QualityLevel,
    QualityProvenance QualityProvenance,
    DisplayMode Display,
    double DeadlineMs
)
{
    /// <summary>True if the world was drawn and no transition happened in the last frames.</summary>
    public bool IsFrameUsable { get; init; }

    public bool IsDeadlineExact => Display.IsKnown;

    public long DeadlineNs => (long)Math.Round(DeadlineMs * 1e6);
}

/// <summary>
/// Tracks the current frame budget. Each change starts a new generation, and the first frames after it are not usable.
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

    /// <summary>Call once per frame with the current settings.</summary>
    /// <param name="worldDrawn">False behind a dialog that hides the world.</param>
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

    /// <summary>Marks a transition, whose extra cost excludes the next frames.</summary>
    public void StampTransition() => lastTransition = frame;

    /// <summary>
    /// A frame is displayed for a whole number of refreshes. Pacing is clock-based, so a fast display does not shorten
    /// the deadline, while a slow one extends it.
    /// </summary>
    static double DeadlineFor(int requestedFps, DisplayMode display)
    {
        var fps = Math.Max(1, requestedFps);
        var targetMs = 1000.0 / fps;
        if (!display.IsKnown)
            return targetMs;
        var (_, _, numerator, denominator) = display;
        var vsync = FramePacingWindow.Predict(FramePacingWindow.Rule.NearestHalfAway, numerator, denominator, fps);
        return Math.Max(targetMs, vsync.IntervalMs);
    }
}
