using System.Text;
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Net;
using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Game.Telemetry;
using Emberhold.Game.Tests.Net;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

public sealed class PlayerLoaderTests : IDisposable
{
    readonly string folder = SavedGame.NewFolder();
    readonly FakeTimeProvider time = new();
    readonly World world;
    readonly TestGame game = new(
        """{"player": {"player": {"socket_uid": "new"}}, "migrations": {"0": {"items": []}}}"""
    );
    readonly TestSession session = new();
    readonly TestDialogs dialogs = new();
    readonly RequestManager requests;
    readonly CryptoManager saves;
    readonly PlayerLoader loader;

    public PlayerLoaderTests()
    {
        world = new World(time);
        var build = new GameBuild([]);
        var analytics = new AnalyticsManager();
        requests = new RequestManager(build, analytics, time);
        requests.Init(null!);
        requests.Run(session.Manager);
        var storage = new AuthDataFileStorage(Path.Combine(folder, "Data"));
        storage.SaveSocketAuth("me", new StringValue("secret"));
        var login = new AuthenticationManager(requests, analytics, dialogs, null!, storage, time);
        saves = new CryptoManager(folder, requests, build, dialogs, time);
        saves.Init(game);
        loader = new PlayerLoader(saves, login, game.References, analytics, dialogs);
    }

    public void Dispose()
    {
        world.Dispose();
        game.Dispose();
    }

    /// <summary>Covers the choice between the local and server saves.</summary>
    /// <param name="disk">Owner and timestamp of the local save, or "damaged".</param>
    /// <param name="server">
    /// "damaged", "quarantined", or the server save's timestamp and whether it is too "long" or has too many "values".
    /// </param>
    [Theory]
    [InlineData("me 101", "100", "me 101", "")]
    [InlineData("me 100", "100", "server 100", "")]
    [InlineData("me 1", "", "me 1", "")]
    [InlineData("", "100", "server 100", "")]
    [InlineData("", "", "new 0", "")]
    [InlineData("friend 101", "100", "server 100", "")]
    [InlineData("friend 101", "", "new 0", "")]
    [InlineData("damaged", "100", "server 100", "the newest one that can be read")]
    [InlineData("damaged", "", "nobody", "None of your saves")]
    [InlineData("", "damaged", "nobody", "the game does not begin")]
    [InlineData("friend 101", "damaged", "nobody", "the game does not begin")]
    [InlineData("me 101", "damaged", "me 101", "the server keeps its own")]
    [InlineData("me 101", "102 long", "me 101", "the server keeps its own")]
    [InlineData("me 101", "102 values", "me 101", "the server keeps its own")]
    [InlineData("me 101", "quarantined", "me 101", "")]
    [InlineData("", "quarantined", "nobody", "None of your saves")]
    public void LoadsNewerOfLocalAndServerSave(string disk, string server, string expected, string message)
    {
        if (disk != "")
            new SaveDataCatalogue(folder).SaveToDataFile(Encoding.ASCII.GetBytes(Pack(disk)));
        using var log = new CapturedLog();
        CryptoManager.Dirty = false;
        var load = loader.Load(Task.FromResult<ITsNow>(game.Clock));
        Until(() => session.PeekCall() != "");
        session.GiveChannel();
        Frame();
        session.Receive("authorized");
        Frame();
        Frame();
        var data = server is "" or "quarantined" ? "" : Pack(server == "damaged" ? server : $"server {server}");
        session.Receive(
            new StringValue("ack"),
            new LongValue(0),
            new DictionaryValue(
                new() { ["data"] = new StringValue(data), ["save_damaged"] = new BoolValue(server == "quarantined") }
            )
        );
        var player = Finish(load)?.Save.GetNode("player");
        Assert.Equal(expected, player is null ? "nobody" : $"{player["socket_uid"]} {player.GetInt("last_save_ts")}");
        Assert.Equal(
            disk == "damaged",
            log.Lines.Exists(line =>
                line.StartsWith("PlayerLoader::Load load player error")
                && line.Contains("init.dir_size_bytes=7")
                && line.Contains("init.slot_corrupted=1, init.slot_empty=4, init.slot_real=0")
            )
        );
        // A server without a copy gets the local save even if nothing changes.
        Assert.Equal(expected.StartsWith("me") && data == "", CryptoManager.Dirty);
        if (message == "")
            Assert.Empty(dialogs.Shown);
        else
            Assert.Contains(message, Assert.Single(dialogs.Shown));
    }

    static string Pack(string save)
    {
        if (save == "damaged")
            return save;
        var words = save.Split(' ');
        var diary = words.ElementAtOrDefault(2) switch
        {
            "long" => $"\"{new string('a', 6 << 20)}\"",
            "values" => $"[{string.Join(',', Enumerable.Repeat("{}", 1_000_000))}]",
            _ => "null",
        };
        byte[] packed = [];
        var json =
            $$$"""{"player": {"socket_uid": "{{{words[0]}}}", "last_save_ts": {{{words[1]}}}}, "diary": {{{diary}}}}""";
        var length = new SavePacker().Pack(Encoding.UTF8.GetBytes(json), ref packed);
        return Encoding.ASCII.GetString(packed, 0, length);
    }

    T Finish<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.Result;
    }

    void Frame()
    {
        time.Advance(TimeSpan.FromSeconds(0.01));
        requests.OnUpdate();
        world.Tick();
    }

    void Until(Func<bool> isDone)
    {
        for (var waits = 0; !isDone(); waits++)
        {
            Assert.True(waits < 10_000, "Timed out");
            Thread.Sleep(1);
            Frame();
        }
    }
}
