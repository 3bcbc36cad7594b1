using System.Collections.Concurrent;
using System.Net;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Enet;
using Emberhold.Framework.Values;

namespace Emberhold.LocalServer;

/// <summary>
/// The server's end of the players' connections. One thread owns the network; the disk has another, so that a slow one
/// never costs anybody the connection.
/// </summary>
internal sealed class UserHost : IDisposable
{
    private const byte ReliableChannel = 0;
    private const int PassTime = 10;
    private static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan AuthorizeTime = TimeSpan.FromSeconds(10);

    private readonly ServerOptions _options;
    private readonly Channels _channels;
    private readonly PlayerRequests _requests;
    private readonly ServerClock _clock;
    private readonly EnetHost _host;
    private readonly MessagePackEncoder _encoder = new();
    private readonly MessagePackDecoder _decoder = new();

    private readonly List<Session> _sessions = [];
    private readonly Dictionary<string, Session> _players = [];
    private readonly BlockingCollection<Action> _work = [];
    private readonly ConcurrentQueue<(Session Session, byte[] Answer)> _answers = new();
    private readonly Thread _network;
    private readonly Thread _disk;
    private volatile bool _isRunning = true;
    private long _clockKeptAt;

    public UserHost(ServerOptions options, Channels channels, PlayerRequests requests, ServerClock clock)
    {
        _options = options;
        _channels = channels;
        _requests = requests;
        _clock = clock;
        _host = new EnetHost(new IPEndPoint(options.Address, options.UdpPort), options.MaxPlayers, 2, checksum: true);
        Port = _host.Port;
        _disk = new Thread(Work) { Name = "Server disk", IsBackground = true };
        _disk.Start();
        _network = new Thread(Run) { Name = "Server network", IsBackground = true };
        _network.Start();
    }

    public int Port { get; }

    /// <summary>Every save that has arrived is on disk when this returns.</summary>
    public void Dispose()
    {
        _isRunning = false;
        _network.Join();
        _work.CompleteAdding();
        _disk.Join();
    }

    private void Work()
    {
        foreach (var work in _work.GetConsumingEnumerable())
        {
            try
            {
                work();
            }
            catch (Exception exception)
            {
                Log.Error("Work on the disk", exception);
            }
        }
    }

    private void Run()
    {
        while (_isRunning)
        {
            if (!_host.Service(PassTime))
                Thread.Sleep(PassTime);
            while (_host.TryTakeEvent(out var taken))
                Handle(taken);
            while (_answers.TryDequeue(out var answer))
                Send(answer.Session, answer.Answer);
            Tick();
        }
        foreach (var session in _sessions)
            session.Peer.DisconnectNow();
        _host.Dispose();
    }

    private void Handle(EnetEvent taken)
    {
        switch (taken.Kind)
        {
            case EnetEventKind.Connect:
                var session = new Session(taken.Peer, _options.Time.GetTimestamp());
                taken.Peer.Tag = session;
                _sessions.Add(session);
                break;
            case EnetEventKind.Disconnect when taken.Peer.Tag is Session gone:
                Forget(gone);
                break;
            case EnetEventKind.Receive when taken.Channel == ReliableChannel && taken.Peer.Tag is Session sender:
                try
                {
                    Receive(sender, _decoder.Decode(taken.Data));
                }
                catch (Exception exception)
                {
                    Log.Warning($"Unreadable message of {sender.Uid ?? "a stranger"}: {exception.GetType().Name}");
                    Drop(sender);
                }
                break;
        }
    }

    private void Receive(Session session, IValue message)
    {
        switch (message[0].AsString())
        {
            case "authorize":
                Authorize(session, message[1].AsString(), message[2].AsString(), message[3].AsString());
                break;
            case "request" when session.Uid is { } uid:
                var id = message[1].AsLong();
                var request = message[2];
                _work.Add(() => _answers.Enqueue((session, Answer(uid, id, request))));
                break;
            case "request":
                SendError(session, "not_authorize");
                break;
        }
    }

    private byte[] Answer(string uid, long id, IValue request)
    {
        var (isAck, value) = _requests.Answer(uid, request);
        return _encoder.Encode(Message(isAck ? "ack" : "fail", new LongValue(id), value));
    }

    private void Authorize(Session session, string uid, string peer, string token)
    {
        if (uid != peer || !_channels.Check(uid, token))
        {
            SendError(session, "unauthenticated");
            return;
        }
        // The same player again is usually one who lost the connection and came back before we noticed.
        if (_players.TryGetValue(uid, out var older) && older != session)
            Drop(older);
        if (session.Uid != null)
            _players.Remove(session.Uid);
        session.Uid = uid;
        _players[uid] = session;
        Send(session, _encoder.Encode(Message("authorized")));
        Ping(session);
    }

    private void Tick()
    {
        if (_options.Time.GetElapsedTime(_clockKeptAt) > PingInterval)
        {
            _clockKeptAt = _options.Time.GetTimestamp();
            _work.Add(_clock.Keep);
        }
        for (var i = _sessions.Count - 1; i >= 0; i--)
        {
            var session = _sessions[i];
            var waited = _options.Time.GetElapsedTime(session.Since);
            if (session.Uid == null && waited > AuthorizeTime)
                Drop(session);
            else if (session.Uid != null && waited > PingInterval)
                Ping(session);
        }
    }

    /// <summary>Tells the time. The client's game clock stands still without it.</summary>
    private void Ping(Session session)
    {
        session.Since = _options.Time.GetTimestamp();
        var ping = new ListValue([new StringValue("ping"), new LongValue(_clock.UnixMilliseconds)]);
        Send(session, _encoder.Encode(Message("request", new LongValue(session.Requests++), ping)));
    }

    private void SendError(Session session, string reason) =>
        Send(session, _encoder.Encode(Message("error", new StringValue(reason))));

    private static void Send(Session session, byte[] message)
    {
        // The place may have gone to somebody else while the disk was busy.
        if (session.Peer.Tag == session)
            session.Peer.Send(ReliableChannel, message);
    }

    private void Drop(Session session)
    {
        session.Peer.DisconnectLater();
        Forget(session);
    }

    private void Forget(Session session)
    {
        session.Peer.Tag = null;
        _sessions.Remove(session);
        if (session.Uid != null && _players.GetValueOrDefault(session.Uid) == session)
            _players.Remove(session.Uid);
    }

    private static ListValue Message(string kind, params IValue[] rest) => new([new StringValue(kind), .. rest]);

    /// <summary>One connection. It belongs to nobody until its credential has been checked.</summary>
    private sealed class Session(EnetPeer peer, long since)
    {
        public EnetPeer Peer => peer;

        public string? Uid { get; set; }

        /// <summary>When it connected, or was last told the time.</summary>
        public long Since { get; set; } = since;

        public long Requests { get; set; }
    }
}
