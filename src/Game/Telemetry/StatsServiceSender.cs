/*
 * Send zeroes a shared idle counter and starts the loop if none is running; the loop sends only
 * when it finds zero, so calls during a wait merge into one, and it exits after five waits without
 * a call.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Telemetry;

/// <summary>Throttles a recurring event: sends immediately, then at most once per interval.</summary>
public sealed class StatsServiceSender(Action send, float waitSeconds)
{
    const int MaxIdleIntervals = 5;

    int idleIntervals = MaxIdleIntervals;
    bool isRunning;

    public void Send()
    {
        idleIntervals = 0;
        if (!isRunning)
            Run().Forget();
    }

    async Task Run()
    {
        isRunning = true;
        try
        {
            for (; idleIntervals < MaxIdleIntervals; await Frame.Seconds(waitSeconds))
                if (idleIntervals++ == 0)
                    send();
        }
        finally
        {
            isRunning = false;
        }
    }
}
