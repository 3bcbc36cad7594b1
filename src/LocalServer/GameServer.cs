namespace Emberhold.LocalServer;

/// <summary>
/// The game server for one machine, running on threads of its own from construction until it is disposed. A data folder
/// has one server at a time.
/// </summary>
public sealed class GameServer : IDisposable
{
    private readonly ServerClock _clock;
    private readonly UserHost _users;
    private readonly Gateway _gateway;

    /// <exception cref="IOException">The folder is in use, or a port is.</exception>
    public GameServer(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        var players = new PlayerStore(Path.Combine(options.DataFolder, "players"));
        _clock = new ServerClock(options.Time, Path.Combine(options.DataFolder, "clock"));
        try
        {
            var channels = new Channels();
            _users = new UserHost(options, channels, new PlayerRequests(players, _clock), _clock);
            _gateway = new Gateway(options, players, channels, _users.Port);
        }
        catch
        {
            _users?.Dispose();
            _clock.Dispose();
            throw;
        }
    }

    /// <summary>The address of the start configuration, from which a client finds everything else.</summary>
    public string StartUrl => _gateway.StartUrl;

    public int HttpPort => _gateway.Port;

    public int UdpPort => _users.Port;

    public void Dispose()
    {
        _gateway.Dispose();
        _users.Dispose();
        _clock.Dispose();
    }
}
