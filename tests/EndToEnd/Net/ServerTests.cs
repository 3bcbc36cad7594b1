/*
 * Runs the server inside the test process and talks to it through a test client, directly or
 * through a simulated bad network. The tests cover a restart, a lossy connection, and one so bad
 * that requests may fail. Each creates an account, joins, and then sends saves and loads. Every
 * server uses the same temporary folder, which is what carries a save over the restart.
 */
using System.IO.Hashing;
using System.Text;
using Emberhold.Framework.Values;
using Emberhold.LocalServer;
using Xunit;

namespace Emberhold.EndToEnd.Net;

public sealed class ServerTests : IDisposable
{
    private static readonly StringValue Get = new("google_get");
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("emberhold");
    private GameServer _server;

    public ServerTests() => _server = Start();

    public void Dispose()
    {
        // The server keeps its data in the folder, so it is stopped before the folder is deleted.
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void KeepsALongSaveOverARestart()
    {
        using var client = NewClient();
        var account = client.Generate();
        client.Join(account);
        Assert.True(client.Ask(Get, new NullValue()).IsNull);

        var save = Save(1 << 20);
        Assert.Equal("ok", client.Ask(save).AsString());
        // Left open on purpose: stopping the server must still give each of them an answer.
        var open = new[] { client.Send(Get), client.Send(Get) };
        _server.Dispose();
        client.Wait("disconnected");
        Assert.All(open, answer => Assert.NotNull(answer.Value));

        // Removes the old "disconnected", which could otherwise be taken for one from the new
        // connection.
        client.Events.Clear();
        _server = Start(_server);
        client.Join(account);
        Assert.Equal(save[2].AsByteArray(), Encoding.UTF8.GetBytes(client.Ask(Get)["data"].AsString()));
    }

    [Fact]
    public void ASaveArrivesWholeOverABadNetwork()
    {
        using var network = new BadNetwork(_server.UdpPort);
        using var client = NewClient();
        var account = client.Generate();
        // Joins through the proxy's port while it still delivers everything; faults are switched
        // on afterwards, so they affect only the requests.
        client.Join(account, network.Port);
        (network.Lost, network.Late, network.Doubled) = (0.1, 0.1, 0.1);

        // At 200,000 bytes the save cannot fit in one UDP datagram, which holds less than 65,536,
        // so it has to be split and put together again.
        var save = Save(200_000);
        Assert.Equal("ok", client.Ask(save).AsString());
        Assert.Equal(save[2].AsByteArray(), Encoding.UTF8.GetBytes(client.Ask(Get)["data"].AsString()));
    }

    [Fact]
    public void EveryRequestEndsWhenHalfOfThePacketsAreLost()
    {
        using var network = new BadNetwork(_server.UdpPort);
        using var client = NewClient(timeout: 3_000);
        var account = client.Generate();
        client.Join(account, network.Port);
        network.Lost = 0.5;

        // Ten loads at even numbers and ten saves at odd ones. Any answer counts, including a
        // failure.
        var answers = Enumerable.Range(0, 20).Select(i => client.Send(i % 2 == 0 ? [Get] : Save(50_000))).ToArray();
        client.Until(() => answers.All(answer => answer.Value != null), "every answer");

        network.Lost = 0;
        // The losses may or may not have broken the connection. Both cases end in "disconnected",
        // so the new join starts from the same state.
        if (!client.Events.Contains("disconnected"))
        {
            client.Network.Disconnect("user");
            client.Wait("disconnected");
        }
        client.Events.Clear();
        client.Join(account, network.Port);
        Assert.Equal("ok", client.Ask(Save(50_000)).AsString());
    }

    /// <summary>
    /// A restart takes over the former server's ports, so that addresses the client already has
    /// stay valid. Without a former server, both are 0.
    /// </summary>
    private GameServer Start(GameServer? former = null) =>
        new(
            new ServerOptions
            {
                DataFolder = _folder.FullName,
                References = () => [1, 2, 3],
                HttpPort = former?.HttpPort ?? 0,
                UdpPort = former?.UdpPort ?? 0,
            }
        );

    private TestClient NewClient(int timeout = 10_000) => new(_server.StartUrl.Replace("config", "gateway"), timeout);

    private static IValue[] Save(int length)
    {
        // The fixed seed gives the same bytes for the same length. They are only the letters A to
        // Z (the upper bound is exclusive), so a save read back as text converts to exactly the
        // same bytes.
        var random = new Random(5);
        var bytes = new byte[length];
        for (var i = 0; i < length; i++)
            bytes[i] = (byte)random.Next('A', 'Z' + 1);
        return
        [
            new StringValue("google_set"),
            new NullValue(),
            new ByteArrayValue(bytes),
            new LongValue(Crc32.HashToUInt32(bytes)),
        ];
    }
}
