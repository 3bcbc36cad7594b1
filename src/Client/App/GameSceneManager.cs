using System.Diagnostics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>A queued scene switch.</summary>
/// <param name="Id">Empty to unload the current scene without loading another.</param>
public sealed record RequestScene(string Id, IReadOnlyDictionary<string, object?>? Param);

/// <summary>Switches scenes behind the loading screen. Requests are queued and run one at a time.</summary>
public sealed class GameSceneManager : ComponentManagerBase
{
    /// <summary>The world map, which is also the fallback when a scene fails to load.</summary>
    public const string MapScene = "global_map";

    /// <summary>Error code shown when no scene can be loaded.</summary>
    const string FailCode = "17";

    /// <summary>Seconds a scene may take to initialize before the switch fails.</summary>
    const double InitTimeoutSeconds = 60;

    readonly Dictionary<string, GameSceneModelBase> scenes = [];
    readonly Queue<RequestScene> requests = [];
    readonly Stopwatch transition = new();
    GameManager manager = null!;
    SceneLoader loader = null!;
    CancellationTokenSource disposal = new();
    RequestScene? current;

    /// <summary>Raised after the new scene is shown.</summary>
    public event Action? OnSceneLoaded;

    /// <summary>Raised after a scene was unloaded with no successor.</summary>
    public event Action? OnUnloadScene;

    /// <summary>The active scene, or the one being loaded.</summary>
    public GameSceneModelBase? CurrentScene { get; private set; }

    /// <summary>True from a request until the new scene is shown.</summary>
    public bool IsSwitching => current is not null || requests.Count > 0;

    public IReadOnlyDictionary<string, GameSceneModelBase> Scenes => scenes;

    public override void Init(IGameRoot game)
    {
        manager = (GameManager)game;
        loader = new SceneLoader(manager);
        disposal = new CancellationTokenSource();
        foreach (var (id, view) in manager.References.SceneViews)
            scenes.Add(id, FactoryManager.Factory.Build<GameSceneModelBase>(view.Type, manager, view));
    }

    public override void Dispose()
    {
        disposal.Cancel();
        requests.Clear();
        foreach (var scene in scenes.Values)
            scene.Hide();
        scenes.Clear();
        (CurrentScene, current) = (null, null);
    }

    /// <summary>Queues a scene switch, which starts on the next frame at the earliest.</summary>
    public void SwitchLevel(string sceneId, IReadOnlyDictionary<string, object?>? param = null)
    {
        AnalyticsService.TrackClientLog($"SWITCH_LEVEL level = {sceneId}", LogChannel.GameLoading);
        requests.Enqueue(new RequestScene(sceneId, param));
    }

    /// <summary>Discards pending requests and unloads the scene. The loading screen stays up.</summary>
    public void UnloadScene()
    {
        requests.Clear();
        SwitchLevel("");
    }

    /// <summary>Loads and starts a first scene synchronously, without the loading screen. For stages.</summary>
    public void ShowNow(string sceneId)
    {
        CurrentScene = scenes[sceneId];
        foreach (var scene in CurrentScene.View.SceneIds.Select(id => scenes[id]))
        {
            foreach (var _ in loader.Load(scene)) { }
            scene.GetSceneController().OnSceneLoad(manager);
        }
        World.Scene = CurrentScene.Loaded!;
        CurrentScene.Show(null);
    }

    public override void OnUpdate()
    {
        if (current is null && requests.TryDequeue(out current))
            RunRequest(current).Forget();
    }

    async Task RunRequest(RequestScene request)
    {
        var token = disposal.Token;
        try
        {
            await Switch(request, token);
        }
        catch (Exception exception) when (!token.IsCancellationRequested)
        {
            AnalyticsService.TrackException(exception);
            Recover(request.Id);
        }
    }

    async Task Switch(RequestScene request, CancellationToken token)
    {
        transition.Restart();
        manager.LoadManager.Show();
        await Frame.Seconds(0.5, token);

        AnalyticsService.TrackClientLog($"GameSceneManager LOAD_SCENE: '{request.Id}'", LogChannel.GameLoading);
        var previous = CurrentScene;
        var next = request.Id == "" ? null : scenes[request.Id];
        CurrentScene = next;
        if (previous is not null)
            await Leave(previous, next);
        await manager.GcStrategy.CollectAt(GcPoint.SceneTransition);
        World.ReleaseUnused();
        if (next is null)
        {
            FinishWithoutScene();
            return;
        }

        var missing = next.View.SceneIds.Select(id => scenes[id]).Where(static scene => scene.Loaded is null).ToList();
        await loader.LoadScenes(missing, token);
        World.Scene = next.Loaded!;
        foreach (var scene in missing)
            scene.GetSceneController().OnSceneLoad(manager);

        manager.References.Rewards["hide_scene_reward"].Award(manager.Player!);
        await Show(next, request.Param, token);
        manager.LoadManager.SetProgress(1);
        await manager.GcStrategy.CollectAt(GcPoint.SceneTransition);
        World.ReleaseUnused();
        manager.LoadManager.Hide();
        manager.OnSceneShown(request.Id, transition.ElapsedMilliseconds);
        current = null;
        // A throwing handler must not undo a completed switch.
        AnalyticsService.RunIsolated(() => OnSceneLoaded?.Invoke());
    }

    /// <summary>Unloads the scenes that the next one does not share, then saves.</summary>
    async Task Leave(GameSceneModelBase previous, GameSceneModelBase? next)
    {
        previous.Hide();
        manager.SoundManager?.StopAllSound(0);
        manager.References.Rewards["show_scene_reward"].Award(manager.Player!);
        await manager.GcStrategy.CollectAt(GcPoint.SceneTransition);
        var leaving = previous
            .SceneUnloadResolver.GetUnloadSceneIds(previous.View, next?.View)
            .ConvertAll(id => scenes[id])
            .FindAll(static scene => scene.Loaded is not null);
        foreach (var scene in leaving)
            scene.GetSceneController().OnSceneUnload();
        await loader.UnloadScenes(leaving);
        TextPool.Instance.SceneUnload();
        // Stages run without saves.
        if (manager.CryptoManager is { } saves)
            await saves.StartSaveAsync(forceAwait: false);
        CryptoManager.ScheduleSendSaveToServer();
    }

    /// <summary>Completes when the scene's controller has initialized.</summary>
    async Task Show(GameSceneModelBase scene, IReadOnlyDictionary<string, object?>? param, CancellationToken token)
    {
        var isShown = false;
        scene.OnShown += OnShown;
        try
        {
            scene.Show(param);
            for (var deadline = World.Time.Now + InitTimeoutSeconds; !isShown; await Frame.Next(token))
                if (scene.SceneController?.InitException is { } exception)
                    throw new InvalidOperationException($"Scene '{scene.View.Id}' failed to initialize", exception);
                else if (World.Time.Now > deadline)
                    throw new TimeoutException($"Scene '{scene.View.Id}' did not initialize in time");
        }
        finally
        {
            scene.OnShown -= OnShown;
        }

        void OnShown() => isShown = true;
    }

    void FinishWithoutScene()
    {
        AnalyticsService.TrackClientLog("GameSceneManager CurrentScene = null", LogChannel.GameLoading);
        current = null;
        OnUnloadScene?.Invoke();
    }

    /// <summary>
    /// Unloads everything after a failed switch, then runs the next request, falls back to the map or shows an error.
    /// </summary>
    void Recover(string failedId)
    {
        CurrentScene = null;
        foreach (var scene in scenes.Values)
            AnalyticsService.RunIsolated(scene.Hide);
        foreach (var scene in scenes.Values)
            loader.Unload(scene);
        current = null;
        if (failedId == "")
            FinishWithoutScene();
        else if (requests.Count == 0 && failedId != MapScene && scenes.ContainsKey(MapScene))
            requests.Enqueue(new RequestScene(MapScene, null));
        else if (requests.Count == 0)
            manager.ModalDialogsManager!.ShowProcessingErrorDialog(FailCode);
    }
}
