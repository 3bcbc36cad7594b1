namespace Emberhold.Platform.Scenes;

/// <summary>
/// Yield instructions for coroutines. <c>yield return null</c> waits one frame; a <see cref="Routine"/> or task can be
/// yielded directly. Instances are stateless and reusable.
/// </summary>
public abstract record Wait
{
    /// <summary>Waits until this frame is rendered, or the next one if yielded at the end of a frame.</summary>
    public static Wait EndOfFrame { get; } = new ForEndOfFrame();

    /// <summary>Waits in game time, for at least one frame.</summary>
    public static Wait Seconds(double seconds) => new ForSeconds(seconds);

    /// <summary>Waits in real time.</summary>
    public static Wait RealSeconds(double seconds) => new ForRealSeconds(seconds);

    /// <summary>Polls once per frame, starting with the next.</summary>
    public static Wait Until(Func<bool> condition) => new ForCondition(condition);

    internal sealed record ForEndOfFrame : Wait;

    internal sealed record ForSeconds(double Length) : Wait;

    internal sealed record ForRealSeconds(double Length) : Wait;

    internal sealed record ForCondition(Func<bool> Predicate) : Wait;
}
