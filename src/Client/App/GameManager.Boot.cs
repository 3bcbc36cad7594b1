using Emberhold.Client.App.Boot;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

// The boot sequence and restarts.
public sealed partial class GameManager
{
    const string LifecyclePhase = "app.lifecycle_phase";
    const string DefaultFailCode = "99";

    /// <summary>Error codes shown to the player, which tell support the step that failed.</summary>
    static readonly Dictionary<string, string> BootStepFailCodes = new()
    {
        ["assets_load"] = "01",
        ["load_config"] = "02",
        ["patch_note_loading"] = "03",
        ["host_connection"] = "04",
        ["load_references"] = "05",
        ["load_player"] = "14",
        ["engine_init"] = "16",
        ["start_scene_initialization"] = "17",
    };

    static readonly HashSet<string> NetworkBootSteps =
    [
        "load_config",
        "host_connection",
        "load_references",
        "load_player",
    ];

    /// <summary>Creates the managers, queues the boot steps and starts the loader.</summary>
    public void StartGame()
    {
        ReadSettings();
        CreateManagers();
        StartTelemetry();
        AnalyticsManager.SendLoadStepTrack("step_00", "start_game", "started");
        SubscribeToApplication();
        gameLoop = new GameLoop(this);
        GameLoader.Progress += LoadManager.SetLoadStepProgress;
        GameLoader.Completed += OnLoadCompleted;
        GameLoader.BootFailed += OnBootFailed;
        GameLoader.StepDone += static (stepId, _) => AnalyticsService.SetLogKey("boot.last_step", stepId);
        GameSceneManager.OnSceneLoaded += ModalDialogsManager!.ConnectionLostDialog.CheckClosed;
        var isFirstScene = true;
        GameSceneManager.OnSceneLoaded += () =>
        {
            // Not shown at the start of a session, only on a return home, and never above an open dialog.
            if (
                !isFirstScene
                && GameSceneManager.CurrentScene?.SceneController
                    is BattleController { IsHome: true, Character.IsDead: false }
                && !ModelView.DialogsModel.IsAnyOpen
            )
                DailySupply.TryShowOnce();
            isFirstScene = false;
        };
        Context.IsFirstLaunch = World.Preferences.GetInt(ShowLicenceDialogStep.Preference) < 1;
        Queue(
            new EnableSendingSavesStep(this, false),
            new AssetsLoadStep(this),
            new FactoryManagerInitStep(),
            new AdsManagerInitStep(this),
            new LoadManagerInitStep(this),
            new ModalDialogsManagerInitStep(this),
            new ConfirmSystemRequirementsStep(this),
            new ShowLicenceDialogStep(this),
            new RequestManagerInitStep(this),
            new LoadConfigStep(this),
            new FrameStatsGateResolveStep(this),
            new BetaModeResolveStep(this),
            new BetaSaveMigrationStep(this),
            new FtueDialogStep(this),
            new EngineServicesInitStep(this),
            new ApplyConfigDataToManagersStep(this),
            new PatchNoteResolveStep(this),
            new HostConnectionStep(this),
            new LoadReferencesStep(this),
            new PromoTransactionsObserverStep(this),
            new LoadPlayerStep(this),
            new GameEventBusInitStep(),
            new InitNotificationsStep(this),
            new EngineInitializationStep(this),
            new QuestAssistServiceInitStep(this),
            new PaymentsManagerInitStep(this),
            new UseUnusedTransactionsStep(this),
            new SocialServicesInitializationStep(this),
            new IdfaStep(this),
            new AttributionInitializationStep(this),
            new PrepareDailyLoginSupplyDialogStep(DailySupply),
            new StartSceneInitializationStep(this),
            new EnableSendingSavesStep(this, true),
            new DeepLinkingInitializationStep(this)
        );
        AnalyticsManager.SendLoadStepTrack("step_00", "start_game", "prepared");
        GameLoader.Load();
    }

    public void RestartScene()
    {
        PrepareRestart();
        Queue(new StopBattleStep(this), new StartSceneInitializationStep(this));
        GameLoader.Load();
    }

    public void ReloadProgress(DataNode save)
    {
        AnalyticsService.TrackClientLog("GameManager::ReloadProgress()");
        PrepareRestart();
        Queue(
            new StopBattleStep(this),
            new ReloadPlayerStep(this, save),
            new GameEventBusInitStep(),
            new EngineInitializationStep(this),
            new QuestAssistServiceInitStep(this),
            new SocialServicesInitializationStep(this),
            new StartSceneInitializationStep(this)
        );
        GameLoader.Load();
    }

    /// <summary>Downloads the static data again and reloads the current player against it.</summary>
    public void ReloadReferences()
    {
        PrepareRestart();
        Queue(
            new StopBattleStep(this),
            new LoadReferencesStep(this),
            new ReloadPlayerFromSaveStep(this),
            new EngineInitializationStep(this),
            new QuestAssistServiceInitStep(this),
            new SocialServicesInitializationStep(this),
            new StartSceneInitializationStep(this)
        );
        GameLoader.Load();
    }

    public async Task UnloadScene()
    {
        // Dialogs outside the scenes belong to the current player too.
        AnalyticsService.RunIsolated(DialogsManager.DialogsController.HideDialog);
        var unloaded = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        GameSceneManager.OnUnloadScene += unloaded.SetResult;
        GameSceneManager.UnloadScene();
        await unloaded.Task;
        GameSceneManager.OnUnloadScene -= unloaded.SetResult;
    }

    /// <summary>
    /// Handles unrecoverable state: pauses the game and blocks saving, so the last good save survives.
    /// </summary>
    public void Panic()
    {
        CryptoManager.SetHardPreventSave(true);
        CryptoManager.SetAutoSaveEnabled(false);
        PauseService.Acquire();
        ModalDialogsManager!.ShowProcessingErrorDialog(null);
    }

    internal PlayerLoader NewPlayerLoader() =>
        new(CryptoManager, AuthenticationManager, References, AnalyticsManager, ModalDialogsManager!);

    void Queue(params ReadOnlySpan<GameLoadStep> steps)
    {
        foreach (var step in steps)
            GameLoader.AddLoadStep(step);
    }

    void PrepareRestart()
    {
        LoadCompleted = false;
        AnalyticsService.RunIsolated(DialogsManager.DialogsController.HideDialog);
        AnalyticsService.SetLogKey(LifecyclePhase, "init");
    }

    void OnLoadCompleted()
    {
        LoadCompleted = Context.WasPlayed = true;
        AnalyticsService.SetLogKey(LifecyclePhase, "gameplay");
        AnalyticsService.TrackClientLog($"Loaded in {GameLoader.LastLoadTotalMs} ms");
    }

    void OnBootFailed(string stepId, string reason)
    {
        AnalyticsService.TrackClientError($"boot_failed step:{stepId} reason:{reason}");
        ShowBootFailure(stepId).Forget();
    }

    /// <summary>Waits for open dialogs to close first: they explain the failure better than the generic one.</summary>
    async Task ShowBootFailure(string stepId)
    {
        while (ModelView.DialogsModel.CurrentOverlayDialogs.Count > 0)
            await Frame.Next();
        var failCode = BootStepFailCodes.GetValueOrDefault(stepId, DefaultFailCode);
        if (NetworkBootSteps.Contains(stepId))
            ModalDialogsManager!.ShowConnectionNotFoundDialog(failCode);
        else
            ModalDialogsManager!.ShowProcessingErrorDialog(failCode);
    }
}
