using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Events;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Frames;

namespace Emberhold.Client.App.Boot;

// The game is built from the save, and begins.

/// <summary>Another player takes the place of the present one, with what the server told of him.</summary>
public sealed class ReloadPlayerStep(GameManager manager, DataNode answer) : GameLoadStep
{
    public override string StepId => "reload_player_from_json";

    protected override Task<StepResult> RunAsync()
    {
        manager.CryptoManager.Dispose();
        manager.CryptoManager.Init(manager);
        if (manager.NewPlayerLoader().Reload(answer, manager.TsNow) is not { } save)
            return Task.FromResult(StepResult.Fatal("no_player"));
        manager.Context.LoadedPlayer = new LoadedPlayer(save, answer, default);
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

/// <summary>Builds the game from the save, in stages: each has a frame of its own, so that the loading screen moves on.</summary>
public sealed class EngineInitializationStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "engine_init";

    protected override async Task<StepResult> RunAsync()
    {
        var context = manager.Context;
        var save = context.LoadedPlayer!.Save;
        manager.DayNightTimeManager.Init(manager);
        manager.ObjectsCacheManager.Init(manager);
        context.Timers = new Timers(manager.TsNow);
        context.EntityContext = new EntityContext(manager.References, manager.ModelView, manager.TsNow);
        await manager.GcStrategy.CollectAt(GcPoint.BootEngineInit);

        manager.PlayersManager.Init(context.EntityContext, save.TryGetNode("player"), GameManager.ApplicationVersion);
        manager.AnalyticsManager.Init(manager, context.ConnectionInfo);
        if (CloudServicesAdapter.Instance.AnalyticsService is not null)
            manager.SessionEndTracker.Activate(manager.AnalyticsManager);
        await manager.GcStrategy.CollectAt(GcPoint.BootEngineInit);

        var login = manager.AuthenticationManager;
        if (manager.Player!.Uid != login.UidSocket)
            manager.Player.SetAuthSocket(login.UidSocket, login.AuthSocket!);
        manager.CryptoManager.SetSaveManagers(
            manager.PlayersManager,
            new KeptSaveManager(save.TryGetNode("locations")),
            new KeptSaveManager(save.TryGetNode("transactions"))
        );
        AnalyticsService.TrackClientLog($"{StepId}: locations and purchases are still to come; their saves are kept");
        login.SetInitedPlayer();
        await Frame.Next();

        manager.PlayersManager.OfferVersions();
        manager.DialogsManager.Init(manager);
        context.LoadedPlayer = null;
        manager.AnalyticsManager.SendLoadStepTrack("step_16", "engine_created_step", "complete");
        return StepResult.Success;
    }
}

/// <summary>Signs the player in where the system can. Nobody waits for it.</summary>
public sealed class SocialServicesInitializationStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "social_services_init";

    protected override void Run()
    {
        var (player, dialogs) = (manager.Player!, manager.ModalDialogsManager!);
        manager.SocialServices?.Dispose();
        manager.SocialServices = new SocialServices(
            new NoSignIn(),
            manager.RequestManager,
            manager.AuthenticationManager,
            manager,
            dialogs,
            dialogs,
            player.SocialConnect,
            () => player.Name
        );
        manager.SocialServices.Init().Forget();
    }
}

/// <summary>Leads into the first scene. Who died comes back to life there.</summary>
public sealed class StartSceneInitializationStep(GameManager manager) : GameLoadStep
{
    const string FirstScene = "clearing";
    const string FirstServer = "global_server";

    public override string StepId => "start_scene_initialization";

    protected override async Task<StepResult> RunAsync()
    {
        var player = manager.Player!;
        if (player.Character.IsDead)
            player.ReviveCharacter();
        if (player.ServerName == "")
        {
            await manager.FirstLooks.Finish(player);
            // He has chosen to go on with another progress, which begins the scene itself.
            if (manager.AuthenticationManager.IsReloading)
                return StepResult.Success;
            player.SetServerId(FirstServer);
        }
        AnalyticsService.TrackClientLog($"{StepId}: home and the map are still to come");
        manager.GameSceneManager.SwitchLevel(FirstScene);
        return StepResult.Success;
    }
}
