/*
 * Runs ENet connections on a background thread while callers stay on the main thread. Public
 * methods queue commands that Poll executes before it services the host; Handle turns network
 * events into closures that Update runs on the caller's thread, where all events are raised.
 * Update must therefore be called regularly, or events stall and received messages pile up to the
 * limit. When the loop ends, Run clears the state and queues Disconnected for each remaining peer,
 * then Stopped.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.ExceptionServices;
using Emberhold.Framework.Core;
using Emberhold.Framework.Enet;

namespace Emberhold.Game.Net.Udp;

/// <summary>
/// ENet transport. A background thread owns the host and exchanges commands and events with the main thread through two
/// lock-free queues.
/// </summary>
public sealed class EnetClientUdpTransport(
    int maxConnections,
    int updateTime,
    int timeoutMinimum,
    int timeoutMaximum,
    int throttleInterval,
    bool isChecksumEnabled,
    bool isStatisticEnabled,
    int statisticUpdateTime,
    INow now
) : IClientUdpTransport
{
    const byte ReliableChannel = 0;
    const byte UnreliableChannel = 1;
    const int Channels = 2;
    const int TimeoutLimit = 64;

    // The longest real message is a save of 8.5 MB.
    const int MaxWaitingBytes = 16 << 20;

    // Memory of a queued message besides its bytes.
    const int MessageOverhead = 200;

    /// <summary>
    /// Directions are seen from the main thread: the network thread fills this queue and Update
    /// empties it. The other queue runs the opposite way.
    /// </summary>
    readonly LockFreeQueue<Action> incomingCommands = new();
    readonly LockFreeQueue<Action> outgoingCommands = new();

    // Accessed only by the network thread.
    readonly Dictionary<EnetPeer, string> innerToExternal = [];
    /// <summary>
    /// Holds established connections only, whereas innerToExternal also holds peers that are still
    /// connecting.
    /// </summary>
    readonly Dictionary<string, Connection> toConnection = [];
    double lastStatisticUpdateTime;
    bool isBackgroundThreadRunning;

    // Size of the received messages that the main thread has not taken yet.
    int waitingBytes;

    /// <summary>
    /// Set by Start and reset to null by the network thread at the end of Clear; null means that a
    /// new start is allowed.
    /// </summary>
    volatile EnetHost? host;

    public event TransportConnectedHandler? Connected;
    public event TransportDisconnectedHandler? Disconnected;
    public event TransportReceivedHandler? Received;
    public event TransportReceivedHandler? UnreliableReceived;
    public event TransportQualityUpdatedHandler? QualityUpdated;
    public event TransportStatisticUpdatedHandler? StatisticUpdated;
    public event TransportErrorHandler? Error;
    public event TransportStoppedHandler? Stopped;

    public bool Start()
    {
        // Still false shortly after Stop, until the old thread has finished its cleanup.
        if (this.host != null)
            return false;
        var host = this.host = new EnetHost(null, maxConnections, Channels, isChecksumEnabled)
        {
            MaxMessageSize = MaxWaitingBytes,
        };
        // Must precede the thread start, or the loop could end before its first pass.
        isBackgroundThreadRunning = true;
        new Thread(() => Run(host)) { Name = "Server connection", IsBackground = true }.Start();
        return true;
    }

    /// <summary>
    /// Queued behind earlier commands, so sends issued before it still reach ENet. The loop ends
    /// after the current poll.
    /// </summary>
    public void Stop() => outgoingCommands.Enqueue(() => isBackgroundThreadRunning = false);

    public void Update() => RunAll(incomingCommands);

    public void Connect(string host, int port, int startRtt) =>
        outgoingCommands.Enqueue(() => ConnectPeer(host, port, startRtt));

    /// <summary>
    /// Does nothing for an unknown address or for a peer that is still connecting.
    /// </summary>
    public void Disconnect(string address) =>
        outgoingCommands.Enqueue(() => toConnection.GetValueOrDefault(address)?.Peer.Disconnect());

    public void DisconnectLater(string address) =>
        outgoingCommands.Enqueue(() => toConnection.GetValueOrDefault(address)?.Peer.DisconnectLater());

    /// <summary>
    /// The closure keeps a reference to the array, so the caller must not change it after the call.
    /// </summary>
    public void Send(string address, byte[] bytes) =>
        outgoingCommands.Enqueue(() => toConnection.GetValueOrDefault(address)?.Peer.Send(ReliableChannel, bytes));

    /// <summary>
    /// Unsequenced packets may be lost or arrive out of order.
    /// </summary>
    public void UnreliableSend(string address, byte[] bytes) =>
        outgoingCommands.Enqueue(() =>
            toConnection.GetValueOrDefault(address)?.Peer.SendUnsequenced(UnreliableChannel, bytes)
        );

    static void RunAll(LockFreeQueue<Action> commands)
    {
        while (commands.Dequeue(out var command))
            command();
    }

    void Run(EnetHost host)
    {
        try
        {
            var hasFailed = false;
            while (isBackgroundThreadRunning)
                hasFailed = !Poll(host, hasFailed);
        }
        catch (Exception exception)
        {
            // Update rethrows the failure on the main thread with its stack trace. That ends the
            // Update call, so the Disconnected and Stopped events queued below arrive with the
            // next one.
            var failure = ExceptionDispatchInfo.Capture(exception);
            incomingCommands.Enqueue(failure.Throw);
        }
        // Copied before Clear empties the map. Peers that were still connecting are included.
        var lost = innerToExternal.Values.ToList();
        Clear(host);
        // Only now, because a handler may connect again immediately, and the queue has just been emptied.
        foreach (var address in lost)
            incomingCommands.Enqueue(() => Disconnected?.Invoke(this, address));
        // Raised last, because a handler may restart the transport immediately.
        incomingCommands.Enqueue(() => Stopped?.Invoke(this));
    }

    void Clear(EnetHost host)
    {
        host.Dispose();
        while (outgoingCommands.Dequeue(out _)) { }
        innerToExternal.Clear();
        toConnection.Clear();
        // Must stay last: once this is null, Start may create a new thread that uses the same
        // collections and queue.
        this.host = null;
    }

    /// <summary>One iteration of the network loop. Returns false on a socket error.</summary>
    bool Poll(EnetHost host, bool hasFailed)
    {
        RunAll(outgoingCommands);
        // Without peers there is nothing to service, so the sleep paces the loop. The failure
        // state is passed on unchanged.
        if (innerToExternal.Count == 0)
        {
            Thread.Sleep(updateTime);
            return !hasFailed;
        }
        ReportQuality();
        if (!host.Service(updateTime))
        {
            // Only the first failure in a row raises Error; later ones sleep, so that a socket
            // failing at once does not spin the loop. Three failed polls followed by a good one
            // give one event.
            if (hasFailed)
                Thread.Sleep(updateTime);
            else
                incomingCommands.Enqueue(() => Error?.Invoke(this));
            return false;
        }
        while (host.TryTakeEvent(out var netEvent))
            Handle(netEvent);
        return true;
    }

    void ReportQuality()
    {
        foreach (var (address, connection) in toConnection)
        {
            if (connection.UpdateQuality())
                QueueQuality(address, (int)connection.RoundTripTime, connection.PacketLoss);
            // Totals are refreshed on every poll but reported only once per statisticUpdateTime.
            if (isStatisticEnabled)
                connection.UpdateStatistic();
        }
        if (isStatisticEnabled && now.Get - lastStatisticUpdateTime > statisticUpdateTime)
        {
            lastStatisticUpdateTime = now.Get;
            foreach (var (address, connection) in toConnection)
            {
                QueueStatistic(
                    address,
                    connection.PacketsSent,
                    connection.PacketsLost,
                    connection.IncomingDataTotal,
                    connection.OutgoingDataTotal
                );
            }
        }
    }

    // Separate methods, so that the closures are allocated only when there is something to report.
    void QueueQuality(string address, int roundTripTime, uint packetLoss) =>
        incomingCommands.Enqueue(() =>
            QualityUpdated?.Invoke(this, address, roundTripTime, packetLoss * 100f / EnetPeer.PacketLossScale)
        );

    /// <summary>
    /// The numbers are passed by value, so the main thread never touches a Connection that the
    /// network thread is updating.
    /// </summary>
    void QueueStatistic(string address, int sent, int lost, int incoming, int outgoing) =>
        incomingCommands.Enqueue(() => StatisticUpdated?.Invoke(this, address, sent, lost, incoming, outgoing));

    void ConnectPeer(string host, int port, int startRtt)
    {
        // This key names the connection in every other call and event. It has no separator: "host"
        // and 7000 give "host7000".
        var address = host + port;
        // The lookup may block, which is why it runs here and not on the main thread. A failed
        // lookup is reported as a disconnect.
        if (Resolve(host, port) is not { } endPoint)
        {
            incomingCommands.Enqueue(() => Disconnected?.Invoke(this, address));
            return;
        }
        // The host cannot be null, because commands run only inside Poll and Clear comes after the
        // loop.
        var peer = this.host!.Connect(endPoint);
        // ENet's default connect timeout is 30 seconds.
        peer.SetTimeout(TimeoutLimit, timeoutMaximum, timeoutMaximum);
        if (startRtt != 0)
            peer.SetRoundTripTime(startRtt);
        // Handle recognises our own connections by this entry. The connect event is taken only
        // after a later Service call, so the entry is there in time.
        innerToExternal.Add(peer, address);
    }

    static IPEndPoint? Resolve(string host, int port)
    {
        try
        {
            var address = Dns.GetHostAddresses(host, AddressFamily.InterNetwork).FirstOrDefault();
            return address == null ? null : new IPEndPoint(address, port);
        }
        catch (Exception exception) when (exception is SocketException or ArgumentException)
        {
            // Covers unknown names as well as malformed hosts and ports out of range, which throw
            // ArgumentException types.
            return null;
        }
    }

    void Handle(EnetEvent netEvent)
    {
        var peer = netEvent.Peer;
        switch (netEvent.Kind)
        {
            case EnetEventKind.Connect:
                if (!innerToExternal.TryGetValue(peer, out var address))
                {
                    // Reject unsolicited incoming connections.
                    peer.DisconnectNow();
                    break;
                }
                // Replaces the timeouts of the connecting phase, where both bounds were the
                // maximum.
                peer.SetTimeout(TimeoutLimit, timeoutMinimum, timeoutMaximum);
                // With a deceleration of 0, ENet does not lower the throttle when latency rises,
                // which would make it drop unreliable packets.
                peer.SetThrottle(throttleInterval, acceleration: 2, deceleration: 0);
                AddConnection(address, peer);
                break;
            case EnetEventKind.Disconnect:
                peer.Reset();
                // A peer replaced by AddConnection is no longer in the map, so its end is not
                // reported twice. A failed connection attempt is still in it and is reported.
                if (innerToExternal.Remove(peer, out var closedAddress))
                {
                    toConnection.Remove(closedAddress);
                    incomingCommands.Enqueue(() => Disconnected?.Invoke(this, closedAddress));
                }
                break;
            case EnetEventKind.Receive:
                // Data is accepted only after the connect event. Messages on any other channel are
                // ignored.
                if (!innerToExternal.TryGetValue(peer, out var sender) || !toConnection.ContainsKey(sender))
                    peer.DisconnectNow();
                else if (netEvent.Channel is ReliableChannel or UnreliableChannel)
                    QueueMessage(sender, netEvent);
                break;
        }
    }

    /// <summary>Disconnects a server that sends more than the main thread can take.</summary>
    void QueueMessage(string sender, EnetEvent netEvent)
    {
        // The overhead makes even empty messages count: at 200 each, 83,886 of them fit under the
        // limit.
        var size = netEvent.Data.Length + MessageOverhead;
        // Only this thread adds to the counter and the main thread only lowers it, so the total
        // cannot pass the limit between check and add. The message that would exceed it is
        // dropped.
        if (Volatile.Read(ref waitingBytes) + size > MaxWaitingBytes)
        {
            netEvent.Peer.Disconnect();
            return;
        }
        Interlocked.Add(ref waitingBytes, size);
        incomingCommands.Enqueue(() =>
        {
            // Released before the handler runs, so a throwing handler cannot leave the counter too
            // high.
            Interlocked.Add(ref waitingBytes, -size);
            var handler = netEvent.Channel == ReliableChannel ? Received : UnreliableReceived;
            handler?.Invoke(this, sender, netEvent.Data);
        });
    }

    void AddConnection(string address, EnetPeer peer)
    {
        if (toConnection.TryGetValue(address, out var older))
        {
            // Its disconnect event must not remove the newer connection.
            innerToExternal.Remove(older.Peer);
            older.Peer.DisconnectNow();
            // Queued before Connected, so listeners see the old connection end before the new one
            // with the same address begins.
            incomingCommands.Enqueue(() => Disconnected?.Invoke(this, address));
        }
        toConnection[address] = new Connection(peer);
        incomingCommands.Enqueue(() => Connected?.Invoke(this, address));
    }
}
