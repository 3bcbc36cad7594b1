using System.Net;
using System.Net.Sockets;

namespace Emberhold.LocalServer.Tests;

/// <summary>A way to the server on which a share of the packets is lost, late or doubled.</summary>
public sealed class BadNetwork : IDisposable
{
    private readonly Socket _client = Open();
    private readonly Socket _server = Open();
    private readonly IPEndPoint _target;
    private readonly Lock _gate = new();
    private readonly Random _random = new(11);
    private EndPoint? _from;

    public BadNetwork(int serverPort)
    {
        _target = new IPEndPoint(IPAddress.Loopback, serverPort);
        new Thread(() => Carry(_client, true)) { IsBackground = true }.Start();
        new Thread(() => Carry(_server, false)) { IsBackground = true }.Start();
    }

    public int Port => ((IPEndPoint)_client.LocalEndPoint!).Port;

    /// <summary>Shares of all packets, from 0 to 1.</summary>
    public double Lost { get; set; }

    public double Late { get; set; }

    public double Doubled { get; set; }

    public void Dispose()
    {
        _client.Dispose();
        _server.Dispose();
    }

    private static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private void Carry(Socket socket, bool toServer)
    {
        var buffer = new byte[65536];
        try
        {
            while (true)
            {
                EndPoint from = new IPEndPoint(IPAddress.Any, 0);
                var length = socket.ReceiveFrom(buffer, ref from);
                if (toServer)
                    _from = from;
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

    private (bool, bool, bool) Fate()
    {
        lock (_gate)
            return (_random.NextDouble() < Lost, _random.NextDouble() < Late, _random.NextDouble() < Doubled);
    }

    private async Task Later(byte[] packet, bool toServer)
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

    private void Pass(byte[] packet, bool toServer)
    {
        if (toServer)
            _server.SendTo(packet, _target);
        else
            _client.SendTo(packet, _from!);
    }
}
