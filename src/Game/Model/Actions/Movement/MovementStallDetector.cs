namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>Detects a stuck character: one that covered less than a quarter of the commanded distance in a time window.</summary>
public sealed class MovementStallDetector(double windowSeconds = MovementStallDetector.DefaultWindowSeconds)
{
    public const double DefaultWindowSeconds = 0.5;

    // A window is extended until this much was commanded, so slow or rooted characters are not judged.
    const float MinimumWindowDistance = 0.4f;
    const float ProgressRatio = 0.25f;

    double elapsed;
    float commanded;
    float achieved;

    /// <summary>Stays true until <see cref="Reset"/>.</summary>
    public bool Stalled { get; private set; }

    public void Reset() => (elapsed, commanded, achieved, Stalled) = (0, 0, 0, false);

    public void Tick(double deltaTime, float intendedStep, float achievedStep)
    {
        if (Stalled)
            return;
        elapsed += deltaTime;
        commanded += intendedStep;
        achieved += achievedStep;
        if (elapsed < windowSeconds || commanded < MinimumWindowDistance)
            return;
        if (achieved < ProgressRatio * commanded)
            Stalled = true;
        else
            Reset();
    }
}
