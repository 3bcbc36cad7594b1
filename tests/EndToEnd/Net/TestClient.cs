using System.Diagnostics;
using System.Globalization;
using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.EndToEnd.Net;

/// <summary>
/// Test client with the real network stack, from the start configuration to the save, running in real time.
/// </summary>
public sealed class TestClient : IConnectionDialogs, IGameFlow, IDisposable
{
    readonly World world = new();
    readonly AnalyticsManager analytics = new();
    readonly GameBuild build;
    readonly List<string> dialogs = [];

    /// <param name="folder">Stores this device's credentials.</param>
    public TestClient(string startUrl, string folder)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        build = new GameBuild([startUrl]) { IsServerEmbedded = true };
        Requests = new RequestManager(build, analytics, TimeProvider.System);
        var storage = new AuthDataFileStorage(folder);
        Login = new AuthenticationManager(Requests, analytics, this, this, storage, TimeProvider.System);
        Login.OnGetData += data => Loaded = data;
    }

    public RequestManager Requests { get; }

    public AuthenticationManager Login { get; }

    /// <summary>The player's data as returned by the server.</summary>
    public DataNode? Loaded { get; private set; }

    public bool LoadCompleted => Loaded != null;

    public void Connect()
    {
        Requests.Init(null!);
        Join().Forget();
        Until(() => Loaded != null, "the save");
    }

    public Task<SocketRequestResult> Save(string data) => SendRequest("save", data);

    public Task<SocketRequestResult> Load() => SendRequest("load", "");

    public void Until(Func<bool> isDone, string description)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            if (watch.Elapsed > TimeSpan.FromSeconds(60) || dialogs.Count > 0)
                throw new TimeoutException($"Waited for {description}; shown: {string.Join(", ", dialogs)}");
            Requests.OnUpdate();
            world.Tick();
            Thread.Sleep(1);
        }
    }

    public void Dispose()
    {
        Login.Dispose();
        Requests.BtlConnectManager?.Dispose();
        Requests.Dispose();
        world.Dispose();
    }

    void IConnectionDialogs.Follow(IBtlConnectManager btlConnectManager) { }

    void IConnectionDialogs.ShowConnectionNotFound(string failCode) => dialogs.Add(failCode);

    void IConnectionDialogs.ShowUpdateGame() => dialogs.Add("update");

    void IConnectionDialogs.ShowMessage(string caption, string text) => dialogs.Add(text);

    void IGameFlow.RestartScene() { }

    Task IGameFlow.UnloadScene() => Task.CompletedTask;

    void IGameFlow.ReloadProgress(DataNode save) { }

    async Task Join()
    {
        // Patient requests, but the game's timeout for a server that has died.
        var (start, host) = (new ConnectionParams(isServerEmbedded: true), new ConnectionParams());
        var initializer = new BasicConnectionInitializer(build, Requests, analytics, this, start, TimeProvider.System);
        if (
            await initializer.Init() is { } info
            && await new StandardHostConnector(Requests, this, info, host).Connect()
        )
        {
            Login.LoadSocketAuthFromDisk();
            Login.ConnectAndAuthenticateToBtl("", "", "", null, loadSave: true);
        }
    }

    Task<SocketRequestResult> SendRequest(string id, string data) =>
        Requests.SendRequestAsync(
            id,
            new Dictionary<string, string>
            {
                ["crc"] = Requests.SpecInfo.ToString(CultureInfo.InvariantCulture),
                ["uid"] = Login.UidSocket,
                ["data"] = data,
            }
        );
}
