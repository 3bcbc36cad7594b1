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
        var open = new[] { client.Send(Get), client.Send(Get) };
        _server.Dispose();
        client.Wait("disconnected");
        Assert.All(open, answer => Assert.NotNull(answer.Value));

        client.Events.Clear();
        _server = Start(_server);
        client.Join(account);
        Assert.Equal(save[2].AsByteArray(), Encoding.UTF8.GetBytes(client.Ask(Get)["data"].AsString()));
    }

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
