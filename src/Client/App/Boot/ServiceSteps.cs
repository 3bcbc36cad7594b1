using Emberhold.Client.App.Notifications;
using Emberhold.Platform.Frames;

namespace Emberhold.Client.App.Boot;

/// <summary>Whether this run tells what its frames cost.</summary>
public sealed class FrameStatsGateResolveStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "frame_stats_gate_resolve";

    protected override void Run() => manager.FrameMeasurement.Gate.Resolve(manager.Context.ConnectionInfo);
}

/// <summary>What the player can be told while the game is closed.</summary>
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
        notifications.AddNotification(new BunkerResetNotification(manager));
        manager.NotificationsManager = notifications;
        // The player may take his time to allow it.
        notifications.Init().Forget();
    }
}

/// <summary>The last one: now links can lead to something.</summary>
public sealed class DeepLinkInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "deep_link_init";

    protected override void Run() => manager.DeepLinkingManager.Init();
}
