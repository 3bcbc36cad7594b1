namespace Emberhold.Game.Core.Ticking;

/// <summary>The game clock: server Unix time in seconds. Goes on while the game is paused or closed.</summary>
public interface ITsNow
{
    double Now { get; }

    /// <summary>The clock of everything that waits for the player.</summary>
    PlayClock PlayClock { get; }
}

/// <summary>
/// Stands still while gameplay is paused, the window minimised, the connection lost or the game closed. Its times are close to
/// game time, but can only be compared with each other.
/// </summary>
public sealed class PlayClock(double ts) : ITsNow
{
    public double Now { get; private set; } = ts;

    PlayClock ITsNow.PlayClock => this;

    /// <summary>Continues a saved game.</summary>
    public void Set(double ts) => Now = ts;

    public void Update(double dt) => Now += dt;
}

public static class PlayClockExtensions
{
    /// <summary>Converts a game time into a time of the play clock, as if there were no pause in between.</summary>
    public static double ToPlayTime(this ITsNow clock, double ts) => clock.PlayClock.Now + (ts - clock.Now);

    /// <summary>Converts a time of the play clock into a game time. The result moves on with every pause.</summary>
    public static double ToGameTime(this ITsNow clock, double playTs) => clock.Now + (playTs - clock.PlayClock.Now);
}

/// <summary>
/// Monotonic game clock. Advances with frame time between server syncs and stops when it is
/// <paramref name="maxAberration"/> seconds ahead of the last sync.
/// </summary>
public sealed class TsNow(double ts, double maxAberration) : ITsNow
{
    double serverTime = ts;

    public double Now { get; private set; } = ts;

    public PlayClock PlayClock { get; } = new(ts);

    /// <summary>Synchronizes with the server time, in seconds. The play clock ignores the jump.</summary>
    public void Sync(double ts)
    {
        serverTime = ts;
        Now = Math.Max(Now, ts);
    }

    /// <param name="isPaused">Whether gameplay is paused.</param>
    public void Update(double dt, bool isPaused = false)
    {
        if (Now > serverTime + maxAberration)
            return;
        Now += dt;
        if (!isPaused)
            PlayClock.Update(dt);
    }
}
