using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Tests.Net;

/// <summary>Records sent messages and raises the events that the test injects.</summary>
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

    readonly Queue<Action> wanted = [];
    readonly Queue<Action> happened = [];
    readonly HashSet<string> connected = [];

    /// <summary>Defers commands until the next <see cref="Pass"/>, like the real transport's thread.</summary>
    public bool IsSlow { get; set; }

    /// <summary>Address and hexadecimal payload of each message; "~" marks an unreliable one.</summary>
    public List<string> Sent { get; } = [];

    /// <summary>Makes connection attempts fail.</summary>
    public bool IsDead { get; set; }

    /// <summary>Address and initial round-trip time of each connection attempt.</summary>
    public List<string> Connects { get; } = [];

    public bool Start() => true;

    public void Stop() =>
        Want(() =>
        {
            foreach (var address in connected.ToArray())
                Lose(address);
            happened.Enqueue(() => Stopped?.Invoke(this));
        });

    public void Update()
    {
        while (happened.TryDequeue(out var next))
            next();
    }

    public void Pass()
    {
        while (wanted.TryDequeue(out var next))
            next();
    }

    public void Connect(string host, int port, int startRtt)
    {
        Connects.Add($"{host}{port} {startRtt}");
        Want(() =>
        {
            connected.Add(host + port);
            if (IsDead)
                Lose(host + port);
            else
                happened.Enqueue(() => Connected?.Invoke(this, host + port));
        });
    }

    public void Disconnect(string address) => Want(() => Lose(address));

    public void DisconnectLater(string address) => Disconnect(address);

    public void Send(string address, byte[] bytes) => Send(address, $"{address} {Convert.ToHexStringLower(bytes)}");

    public void UnreliableSend(string address, byte[] bytes) =>
        Send(address, $"~{address} {Convert.ToHexStringLower(bytes)}");

    /// <summary>Drops the connection, if it exists.</summary>
    public void Lose(string address)
    {
        if (connected.Remove(address))
            happened.Enqueue(() => Disconnected?.Invoke(this, address));
    }

    public void Receive(string address, string hex) =>
        happened.Enqueue(() => Received?.Invoke(this, address, Convert.FromHexString(hex)));

    public void ReceiveUnreliable(string address, string hex) =>
        happened.Enqueue(() => UnreliableReceived?.Invoke(this, address, Convert.FromHexString(hex)));

    public void ReportQuality(string address, int roundTripTime, float packetLoss) =>
        happened.Enqueue(() => QualityUpdated?.Invoke(this, address, roundTripTime, packetLoss));

    public void ReportTraffic(string address, int sent, int lost, int incoming, int outgoing) =>
        happened.Enqueue(() => StatisticUpdated?.Invoke(this, address, sent, lost, incoming, outgoing));

    public void Fail() => happened.Enqueue(() => Error?.Invoke(this));

    void Want(Action command)
    {
        wanted.Enqueue(command);
        if (!IsSlow)
            Pass();
    }

    void Send(string address, string line) =>
        Want(() =>
        {
            if (connected.Contains(address))
                Sent.Add(line);
        });
}
