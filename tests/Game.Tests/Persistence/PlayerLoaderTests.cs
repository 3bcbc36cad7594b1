/*
 * Checks which save the player gets when local files and the server's copy disagree, are damaged
 * or cannot be used. `Pack` turns a short description such as "me 101" into save data for either
 * side, `Load` plays the server's part of the login, and `Describe` turns the result back into the
 * same notation. Time is fake and moves only in `Frame`, so whatever waits for the network or the
 * clock has to be pumped through `Until` or `Finish`. The upload flag `CryptoManager.Dirty` is
 * static and outlives a test.
 */
using System.Text;
using Emberhold.Framework.Compression;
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
    /// <summary>
    /// A new player starts from this template, which is why the tests expect "new 0". The migration
    /// list is empty, so any save version above 0 comes from a newer game.
    /// </summary>
    readonly TestGame game = new(
        """{"player": {"player": {"socket_uid": "new"}}, "migrations": {"0": {"items": []}}}"""
    );
    readonly TestSession session = new();
    readonly TestDialogs dialogs = new();
    readonly RequestManager requests;
    readonly CryptoManager saves;
    readonly PlayerLoader loader;

    /// <summary>
    /// Wires the loader to a fake session and fake dialogs around real request, login and save
    /// managers. The requests have to be running before a test calls `Load`, because the login goes
    /// through them.
    /// </summary>
    public PlayerLoaderTests()
    {
        world = new World(time);
        var build = new GameBuild([]);
        var analytics = new AnalyticsManager();
        requests = new RequestManager(build, analytics, time);
        requests.Init(null!);
        requests.Run(session.Manager);
        var storage = new AuthDataFileStorage(Path.Combine(folder, "Data"));
        // Makes "me" the signed-in account. Local saves of "friend" therefore belong to someone
        // else and are never chosen, however new they are.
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
        // Stored just as the game would store it, even when the content is the bare word
        // "damaged".
        if (disk != "")
            new SaveDataCatalogue(folder).SaveToDataFile(Encoding.ASCII.GetBytes(Pack(disk)));
        using var log = new CapturedLog();
        // Static, so a value left by an earlier test would spoil the check further down.
        CryptoManager.Dirty = false;
        var loaded = Load(server is "" or "damaged" or "quarantined" ? server : $"server {server}");
        // The local save wins only if it is strictly newer: 101 beats the server's 100, but at 100
        // against 100 the server's is taken.
        Assert.Equal(expected, Describe(loaded));
        // The saves have no marker of their own, so their time counts.
        Assert.True(loaded is null || saves.LastIssuedSaveMarker >= int.Parse(expected.Split(' ')[1]));
        loader.ShowNotices();
        // Only a damaged local file is logged as an error. The 7 bytes are the word "damaged", and
        // one corrupted slot plus four empty ones make up the five slots.
        Assert.Equal(
            disk == "damaged",
            log.Lines.Exists(line =>
                line.StartsWith("PlayerLoader::Load load player error")
                && line.Contains("init.dir_size_bytes=7")
                && line.Contains("init.slot_corrupted=1, init.slot_empty=4, init.slot_real=0")
            )
        );
        // A server without a copy gets the local save even if nothing changes.
        Assert.Equal(expected.StartsWith("me") && server is "" or "quarantined", CryptoManager.Dirty);
        if (message == "")
            Assert.Empty(dialogs.Shown);
        else
            Assert.Contains(message, Assert.Single(dialogs.Shown));
    }

    /// <param name="disk">Local saves, oldest first. "broken" throws while it is migrated, "newer" is from a newer game.</param>
    /// <param name="unbuildable">Number of loaded saves that the game cannot be built from.</param>
    [Theory]
    [InlineData("me 99, me 101, me 103 broken", "server 100", 0, "me 101", "the newest one that can be read")]
    [InlineData("me 99, me 103 broken", "server 100", 0, "server 100", "the newest one that can be read")]
    [InlineData("me 99, me 103", "server 100 broken", 1, "me 99", "the newest one that can be read|the server keeps")]
    [InlineData("me 99", "server 100", 1, "me 99", "the server keeps its own")]
    [InlineData("me 99", "wrong types", 0, "me 99", "the server keeps its own")]
    [InlineData("me 99, friend 103", "", 0, "me 99", "")]
    [InlineData("me 99, me 103", "server 100", 3, "nobody", "None of your saves")]
    [InlineData("me 99, me 103 newer", "server 100", 0, "nobody", "update")]
    [InlineData("me 99, me 103 broken", "server 100 newer", 0, "nobody", "update")]
    public void PassesOverSavesThatCannotBeUsed(
        string disk,
        string server,
        int unbuildable,
        string expected,
        string messages
    )
    {
        var catalogue = new SaveDataCatalogue(folder);
        // Written in the given order, so the last one is the most recent file.
        foreach (var save in disk.Split(", "))
            catalogue.SaveToDataFile(Encoding.ASCII.GetBytes(Pack(save)));
        var files = Directory.GetFiles(folder);

        var loaded = Load(server);
        // Stands for the game failing to start from a loaded save. Each call passes over the
        // current save and returns the next candidate, newest first: with local 99 and 103 and
        // server 100, three failures use up 103, 100 and 99 and leave null.
        for (var i = 0; i < unbuildable; i++)
            loaded = loader.LoadNext(new InvalidCastException("This save cannot be built"));
        // Without a usable save the loader has already shown its message, so notices are requested
        // only after a success.
        if (loaded is not null)
            loader.ShowNotices();

        Assert.Equal(expected, Describe(loaded));
        // The count rules out extra dialogs, and the check below ensures that each expected text
        // is among those shown.
        Assert.Equal(messages.Split('|', StringSplitOptions.RemoveEmptyEntries).Length, dialogs.Shown.Count);
        Assert.All(
            messages.Split('|', StringSplitOptions.RemoveEmptyEntries),
            message => Assert.Contains(dialogs.Shown, shown => shown.Contains(message))
        );
        // Nothing is moved before the game runs from another save.
        Assert.Equal(files, Directory.GetFiles(folder));
        if (loaded is null)
            return;
        // From here on the game counts as running from the chosen save, and only now may the local
        // file that was passed over be renamed.
        saves.SetSaveManagers(new TestPlayers([]), new TestLocations([]), new TestLocations([]));
        // The "newest one" message appears just when a local save was passed over as unreadable,
        // so it goes together with one renamed file.
        Assert.Equal(messages.Contains("newest one") ? 1 : 0, Directory.GetFiles(folder, "*.unreadable").Length);
    }

    [Theory]
    [InlineData("100", true)]
    [InlineData("damaged", false)]
    public void DamagedServerSaveIsNotOverwritten(string server, bool isUploaded)
    {
        new SaveDataCatalogue(folder).SaveToDataFile(Encoding.ASCII.GetBytes(Pack("me 101")));
        // Both cases load the local save: 101 is newer than 100, and a damaged copy cannot be
        // loaded. Only the upload differs.
        Assert.Equal("me 101", Describe(Load(server == "damaged" ? server : $"server {server}")));
        saves.SetSaveManagers(new TestPlayers([]), new TestLocations([]), new TestLocations([]));
        // Discards the login messages, so the check at the end sees only what saving sends.
        session.TakeSent();
        Assert.True(Finish(saves.StartSaveAsync(forceAwait: true)));
        CryptoManager.ScheduleSendSaveToServer();
        // Sending takes several updates, so the saves and the frame are both advanced a few times
        // before looking.
        for (var i = 0; i < 10; i++)
        {
            saves.OnUpdate();
            Frame();
        }
        Assert.Equal(isUploaded, session.TakeSent().Exists(message => message[2][0].AsString() == "google_set"));
    }

    /// <summary>Loads while the server answers with this save; "" if it has none.</summary>
    LoadedPlayer? Load(string server)
    {
        // The order below follows the login: the loader asks for a connection, gets a channel, is
        // authorized and then requests the save. A reply sent before its request would find
        // nothing waiting for it.
        var load = loader.Load(Task.FromResult<ITsNow>(game.Clock));
        Until(() => session.PeekCall() != "");
        session.GiveChannel();
        Frame();
        session.Receive("authorized");
        Frame();
        Frame();
        // "damaged" is sent as that bare word. "quarantined" sends no data, just like a server
        // without a save, and differs only in the `save_damaged` flag.
        var data = server is "" or "quarantined" ? "" : Pack(server);
        session.Receive(
            new StringValue("ack"),
            new LongValue(0),
            new DictionaryValue(
                new() { ["data"] = new StringValue(data), ["save_damaged"] = new BoolValue(server == "quarantined") }
            )
        );
        return Finish(load);
    }

    static string Describe(LoadedPlayer? loaded) =>
        loaded?.Save.GetNode("player") is { } player
            ? $"{player["socket_uid"]} {player.GetInt("last_save_ts")}"
            : "nobody";

    /// <summary>
    /// Takes "owner timestamp state", with the state optional: "me 103 broken" is a save of "me"
    /// from time 103 whose migration throws.
    /// </summary>
    static string Pack(string save)
    {
        if (save == "damaged")
            return save;
        var words = save.Split(' ');
        var state = words.ElementAtOrDefault(2);
        // "long" adds a string of 6 << 20 = 6,291,456 characters and "values" a million empty
        // nodes. Each makes the save exceed a different limit of the loader.
        var diary = state switch
        {
            "long" => $"\"{new string('a', 6 << 20)}\"",
            "values" => $"[{string.Join(',', Enumerable.Repeat("{}", 1_000_000))}]",
            _ => "null",
        };
        // 7 lies above the empty migration list, and a text in place of the number makes the
        // migration throw.
        var version = state switch
        {
            "newer" => "7",
            "broken" => "\"x\"",
            _ => "0",
        };
        // "wrong types" is a whole description, not an owner and a time. It gives valid JSON whose
        // timestamp is a list.
        var header = save == "wrong types" ? "" : $"\"socket_uid\": \"{words[0]}\", \"last_save_ts\": {words[1]}";
        byte[] packed = [];
        var json =
            header == ""
                ? """{"player": {"socket_uid": "server", "last_save_ts": []}}"""
                : $$"""{"player": { {{header}}, "raw_data_version": {{version}} }, "diary": {{diary}} }""";
        var length = new SavePacker().Pack(Encoding.UTF8.GetBytes(json), ref packed);
        // The buffer may be longer than the packed data, so only the first `length` bytes count.
        return Encoding.ASCII.GetString(packed, 0, length);
    }

    /// <summary>
    /// Pumps frames instead of blocking, because the task may wait for fake time or updates that
    /// only this thread provides. `Result` then returns at once.
    /// </summary>
    T Finish<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.Result;
    }

    void Frame()
    {
        // Time moves first, so that the requests and the world both see the new time within the
        // same frame.
        time.Advance(TimeSpan.FromSeconds(0.01));
        requests.OnUpdate();
        world.Tick();
    }

    void Until(Func<bool> isDone)
    {
        for (var waits = 0; !isDone(); waits++)
        {
            // Gives up after 60,000 frames, which is 600 seconds of game time. The real sleep of a
            // millisecond lets background threads finish their part.
            Assert.True(waits < 60_000, "Timed out");
            Thread.Sleep(1);
            Frame();
        }
    }
}
