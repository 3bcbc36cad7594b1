using Emberhold.Game.Core;
using Emberhold.Platform.Frames;

namespace Emberhold.Game.Net.Start;

/// <summary>Makes the session at the end of a frame, and the dialogs that show how it is.</summary>
public sealed class StandardHostConnector(
    RequestManager requestManager,
    IConnectionDialogs dialogs,
    ConnectionInfo connectionInfo,
    ConnectionParams connectionParams
)
{
    /// <summary>False when a dialog has taken over.</summary>
    public async Task<bool> Connect()
    {
        await Frame.End();
        try
        {
            requestManager.CreateHost(connectionInfo, connectionParams);
            dialogs.Follow(requestManager.BtlConnectManager!);
            return true;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            dialogs.ShowConnectionNotFound("04");
            return false;
        }
    }
}
