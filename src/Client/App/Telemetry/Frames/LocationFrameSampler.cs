namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Counts how many frames of a visit came late, and how late. When frames may cost more or less than before, it counts anew.</summary>
public sealed class LocationFrameSampler
{
    const string SchemaVersion = "v1";

    /// <summary>A place is still settling when the player enters it.</summary>
    const double WarmupSeconds = 1.5;

    /// <summary>The program stood still, which says nothing about the game.</summary>
    const double SuspendThresholdSeconds = 1;
    const double MinSampledSeconds = 5;
    const int MinFramesToEmit = 30;

    /// <summary>The clock is never exact.</summary>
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

    /// <param name="seconds">How long the frame really was.</param>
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

    /// <summary>The counts in one text; none with the reason when they would say nothing.</summary>
    public string? StopAndGetResult(string graphicsCard, out string skipReason)
    {
        skipReason =
            !Active ? "not_active"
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
