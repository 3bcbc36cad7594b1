namespace Emberhold.Game.Net;

/// <summary>The fixed numbers of the connection to the game server. Times are in milliseconds.</summary>
public sealed class ConnectionParams
{
    /// <summary>How long the transport waits for the network before it looks at what the game wants.</summary>
    public int UpdateTime { get; } = 10;

    public int EnetMinTimeout { get; } = 100;

    public int EnetMaxTimeout { get; } = 5000;

    /// <summary>How long an authorisation may stay unanswered.</summary>
    public int UdpClientAuthorizeTimeout { get; } = 10000;

    /// <summary>How often a lost connection is tried again before it closes.</summary>
    public int UdpUserReconnectCount { get; } = 6;

    public int UdpReauthDelay { get; } = 2000;

    /// <summary>How long a request may stay unanswered where the start configuration says nothing.</summary>
    public int HttpDefaultTimeout { get; } = 10000;

    /// <summary>How often the gateway is asked for another channel after a close.</summary>
    public int HttpMaxCount { get; } = 3;
}
