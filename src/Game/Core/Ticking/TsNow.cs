namespace Emberhold.Game.Core.Ticking;

/// <summary>The game time: seconds since the beginning of 1970, as the server counts them.</summary>
public interface ITsNow
{
    double Now { get; }
}

/// <summary>
/// Runs on with the frames between two messages of the server, never back, and stands still once it is
/// <paramref name="maxAberration"/> seconds ahead of the last one.
/// </summary>
public sealed class TsNow(double ts, double maxAberration) : ITsNow
{
    double serverTime = ts;

    public double Now { get; private set; } = ts;

    /// <summary>Takes the server's time, in seconds.</summary>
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
