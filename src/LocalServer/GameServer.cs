namespace Emberhold.LocalServer;

/// <summary>
/// The game server for one machine, running on threads of its own from construction until it is disposed. A data folder
/// has one server at a time.
/// </summary>
public sealed class GameServer : IDisposable
{
    readonly ServerClock clock;
    readonly UserHost users;
    readonly Gateway gateway;

    /// <exception cref="IOException">The folder is in use, or a port is.</exception>
    public GameServer(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        var players = new PlayerStore(Path.Combine(options.DataFolder, "players"));
        clock = new ServerClock(options.Time, Path.Combine(options.DataFolder, "clock"));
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

    /// <summary>The address of the start configuration, from which a client finds everything else.</summary>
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
