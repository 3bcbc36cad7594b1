using System.Net;
using System.Net.Sockets;

namespace Emberhold.LocalServer.Tests;

/// <summary>UDP proxy that drops, delays or duplicates a fraction of the packets.</summary>
public sealed class LossyProxy : IDisposable
{
    readonly Socket client = Open();
    readonly Socket server = Open();
    readonly IPEndPoint target;
    readonly Lock gate = new();
    readonly Random random = new(11);
    EndPoint? from;

    public LossyProxy(int serverPort)
    {
        target = new IPEndPoint(IPAddress.Loopback, serverPort);
        new Thread(() => Relay(client, true)) { IsBackground = true }.Start();
        new Thread(() => Relay(server, false)) { IsBackground = true }.Start();
    }

    public int Port => ((IPEndPoint)client.LocalEndPoint!).Port;

    /// <summary>Fraction of all packets, 0 to 1.</summary>
    public double DropRate { get; set; }

    public double DelayRate { get; set; }

    public double DuplicateRate { get; set; }

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
    }

    static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    void Relay(Socket socket, bool toServer)
    {
        var buffer = new byte[65536];
        try
        {
            while (true)
            {
                EndPoint from = new IPEndPoint(IPAddress.Any, 0);
                var length = socket.ReceiveFrom(buffer, ref from);
                if (toServer)
                    this.from = from;
                var packet = buffer[..length];
                var (isLost, isLate, isDoubled) = RollFaults();
                if (isLost)
                    continue;
                if (isLate)
                    _ = ForwardDelayed(packet, toServer);
                else
                    Forward(packet, toServer);
                if (isDoubled)
                    Forward(packet, toServer);
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // Closed.
        }
    }

    (bool, bool, bool) RollFaults()
    {
        lock (gate)
            return (
                random.NextDouble() < DropRate,
                random.NextDouble() < DelayRate,
                random.NextDouble() < DuplicateRate
            );
    }

    async Task ForwardDelayed(byte[] packet, bool toServer)
    {
        await Task.Delay(30);
        try
        {
            Forward(packet, toServer);
        }
        catch (ObjectDisposedException)
        {
            // Closed meanwhile.
        }
    }

    void Forward(byte[] packet, bool toServer)
    {
        if (toServer)
            server.SendTo(packet, target);
        else
            client.SendTo(packet, from!);
    }
}
