using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Game.Net.Session;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

/// <summary>Shows an indicator while the connection to the game server is down.</summary>
public sealed class ConnectionController : ControllerBase
{
    IUdpWrapper? connection;

    public SceneObject Root { get; set; } = null!;

    public void Init(GameManager manager) => Init(manager.RequestManager?.BtlConnectManager?.UdpUserWrapper);

    /// <param name="connection">Null when there is no session.</param>
    public void Init(IUdpWrapper? connection)
    {
        this.connection = connection;
        connection?.Disconnected += Show;
        connection?.Authorized += Show;
        connection?.Closed += OnClosed;
        CallInited();
    }

    protected override void OnDispose()
    {
        connection?.Disconnected -= Show;
        connection?.Authorized -= Show;
        connection?.Closed -= OnClosed;
        connection = null;
    }

    void OnClosed(string reason) => Show();

    void Show() => Root.Active = connection is { IsAuthenticated: false };
}
