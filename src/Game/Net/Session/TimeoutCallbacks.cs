using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// Stands between a request and whoever asked: tracks the answer, and closes the connection when none came in time.
/// </summary>
/// <param name="close">Takes the reason.</param>
public sealed class TimeoutCallbacks(
    IAnalyticsManager analyticsManager,
    string messageType,
    ICallbacks callbacks,
    Action<string> close
) : ICallbacks
{
    public void Ack(IValue value)
    {
        analyticsManager.SendRequestTrack(messageType, "ack");
        callbacks.Ack(value);
    }

    public void Fail(IValue value)
    {
        var reason = value.AsString(value.ToString() ?? "");
        analyticsManager.SendRequestTrackResult(messageType, "fail", reason);
        try
        {
            callbacks.Fail(value);
        }
        finally
        {
            if (reason == "timeout")
                close("disconnected");
        }
    }
}
