/*
 * Plays through a crash of the server with a real client and a separate server process. A first
 * save succeeds, then the server is killed with three requests open, which must all end with an
 * error in the order they were made. After a restart the same client saves again, and a second
 * kill checks that the confirmed save survived. The log is collected throughout and must not
 * contain the session credential.
 */
using System.Collections.Concurrent;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Session;
using Xunit;

namespace Emberhold.EndToEnd.Net;

public sealed class ConnectionTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");

    /// <summary>
    /// Concurrent, because log lines can come from several threads.
    /// </summary>
    readonly ConcurrentQueue<string> log = [];

    public ConnectionTests()
    {
        Log.MinLevels = LogLevel.Debug;
        Log.Written += OnLog;
    }

    public void Dispose()
    {
        // Without this, lines of later tests would still be added to this instance's queue.
        Log.Written -= OnLog;
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task NoSaveIsLostWhenTheServerIsKilled()
    {
        using var server = new ServerProcess(folder.FullName);
        var device = Path.Combine(folder.FullName, "device");
        string uid;
        using (var player = new TestClient(server.StartUrl, device))
        {
            player.Connect();
            uid = player.Login.UidSocket;
            Assert.Equal((true, 0), (player.Login.IsNewPlayer, player.Loaded!.Count));
            var first = player.Save(Text(1 << 20, 'a'));
            player.Until(() => first.IsCompleted, "the first save");
            Assert.True((await first).Success);

            server.Kill();
            var ended = new List<string>();
            // Runs up to its first await when called, so the three requests are made in the order
            // written, and ended records the order in which they finish.
            async Task Note(string name, Task<SocketRequestResult> request) =>
                ended.Add($"{name}: {(await request).Error}");
            _ = Note("load", player.Load());
            _ = Note("save", player.Save(Text(1 << 20, 'b')));
            _ = Note("another load", player.Load());
            // The loss must be noticed before the restart.
            player.Until(() => !player.Requests.NetworkStatusController!.IsActiveConnection, "the loss");
            server.Start();
            player.Until(() => ended.Count == 3, "the end of what was open");
            Assert.Equal(["load: disconnect", "save: disconnect", "another load: disconnect"], ended);
            Assert.True(player.Requests.NetworkStatusController!.IsActiveConnection);

            // A request made while the transport is stopped waits for it.
            player.Requests.BtlConnectManager!.Pause();
            var again = player.Save(Text(1 << 20, 'b'));
            player.Requests.BtlConnectManager.Unpause();
            player.Until(() => again.IsCompleted, "the second save");
            Assert.True((await again).Success);
        }

        server.Kill();
        server.Start();
        using var later = new TestClient(server.StartUrl, device);
        later.Connect();
        // The same device folder must lead to the same account.
        Assert.Equal((false, uid), (later.Login.IsNewPlayer, later.Login.UidSocket));
        Assert.Equal(Text(1 << 20, 'b'), later.Loaded!.GetString("data"));

        var credential = later.Login.AuthSocket!;
        Assert.DoesNotContain(log, line => line.Contains(credential.AsString()));
        // The credential is searched for in both its plain and its token form.
        Assert.DoesNotContain(log, line => line.Contains(SessionCredential.ToToken(credential)));
    }

    void OnLog(LogLevel level, string text) => log.Enqueue(text);

    static string Text(int length, char first) =>
        string.Create(
            length,
            first,
            static (text, first) =>
            {
                // Repeats every 17 characters: from 'a' it starts a, o, l and stays within a to q.
                // Starting from 'b' shifts every letter by one, so the two saves differ
                // everywhere.
                for (var i = 0; i < text.Length; i++)
                    text[i] = (char)(first + i * 31 % 17);
            }
        );
}
