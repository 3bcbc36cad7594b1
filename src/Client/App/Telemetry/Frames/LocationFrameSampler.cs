namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Counts the late frames of a visit by severity. Restarts when the frame budget changes.</summary>
public sealed class LocationFrameSampler
{
    const string SchemaVersion = "v1";

    /// <summary>The first moments in a location are not representative.</summary>
    const double WarmupSeconds = 1.5;

    /// <summary>A longer frame means the process was suspended, and is ignored.</summary>
    const double SuspendThresholdSeconds = 1;
    const double MinSampledSeconds = 5;
    const int MinFramesToEmit = 30;

    /// <summary>Allows for timer jitter.</summary>
    const double Tolerance = 1.02;
    const double ModerateThreshold = 1.5;
    const double HitchThreshold = 2;

    FrameSampleContext context;
    double elapsedSeconds;
    double sampledSeconds;
    int frames;
    int dropMinor;
    int dropModerate;
    int hitches;

    public bool Active { get; private set; }

    public void Start(in FrameSampleContext current)
    {
        Active = true;
        context = current;
        elapsedSeconds = sampledSeconds = 0;
        frames = dropMinor = dropModerate = hitches = 0;
    }

    public void Stop() => Active = false;

    /// <summary>Adds one frame.</summary>
    /// <param name="seconds">Unclamped frame time.</param>
    public void Sample(double seconds, in FrameSampleContext current)
    {
        if (!Active)
            return;
        if (current.SegmentGeneration != context.SegmentGeneration)
            Start(current);
        if (seconds > SuspendThresholdSeconds || !current.IsFrameUsable)
            return;
        elapsedSeconds += seconds;
        if (elapsedSeconds < WarmupSeconds)
            return;
        frames++;
        sampledSeconds += seconds;
        switch (seconds * 1000 / context.DeadlineMs)
        {
            case > HitchThreshold:
                hitches++;
                break;
            case > ModerateThreshold:
                dropModerate++;
                break;
            case > Tolerance:
                dropMinor++;
                break;
        }
    }

    /// <summary>Returns the counts as one string, or null and a reason if the sample is not meaningful.</summary>
    public string? StopAndGetResult(string graphicsCard, in FrameSampleContext current, out string skipReason)
    {
        skipReason =
            !Active ? "not_active"
            : current.SegmentGeneration != context.SegmentGeneration ? "segment_changed"
            : !context.IsDeadlineExact ? "inexact_deadline"
            : sampledSeconds < MinSampledSeconds ? "too_short"
            : frames < MinFramesToEmit ? "too_few_frames"
            : "";
        Active = false;
        return skipReason == ""
            ? $"{SchemaVersion},{context.QualityLevel},{context.RequestedFps},{GpuModelSanitizer.Sanitize(graphicsCard)},"
                + $"opengl,{frames},{dropMinor},{dropModerate},{hitches}"
            : null;
    }
}
