namespace Emberhold.LocalServer;

/// <summary>
/// The local game server. Runs on its own threads from construction until disposal. Only one server can use a data
/// folder at a time.
/// </summary>
public sealed class GameServer : IDisposable
{
    readonly ServerClock clock;
    readonly UserHost users;
    readonly Gateway gateway;

    /// <summary>Starts the server.</summary>
    /// <exception cref="IOException">The folder or a port is in use.</exception>
    public GameServer(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        var players = new PlayerStore(Path.Combine(options.DataFolder, "players"));
        var earliest = options.IsEmbedded ? SaveTimes.FindNewest([.. options.LocalSaves, .. players.Saves]) : 0;
        clock = new ServerClock(options.Time, Path.Combine(options.DataFolder, "clock"), earliest);
        try
        {
            var channels = new Channels();
            users = new UserHost(options, channels, new PlayerRequests(players, clock), clock);
            gateway = new Gateway(options, players, channels, users.Port);
        }
        catch
        {
            users?.Dispose();
            clock.Dispose();
            throw;
        }
    }

    /// <summary>URL of the start configuration, which lists all other endpoints.</summary>
    public string StartUrl => gateway.StartUrl;

    public int HttpPort => gateway.Port;

    public int UdpPort => users.Port;

    public void Dispose()
    {
        gateway.Dispose();
        users.Dispose();
        clock.Dispose();
    }
}
