/*
 * Drives CryptoManager with no real game, server or screen: the fixture itself answers upload
 * requests and dialogs and records what they receive. Its constructor loads the saves in the
 * folder and builds the player and locations from them; Begin then registers these objects with
 * the manager, after which it can save. Time moves only when a test calls Frame or Advance, or
 * when Finish skips a retry delay, so tests can check exact delays. The dirty flag is static and
 * shared by fixtures, so a test that relaunches disposes the first fixture before it creates the
 * second.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

/// <summary>
/// Fixture: the save manager with a minimal game of a player with coins and locations with trees. The folder outlives
/// it, so that a test can relaunch.
/// </summary>
public sealed class SavedGame : IServerRequestSender, IConnectionDialogs, IDisposable
{
    readonly RetryClock time = new();
    readonly World world;

    public SavedGame(string folder)
    {
        world = new World(time);
        Saves = new CryptoManager(folder, this, new GameBuild([]), this, time);
        (var saves, Diagnostics) = Saves.Catalogue.LoadSavedPlayer();
        Loaded = saves.FirstOrDefault()?.Save;
        // On an empty folder Loaded is null, so the defaults apply: uid "me", 0 coins and no
        // locations.
        Player = new TestPlayers(Loaded?.GetNode("player") ?? EmptyRaw.Default);
        Locations = new TestLocations(Loaded?.GetNode("locations") ?? EmptyRaw.Default);
        Saves.Init(null!);
        Saves.InitializeSaveMarkers(default);
        // The flag is static and may still be set by an earlier fixture, so it is cleared last to
        // give each test a clean start.
        CryptoManager.Dirty = false;
    }

    public CryptoManager Saves { get; }

    public DataNode? Loaded { get; }

    public Game.Persistence.Slots.LoadDiagnostics Diagnostics { get; }

    public TestPlayers Player { get; }

    public TestLocations Locations { get; }

    /// <summary>Messages shown to the player.</summary>
    public List<string> Messages { get; } = [];

    /// <summary>Milliseconds waited before each retry.</summary>
    public List<double> RetryDelays => time.Delays;

    /// <summary>Saves uploaded to the fake server.</summary>
    public List<string> Sent { get; } = [];

    /// <summary>
    /// Runs once per upload, after the data has been added to Sent, so during the first call
    /// Sent.Count is already 1. Replace it to reject, throw or leave the response pending.
    /// </summary>
    public Func<Task<SocketRequestResult>> Respond { get; set; } =
        () => Task.FromResult(new SocketRequestResult(true, "ok", ""));

    /// <summary>Creates a temporary folder that is deleted on process exit.</summary>
    public static string NewFolder()
    {
        var folder = Directory.CreateTempSubdirectory("emberhold-saves-");
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            // A test that failed half-way may have left a file in its place.
            if (Directory.Exists(folder.FullName))
                folder.Delete(recursive: true);
            else
                File.Delete(folder.FullName);
        };
        return folder.FullName;
    }

    /// <summary>
    /// Skip this call when a test only reads what was saved; the tests that save call it first.
    /// </summary>
    public SavedGame Begin()
    {
        Saves.SetSaveManagers(Player, Locations, new TestLocations(EmptyRaw.Default));
        return this;
    }

    /// <summary>
    /// The clock moves first, so OnUpdate already sees the new time when it decides whether
    /// something is due.
    /// </summary>
    public void Frame(double seconds = 1.0 / 60)
    {
        time.Advance(TimeSpan.FromSeconds(seconds));
        Saves.OnUpdate();
        world.Tick();
    }

    /// <summary>Ticks until the task completes.</summary>
    public T Finish<T>(Task<T> task)
    {
        Finish((Task)task);
        return task.Result;
    }

    /// <summary>
    /// Blocks the test thread and keeps ticking the world while it waits. The clock moves only to
    /// the end of short retry delays, so a task that waits for a longer timer needs Frame or
    /// Advance first.
    /// </summary>
    public void Finish(Task task) => Until(() => task.IsCompleted);

    /// <summary>Advances the clock and waits for any save that starts.</summary>
    public void Advance(double seconds)
    {
        // The whole interval is one frame: Advance(10) calls OnUpdate once, not 600 times.
        Frame(seconds);
        Until(() => !Saves.IsSaveSerializing);
    }

    public void Dispose()
    {
        // Later tests run on the same thread.
        BetaMode.IsActive = false;
        world.Dispose();
    }

    Task<SocketRequestResult> IServerRequestSender.SendRequestAsync(
        string requestId,
        IReadOnlyDictionary<string, string> parameters
    )
    {
        Assert.Equal("save", requestId);
        Sent.Add(parameters["data"]);
        return Respond();
    }

    void IConnectionDialogs.Follow(IBtlConnectManager btlConnectManager) { }

    void IConnectionDialogs.ShowConnectionNotFound(string failCode) => Messages.Add(failCode);

    void IConnectionDialogs.ShowUpdateGame() => Messages.Add("update");

    void IConnectionDialogs.ShowMessage(string caption, string text) => Messages.Add(text);

    /// <summary>
    /// Sleeps one real millisecond per round to let background work progress, and fails after
    /// 60,000 rounds instead of hanging the test run.
    /// </summary>
    void Until(Func<bool> isDone)
    {
        for (var waits = 0; !isDone(); waits++)
        {
            Assert.True(waits < 60_000, "Timed out");
            Thread.Sleep(1);
            time.SkipRetryDelay();
            world.Tick();
        }
    }

    sealed class RetryClock : FakeTimeProvider
    {
        /// <summary>
        /// Fake time at which the latest short timer is due. It keeps its default, far in the past,
        /// until such a timer is created, so nothing is skipped before then.
        /// </summary>
        DateTimeOffset retryAt;

        public List<double> Delays { get; } = [];

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            // Longer timers are timeouts, which must not be skipped.
            if (dueTime < TimeSpan.FromSeconds(1))
            {
                // A 100 ms delay created at fake time T gives T + 100 ms here and adds 100 to
                // Delays.
                retryAt = GetUtcNow() + dueTime;
                Delays.Add(dueTime.TotalMilliseconds);
            }
            return base.CreateTimer(callback, state, dueTime, period);
        }

        /// <summary>
        /// Jumps straight to the due time, which fires the timer. The check matters because
        /// FakeTimeProvider refuses to move backwards, and a due time that has passed needs no
        /// jump.
        /// </summary>
        public void SkipRetryDelay()
        {
            if (retryAt > GetUtcNow())
                SetUtcNow(retryAt);
        }
    }
}

public sealed class TestPlayers(DataNode saved) : IPlayerSaveManager
{
    public string Uid { get; set; } = saved.GetString("uid", "me");

    public int Coins { get; private set; } = saved.GetInt("coins");

    /// <summary>Hook that runs before the player is serialized.</summary>
    public Action<ISerializeWriter>? OnSave { get; set; }

    /// <summary>
    /// Goes through the manager's dirty flag like a real change; assigning Coins alone would not
    /// trigger an autosave.
    /// </summary>
    public void Set(int coins)
    {
        Coins = coins;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public void Serialize(ISerializeWriter writer)
    {
        OnSave?.Invoke(writer);
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("uid", Uid);
        // A fixed value that lets tests check where the login secret is written: it is expected in
        // the local slot but not in the upload.
        writer.WriteKeyValue("socket_auth", "secret");
        writer.WriteKeyValue("coins", Coins);
        writer.WriteKeyValue("save_marker", writer.Context.SaveMarker);
        writer.WriteDictionaryEnd();
    }
}

public sealed class TestLocations : ISaveManager
{
    readonly SerializationCache cache = new();
    readonly Dictionary<string, TestLocation> locations;

    public TestLocations(DataNode saved) =>
        locations = saved.ToDictionary(
            location => location.Key,
            location => new TestLocation { Trees = saved.GetNode(location.Key).GetInt("trees") }
        );

    /// <summary>
    /// Reading has side effects: each access drops the cached text of that location, marks the save
    /// dirty and creates the location if it is missing. A test that wants an unnoticed change must
    /// keep the returned object and modify that.
    /// </summary>
    public TestLocation this[string id]
    {
        get
        {
            cache.Invalidate(id);
            CryptoManager.MarkDirtyAndBumpVersion();
            return locations.TryGetValue(id, out var location) ? location : locations[id] = new TestLocation();
        }
    }

    public void Serialize(ISerializeWriter writer) => cache.Write(writer, locations);
}

public sealed class TestLocation : ISerializableObject
{
    public int Trees { get; set; }

    /// <summary>Number of Serialize calls.</summary>
    public int Writes { get; private set; }

    public void Serialize(ISerializeWriter writer)
    {
        Writes++;
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("trees", Trees);
        writer.WriteDictionaryEnd();
    }
}
