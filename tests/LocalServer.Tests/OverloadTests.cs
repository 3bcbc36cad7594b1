using System.Net;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Enet;
using Emberhold.Framework.Values;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.LocalServer.Tests;

/// <summary>
/// Hostile clients beside an honest one. The server's clock stands still unless a test advances it, so that no time-out
/// helps.
/// </summary>
public sealed class OverloadTests : IDisposable
{
    const int MaxPlayers = 3;

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly FakeTimeProvider time = new(DateTimeOffset.UtcNow);
    readonly GameServer server;

    public OverloadTests() =>
        server = new GameServer(
            new ServerOptions
            {
                DataFolder = folder.FullName,
                References = () => [],
                MaxPlayers = MaxPlayers,
                PublicAddress = "https://example.invalid",
                Time = time,
            }
        );

    public void Dispose()
    {
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void SilentConnectionsDoNotLockOutPlayers()
    {
        using var slow = NewClient();
        slow.Connect(server.UdpPort);
        using var silent = new EnetHost(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0), 2000, 2, checksum: true);
        for (var i = 0; i < 2000; i++)
            silent.Connect(new IPEndPoint(IPAddress.Loopback, server.UdpPort));
        using var stop = new CancellationTokenSource();
        var connected = 0;
        var thread = new Thread(() =>
        {
            while (!stop.IsCancellationRequested && silent.Service(1))
            while (silent.TryTakeEvent(out var netEvent))
                connected += netEvent.Kind == EnetEventKind.Connect ? 1 : 0;
        });
        thread.Start();
        try
        {
            using var player = NewClient();
            player.Until(() => connected > 1200, "silent connections");
            player.Join(player.Generate());
            Assert.True(player.Request(new StringValue("google_get")).IsNull);
            slow.Authorize("nobody", "");
            slow.Wait("unauthenticated");
        }
        finally
        {
            stop.Cancel();
            thread.Join();
        }
    }

    [Fact]
    public void LargeMessageBeforeLoginIsNotDecoded()
    {
        using var attacker = NewClient();
        attacker.Connect(server.UdpPort);
        // A list with one text, which would be ignored.
        attacker.SendRaw(server.UdpPort, [0x91, 0xDB, 0, 0x3D, 0x09, 0, .. Enumerable.Repeat((byte)' ', 4_000_000)]);
        attacker.Authorize("nobody", "");
        attacker.Wait("disconnected");
        Assert.DoesNotContain("unauthenticated", attacker.Events);

        using var player = NewClient();
        player.Join(player.Generate());
        Assert.True(player.Request(new StringValue("google_get")).IsNull);
    }

    [Fact]
    public void FullServerRefusesFurtherPlayersOnly()
    {
        var players = Enumerable.Range(0, MaxPlayers).Select(_ => NewClient()).ToArray();
        using var late = NewClient();
        foreach (var player in players)
            player.Join(player.Generate());
        var account = late.Generate();
        late.RequestLogin(account);
        late.Wait("too_many_services");
        Assert.All(players, player => Assert.True(player.Request(new StringValue("google_get")).IsNull));

        players[0].Network.Disconnect("user");
        players[0].Wait("disconnected");
        late.Authorize(account.Uid, late.ChannelToken);
        late.Wait("authorized");
        foreach (var player in players)
            player.Dispose();
    }

    [Fact]
    public void SilentPlayerMakesRoomOnFullServer()
    {
        var players = Enumerable.Range(0, MaxPlayers).Select(_ => NewClient()).ToArray();
        foreach (var player in players)
            player.Join(player.Generate());
        time.Advance(TimeSpan.FromSeconds(11));
        players[0].Request(new StringValue("google_get"));
        players[2].Request(new StringValue("google_get"));
        using var late = NewClient();
        late.Join(late.Generate());
        players[1].Wait("disconnected");
        Assert.True(players[0].Request(new StringValue("google_get")).IsNull);
        Assert.True(players[2].Request(new StringValue("google_get")).IsNull);
        foreach (var player in players)
            player.Dispose();
    }

    [Fact]
    public void NewAccountsWithManySavesDoNotDelayAnActivePlayer()
    {
        using var player = NewClient();
        player.Join(player.Generate());
        for (var i = 0; i < 20; i++)
            player.Request(TestClient.Save(20_000));

        // The server carries out two requests at a time, of different players.
        var busy = new[] { NewClient(), NewClient() };
        foreach (var client in busy)
            client.Join(client.Generate());
        var answers = busy.Select(client =>
                Enumerable.Range(0, 200).Select(_ => client.Send(TestClient.Save(40))).ToArray()
            )
            .ToArray();
        busy[0].Until(() => answers[0][0].Value != null, "the first answer");
        player.Request(TestClient.Save(20_000));
        busy[0].Network.Update();
        Assert.Null(answers[0][100].Value);
        foreach (var client in busy)
            client.Dispose();
    }

    [Fact]
    public void UnreadAnswersAreNotPreparedInAdvance()
    {
        using var player = NewClient();
        var (uid, token) = player.Generate();
        player.Join((uid, token));
        const int SaveLength = 6_000_000;
        player.Request(TestClient.Save(SaveLength));

        using var reader = new EnetHost(null, 1, 2, checksum: true);
        var peer = reader.Connect(new IPEndPoint(IPAddress.Loopback, server.UdpPort));
        var (isConnected, answers, large) = (false, 0, 0);
        void Service()
        {
            reader.Service(1);
            while (reader.TryTakeEvent(out var netEvent))
            {
                isConnected = netEvent.Kind != EnetEventKind.Disconnect;
                if (netEvent.Kind != EnetEventKind.Receive)
                    continue;
                answers += new MessagePackDecoder().Decode(netEvent.Data)[0].AsString() == "ack" ? 1 : 0;
                large += netEvent.Data.Length > SaveLength ? 1 : 0;
            }
        }
        void Send(params IValue[] message) =>
            peer.Send(0, new MessagePackEncoder().Encode(new ListValue([.. message])));

        while (!isConnected)
            Service();
        Send(
            new StringValue("authorize"),
            new StringValue(uid),
            new StringValue(uid),
            new StringValue(player.ChannelToken)
        );
        Service();
        player.Wait("disconnected");
        for (var i = 0; i < 50; i++)
            Send(new StringValue("request"), new LongValue(i), new ListValue([new StringValue("google_get")]));
        while (isConnected && large == 0)
            Service();
        // Time to prepare the others too.
        Thread.Sleep(1000);

        // Answers from now on hold another save.
        File.WriteAllText(Path.Combine(folder.FullName, "players", uid, "save"), "c2F2ZQ==");
        while (isConnected && answers < 50)
            Service();
        Assert.Equal(50, answers);
        Assert.InRange(large, 1, 3);
    }

    [Fact]
    public async Task NewAccountsAreLimitedByForwardedAddress()
    {
        using var http = new HttpClient();
        async Task<int> Create(string? forwarded, int count)
        {
            var created = 0;
            for (var i = 0; i < count; i++)
            {
                using var request = new HttpRequestMessage(
                    HttpMethod.Get,
                    $"http://127.0.0.1:{server.HttpPort}/gateway?method=generate"
                );
                if (forwarded != null)
                    request.Headers.Add("X-Forwarded-For", forwarded);
                using var response = await http.SendAsync(request, TestContext.Current.CancellationToken);
                created += response.IsSuccessStatusCode ? 1 : 0;
            }
            return created;
        }

        Assert.Equal(20, await Create("198.51.100.7", 25));
        // The client can forge all entries but the last.
        Assert.Equal(0, await Create("203.0.113.1, 198.51.100.7", 1));
        Assert.Equal(1, await Create("198.51.100.7, 198.51.100.8", 1));
        Assert.Equal(20, await Create("2001:db8:1:2::1", 20));
        Assert.Equal(0, await Create("2001:db8:1:2:ffff::9", 1));
        Assert.Equal(1, await Create("2001:db8:1:3::1", 1));
        Assert.Equal(0, await Create("198.51.100.7:4000", 1));
        Assert.Equal(20, await Create("unknown", 25));
        Assert.Equal(25, await Create(null, 25));

        time.Advance(TimeSpan.FromHours(1));
        Assert.Equal(1, await Create("198.51.100.7", 1));
    }

    TestClient NewClient() => new($"http://127.0.0.1:{server.HttpPort}/gateway");
}
