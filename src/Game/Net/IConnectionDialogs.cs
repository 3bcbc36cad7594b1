using Emberhold.Game.Net.Session;

namespace Emberhold.Game.Net;

/// <summary>Dialogs about the server connection.</summary>
public interface IConnectionDialogs
{
    /// <summary>Starts showing the session's connecting and disconnected states, with a retry option.</summary>
    void Follow(IBtlConnectManager btlConnectManager);

    /// <summary>Shows that the server is unreachable. The player can only quit.</summary>
    /// <param name="failCode">Two-digit code of the failed step, for support.</param>
    void ShowConnectionNotFound(string failCode);

    /// <summary>Shows that this build is no longer supported.</summary>
    void ShowUpdateGame();

    void ShowMessage(string caption, string text);
}
