using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Tests.Net;

/// <summary>Keeps what was sent, and tells what the test says happened.</summary>
public sealed class FakeTransport : IClientUdpTransport
{
    public event TransportConnectedHandler? Connected;
    public event TransportDisconnectedHandler? Disconnected;
    public event TransportReceivedHandler? Received;
    public event TransportReceivedHandler? UnreliableReceived;
    public event TransportQualityUpdatedHandler? QualityUpdated;
    public event TransportStatisticUpdatedHandler? StatisticUpdated;
    public event TransportErrorHandler? Error;
    public event TransportStoppedHandler? Stopped;

    private readonly Queue<Action> _happened = [];

    /// <summary>Address, then the message in hexadecimal digits; a "~" marks an unreliable one.</summary>
    public List<string> Sent { get; } = [];

    /// <summary>Nobody answers an attempt to connect.</summary>
    public bool IsDead { get; set; }

    /// <summary>Address and the round-trip time to begin with, of each attempt.</summary>
    public List<string> Connects { get; } = [];

    public bool Start() => true;

    public void Stop() => _happened.Enqueue(() => Stopped?.Invoke(this));

    public void Update()
    {
        while (_happened.TryDequeue(out var happened))
            happened();
    }

    public void Connect(string host, int port, int startRtt)
    {
        Connects.Add($"{host}{port} {startRtt}");
        if (IsDead)
            Disconnect(host + port);
        else
            _happened.Enqueue(() => Connected?.Invoke(this, host + port));
    }

    public void Disconnect(string address) => _happened.Enqueue(() => Disconnected?.Invoke(this, address));

    public void DisconnectLater(string address) => Disconnect(address);

    public void Send(string address, byte[] bytes) => Sent.Add($"{address} {Convert.ToHexStringLower(bytes)}");

    public void UnreliableSend(string address, byte[] bytes) =>
        Sent.Add($"~{address} {Convert.ToHexStringLower(bytes)}");

    public void Receive(string address, string hex) =>
        _happened.Enqueue(() => Received?.Invoke(this, address, Convert.FromHexString(hex)));

    public void ReceiveUnreliable(string address, string hex) =>
        _happened.Enqueue(() => UnreliableReceived?.Invoke(this, address, Convert.FromHexString(hex)));

    public void ReportQuality(string address, int roundTripTime, float packetLoss) =>
        _happened.Enqueue(() => QualityUpdated?.Invoke(this, address, roundTripTime, packetLoss));

    public void ReportTraffic(string address, int sent, int lost, int incoming, int outgoing) =>
        _happened.Enqueue(() => StatisticUpdated?.Invoke(this, address, sent, lost, incoming, outgoing));

    public void Fail() => _happened.Enqueue(() => Error?.Invoke(this));
}
