using System.Collections.Concurrent;
using System.Net;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Enet;
using Emberhold.Framework.Values;

namespace Emberhold.LocalServer;

/// <summary>
/// Server side of the player connections. Network and disk I/O run on separate threads, so that a slow disk cannot time
/// out a connection.
/// </summary>
sealed class UserHost : IDisposable
{
    const byte ReliableChannel = 0;
    const int PollTimeoutMs = 10;
    static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(5);
    static readonly TimeSpan AuthorizeTimeout = TimeSpan.FromSeconds(10);

    readonly ServerOptions options;
    readonly Channels channels;
    readonly PlayerRequests requests;
    readonly ServerClock clock;
    readonly EnetHost host;
    readonly MessagePackEncoder encoder = new();
    readonly MessagePackDecoder decoder = new();

    readonly List<Session> sessions = [];
    readonly Dictionary<string, Session> players = [];
    readonly BlockingCollection<Action> work = [];
    readonly ConcurrentQueue<(Session Session, byte[] Answer)> responses = new();
    readonly Thread network;
    readonly Thread disk;
    volatile bool isRunning = true;
    long clockPersistedAt;

    public UserHost(ServerOptions options, Channels channels, PlayerRequests requests, ServerClock clock)
    {
        this.options = options;
        this.channels = channels;
        this.requests = requests;
        this.clock = clock;
        host = new EnetHost(new IPEndPoint(options.Address, options.UdpPort), options.MaxPlayers, 2, checksum: true);
        Port = host.Port;
        disk = new Thread(RunDiskJobs) { Name = "Server disk", IsBackground = true };
        disk.Start();
        network = new Thread(Run) { Name = "Server network", IsBackground = true };
        network.Start();
    }

    public int Port { get; }

    /// <summary>Blocks until all received saves are on disk.</summary>
    public void Dispose()
    {
        isRunning = false;
        network.Join();
        work.CompleteAdding();
        disk.Join();
    }

    void RunDiskJobs()
    {
        foreach (var job in work.GetConsumingEnumerable())
        {
            try
            {
                job();
            }
            catch (Exception exception)
            {
                Log.Error("Disk job failed", exception);
            }
        }
    }

    void Run()
    {
        while (isRunning)
        {
            if (!host.Service(PollTimeoutMs))
                Thread.Sleep(PollTimeoutMs);
            while (host.TryTakeEvent(out var netEvent))
                Handle(netEvent);
            while (responses.TryDequeue(out var response))
                Send(response.Session, response.Answer);
            Tick();
        }
        foreach (var session in sessions)
            session.Peer.DisconnectNow();
        host.Dispose();
    }

    void Handle(EnetEvent netEvent)
    {
        switch (netEvent.Kind)
        {
            case EnetEventKind.Connect:
                var session = new Session(netEvent.Peer, options.Time.GetTimestamp());
                netEvent.Peer.Tag = session;
                sessions.Add(session);
                break;
            case EnetEventKind.Disconnect when netEvent.Peer.Tag is Session closed:
                RemoveSession(closed);
                break;
            case EnetEventKind.Receive when netEvent.Channel == ReliableChannel && netEvent.Peer.Tag is Session sender:
                try
                {
                    Receive(sender, decoder.Decode(netEvent.Data));
                }
                catch (Exception exception)
                {
                    Log.Warning(
                        $"Unreadable message from {sender.Uid ?? "an unauthorized peer"}: {exception.GetType().Name}"
                    );
                    Drop(sender);
                }
                break;
        }
    }

    void Receive(Session session, IValue message)
    {
        switch (message[0].AsString())
        {
            case "authorize":
                Authorize(session, message[1].AsString(), message[2].AsString(), message[3].AsString());
                break;
            case "request" when session.Uid is { } uid:
                var id = message[1].AsLong();
                var request = message[2];
                work.Add(() => responses.Enqueue((session, BuildResponse(uid, id, request))));
                break;
            case "request":
                SendError(session, "not_authorize");
                break;
        }
    }

    byte[] BuildResponse(string uid, long id, IValue request)
    {
        var (isAck, value) = requests.Handle(uid, request);
        return encoder.Encode(Message(isAck ? "ack" : "fail", new LongValue(id), value));
    }

    void Authorize(Session session, string uid, string peer, string token)
    {
        if (uid != peer || !channels.Check(uid, token))
        {
            SendError(session, "unauthenticated");
            return;
        }
        // A second login is usually a reconnect that arrived before the old connection timed out.
        if (players.TryGetValue(uid, out var older) && older != session)
            Drop(older);
        if (session.Uid != null)
            players.Remove(session.Uid);
        session.Uid = uid;
        players[uid] = session;
        Send(session, encoder.Encode(Message("authorized")));
        Ping(session);
    }

    void Tick()
    {
        if (options.Time.GetElapsedTime(clockPersistedAt) > PingInterval)
        {
            clockPersistedAt = options.Time.GetTimestamp();
            work.Add(clock.Persist);
        }
        for (var i = sessions.Count - 1; i >= 0; i--)
        {
            var session = sessions[i];
            var waited = options.Time.GetElapsedTime(session.Since);
            if (session.Uid == null && waited > AuthorizeTimeout)
                Drop(session);
            else if (session.Uid != null && waited > PingInterval)
                Ping(session);
        }
    }

    /// <summary>Sends the server time. The client's game clock stalls without it.</summary>
    void Ping(Session session)
    {
        session.Since = options.Time.GetTimestamp();
        var ping = new ListValue([new StringValue("ping"), new LongValue(clock.UnixMilliseconds)]);
        Send(session, encoder.Encode(Message("request", new LongValue(session.Requests++), ping)));
    }

    void SendError(Session session, string reason) =>
        Send(session, encoder.Encode(Message("error", new StringValue(reason))));

    static void Send(Session session, byte[] message)
    {
        // The peer slot may have been reused while the request was on the disk thread.
        if (session.Peer.Tag == session)
            session.Peer.Send(ReliableChannel, message);
    }

    void Drop(Session session)
    {
        session.Peer.DisconnectLater();
        RemoveSession(session);
    }

    void RemoveSession(Session session)
    {
        session.Peer.Tag = null;
        sessions.Remove(session);
        if (session.Uid != null && players.GetValueOrDefault(session.Uid) == session)
            players.Remove(session.Uid);
    }

    static ListValue Message(string kind, params IValue[] rest) => new([new StringValue(kind), .. rest]);

    /// <summary>One connection. It has no account until its token has been verified.</summary>
    sealed class Session(EnetPeer peer, long since)
    {
        public EnetPeer Peer => peer;

        public string? Uid { get; set; }

        /// <summary>Timestamp of the connection or the last ping.</summary>
        public long Since { get; set; } = since;

        public long Requests { get; set; }
    }
}
