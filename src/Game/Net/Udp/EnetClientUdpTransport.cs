using System.Net;
using System.Net.Sockets;
using System.Runtime.ExceptionServices;
using Emberhold.Framework.Core;
using Emberhold.Framework.Enet;

namespace Emberhold.Game.Net.Udp;

/// <summary>
/// The transport over ENet. A thread of its own owns the network; what the game wants of it and what it has to tell
/// cross in two queues, and nothing else is shared.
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
    private const byte ReliableChannel = 0;
    private const byte UnreliableChannel = 1;
    private const int Channels = 2;
    private const int TimeoutLimit = 64;

    private readonly LockFreeQueue<Action> _incomingCommands = new();
    private readonly LockFreeQueue<Action> _outgoingCommands = new();

    // Only the thread touches these.
    private readonly Dictionary<EnetPeer, string> _innerToExternal = [];
    private readonly Dictionary<string, Connection> _toConnection = [];
    private double _lastStatisticUpdateTime;
    private bool _isBackgroundThreadRunning;

    private volatile EnetHost? _host;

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
        if (_host != null)
            return false;
        var host = _host = new EnetHost(null, maxConnections, Channels, isChecksumEnabled);
        _isBackgroundThreadRunning = true;
        new Thread(() => Run(host)) { Name = "Server connection", IsBackground = true }.Start();
        return true;
    }

    public void Stop() => _outgoingCommands.Enqueue(() => _isBackgroundThreadRunning = false);

    public void Update() => RunAll(_incomingCommands);

    public void Connect(string host, int port, int startRtt) =>
        _outgoingCommands.Enqueue(() => ConnectPeer(host, port, startRtt));

    public void Disconnect(string address) =>
        _outgoingCommands.Enqueue(() => _toConnection.GetValueOrDefault(address)?.Peer.Disconnect());

    public void DisconnectLater(string address) =>
        _outgoingCommands.Enqueue(() => _toConnection.GetValueOrDefault(address)?.Peer.DisconnectLater());

    public void Send(string address, byte[] bytes) =>
        _outgoingCommands.Enqueue(() => _toConnection.GetValueOrDefault(address)?.Peer.Send(ReliableChannel, bytes));

    public void UnreliableSend(string address, byte[] bytes) =>
        _outgoingCommands.Enqueue(() =>
            _toConnection.GetValueOrDefault(address)?.Peer.SendUnsequenced(UnreliableChannel, bytes)
        );

    private static void RunAll(LockFreeQueue<Action> commands)
    {
        while (commands.Dequeue(out var command))
            command();
    }

    private void Run(EnetHost host)
    {
        try
        {
            var hasFailed = false;
            while (_isBackgroundThreadRunning)
                hasFailed = !Pass(host, hasFailed);
        }
        catch (Exception exception)
        {
            var failure = ExceptionDispatchInfo.Capture(exception);
            _incomingCommands.Enqueue(failure.Throw);
        }
        foreach (var address in _innerToExternal.Values)
            _incomingCommands.Enqueue(() => Disconnected?.Invoke(this, address));
        Clear(host);
        // Whoever hears this may start again at once, so everything is over before.
        _incomingCommands.Enqueue(() => Stopped?.Invoke(this));
    }

    private void Clear(EnetHost host)
    {
        host.Dispose();
        while (_outgoingCommands.Dequeue(out _)) { }
        _innerToExternal.Clear();
        _toConnection.Clear();
        _host = null;
    }

    /// <summary>One turn of the thread. False when the socket failed.</summary>
    private bool Pass(EnetHost host, bool hasFailed)
    {
        RunAll(_outgoingCommands);
        if (_innerToExternal.Count == 0)
        {
            Thread.Sleep(updateTime);
            return !hasFailed;
        }
        ReportQuality();
        if (!host.Service(updateTime))
        {
            if (hasFailed)
                Thread.Sleep(updateTime);
            else
                _incomingCommands.Enqueue(() => Error?.Invoke(this));
            return false;
        }
        while (host.TryTakeEvent(out var taken))
            Handle(taken);
        return true;
    }

    private void ReportQuality()
    {
        foreach (var (address, connection) in _toConnection)
        {
            if (connection.UpdateQuality())
                QueueQuality(address, (int)connection.RoundTripTime, connection.PacketLoss);
            if (isStatisticEnabled)
                connection.UpdateStatistic();
        }
        if (isStatisticEnabled && now.Get - _lastStatisticUpdateTime > statisticUpdateTime)
        {
            _lastStatisticUpdateTime = now.Get;
            foreach (var (address, connection) in _toConnection)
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

    // These two stand alone so that a pass with nothing to tell allocates nothing.
    private void QueueQuality(string address, int roundTripTime, uint packetLoss) =>
        _incomingCommands.Enqueue(() =>
            QualityUpdated?.Invoke(this, address, roundTripTime, packetLoss * 100f / EnetPeer.PacketLossScale)
        );

    private void QueueStatistic(string address, int sent, int lost, int incoming, int outgoing) =>
        _incomingCommands.Enqueue(() => StatisticUpdated?.Invoke(this, address, sent, lost, incoming, outgoing));

    private void ConnectPeer(string host, int port, int startRtt)
    {
        var address = host + port;
        if (Resolve(host, port) is not { } endPoint)
        {
            _incomingCommands.Enqueue(() => Disconnected?.Invoke(this, address));
            return;
        }
        var peer = _host!.Connect(endPoint);
        if (startRtt != 0)
            peer.SetRoundTripTime(startRtt);
        _innerToExternal.Add(peer, address);
    }

    private static IPEndPoint? Resolve(string host, int port)
    {
        try
        {
            var address = Dns.GetHostAddresses(host, AddressFamily.InterNetwork).FirstOrDefault();
            return address == null ? null : new IPEndPoint(address, port);
        }
        catch (Exception exception) when (exception is SocketException or ArgumentException)
        {
            return null;
        }
    }

    private void Handle(EnetEvent taken)
    {
        var peer = taken.Peer;
        switch (taken.Kind)
        {
            case EnetEventKind.Connect:
                if (!_innerToExternal.TryGetValue(peer, out var address))
                {
                    // Anybody can knock at an open port.
                    peer.DisconnectNow();
                    break;
                }
                peer.SetTimeout(TimeoutLimit, timeoutMinimum, timeoutMaximum);
                peer.SetThrottle(throttleInterval, acceleration: 2, deceleration: 0);
                AddConnection(address, peer);
                break;
            case EnetEventKind.Disconnect:
                peer.Reset();
                if (_innerToExternal.Remove(peer, out var gone))
                {
                    _toConnection.Remove(gone);
                    _incomingCommands.Enqueue(() => Disconnected?.Invoke(this, gone));
                }
                break;
            case EnetEventKind.Receive:
                if (!_innerToExternal.TryGetValue(peer, out var sender) || !_toConnection.ContainsKey(sender))
                    peer.DisconnectNow();
                else if (taken.Channel == ReliableChannel)
                    _incomingCommands.Enqueue(() => Received?.Invoke(this, sender, taken.Data));
                else if (taken.Channel == UnreliableChannel)
                    _incomingCommands.Enqueue(() => UnreliableReceived?.Invoke(this, sender, taken.Data));
                break;
        }
    }

    private void AddConnection(string address, EnetPeer peer)
    {
        if (_toConnection.TryGetValue(address, out var older))
        {
            // Its own end must not end the newer connection.
            _innerToExternal.Remove(older.Peer);
            older.Peer.DisconnectNow();
            _incomingCommands.Enqueue(() => Disconnected?.Invoke(this, address));
        }
        _toConnection[address] = new Connection(peer);
        _incomingCommands.Enqueue(() => Connected?.Invoke(this, address));
    }
}
