namespace Emberhold.Platform.Routines;

/// <summary>
/// What a routine can wait for. <c>yield return null</c> waits for the next frame; a <see cref="Routine"/> or a task is
/// waited for by yielding it. A wait holds no state and may be yielded again and again.
/// </summary>
public abstract record Wait
{
    /// <summary>Until the picture of this frame was drawn; begun there, until that of the next one.</summary>
    public static Wait EndOfFrame { get; } = new ForEndOfFrame();

    /// <summary>Game time: never before the next frame.</summary>
    public static Wait Seconds(double seconds) => new ForSeconds(seconds);

    /// <summary>Time on the wall, whatever frames do.</summary>
    public static Wait RealSeconds(double seconds) => new ForRealSeconds(seconds);

    /// <summary>Asked once a frame, from the next one on.</summary>
    public static Wait Until(Func<bool> condition) => new ForCondition(condition);

    internal sealed record ForEndOfFrame : Wait;

    internal sealed record ForSeconds(double Length) : Wait;

    internal sealed record ForRealSeconds(double Length) : Wait;

    internal sealed record ForCondition(Func<bool> Holds) : Wait;
}
