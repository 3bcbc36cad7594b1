using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Net.Start;

/// <summary>Creates the session at the end of the frame and attaches the connection dialogs.</summary>
public sealed class StandardHostConnector(
    RequestManager requestManager,
    IConnectionDialogs dialogs,
    ConnectionInfo connectionInfo,
    ConnectionParams connectionParams
)
{
    /// <summary>Returns false after showing an error dialog.</summary>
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
