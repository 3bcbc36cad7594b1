using System.Net;

namespace Emberhold.LocalServer;

/// <summary>How the server is started. Left alone, only this machine reaches it, on ports that the system chooses.</summary>
public sealed record ServerOptions
{
    /// <summary>Where accounts and saves lie.</summary>
    public required string DataFolder { get; init; }

    /// <summary>Gives the static data as the client downloads it. Called once, when first asked for.</summary>
    public required Func<byte[]> References { get; init; }

    /// <summary>The client's build number and platform: the start configuration is made for them.</summary>
    public int ClientVersion { get; init; } = 1;

    public string ClientPlatform { get; init; } = "android";

    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>Nobody else reaches it.</summary>
    public bool IsForThisMachine => IPAddress.IsLoopback(Address);

    public int HttpPort { get; init; }

    public int UdpPort { get; init; }

    /// <summary>
    /// What clients on other machines are told to call, such as https://host: they send credentials through a secured
    /// proxy only.
    /// </summary>
    public string? PublicAddress { get; init; }

    public int MaxPlayers { get; init; } = 256;

    public TimeProvider Time { get; init; } = TimeProvider.System;
}
