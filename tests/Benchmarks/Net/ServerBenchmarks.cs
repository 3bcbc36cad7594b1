using System.Net;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Enet;
using Emberhold.Framework.Messages;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.LocalServer;

namespace Emberhold.Benchmarks.Net;

/// <summary>200 players at once, each saving 200 KB: time and memory of the server with all its clients.</summary>
[MemoryDiagnoser]
public class ServerBenchmarks
{
    private const int Players = 200;

    private readonly MessagePackEncoder _encoder = new();
    private readonly List<EnetPeer> _peers = [];
    private DirectoryInfo _folder = null!;
    private GameServer _server = null!;
    private EnetHost _clients = null!;
    private byte[] _save = [];

    [GlobalSetup]
    public void Setup()
    {
        _folder = Directory.CreateTempSubdirectory("emberhold");
        _server = new GameServer(
            new ServerOptions
            {
                DataFolder = _folder.FullName,
                References = () => [],
                MaxPlayers = Players,
            }
        );
        _clients = new EnetHost(null, Players, 2, checksum: true);

        var text = new byte[200_000];
        new Random(1).NextBytes(text);
        for (var i = 0; i < text.Length; i++)
            text[i] = (byte)('A' + text[i] % 26);
        var message = new GoogleSetMessage(0, text, Crc32.Compute(text));
        _save = Encode(new StringValue("request"), new LongValue(0), message.To(new ReplicationSettings()));

        using var http = new HttpClient();
        for (var i = 0; i < Players; i++)
            Join(http);
    }

    [GlobalCleanup]
    public void Cleanup()
    {
        _clients.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    [Benchmark]
    public void EverybodySaves()
    {
        foreach (var peer in _peers)
            peer.Send(0, _save);
        for (var saved = 0; saved < Players; )
            saved += IsAnswer(Next(EnetEventKind.Receive)) ? 1 : 0;
    }

    private void Join(HttpClient http)
    {
        var gateway = _server.StartUrl.Replace("config", "gateway");
        var account = Get($"{gateway}?method=generate");
        var (uid, token) = (account.GetProperty("uid").GetString()!, account.GetProperty("token").GetString()!);
        var channel = Get($"{gateway}?method=channel&uid={uid}&token={Uri.EscapeDataString(token)}");
        var user = new StringValue(uid);
        var key = new StringValue(channel.GetProperty("token").GetString()!);

        var peer = _clients.Connect(new IPEndPoint(IPAddress.Loopback, _server.UdpPort));
        Next(EnetEventKind.Connect);
        peer.Send(0, Encode(new StringValue("authorize"), user, user, key));
        Next(EnetEventKind.Receive);
        _peers.Add(peer);

        JsonElement Get(string address) => JsonSerializer.Deserialize<JsonElement>(http.GetStringAsync(address).Result);
    }

    private EnetEvent Next(EnetEventKind kind)
    {
        while (true)
        {
            if (_clients.TryTakeEvent(out var taken))
            {
                if (taken.Kind == EnetEventKind.Disconnect)
                    throw new InvalidOperationException("A player got lost");
                if (taken.Kind == kind)
                    return taken;
            }
            else
                _clients.Service(1);
        }
    }

    /// <summary>The server also tells the time.</summary>
    private static bool IsAnswer(EnetEvent taken) => taken.Data.AsSpan().IndexOf("ack"u8) >= 0;

    private byte[] Encode(params IValue[] message) => _encoder.Encode(new ListValue([.. message]));
}
