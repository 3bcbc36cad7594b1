namespace Emberhold.Game.Net;

/// <summary>Constants of the game server connection. Times are in milliseconds.</summary>
/// <param name="isServerEmbedded">See <see cref="Core.GameBuild.IsServerEmbedded"/>.</param>
public sealed class ConnectionParams(bool isServerEmbedded = false)
{
    const int EmbeddedServerTimeout = 30_000;

    /// <summary>Poll timeout of the transport thread.</summary>
    public int UpdateTime { get; } = 10;

    public int EnetMinTimeout { get; } = isServerEmbedded ? EmbeddedServerTimeout : 100;

    public int EnetMaxTimeout { get; } = isServerEmbedded ? EmbeddedServerTimeout : 5000;

    /// <summary>Timeout of an authorization request.</summary>
    public int UdpClientAuthorizeTimeout { get; } = isServerEmbedded ? EmbeddedServerTimeout : 10000;

    /// <summary>Reconnect attempts before the connection closes.</summary>
    public int UdpUserReconnectCount { get; } = 6;

    public int UdpReauthDelay { get; } = 2000;

    /// <summary>Request timeout, unless the start configuration overrides it.</summary>
    public int HttpDefaultTimeout { get; } = isServerEmbedded ? EmbeddedServerTimeout : 10000;

    /// <summary>Maximum number of new channels requested from the gateway after a close.</summary>
    public int HttpMaxCount { get; } = 3;
}
