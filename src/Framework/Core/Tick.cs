namespace Emberhold.Framework.Core;

/// <summary>One time step. The caller that advances it chooses the unit.</summary>
public interface ITick
{
    long ElapsedTime { get; }
    long TotalTime { get; }
    long Time { get; }
}

public sealed class Tick(long time) : ITick
{
    public long ElapsedTime { get; private set; }

    public long TotalTime { get; private set; }

    public long Time { get; private set; } = time;

    public void Update(long elapsedTime)
    {
        ElapsedTime = elapsedTime;
        TotalTime += elapsedTime;
        Time += elapsedTime;
    }
}
