using Emberhold.Platform.Frames;

namespace Emberhold.Game.Telemetry;

/// <summary>Throttles a recurring event: sends immediately, then at most once per interval.</summary>
public sealed class StatsServiceSender(Action send, float waitSeconds)
{
    const int LongestSilence = 5;

    int waitsWithoutCall = LongestSilence;
    bool isRunning;

    public void Send()
    {
        waitsWithoutCall = 0;
        if (!isRunning)
            Run().Forget();
    }

    async Task Run()
    {
        isRunning = true;
        try
        {
            for (; waitsWithoutCall < LongestSilence; await Frame.Seconds(waitSeconds))
                if (waitsWithoutCall++ == 0)
                    send();
        }
        finally
        {
            isRunning = false;
        }
    }
}
