using System.Net;

namespace Emberhold.LocalServer;

/// <summary>Server settings. By default it listens on loopback only, on ports chosen by the OS.</summary>
public sealed record ServerOptions
{
    /// <summary>Folder for accounts and saves.</summary>
    public required string DataFolder { get; init; }

    /// <summary>Provides the packed static data. Called once, on a worker thread, when the server starts.</summary>
    public required Func<byte[]> References { get; init; }

    /// <summary>Client build number that the start configuration is generated for.</summary>
    public int ClientVersion { get; init; } = 1;

    public string ClientPlatform { get; init; } = "android";

    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>False behind a proxy, which exposes a loopback port to other machines.</summary>
    public bool IsLoopbackOnly => IPAddress.IsLoopback(Address) && PublicAddress is null;

    /// <summary>
    /// True if the server runs inside the game of its only player, who must not be locked out by a damaged account.
    /// </summary>
    public bool IsEmbedded { get; init; }

    /// <summary>Paths of the saves that the player of an embedded server has on disk. World time never falls behind them.</summary>
    public IReadOnlyList<string> LocalSaves { get; init; } = [];

    public int HttpPort { get; init; }

    public int UdpPort { get; init; }

    /// <summary>
    /// Base URL advertised to remote clients, such as https://host. They send credentials only over TLS, so this must
    /// be an HTTPS proxy. It runs on this machine and reports each client's address in X-Forwarded-For, because new
    /// accounts are limited by address.
    /// </summary>
    public string? PublicAddress { get; init; }

    public int MaxPlayers { get; init; } = 256;

    public TimeProvider Time { get; init; } = TimeProvider.System;
}
