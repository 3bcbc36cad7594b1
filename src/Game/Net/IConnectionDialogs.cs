using Emberhold.Game.Net.Session;

namespace Emberhold.Game.Net;

/// <summary>What the connection has to tell the player.</summary>
public interface IConnectionDialogs
{
    /// <summary>Shows from now on when the player waits for the session or has lost it, and lets him try again.</summary>
    void Follow(IBtlConnectManager btlConnectManager);

    /// <summary>The server cannot be reached; there is nothing left but to quit.</summary>
    /// <param name="failCode">Two digits that tell the support where it went wrong.</param>
    void ShowConnectionNotFound(string failCode);

    /// <summary>The server no longer knows this build.</summary>
    void ShowUpdateGame();

    void ShowMessage(string caption, string text);
}
