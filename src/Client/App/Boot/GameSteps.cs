using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Boot;

// Boot steps that build the game from the save and enter the first scene.

/// <summary>Stops gameplay in the current scene before a restart.</summary>
public sealed class StopBattleStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "stop_battle";

    protected override async Task<StepResult> RunAsync()
    {
        // A scene that is stopped while it loads would never finish.
        while (manager.GameSceneManager.IsSwitching)
            await Frame.Next();
        manager.GameSceneManager.CurrentScene?.SceneController?.Stop();
        return StepResult.Success;
    }
}

/// <summary>Saves the current player and reloads it against new static data.</summary>
public sealed class ReloadPlayerFromSaveStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "reload_player_from_save";

    protected override async Task<StepResult> RunAsync()
    {
        await manager.UnloadScene();
        if (!await manager.CryptoManager.StartSaveAsync(forceAwait: true))
            return StepResult.Fatal("not_saved");
        manager.CryptoManager.Dispose();
        if (await manager.NewPlayerLoader().ReloadFromSave(manager.TsNow) is not { } save)
            return StepResult.Fatal("no_player");
        var purchases = manager.TransactionManager.Transactions.ToServerData();
        manager.Context.LoadedPlayer = new LoadedPlayer(save, purchases, default);
        manager.GameSceneManager.Dispose();
        manager.GameSceneManager.Init(manager);
        return StepResult.Success;
    }
}

/// <summary>Replaces the current player with the save in a server response.</summary>
public sealed class ReloadPlayerStep(GameManager manager, DataNode response) : GameLoadStep
{
    public override string StepId => "reload_player_from_json";

    protected override Task<StepResult> RunAsync()
    {
        manager.CryptoManager.Dispose();
        manager.CryptoManager.Init(manager);
        if (manager.NewPlayerLoader().Reload(response, manager.TsNow) is not { } save)
            return Task.FromResult(StepResult.Fatal("no_player"));
        manager.Context.LoadedPlayer = new LoadedPlayer(save, response, default);
        return Task.FromResult(StepResult.Success);
    }
}

public sealed class GameEventBusInitStep : GameLoadStepSync
{
    public override string StepId => "game_event_bus_init";

    protected override void Run()
    {
        if (GameEventBus.Instance is null)
            GameEventBus.Init();
    }
}

/// <summary>
/// Builds the game from the save, spread over several frames to keep the loading screen animating. A save that throws is
/// passed over for the next best.
/// </summary>
public sealed class EngineInitializationStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "engine_init";

    protected override async Task<StepResult> RunAsync()
    {
        var context = manager.Context;
        manager.DayNightTimeManager.Init(manager);
        manager.CacheManager.Init(manager);
        while (true)
            try
            {
                await BuildModels(context.LoadedPlayer!);
                break;
            }
            catch (Exception exception) when (context.PlayerLoader is not null)
            {
                // Drops the handlers of the unfinished player.
                GameEventBus.Init();
                if (context.PlayerLoader.LoadNext(exception) is not { } next)
                    return StepResult.Fatal("no_player");
                (context.LoadedPlayer, context.LoadedSaveContext) = (next, next.Context);
            }
        manager.CryptoManager.SetSaveManagers(
            manager.PlayersManager,
            manager.LocationsManager,
            manager.TransactionManager
        );
        context.PlayerLoader?.ShowNotices();
        (context.LoadedPlayer, context.PlayerLoader) = (null, null);
        var hasPaid = manager.TransactionManager.Transactions.ClientAppliedTransactions.Count > 0;
        AnalyticsService.SetGlobalKey("payer_status", hasPaid ? "payer" : "non_payer");
        await CollectGarbage();

        manager.PlayersManager.OfferVersions();
        manager.DialogsManager.Init(manager);
        manager.ModelView.Init(manager.References);
        if (!context.WasPlayed)
            manager.AnalyticsManager.SendLoadStepTrack("step_16", "engine_created_step", "complete");
        await CollectGarbage();
        return StepResult.Success;
    }

    async Task BuildModels(LoadedPlayer loaded)
    {
        var (context, save) = (manager.Context, loaded.Save);
        context.Timers = new Timers(manager.TsNow);
        context.PlayTimers = new Timers(manager.TsNow.PlayClock);
        context.EntityContext = new EntityContext(manager.References, manager.ModelView, manager.TsNow)
        {
            Timers = context.Timers,
        };
        await CollectGarbage();

        manager.PlayersManager.Init(
            context.EntityContext,
            save.TryGetNode("player"),
            GameManager.ApplicationVersion,
            created: () => manager.AnalyticsManager.Init(manager, context.ConnectionInfo)
        );
        if (CloudServicesAdapter.Instance.AnalyticsService is not null)
            manager.SessionEndTracker.Activate(manager.AnalyticsManager);
        await CollectGarbage();

        manager.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, manager.Player!.SavedHour);
        manager.LocationsManager.Init(manager.Player, save.TryGetNode("locations"));
        var login = manager.AuthenticationManager;
        if (
            manager.Player!.Uid != login.UidSocket
            || manager.Player.Auth != SessionCredential.ToToken(login.AuthSocket!)
        )
            manager.Player.SetAuthSocket(login.UidSocket, login.AuthSocket!);
        AnalyticsService.SetGlobalKey("user_id", login.UidSocket);
        manager.TransactionManager.LoadTransactions(manager.Player, loaded.ServerData, save);
    }

    Task CollectGarbage() => manager.GcStrategy.CollectAt(GcPoint.BootEngineInit);
}

public sealed class QuestAssistServiceInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "quest_assist_service_init";

    protected override void Run() => manager.StartQuests();
}

/// <summary>Starts the platform sign-in, where there is one, without waiting for it.</summary>
public sealed class SocialServicesInitializationStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "social_services_init";

    protected override void Run()
    {
        var (player, dialogs) = (manager.Player!, manager.ModalDialogsManager!);
        var isReload = manager.SocialServices is not null;
        manager.SocialServices?.Dispose();
        manager.SocialServices = new SocialServices(
            new NoSignIn(),
            manager.RequestManager,
            manager.AuthenticationManager,
            manager.AnalyticsManager,
            manager,
            dialogs,
            dialogs,
            player.SocialConnect,
            manager.AccountPreferences,
            () => player.Name
        );
        manager.SocialServices.Init(isReload).Forget();
    }
}

/// <summary>Enters the first scene, which revives a dead character.</summary>
public sealed class StartSceneInitializationStep(GameManager manager) : GameLoadStep
{
    internal const string FirstServer = "global_server";

    public override string StepId => "start_scene_initialization";

    protected override async Task<StepResult> RunAsync()
    {
        if (!manager.Context.WasPlayed)
            manager.AnalyticsManager.SendLoadStepTrack("step_17", "transactions_loaded_step", "complete");
        var player = manager.Player!;
        var sceneId = ChooseScene(player);
        if (player.ServerName == "")
        {
            await manager.InitialCustomization.Finish(player);
            // The player chose to load other progress, and that reload starts the scene itself.
            if (manager.AuthenticationManager.IsReloading)
                return StepResult.Success;
            player.SetServerId(FirstServer);
        }
        manager.GameSceneManager.SwitchLevel(sceneId);
        return StepResult.Success;
    }

    /// <summary>Lets the player choose a server, then enters the first scene. Needed once there is more than one server.</summary>
    public void ShowServerSelection()
    {
        var dialog = manager.ModalDialogsManager!.ServerSelectionDialogController;
        dialog.AddOnClosed(OnSelectServer);
        dialog.Show();
    }

    void OnSelectServer(string name)
    {
        var player = manager.Player!;
        player.SetServerId(name);
        manager.GameSceneManager.SwitchLevel(ChooseScene(player));
    }

    /// <summary>A dead player wakes at home. A restart never resumes a visit elsewhere: it continues on the map.</summary>
    string ChooseScene(Player player)
    {
        var (movement, locations) = (player.GlobalMapMovement, manager.LocationsManager);
        var (isDead, isAtHome) = (player.Character.IsDead, movement.InsideHomeLocation);
        if (!isAtHome && !isDead && movement.IsInsideLocation)
            locations.LeaveLocations();
        if (!isAtHome || isDead || !player.FirstSession)
            locations.SetAsCurrent(null);
        if (isDead)
        {
            player.SetRevive();
            movement.SetLocationToHome();
            locations.FreeMapLocation(movement.LastGlobalMapLocationDescription);
        }
        else if (isAtHome)
        {
            // A save during the load of the scene would otherwise put the player on the map at the next start.
            movement.MarkInside();
        }
        else
        {
            return GameSceneManager.MapScene;
        }
        return manager.References.LocationsView[locations.GetPlayerLocation().Id].Scene;
    }
}
