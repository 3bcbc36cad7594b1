using System.Diagnostics;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Kit;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Frames;

namespace Emberhold.Client.App;

/// <param name="Id">Empty to leave the scene without beginning another.</param>
public sealed record RequestScene(string Id, IReadOnlyDictionary<string, object?>? Param);

/// <summary>
/// Leads from one scene to the next, behind the loading screen. Whoever wants to go somewhere asks for it; one switch is
/// carried out after the other.
/// </summary>
public sealed class GameSceneManager : ComponentManagerBase
{
    /// <summary>Where the player lands when the way to another scene fails.</summary>
    const string SafeScene = "global_map";

    /// <summary>The player reads it when no scene can be shown.</summary>
    const string FailCode = "17";

    /// <summary>Seconds after which a scene that does not become ready counts as broken.</summary>
    const double LongestInit = 60;

    readonly Dictionary<string, GameSceneModelBase> scenes = [];
    readonly Queue<RequestScene> requests = [];
    readonly Stopwatch transition = new();
    GameManager manager = null!;
    SceneLoader loader = null!;
    CancellationTokenSource disposal = new();
    RequestScene? current;

    /// <summary>The player is in the new scene.</summary>
    public event Action? OnSceneLoaded;

    /// <summary>The scene was left for none.</summary>
    public event Action? OnUnloadScene;

    /// <summary>The one that the player is in, or on his way to.</summary>
    public GameSceneModelBase? CurrentScene { get; private set; }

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

    /// <summary>Asks for a scene; nothing happens before the next frame.</summary>
    public void SwitchLevel(string sceneId, IReadOnlyDictionary<string, object?>? param = null)
    {
        AnalyticsService.TrackClientLog($"SWITCH_LEVEL level = {sceneId}", LogChannel.GameLoading);
        requests.Enqueue(new RequestScene(sceneId, param));
    }

    /// <summary>Leaves the scene, and forgets all others that were asked for. The loading screen stays.</summary>
    public void UnloadScene()
    {
        requests.Clear();
        SwitchLevel("");
    }

    public override void OnUpdate()
    {
        if (current is null && requests.TryDequeue(out current))
            Carry(current).Forget();
    }

    async Task Carry(RequestScene request)
    {
        var token = disposal.Token;
        try
        {
            await Switch(request, token);
        }
        catch (Exception fault) when (!token.IsCancellationRequested)
        {
            AnalyticsService.TrackException(fault);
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
            EndInNone();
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
        // The player is there, whoever fails to hear of it.
        GameManager.DoAll(() => OnSceneLoaded?.Invoke());
    }

    /// <summary>What the next scene needs too stays loaded. The game is saved on the way.</summary>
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
        await manager.CryptoManager.StartSaveAsync(forceAwait: false);
        CryptoManager.ScheduleSendSaveToServer();
    }

    /// <summary>Ends when the scene is ready.</summary>
    async Task Show(GameSceneModelBase scene, IReadOnlyDictionary<string, object?>? param, CancellationToken token)
    {
        var isShown = false;
        scene.OnShown += OnShown;
        try
        {
            scene.Show(param);
            for (var latest = World.Time.Now + LongestInit; !isShown; await Frame.Next(token))
                if (World.Time.Now > latest)
                    throw new TimeoutException($"Scene '{scene.View.Id}' does not become ready");
        }
        finally
        {
            scene.OnShown -= OnShown;
        }

        void OnShown() => isShown = true;
    }

    void EndInNone()
    {
        AnalyticsService.TrackClientLog("GameSceneManager CurrentScene = null", LogChannel.GameLoading);
        current = null;
        OnUnloadScene?.Invoke();
    }

    /// <summary>
    /// Nothing of the way that failed is left over; the player goes on to where else he wanted, or from the map, or learns
    /// that he cannot.
    /// </summary>
    void Recover(string failedId)
    {
        CurrentScene = null;
        foreach (var scene in scenes.Values)
            GameManager.DoAll(scene.Hide);
        foreach (var scene in scenes.Values)
            loader.Unload(scene);
        current = null;
        if (failedId == "")
            EndInNone();
        else if (requests.Count == 0 && failedId != SafeScene && scenes.ContainsKey(SafeScene))
            requests.Enqueue(new RequestScene(SafeScene, null));
        else if (requests.Count == 0)
            manager.ModalDialogsManager!.ShowProcessingErrorDialog(FailCode);
    }
}
