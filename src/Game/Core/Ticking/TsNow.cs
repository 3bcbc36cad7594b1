namespace Emberhold.Game.Core.Ticking;

/// <summary>The game clock: server Unix time in seconds.</summary>
public interface ITsNow
{
    double Now { get; }
}

/// <summary>
/// Monotonic game clock. Advances with frame time between server syncs and stops when it is
/// <paramref name="maxAberration"/> seconds ahead of the last sync.
/// </summary>
public sealed class TsNow(double ts, double maxAberration) : ITsNow
{
    double serverTime = ts;

    public double Now { get; private set; } = ts;

    /// <summary>Synchronizes with the server time, in seconds.</summary>
    public void Sync(double ts)
    {
        serverTime = ts;
        Now = Math.Max(Now, ts);
    }

    public void Update(double dt)
    {
        if (Now <= serverTime + maxAberration)
            Now += dt;
    }
}
