using System.Net.Sockets;
using System.Text;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Files;
using Emberhold.Framework.Values;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.LocalServer.Tests;

public sealed class ServerTests : IDisposable
{
    static readonly StringValue Get = new("google_get");

    // Later than the system clock, by which the first server of each test runs.
    static readonly DateTimeOffset Epoch = DateTimeOffset.UnixEpoch.AddDays(30_000);

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    GameServer server;

    public ServerTests() => server = Start();

    public void Dispose()
    {
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void LargeSaveSurvivesRestart()
    {
        using var client = NewClient();
        var account = client.Generate();
        client.Join(account);
        Assert.True(client.Request(Get, new NullValue()).IsNull);

        var save = TestClient.Save(1 << 20);
        Assert.Equal("ok", client.Request(save).AsString());
        var open = new[] { client.Send(Get), client.Send(Get) };
        server.Dispose();
        client.Wait("disconnected");
        Assert.All(open, response => Assert.NotNull(response.Value));

        client.Events.Clear();
        server = Start(server);
        client.Join(account);
        Assert.Equal(save[2].AsByteArray(), Encoding.UTF8.GetBytes(client.Request(Get)["data"].AsString()));
    }

    [Fact]
    public void SecondServerOnSameFolderThrows()
    {
        var exception = Assert.Throws<IOException>(() => Start());
        Assert.StartsWith("A game server is already running", exception.Message);
    }

    [Fact]
    public void ClientTransportRestarts()
    {
        using var client = NewClient();
        var account = client.Generate();
        client.Join(account);
        Assert.False(client.Network.Start());

        var (shouldRestart, hasStarted) = (true, false);
        client.Network.Stopped += _ => hasStarted = shouldRestart && client.Network.Start();
        for (var i = 0; i < 3; i++)
        {
            client.Events.Clear();
            client.Network.Stop();
            var open = client.Send(Get);
            client.Wait("stopped");
            Assert.NotNull(open.Value);
            Assert.Equal(["disconnected", "stopped"], client.Events);
            Assert.True(hasStarted);
            client.Join(account);
        }
        shouldRestart = false;
    }

    [Fact]
    public void RejectsInvalidCredentials()
    {
        using var client = NewClient();
        var (uid, token) = client.Generate();
        var (strangerUid, strangerToken) = client.Generate();
        foreach (var account in new[] { (uid, strangerToken), (uid, ""), ("../" + uid, token), ("", token) })
            Assert.Equal(
                "unauthenticated",
                Assert.Throws<InvalidOperationException>(() => client.Join(account)).Message
            );

        client.Connect(server.UdpPort);
        Assert.Null(client.Send(Get).Value);
        client.Wait("not_authorize");
        client.Authorize(uid, "guess");
        client.Wait("unauthenticated");
        Assert.DoesNotContain("authorized", client.Events);

        // One player's channel token must not authorize another player.
        using var stranger = NewClient();
        stranger.Join((strangerUid, strangerToken));
        client.Events.Clear();
        client.Authorize(uid, stranger.ChannelToken);
        client.Wait("unauthenticated");
    }

    [Fact]
    public void DeletedAccountIsRestoredOnLogin()
    {
        using var client = NewClient();
        var account = client.Generate();
        foreach (var player in folder.GetDirectories("*", SearchOption.AllDirectories))
            if (player.Name == account.Uid)
                player.Delete(recursive: true);
        client.Join(account);
        Assert.Equal("ok", client.Request(TestClient.Save(100)).AsString());
        Assert.Throws<InvalidOperationException>(() => client.Join((account.Uid, client.Generate().Token)));
    }

    [Theory]
    [InlineData("empty")]
    [InlineData("half")]
    [InlineData("bit")]
    [InlineData("folder")]
    [InlineData("unreadable")]
    public void EmbeddedServerReplacesAnAccountThatCannotBeRead(string corruption)
    {
        server.Dispose();
        server = Start(isEmbedded: true);
        using var client = NewClient();
        var account = client.Generate();
        var path = Corrupt(account.Uid, "account", corruption);
        client.Join(account);
        Assert.Equal("ok", client.Request(TestClient.Save(100)).AsString());
        Assert.True(Path.Exists(path + ".unreadable"));
    }

    [Theory]
    [InlineData("empty", null)]
    [InlineData("folder", null)]
    [InlineData("unreadable", null)]
    [InlineData("empty", "https://example.invalid")]
    public void AccountThatCannotBeReadCannotBeClaimedOnAServerForOthers(string corruption, string? publicAddress)
    {
        server.Dispose();
        server = Start(publicAddress: publicAddress);
        using var client = new TestClient($"http://127.0.0.1:{server.HttpPort}/gateway");
        var (victim, attacker) = (client.Generate(), client.Generate());
        Corrupt(victim.Uid, "account", corruption);
        var rejection = Assert.Throws<InvalidOperationException>(() => client.Join((victim.Uid, attacker.Token)));
        Assert.Equal("unauthenticated", rejection.Message);
    }

    [Theory]
    [InlineData("empty")]
    [InlineData("half")]
    [InlineData("bit")]
    [InlineData("first bit")]
    [InlineData("folder")]
    [InlineData("unreadable")]
    public void SaveThatCannotBeReadStaysUntilTheNextUpload(string corruption)
    {
        using var client = NewClient();
        var account = client.Generate();
        client.Join(account);
        client.Request(TestClient.Save(1000));
        var path = Corrupt(account.Uid, "save", corruption);

        for (var i = 0; i < 2; i++)
        {
            var damaged = client.Request(Get);
            Assert.False(damaged.Contains("data"));
            Assert.True(damaged["save_damaged"].AsBool());
            Assert.False(Path.Exists(path + ".unreadable"));
        }

        client.Request(TestClient.Save(200));
        var response = client.Request(Get);
        Assert.Equal((200, false), (response["data"].AsString().Length, response.Contains("save_damaged")));
        Assert.True(Path.Exists(path + ".unreadable"));
    }

    [Fact]
    public void FilesWithoutChecksumStillLoad()
    {
        using var client = NewClient();
        var account = client.Generate();
        var path = PathOf(account.Uid, "account");
        File.WriteAllText(path, File.ReadAllLines(path)[^1]);
        File.WriteAllText(PathOf(account.Uid, "save"), "c2F2ZQ==");
        client.Join(account);
        Assert.Equal("c2F2ZQ==", client.Request(Get)["data"].AsString());
        Assert.False(File.Exists(path + ".unreadable"));
    }

    [Fact]
    public void CredentialInAnEarlierSaveIsNotSent()
    {
        using var client = NewClient();
        var account = client.Generate();
        var packed = Array.Empty<byte>();
        var json = """{"player": {"socket_auth": "sec\"ret", "coins": 5}, "locations": {"socket_auth": ""}}"""u8;
        var length = new SavePacker().Pack(json, ref packed);
        File.WriteAllBytes(PathOf(account.Uid, "save"), packed[..length]);
        client.Join(account);
        var received = SavePacker.Unpack(Encoding.UTF8.GetBytes(client.Request(Get)["data"].AsString()));
        Assert.Equal(
            """{"player": {"socket_auth": ""        , "coins": 5}, "locations": {"socket_auth": ""}}""",
            Encoding.UTF8.GetString(received)
        );
    }

    [Fact]
    public void WaitingSavesOfAnEarlierLoginAreDiscarded()
    {
        using var network = new LossyProxy(server.UdpPort);
        using var older = NewClient();
        var account = older.Generate();
        older.Join(account, network.Port);
        for (var i = 0; i < 200; i++)
            older.Send(TestClient.Save(100));
        older.Until(() => File.Exists(PathOf(account.Uid, "save")), "the first save");
        // The old connection breaks down unnoticed.
        network.DropRate = 1;
        using var newer = NewClient();
        newer.Join(account);
        newer.Request(TestClient.Save(200));
        server.Dispose();
        server = Start();
        Assert.Equal(200, File.ReadAllLines(PathOf(account.Uid, "save"))[^1].Length);
    }

    [Fact]
    public void SecondLoginReplacesOlderConnection()
    {
        using var older = NewClient();
        var account = older.Generate();
        older.Join(account);
        using var newer = NewClient();
        newer.Join(account);
        older.Wait("disconnected");
        Assert.Contains("not_authorize", older.Events);

        // A token recorded from the unencrypted traffic is worthless after the next login.
        using var thief = NewClient();
        thief.Connect(server.UdpPort);
        thief.Authorize(account.Uid, older.ChannelToken);
        thief.Wait("unauthenticated");
        Assert.Equal("ok", newer.Request(TestClient.Save(100)).AsString());
        Assert.DoesNotContain("disconnected", newer.Events);
    }

    [Fact]
    public void ConnectionCanSwitchAccounts()
    {
        using var client = NewClient();
        using var other = NewClient();
        var (former, next) = (client.Generate(), client.Generate());
        client.Join(former);
        other.Join(next);
        client.Authorize(next.Uid, other.ChannelToken);
        other.Wait("disconnected");

        other.Events.Clear();
        other.Join(former);
        Assert.Equal("ok", client.Request(TestClient.Save(100)).AsString());
        Assert.True(other.Request(Get).IsNull);
        Assert.DoesNotContain("disconnected", client.Events);
    }

    [Fact]
    public void RespondsToEveryRequest()
    {
        using var client = NewClient();
        client.Join(client.Generate());
        var damaged = TestClient.Save(100);
        damaged[3] = new LongValue(1);
        (IValue[] Request, string Answer)[] table =
        [
            ([new StringValue("use_transaction"), new StringValue("pack"), new StringValue("order")], "ok"),
            ([new StringValue("use_transaction"), new StringValue("pack")], "wrong_params"),
            (
                [new StringValue("use_transaction"), new StringValue("pack"), new StringValue(new string('x', 999))],
                "wrong_params"
            ),
            ([new StringValue("google_get_binding"), new ByteArrayValue([1])], "not_found"),
            ([new StringValue("fly")], "unknown_request"),
            ([], "unknown_request"),
            ([new ListValue([])], "unknown_request"),
            ([new StringValue("google_set")], "damaged"),
            (damaged, "damaged"),
        ];
        foreach (var (request, response) in table)
            Assert.Equal(response, client.SendAndWait(request).Value!.AsString());

        var player = client.Request(Get);
        Assert.True(player["transactions"]["pack"]["order"].AsLong() > 1_700_000_000);
        Assert.False(player.Contains("data"));
    }

    [Fact]
    public void AccountFullOfPurchasesTakesNoMore()
    {
        using var client = NewClient();
        var account = client.Generate();
        client.Join(account);
        var orders = string.Join(',', Enumerable.Range(0, 10_000).Select(i => $"\"{i}\":1"));
        var path = PathOf(account.Uid, "account");
        File.WriteAllText(path, File.ReadAllLines(path)[^1].Replace("{}", $"{{\"pack\":{{{orders}}}}}"));
        string Use(string order) =>
            client
                .SendAndWait(new StringValue("use_transaction"), new StringValue("pack"), new StringValue(order))
                .Value!.AsString();
        Assert.Equal(("ok", "wrong_params"), (Use("9999"), Use("10000")));
    }

    [Fact]
    public void SurvivesGarbageOnBothPorts()
    {
        using var client = NewClient();
        client.Join(client.Generate());
        using var attacker = NewClient();
        attacker.Join(attacker.Generate());

        var random = new Random(3);
        var bytes = new byte[1400];
        using var udp = new UdpClient("127.0.0.1", server.UdpPort);
        for (var i = 0; i < 2_000; i++)
        {
            random.NextBytes(bytes);
            udp.Send(bytes, random.Next(bytes.Length));
        }
        for (var i = 0; i < 50; i++)
        {
            random.NextBytes(bytes);
            using var tcp = new TcpClient("127.0.0.1", server.HttpPort);
            tcp.GetStream()
                .Write(i % 2 == 0 ? bytes : Encoding.ASCII.GetBytes("GET /gateway?method=%ff HTTP/1.1\r\n" + i));
        }
        // Nested deeply enough to overflow the stack of a naive decoder.
        attacker.SendRaw(server.UdpPort, Enumerable.Repeat((byte)0x91, 1 << 20).ToArray());
        attacker.Wait("disconnected");

        Assert.Equal("ok", client.Request(TestClient.Save(50_000)).AsString());
        client.Generate();
        Assert.DoesNotContain("disconnected", client.Events);
    }

    // Hours on the system clock at each start, and the world time then.
    [Theory]
    [InlineData("0 10", "0 10")]
    [InlineData("1 0 10", "1 1 11")] // Set back by an hour
    [InlineData("8760 0 10", "8760 8760 8770")] // A year ahead, then corrected
    [InlineData("99999 0 1 100010", "99999 99999 100000 100010")] // Years behind for lack of a battery
    public void TimeAwayCountsWhateverTheSystemClockWas(string systemHours, string worldHours)
    {
        Assert.Equal(worldHours, string.Join(' ', systemHours.Split(' ').Select(hour => Visit(int.Parse(hour)))));
    }

    [Fact]
    public void ServerTimeIsMonotonicWhileItRuns()
    {
        server.Dispose();
        var time = new FakeTimeProvider(Epoch.AddHours(5));
        server = Start(time: time);
        var first = ReadServerTime();
        time.AdjustTime(Epoch);
        Assert.Equal(first, ReadServerTime());
        time.AdjustTime(Epoch.AddHours(1));
        Assert.Equal(first.AddHours(1), ReadServerTime());
    }

    /// <summary>The clock file may be lost, or from an earlier version and copied without its modification time.</summary>
    [Theory]
    [InlineData(true, true, "0", 7)]
    [InlineData(true, false, "0", 0)] // A flipped bit
    [InlineData(true, true, "0e300", 0)]
    [InlineData(false, true, "0", 0)]
    public void WorldTimeOfAnEmbeddedServerIsNeverBehindAnIntactSave(
        bool isEmbedded,
        bool isIntact,
        string fraction,
        int expected
    )
    {
        var json =
            $$"""{"player": {"level":1,"last_save_ts":{{Epoch.AddHours(7).ToUnixTimeSeconds()}}.{{fraction}}} }""";
        byte[] save = [];
        var length = new SavePacker().Pack(Encoding.UTF8.GetBytes(json), ref save);
        var path = Path.Combine(folder.FullName, "slot.sdat");
        save = save[..length];
        SlotChecksum.Prepare(path, isIntact ? save : [.. save.Reverse()]);
        File.WriteAllBytes(path, save);
        File.Delete(Path.Combine(folder.FullName, "clock"));
        Assert.Equal(expected, Visit(0, isEmbedded, path));
    }

    [Fact]
    public void FolderInPlaceOfTheClockFileIsRenamed()
    {
        server.Dispose();
        var path = Replace(Path.Combine(folder.FullName, "clock"), "folder");
        server = Start();
        Assert.True(Directory.Exists(path + ".unreadable"));
        Assert.Throws<IOException>(() => Start());
    }

    [Fact]
    public void SaveArrivesIntactOverLossyNetwork()
    {
        using var network = new LossyProxy(server.UdpPort);
        using var client = NewClient();
        var account = client.Generate();
        client.Join(account, network.Port);
        (network.DropRate, network.DelayRate, network.DuplicateRate) = (0.1, 0.1, 0.1);

        var save = TestClient.Save(200_000);
        Assert.Equal("ok", client.Request(save).AsString());
        Assert.Equal(save[2].AsByteArray(), Encoding.UTF8.GetBytes(client.Request(Get)["data"].AsString()));
    }

    [Fact]
    public void AllRequestsCompleteAtHalfPacketLoss()
    {
        using var network = new LossyProxy(server.UdpPort);
        using var client = NewClient(timeout: 3_000);
        var account = client.Generate();
        client.Join(account, network.Port);
        network.DropRate = 0.5;

        var responses = Enumerable
            .Range(0, 20)
            .Select(i => client.Send(i % 2 == 0 ? [Get] : TestClient.Save(50_000)))
            .ToArray();
        client.Until(() => responses.All(response => response.Value != null), "every answer");

        network.DropRate = 0;
        if (!client.Events.Contains("disconnected"))
        {
            client.Network.Disconnect("user");
            client.Wait("disconnected");
        }
        client.Events.Clear();
        client.Join(account, network.Port);
        Assert.Equal("ok", client.Request(TestClient.Save(50_000)).AsString());
    }

    /// <summary>Starts the server at an hour of the system clock and returns that of world time.</summary>
    double Visit(int hour, bool isEmbedded = false, params string[] saves)
    {
        server.Dispose();
        server = Start(time: new FakeTimeProvider(Epoch.AddHours(hour)), isEmbedded: isEmbedded, saves: saves);
        return (ReadServerTime() - Epoch).TotalHours;
    }

    DateTimeOffset ReadServerTime()
    {
        using var client = NewClient();
        client.Join(client.Generate());
        client.Until(() => client.ServerTimes.Count > 0, "the time");
        return DateTimeOffset.FromUnixTimeMilliseconds(client.ServerTimes[0]);
    }

    string PathOf(string uid, string file) => Path.Combine(folder.FullName, "players", uid, file);

    string Corrupt(string uid, string file, string corruption)
    {
        var path = PathOf(uid, file);
        if (corruption is "folder" or "unreadable")
            return Replace(path, corruption);
        var bytes = File.ReadAllBytes(path);
        if (corruption.EndsWith("bit"))
            bytes[corruption == "bit" ? bytes.Length / 2 : 0] ^= 0x40;
        else
            bytes = bytes[..(corruption == "half" ? bytes.Length / 2 : 0)];
        File.WriteAllBytes(path, bytes);
        return path;
    }

    static string Replace(string path, string obstacle)
    {
        File.Delete(path);
        if (obstacle == "folder")
            Directory.CreateDirectory(path);
        else
            // Reading fails even for root.
            File.CreateSymbolicLink(path, "/proc/self/mem");
        return path;
    }

    GameServer Start(
        GameServer? former = null,
        TimeProvider? time = null,
        string? publicAddress = null,
        bool isEmbedded = false,
        string[]? saves = null
    ) =>
        new(
            new ServerOptions
            {
                DataFolder = folder.FullName,
                References = () => [1, 2, 3],
                HttpPort = former?.HttpPort ?? 0,
                UdpPort = former?.UdpPort ?? 0,
                PublicAddress = publicAddress,
                IsEmbedded = isEmbedded,
                LocalSaves = saves ?? [],
                Time = time ?? TimeProvider.System,
            }
        );

    TestClient NewClient(int timeout = 30_000) => new(server.StartUrl.Replace("config", "gateway"), timeout);
}
