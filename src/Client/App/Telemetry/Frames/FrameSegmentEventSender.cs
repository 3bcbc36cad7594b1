/*
 * Passes event fields to the transport and, after its first exception, drops later events while
 * its callers carry on.
 */
using Emberhold.Game.Core;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Sends segment events until the transport throws once. Measuring continues after that.</summary>
public sealed class FrameSegmentEventSender(
    Action<(string Name, object? Value)[]> transport,
    Action<string> sendFailedReporter
)
{
    bool isDisabled;

    public void Send((string Name, object? Value)[] fields)
    {
        if (isDisabled)
            return;
        try
        {
            transport(fields);
        }
        catch (Exception exception)
        {
            // Set before reporting, so it holds even if the reporting throws. It is not reset, so
            // the failure is reported once.
            isDisabled = true;
            var reason = $"send:{exception.GetType().Name}";
            AnalyticsService.SetLogKey("frame_stats.send_failed", reason);
            sendFailedReporter(reason);
        }
    }
}
