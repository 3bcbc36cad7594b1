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

    /// <summary>Connections without a login. The oldest makes room for the next.</summary>
    const int MaxGuests = 1024;

    /// <summary>ENet handles up to 256 packets between two calls, and each may open a connection.</summary>
    const int SpareSlots = 256;

    /// <summary>A save of 6 MiB that does not compress, in Base64, and its envelope.</summary>
    const int MaxMessageBytes = 8_500_000;

    /// <summary>Limits the memory and time that decoding takes. A request has about ten values.</summary>
    const int MaxMessageValues = 1000;

    /// <summary>Estimated memory of a waiting request besides its bytes.</summary>
    const int RequestOverhead = 1000;

    /// <summary>A client's next request waits until it has received all but this much of the answers.</summary>
    const int MaxUndeliveredBytes = 64 << 10;

    /// <summary>Enough to keep the disk busy. The others can still be overtaken.</summary>
    const int MaxStartedRequests = 2;

    /// <summary>Limit for what all clients together have waiting, because accounts are free.</summary>
    const int MaxWaitingBytes = 48 << 20;

    readonly ServerOptions options;
    readonly Channels channels;
    readonly PlayerRequests requests;
    readonly ServerClock clock;
    readonly EnetHost host;
    readonly MessagePackEncoder encoder = new();
    readonly MessagePackDecoder decoder = new(MaxMessageValues);

    readonly List<Session> sessions = [];
    readonly Dictionary<string, Session> players = [];

    /// <summary>Requests that have not been started.</summary>
    readonly List<Request> requestQueue = [];
    readonly BlockingCollection<Action> work = [];
    readonly ConcurrentQueue<(Request Request, byte[]? Answer)> responses = new();
    readonly Thread network;
    readonly Thread disk;
    volatile bool isRunning = true;
    long clockPersistedAt;

    /// <summary>Number of requests on the disk thread.</summary>
    int startedRequests;

    public UserHost(ServerOptions options, Channels channels, PlayerRequests requests, ServerClock clock)
    {
        this.options = options;
        this.channels = channels;
        this.requests = requests;
        this.clock = clock;
        var slots = options.MaxPlayers + MaxGuests + SpareSlots;
        host = new EnetHost(new IPEndPoint(options.Address, options.UdpPort), slots, 2, checksum: true)
        {
            MaxMessageSize = MaxMessageBytes,
        };
        host.LimitNewcomers();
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
            AdmitConnections();
            while (host.TryTakeEvent(out var netEvent))
                Handle(netEvent);
            while (responses.TryDequeue(out var response))
                Respond(response.Request, response.Answer);
            StartRequests();
            Tick();
        }
        requestQueue.ForEach(Start);
        foreach (var session in sessions)
            session.Peer.DisconnectNow();
        host.Dispose();
    }

    void AdmitConnections()
    {
        for (var slot = 0; slot < host.SlotCount; slot++)
        {
            if (host.PeerAt(slot) is not { Tag: null } peer)
                continue;
            var session = new Session(peer, options.Time.GetTimestamp());
            peer.Tag = session;
            sessions.Add(session);
        }
        var excess = sessions.Count - players.Count - MaxGuests;
        for (var i = 0; i < sessions.Count; i++)
        {
            if (sessions[i].Uid != null || (excess <= 0 && !sessions[i].Peer.IsOverLimit))
                continue;
            Disconnect(sessions[i--]);
            excess--;
        }
    }

    void Handle(EnetEvent netEvent)
    {
        if (netEvent.Peer.Tag is not Session session)
            return;
        if (netEvent.Kind == EnetEventKind.Disconnect)
        {
            RemoveSession(session);
            return;
        }
        if (netEvent.Kind != EnetEventKind.Receive || netEvent.Channel != ReliableChannel)
            return;
        try
        {
            Receive(session, netEvent.Data);
        }
        catch (Exception exception)
        {
            Log.Warning($"Unreadable message from {session.Uid ?? "an unauthorized peer"}: {exception.GetType().Name}");
            Drop(session);
        }
    }

    void Receive(Session session, byte[] data)
    {
        var message = decoder.Decode(data);
        switch (message[0].AsString())
        {
            case "authorize":
                Authorize(session, message[1].AsString(), message[2].AsString(), message[3].AsString());
                break;
            case "request" when session.Uid is { } uid:
                var request = new Request(session, uid, data);
                requestQueue.Add(request);
                session.Peer.Hold(request.Size);
                break;
            case "request":
                SendError(session, "not_authorize");
                break;
        }
    }

    /// <summary>
    /// Starts one request per client. Clients that have caused the least work come first, so that one client's large saves
    /// do not delay the others.
    /// </summary>
    void StartRequests()
    {
        while (requestQueue.Count > 0 && startedRequests < MaxStartedRequests)
        {
            var next = requestQueue
                .Where(request => request.Session is { IsBusy: false, Peer.UndeliveredBytes: < MaxUndeliveredBytes })
                .MinBy(request => request.Session.ServedBytes + request.Size);
            if (next == null)
                break;
            requestQueue.Remove(next);
            next.Session.IsBusy = true;
            startedRequests++;
            Start(next);
        }
    }

    void Start(Request request) =>
        work.Add(() =>
        {
            byte[]? answer = null;
            try
            {
                answer = BuildResponse(request);
            }
            finally
            {
                responses.Enqueue((request, answer));
            }
        });

    byte[] BuildResponse(Request request)
    {
        var message = decoder.Decode(request.Data);
        var (isAck, value) = requests.Handle(request.Uid, message[2]);
        return encoder.Encode(Message(isAck ? "ack" : "fail", new LongValue(message[1].AsLong()), value));
    }

    /// <param name="answer">Null if the request failed. The client sends it again over a new connection.</param>
    void Respond(Request request, byte[]? answer)
    {
        startedRequests--;
        var session = request.Session;
        // The slot may have been reused while the request was on the disk thread.
        if (session.Peer.Tag != session)
            return;
        session.IsBusy = false;
        session.Peer.Release(request.Size);
        if (answer == null)
        {
            Drop(session);
            return;
        }
        session.ServedBytes += request.Size + answer.Length;
        Send(session, answer);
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
        LogOut(session);
        if (players.Count >= options.MaxPlayers)
        {
            SendError(session, "too_many_services");
            return;
        }
        session.Uid = uid;
        session.Peer.IsTrusted = true;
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
        var waitingBytes = 0L;
        var largest = (Session: default(Session), Bytes: 0L);
        for (var i = sessions.Count - 1; i >= 0; i--)
        {
            var session = sessions[i];
            var elapsed = options.Time.GetElapsedTime(session.Since);
            if (session.Uid == null && elapsed > AuthorizeTimeout)
            {
                Disconnect(session);
                continue;
            }
            if (session.Uid != null && elapsed > PingInterval)
                Ping(session);
            var bytes = session.Peer.WaitingBytes + session.Peer.UndeliveredBytes;
            waitingBytes += bytes;
            if (bytes > largest.Bytes)
                largest = (session, bytes);
        }
        if (waitingBytes > MaxWaitingBytes)
            Disconnect(largest.Session!);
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

    static void Send(Session session, byte[] message) => session.Peer.Send(ReliableChannel, message);

    /// <summary>Logs the session out and closes it after the pending answers.</summary>
    void Drop(Session session)
    {
        LogOut(session);
        session.Since = options.Time.GetTimestamp();
        session.Peer.DisconnectLater();
    }

    /// <summary>Closes the connection at once and frees what waits for it.</summary>
    void Disconnect(Session session)
    {
        session.Peer.DisconnectNow();
        RemoveSession(session);
    }

    void RemoveSession(Session session)
    {
        LogOut(session);
        session.Peer.Tag = null;
        sessions.Remove(session);
        requestQueue.RemoveAll(request => request.Session == session);
    }

    void LogOut(Session session)
    {
        if (session.Uid != null)
            players.Remove(session.Uid);
        session.Uid = null;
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

        /// <summary>True while a request of this client is on the disk thread.</summary>
        public bool IsBusy { get; set; }

        /// <summary>Size of all requests and answers so far.</summary>
        public long ServedBytes { get; set; }
    }

    /// <param name="Data">Kept encoded, because a decoded message can take a hundred times the memory.</param>
    sealed record Request(Session Session, string Uid, byte[] Data)
    {
        public int Size => Data.Length + RequestOverhead;
    }
}
