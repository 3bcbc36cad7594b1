namespace Emberhold.Client.App.Telemetry;

/// <summary>Counts how many frames of a visit came late, and how late. A new budget begins the count anew.</summary>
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

    FrameBudget budget;
    double elapsedSeconds;
    double sampledSeconds;
    int frames;
    int dropMinor;
    int dropModerate;
    int hitches;

    public void Start(in FrameBudget current)
    {
        budget = current;
        elapsedSeconds = sampledSeconds = 0;
        frames = dropMinor = dropModerate = hitches = 0;
    }

    /// <param name="seconds">How long the frame really was.</param>
    public void Sample(double seconds, in FrameBudget current)
    {
        if (current != budget)
            Start(current);
        if (seconds > SuspendThresholdSeconds)
            return;
        elapsedSeconds += seconds;
        if (elapsedSeconds < WarmupSeconds)
            return;
        frames++;
        sampledSeconds += seconds;
        switch (seconds * 1000 / budget.DeadlineMs)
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

    /// <summary>The counts in one text; none with the reason when there is too little to tell.</summary>
    public string? GetResult(string graphicsCard, out string skipReason)
    {
        skipReason =
            sampledSeconds < MinSampledSeconds ? "too_short"
            : frames < MinFramesToEmit ? "too_few_frames"
            : "";
        return skipReason == ""
            ? $"{SchemaVersion},{(int)budget.Quality},{budget.FramesPerSecond},{GpuModelSanitizer.Sanitize(graphicsCard)},"
                + $"opengl,{frames},{dropMinor},{dropModerate},{hitches}"
            : null;
    }
}
