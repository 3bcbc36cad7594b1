using Emberhold.Client.App.Notifications;
using Emberhold.Client.App.Telemetry;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Shop;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Boot;

public sealed class AdsManagerInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "ads_manager_init";

    protected override void Run() =>
        manager.AdsManager = new AdsManager(manager, manager.AnalyticsManager, new NoRewardedVideos());
}

/// <summary>Waits for the reporting services. The boot continues whether or not they start.</summary>
public sealed class EngineServicesInitStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "engine_services_init";

    protected override bool CanBlockBoot => false;

    protected override async Task<StepResult> RunAsync()
    {
        var services = CloudServicesAdapter.Instance;
        await services.InitAwaiter!;
        manager.Context.EngineServicesInitOk = services.IsInitialized;
        return StepResult.Success;
    }
}

/// <summary>Resolves whether this run reports frame statistics.</summary>
public sealed class FrameStatsGateResolveStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "frame_stats_gate_resolve";

    protected override bool CanBlockBoot => false;

    protected override void Run() => manager.FrameMeasurement.Gate.Resolve(manager.Context.ConnectionInfo);
}

/// <summary>Sets up the notifications shown while the game is closed.</summary>
public sealed class InitNotificationsStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "init_notifications_step";

    protected override void Run()
    {
        var world = manager.World;
        var notifications = new NotificationsManager(
            world.Preferences,
            manager.References.Notifications,
            new LoggedNotifications(world.Time.Provider)
        );
        var workbenches = WorkbenchNotification.CreateAll(
            manager.References.Notifications,
            () => manager.LocationsManager.GlobalMap.TryGetLoadedLocation(LocationModel.HomeId)
        );
        foreach (var notification in workbenches)
            notifications.AddNotification(notification);
        notifications.AddNotification(new HordeNotification(manager));
        notifications.AddNotification(new MapWalkNotification(manager));
        notifications.AddNotification(new BunkerResetNotification(manager));
        notifications.AddNotification(new DeferredSetInboxNotification(manager));
        manager.NotificationsManager = notifications;
        // Not awaited: the permission prompt can stay open indefinitely.
        notifications.Init().Forget();
    }
}

/// <summary>Shows the ad tracking consent prompt, on platforms that have one.</summary>
public sealed class IdfaStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "IDFA";

    protected override void Run()
    {
        var model = manager.ModelView.IdfaModel;
        using var controller = new IdfaController(
            model,
            manager.World.Preferences,
            manager.Player!.BoolFlags,
            new IdfaManager()
        );
        model.Show();
    }
}

/// <summary>Starts install attribution.</summary>
public sealed class AttributionInitializationStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "attribution_init";

    protected override void Run()
    {
        manager.AnalyticsManager.StartAttribution(manager.AuthenticationManager.UidSocket);
        manager.PlayersManager.OfferVersions();
    }
}

/// <summary>Builds the daily supply calendar behind the loading screen. Never fails the boot.</summary>
public sealed class PrepareDailyLoginSupplyDialogStep(DailyLoginSupplyDialogStartup startup) : GameLoadStepSync
{
    public override string StepId => "prepare_daily_login_supply_dialog";

    protected override bool CanBlockBoot => false;

    protected override void Run() => startup.Prepare();
}

/// <summary>Last boot step: enables deep links.</summary>
public sealed class DeepLinkingInitializationStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "deep_link_init";

    protected override void Run() => manager.DeepLinkingManager.Init();
}
