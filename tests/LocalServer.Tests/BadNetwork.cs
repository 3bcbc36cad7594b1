using System.Net;
using System.Net.Sockets;

namespace Emberhold.LocalServer.Tests;

/// <summary>UDP proxy that drops, delays or duplicates a fraction of the packets.</summary>
public sealed class BadNetwork : IDisposable
{
    readonly Socket client = Open();
    readonly Socket server = Open();
    readonly IPEndPoint target;
    readonly Lock gate = new();
    readonly Random random = new(11);
    EndPoint? from;

    public BadNetwork(int serverPort)
    {
        target = new IPEndPoint(IPAddress.Loopback, serverPort);
        new Thread(() => Carry(client, true)) { IsBackground = true }.Start();
        new Thread(() => Carry(server, false)) { IsBackground = true }.Start();
    }

    public int Port => ((IPEndPoint)client.LocalEndPoint!).Port;

    /// <summary>Fraction of all packets, 0 to 1.</summary>
    public double Lost { get; set; }

    public double Late { get; set; }

    public double Doubled { get; set; }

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

    void Carry(Socket socket, bool toServer)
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
                var (isLost, isLate, isDoubled) = Fate();
                if (isLost)
                    continue;
                if (isLate)
                    _ = Later(packet, toServer);
                else
                    Pass(packet, toServer);
                if (isDoubled)
                    Pass(packet, toServer);
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // Closed.
        }
    }

    (bool, bool, bool) Fate()
    {
        lock (gate)
            return (random.NextDouble() < Lost, random.NextDouble() < Late, random.NextDouble() < Doubled);
    }

    async Task Later(byte[] packet, bool toServer)
    {
        await Task.Delay(30);
        try
        {
            Pass(packet, toServer);
        }
        catch (ObjectDisposedException)
        {
            // Closed meanwhile.
        }
    }

    void Pass(byte[] packet, bool toServer)
    {
        if (toServer)
            server.SendTo(packet, target);
        else
            client.SendTo(packet, from!);
    }
}
