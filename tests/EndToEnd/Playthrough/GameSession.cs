using System.Collections.Concurrent;
using System.Diagnostics;
using Emberhold.Art;
using Emberhold.Client.App;
using Emberhold.Framework.Content;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Net.Session;
using Emberhold.LocalServer;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Window;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>
/// One run of the whole game and its local server, in this process and on a shared fast clock. Any logged error fails the run.
/// Set EMBERHOLD_PICTURES=1 to open an offscreen window for <see cref="Screenshot"/>.
/// </summary>
sealed class GameSession : IDisposable
{
    /// <summary>Seconds. The server sends its time every five, and a request times out after ten.</summary>
    const double MaxLeadOverServer = 8;

    /// <summary>Software rendering cannot keep up with the fast clock.</summary>
    const int TicksPerDrawnFrame = 120;

    static readonly TimeSpan RealTimeout = TimeSpan.FromSeconds(60);
    static readonly bool TakesPictures = Environment.GetEnvironmentVariable("EMBERHOLD_PICTURES") == "1";

    readonly ConcurrentQueue<string> errors = [];
    readonly string realUserFolder = UserFolder.Path;
    readonly SteppedTime time;
    readonly GameWindow? window;
    readonly GameServer server;
    int ticks;
    double lastServerTs;
    double lastServerTsAt;
    double noRequestPendingAt;
    bool isClosing;

    /// <param name="inRealWindow">Opens a window on the current X display, which must be 1280×720, and plays through it.</param>
    public GameSession(string userFolder, bool inRealWindow = false)
    {
        UserFolder.Path = userFolder;
        time = new SteppedTime(GetStartTime(Path.Combine(userFolder, "server", "clock")));
        Log.Written += OnLog;
        if (inRealWindow)
            window = new GameWindow("playthrough", 1280, 720);
        else if (TakesPictures)
            window = new GameWindow("playthrough", 1920, 1080, visible: false);
        World = new World(time) { Preferences = new PreferenceStore(Path.Combine(userFolder, "preferences.json")) };
        window?.Attach(World);
        World.Graphics.IsSuspended = true;
        World.Application.Quitting += _ => isClosing = true;
        Controls = inRealWindow ? new WindowControls(World, window!) : new Controls(World.Input);
        AllAssets.Register(World.Assets);
        server = new GameServer(
            new ServerOptions
            {
                DataFolder = Path.Combine(userFolder, "server"),
                References = static () =>
                    ReferencesTree.Pack(ReferencesTree.Read(Path.Combine(Content.Folder, "references"))),
                Time = time,
                IsEmbedded = true,
            }
        );
        var build = new GameBuild([server.StartUrl]) { IsServerEmbedded = true };
        Game = GameManager.Create(World, build, new GameSystemInfo(8000, 8));
        Game.StartGame();
    }

    public static string Artifacts { get; } =
        Path.GetFullPath(Path.Combine(Content.Folder, "..", "artifacts", "playthrough"));

    public World World { get; }

    public GameManager Game { get; }

    public Controls Controls { get; }

    /// <summary>Errors that contain one of these texts do not fail the run.</summary>
    public string[] ExpectedErrors { get; init; } = [];

    public bool HasLoggedErrors => !errors.IsEmpty;

    /// <summary>Available once the game has loaded.</summary>
    UdpBtlConnectManager Connection => (UdpBtlConnectManager)Game.RequestManager.BtlConnectManager!;

    public void Tick()
    {
        WaitForServer();
        if (Controls is WindowControls)
        {
            window!.Pump(World);
            World.Graphics.IsSuspended = ++ticks % TicksPerDrawnFrame != 0;
        }
        time.Advance(FrameTime.Step);
        World.Tick();
        if (HasLoggedErrors)
            Assert.Fail($"The game logged errors:\n{string.Join('\n', errors.Distinct().Take(5))}");
    }

    /// <summary>Closes the window, which saves the game.</summary>
    public void Quit()
    {
        World.Application.Quit();
        while (!World.Application.HasQuit)
            Tick();
        // Leaves the default quality to the machine that continues from this folder.
        World.Preferences.Delete("quality");
        World.Preferences.Save();
        World.Preferences.Saved.Wait();
    }

    public void Screenshot(string name)
    {
        if (TakesPictures)
            World.Graphics.TakePicture().Save(Path.Combine(Artifacts, $"{name}.png"));
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        // An exiting game leaves its scene running, and static events would keep the whole world alive.
        Game.GameSceneManager.Dispose();
        // Stops the network thread, which otherwise ends only with the process.
        Game.RequestManager.BtlConnectManager?.Dispose();
        World.Dispose();
        // The bus lasts as long as the process: its subscribers would survive and count the next session's events.
        GameEventBus.Dispose();
        server.Dispose();
        window?.Dispose();
        UserFolder.Path = realUserFolder;
    }

    /// <summary>The first run starts a week ago, which keeps the saves from being ahead of the real clock.</summary>
    static DateTimeOffset GetStartTime(string serverClockFile) =>
        File.Exists(serverClockFile)
            ? File.GetLastWriteTimeUtc(serverClockFile).AddMinutes(1)
            : DateTime.UtcNow.Date.AddDays(-7);

    /// <summary>Downloads, disk writes and the server run in real time, so the fast clock has to wait for them.</summary>
    void WaitForServer()
    {
        if (!Game.LoadCompleted || !Connection.IsAuthenticated || Game.CryptoManager.IsSaveSerializing || isClosing)
            Thread.Sleep(Game.LoadCompleted ? 16 : 4);
        for (var watch = Stopwatch.StartNew(); Game.LoadCompleted; Game.RequestManager.OnUpdate())
        {
            var (now, isOffline) = (World.Time.RealNow, !Connection.IsAuthenticated);
            if (isOffline || Game.RequestManager.ServerTs != lastServerTs)
                (lastServerTs, lastServerTsAt) = (Game.RequestManager.ServerTs, now);
            if (isOffline || !Connection.IsAwaitingResponse)
                noRequestPendingAt = now;
            var isTimeOverdue = now - lastServerTsAt >= MaxLeadOverServer;
            if (!isTimeOverdue && now - noRequestPendingAt < MaxLeadOverServer)
                return;
            Assert.True(
                watch.Elapsed < RealTimeout,
                isTimeOverdue ? "The server stopped sending its time" : "The server did not answer a request"
            );
            Thread.Sleep(1);
        }
    }

    void OnLog(LogLevel level, string text)
    {
        // Closing cuts off the requests that are under way. The next start repeats those that matter.
        var isCutOff = isClosing && text.Contains("disconnect");
        if (level >= LogLevel.Error && !isCutOff && !Array.Exists(ExpectedErrors, text.Contains))
            errors.Enqueue(text);
    }
}
