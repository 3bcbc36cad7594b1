using System.Collections.Concurrent;
using System.Diagnostics;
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

    /// <summary>On a full server, a login without a request for this long makes room for the next.</summary>
    static readonly TimeSpan SilenceLimit = TimeSpan.FromSeconds(10);

    /// <summary>Connections without a login.</summary>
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

    /// <summary>
    /// Disk time that each account has used, in stopwatch ticks. Kept after a logout, so that a new connection gains nothing.
    /// </summary>
    readonly Dictionary<string, long> usedTimes = [];
    readonly BlockingCollection<Action> work = [];
    readonly ConcurrentQueue<Response> responses = new();
    readonly Thread network;
    readonly Thread disk;
    volatile bool isRunning = true;
    long clockPersistedAt;

    /// <summary>Number of requests on the disk thread.</summary>
    int startedRequests;

    /// <summary>Virtual time of the fair queue: the used time of the account served last.</summary>
    long virtualTime;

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
                Respond(response);
            StartRequests();
            Tick();
        }
        foreach (var session in sessions)
        {
            foreach (var request in session.Requests)
                Start(request);
            session.Peer.DisconnectNow();
        }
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
        for (var i = sessions.Count - 1; i >= 0; i--)
            if (sessions[i] is { Uid: null, Peer.IsOverLimit: true } flooding)
                Disconnect(flooding);
        var excess = sessions.Count - players.Count - MaxGuests;
        if (excess > 0)
            DisconnectGuests(excess);
    }

    /// <summary>Disconnects the oldest connections of the address that has the most.</summary>
    void DisconnectGuests(int count)
    {
        var addresses = new PriorityQueue<Queue<Session>, int>(
            sessions
                .Where(session => session.Uid == null)
                .GroupBy(session => session.Address)
                .Select(guests => (new Queue<Session>(guests), -guests.Count()))
        );
        for (; count > 0; count--)
        {
            var guests = addresses.Dequeue();
            Disconnect(guests.Dequeue());
            addresses.Enqueue(guests, -guests.Count);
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
                session.Requests.Enqueue(request);
                session.LastRequest = options.Time.GetTimestamp();
                session.Peer.Hold(request.Size);
                break;
            case "request":
                SendError(session, "not_authorize");
                break;
        }
    }

    /// <summary>
    /// Starts one request per client. Start-time fair queuing by account: the account with the least disk time comes first,
    /// and idle time earns no credit.
    /// </summary>
    void StartRequests()
    {
        while (startedRequests < MaxStartedRequests)
        {
            var next = players
                .Values.Where(session =>
                    session is { IsBusy: false, Requests.Count: > 0, Peer.UndeliveredBytes: < MaxUndeliveredBytes }
                )
                .MinBy(session => usedTimes.GetValueOrDefault(session.Uid!));
            if (next == null)
                break;
            virtualTime = Math.Max(virtualTime, usedTimes.GetValueOrDefault(next.Uid!));
            next.IsBusy = true;
            startedRequests++;
            Start(next.Requests.Dequeue());
        }
    }

    void Start(Request request) =>
        work.Add(() =>
        {
            var started = Stopwatch.GetTimestamp();
            byte[]? answer = null;
            try
            {
                answer = BuildResponse(request);
            }
            finally
            {
                responses.Enqueue(new Response(request, answer, Stopwatch.GetTimestamp() - started));
            }
        });

    byte[] BuildResponse(Request request)
    {
        var message = decoder.Decode(request.Data);
        var (isAck, value) = requests.Handle(request.Uid, message[2]);
        return encoder.Encode(Message(isAck ? "ack" : "fail", new LongValue(message[1].AsLong()), value));
    }

    void Respond(Response response)
    {
        startedRequests--;
        var (request, answer, duration) = response;
        usedTimes[request.Uid] = Math.Max(usedTimes.GetValueOrDefault(request.Uid), virtualTime) + duration;
        var session = request.Session;
        // The slot may have been reused while the request was on the disk thread.
        if (session.Peer.Tag != session)
            return;
        session.IsBusy = false;
        session.Peer.Release(request.Size);
        if (answer == null)
            Drop(session);
        else
            Send(session, answer);
    }

    void Authorize(Session session, string uid, string peer, string token)
    {
        if (uid != peer || !channels.Check(uid, token))
        {
            SendError(session, "unauthenticated");
            return;
        }
        if (session.Uid != uid)
        {
            LogOut(session);
            // Usually the same game, reconnecting before its old connection has timed out.
            if (players.TryGetValue(uid, out var older))
                Drop(older, "not_authorize");
            if (players.Count >= options.MaxPlayers && !DropSilentPlayer())
            {
                SendError(session, "too_many_services");
                return;
            }
            session.Uid = uid;
            session.LastRequest = options.Time.GetTimestamp();
            session.Peer.IsTrusted = true;
            players[uid] = session;
        }
        Send(session, encoder.Encode(Message("authorized")));
        Ping(session);
    }

    /// <summary>Logs out the player whose last request is oldest, from the address with the most silent players.</summary>
    bool DropSilentPlayer()
    {
        var silent = players
            .Values.Where(player => options.Time.GetElapsedTime(player.LastRequest) > SilenceLimit)
            .GroupBy(player => player.Address)
            .MaxBy(players => players.Count())
            ?.MinBy(player => player.LastRequest);
        if (silent == null)
            return false;
        Drop(silent);
        return true;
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
        Send(session, encoder.Encode(Message("request", new LongValue(session.Pings++), ping)));
    }

    void SendError(Session session, string reason) =>
        Send(session, encoder.Encode(Message("error", new StringValue(reason))));

    static void Send(Session session, byte[] message) => session.Peer.Send(ReliableChannel, message);

    /// <summary>Logs the session out and closes it after the pending answers.</summary>
    /// <param name="reason">Tells the client not to connect again by itself.</param>
    void Drop(Session session, string? reason = null)
    {
        LogOut(session);
        if (reason != null)
            SendError(session, reason);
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
        // The closed connection holds nothing any more.
        session.Requests.Clear();
        LogOut(session);
        session.Peer.Tag = null;
        sessions.Remove(session);
    }

    /// <summary>Also discards the waiting requests: carried out later, an old save could replace that of the next login.</summary>
    void LogOut(Session session)
    {
        while (session.Requests.TryDequeue(out var request))
            session.Peer.Release(request.Size);
        if (session.Uid != null)
            players.Remove(session.Uid);
        session.Uid = null;
    }

    static ListValue Message(string kind, params IValue[] rest) => new([new StringValue(kind), .. rest]);

    /// <summary>One connection. It has no account until its token has been verified.</summary>
    sealed class Session(EnetPeer peer, long since)
    {
        public EnetPeer Peer => peer;

        public IPAddress Address { get; } = peer.EndPoint.Address;

        public string? Uid { get; set; }

        /// <summary>Timestamp of the connection or the last ping.</summary>
        public long Since { get; set; } = since;

        /// <summary>Timestamp of the login or the last request.</summary>
        public long LastRequest { get; set; }

        public long Pings { get; set; }

        /// <summary>Requests that have not been started.</summary>
        public Queue<Request> Requests { get; } = [];

        /// <summary>True while a request of this client is on the disk thread.</summary>
        public bool IsBusy { get; set; }
    }

    /// <param name="Data">Kept encoded, because a decoded message can take a hundred times the memory.</param>
    sealed record Request(Session Session, string Uid, byte[] Data)
    {
        public int Size => Data.Length + RequestOverhead;
    }

    /// <param name="Answer">Null if the request failed. The client sends it again over a new connection.</param>
    /// <param name="Duration">Time on the disk thread, in stopwatch ticks.</param>
    sealed record Response(Request Request, byte[]? Answer, long Duration);
}
