/*
 * Stands in for the UDP transport in tests and works with two queues: commands change the set of
 * connections or the list of sent lines, and events wait until Update raises them. Connect,
 * Disconnect, Send and Stop pass through Enqueue, which runs them at once unless DefersCommands is
 * set; then they wait for RunCommands. Drop and the methods that inject events bypass the command
 * queue, so a test only has to call Update after them. Connections are keyed by host and port
 * joined without a separator, as in "host7".
 */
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

    readonly Queue<Action> commands = [];
    readonly Queue<Action> pendingEvents = [];
    readonly HashSet<string> connected = [];

    /// <summary>Defers commands until the next <see cref="RunCommands"/>, like the real transport's thread.</summary>
    public bool DefersCommands { get; set; }

    /// <summary>Address and hexadecimal payload of each message; "~" marks an unreliable one.</summary>
    public List<string> Sent { get; } = [];

    /// <summary>Makes connection attempts fail.</summary>
    public bool IsUnreachable { get; set; }

    /// <summary>Address and initial round-trip time of each connection attempt.</summary>
    public List<string> Connects { get; } = [];

    /// <summary>Makes the next start throw.</summary>
    public bool HasNoSocket { get; set; }

    public bool Start()
    {
        // The flag is cleared before the throw, so one start fails and the next one succeeds.
        if (!HasNoSocket)
            return true;
        HasNoSocket = false;
        throw new IOException("No UDP socket can be opened");
    }

    public void Stop() =>
        Enqueue(() =>
        {
            // Iterates over a copy because Drop removes from the set. The Disconnected events are
            // queued ahead of Stopped.
            foreach (var address in connected.ToArray())
                Drop(address);
            pendingEvents.Enqueue(() => Stopped?.Invoke(this));
        });

    public void Update()
    {
        // A handler may queue further events; they are raised in this same call, since the loop
        // ends only on an empty queue.
        while (pendingEvents.TryDequeue(out var next))
            next();
    }

    public void RunCommands()
    {
        while (commands.TryDequeue(out var next))
            next();
    }

    public void Connect(string host, int port, int startRtt)
    {
        // Recorded at the call itself, even while commands are deferred.
        Connects.Add($"{host}{port} {startRtt}");
        Enqueue(() =>
        {
            // Added even when unreachable, because Drop reports only addresses in the set. A
            // failed attempt thus raises Disconnected without Connected.
            connected.Add(host + port);
            if (IsUnreachable)
                Drop(host + port);
            else
                pendingEvents.Enqueue(() => Connected?.Invoke(this, host + port));
        });
    }

    public void Disconnect(string address) => Enqueue(() => Drop(address));

    public void DisconnectLater(string address) => Disconnect(address);

    public void Send(string address, byte[] bytes) => Send(address, $"{address} {Convert.ToHexStringLower(bytes)}");

    public void UnreliableSend(string address, byte[] bytes) =>
        Send(address, $"~{address} {Convert.ToHexStringLower(bytes)}");

    /// <summary>Drops the connection, if it exists.</summary>
    public void Drop(string address)
    {
        // Remove returns false for an unknown or already dropped address, so a connection is
        // reported lost once.
        if (connected.Remove(address))
            pendingEvents.Enqueue(() => Disconnected?.Invoke(this, address));
    }

    /// <summary>
    /// The text is decoded when the event is raised, so malformed hexadecimal throws from Update
    /// and not from here.
    /// </summary>
    public void Receive(string address, string hex) =>
        pendingEvents.Enqueue(() => Received?.Invoke(this, address, Convert.FromHexString(hex)));

    public void ReceiveUnreliable(string address, string hex) =>
        pendingEvents.Enqueue(() => UnreliableReceived?.Invoke(this, address, Convert.FromHexString(hex)));

    public void ReportQuality(string address, int roundTripTime, float packetLoss) =>
        pendingEvents.Enqueue(() => QualityUpdated?.Invoke(this, address, roundTripTime, packetLoss));

    public void ReportTraffic(string address, int sent, int lost, int incoming, int outgoing) =>
        pendingEvents.Enqueue(() => StatisticUpdated?.Invoke(this, address, sent, lost, incoming, outgoing));

    public void Fail() => pendingEvents.Enqueue(() => Error?.Invoke(this));

    void Enqueue(Action command)
    {
        commands.Enqueue(command);
        if (!DefersCommands)
            RunCommands();
    }

    void Send(string address, string line) =>
        Enqueue(() =>
        {
            // Checked when the command runs, not when Send is called: a message whose connection
            // has gone by then vanishes without an error.
            if (connected.Contains(address))
                Sent.Add(line);
        });
}
