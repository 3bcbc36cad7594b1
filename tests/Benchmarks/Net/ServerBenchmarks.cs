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

/// <summary>Time and memory of the server and 200 clients, each saving 200 KB at once.</summary>
[MemoryDiagnoser]
public class ServerBenchmarks
{
    const int Players = 200;

    readonly MessagePackEncoder encoder = new();
    readonly List<EnetPeer> peers = [];
    DirectoryInfo folder = null!;
    GameServer server = null!;
    EnetHost clients = null!;
    byte[] save = [];

    [GlobalSetup]
    public void Setup()
    {
        folder = Directory.CreateTempSubdirectory("emberhold");
        server = new GameServer(
            new ServerOptions
            {
                DataFolder = folder.FullName,
                References = () => [],
                MaxPlayers = Players,
            }
        );
        clients = new EnetHost(null, Players, 2, checksum: true);

        var text = new byte[200_000];
        new Random(1).NextBytes(text);
        for (var i = 0; i < text.Length; i++)
            text[i] = (byte)('A' + text[i] % 26);
        var message = new GoogleSetMessage(0, text, Crc32.Compute(text));
        save = Encode(new StringValue("request"), new LongValue(0), message.To(new ReplicationSettings()));

        using var http = new HttpClient();
        for (var i = 0; i < Players; i++)
            Join(http);
    }

    [GlobalCleanup]
    public void Cleanup()
    {
        clients.Dispose();
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Benchmark]
    public void AllPlayersSave()
    {
        foreach (var peer in peers)
            peer.Send(0, save);
        for (var saved = 0; saved < Players; )
            saved += IsAnswer(Next(EnetEventKind.Receive)) ? 1 : 0;
    }

    void Join(HttpClient http)
    {
        var gateway = server.StartUrl.Replace("config", "gateway");
        var account = Get($"{gateway}?method=generate");
        var (uid, token) = (account.GetProperty("uid").GetString()!, account.GetProperty("token").GetString()!);
        var channel = Get($"{gateway}?method=channel&uid={uid}&token={Uri.EscapeDataString(token)}");
        var user = new StringValue(uid);
        var key = new StringValue(channel.GetProperty("token").GetString()!);

        var peer = clients.Connect(new IPEndPoint(IPAddress.Loopback, server.UdpPort));
        Next(EnetEventKind.Connect);
        peer.Send(0, Encode(new StringValue("authorize"), user, user, key));
        Next(EnetEventKind.Receive);
        peers.Add(peer);

        JsonElement Get(string address) => JsonSerializer.Deserialize<JsonElement>(http.GetStringAsync(address).Result);
    }

    EnetEvent Next(EnetEventKind kind)
    {
        while (true)
        {
            if (clients.TryTakeEvent(out var taken))
            {
                if (taken.Kind == EnetEventKind.Disconnect)
                    throw new InvalidOperationException("A client disconnected");
                if (taken.Kind == kind)
                    return taken;
            }
            else
                clients.Service(1);
        }
    }

    /// <summary>The server also sends time messages.</summary>
    static bool IsAnswer(EnetEvent taken) => taken.Data.AsSpan().IndexOf("ack"u8) >= 0;

    byte[] Encode(params IValue[] message) => encoder.Encode(new ListValue([.. message]));
}
