namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>
/// Splits a location visit into segments with the same frame budget and reports each segment's CPU times.
/// </summary>
/// <param name="send">Receives the fields of each event.</param>
public sealed class FrameSegmentLifecycle(Action<(string Name, object? Value)[]> send)
{
    const int SchemaVersion = 1;

    readonly FrameCpuWorkAccumulator work = new();
    FrameSampleContext opened;
    string? location;
    int segmentIndex;
    bool isOpen;

    public void BeginVisit(string locationName)
    {
        EndVisit("superseded");
        location = locationName;
        segmentIndex = -1;
    }

    public void EndVisit(string reason)
    {
        Close(reason);
        location = null;
    }

    /// <summary>A segment opens on the first usable frame. Costs are in nanoseconds.</summary>
    public void OnFrame(in FrameSampleContext frame, long workCost, long drawingCost)
    {
        if (isOpen && frame.SegmentGeneration != opened.SegmentGeneration)
            Close("context_change");
        if (!isOpen)
        {
            if (location is null || !frame.IsFrameUsable)
                return;
            isOpen = true;
            opened = frame;
            segmentIndex++;
            work.Start(frame.DeadlineNs);
        }
        work.Observe(frame.IsFrameUsable, workCost, drawingCost);
    }

    /// <summary>Closes the segment but not the visit. Segments without an exact deadline are not reported.</summary>
    public void Close(string reason)
    {
        if (!isOpen)
            return;
        isOpen = false;
        if (!opened.IsDeadlineExact)
            return;
        send([
            ("action", "frame_segment"),
            ("schema_version", SchemaVersion),
            ("location", location),
            ("segment_index", segmentIndex),
            ("requested_fps", opened.RequestedFps),
            ("quality_level", opened.QualityLevel),
            ("quality_source", QualityProvenanceStore.ToToken(opened.QualityProvenance)),
            ("close_reason", reason),
            ("deadline_ns", opened.DeadlineNs),
            ("refresh_numerator", opened.Display.RefreshNumerator),
            ("refresh_denominator", opened.Display.RefreshDenominator),
            .. work.ComposeFields(),
        ]);
    }
}
