using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net.Session;

/// <summary>Callback decorator that tracks the response and closes the connection on a timeout.</summary>
/// <param name="close">Receives the close reason.</param>
public sealed class TimeoutCallbacks(
    IAnalyticsManager? analyticsManager,
    string messageType,
    ICallbacks callbacks,
    Action<string> close
) : ICallbacks
{
    public void Ack(IValue value)
    {
        analyticsManager?.SendRequestTrack(messageType, "ack");
        callbacks.Ack(value);
    }

    public void Fail(IValue value)
    {
        var reason = value.AsString(value.ToString() ?? "");
        analyticsManager?.SendRequestTrackResult(messageType, "fail", reason);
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
