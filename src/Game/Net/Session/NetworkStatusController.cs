/*
 * Turns the session's events into one connected flag and a change event. Authorization sets the
 * flag; a final close or the loss of an authorized connection clears it. Pair Activate with
 * Deactivate, since a second Activate would subscribe the handlers twice.
 */
namespace Emberhold.Game.Net.Session;

/// <summary>
/// Tracks the connection state; gameplay pauses while disconnected. Counts as connected before the first connection.
/// </summary>
public sealed class NetworkStatusController(IBtlConnectManager btlConnectManager)
{
    public event Action<bool>? ChangeConnection;

    public bool IsActiveConnection { get; private set; } = true;

    public void Activate()
    {
        btlConnectManager.OnAuthenticated += OnAuthenticated;
        btlConnectManager.OnClosed += OnUserConnectLosted;
        btlConnectManager.UdpUserWrapper.Disconnected += OnDisconnected;
    }

    public void Deactivate()
    {
        btlConnectManager.OnAuthenticated -= OnAuthenticated;
        btlConnectManager.OnClosed -= OnUserConnectLosted;
        btlConnectManager.UdpUserWrapper.Disconnected -= OnDisconnected;
    }

    void OnAuthenticated() => Set(true);

    void OnUserConnectLosted(string reason) => Set(false);

    void OnDisconnected() => Set(false);

    void Set(bool isActiveConnection)
    {
        // A loss followed by a final close changes the flag once, so listeners are told once.
        if (IsActiveConnection == isActiveConnection)
            return;
        IsActiveConnection = isActiveConnection;
        ChangeConnection?.Invoke(isActiveConnection);
    }
}
