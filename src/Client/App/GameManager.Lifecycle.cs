using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Frames;

namespace Emberhold.Client.App;

// The window is minimised, brought back and closed.
public sealed partial class GameManager
{
    ApplicationPauseResolver pauseResolver = null!;

    /// <summary>Counts pauses and returns: a return is dealt with a frame later, unless another pause came before that.</summary>
    int applicationPauseVersion;

    internal BetaDeeplinkHandler BetaLinks => field ??= new BetaDeeplinkHandler(this);

    /// <summary>Seconds away after which the scene begins anew.</summary>
    public int PauseTime { get; init; } = 60;

    /// <summary>One that fails must not keep the others from being done.</summary>
    internal static void DoAll(params ReadOnlySpan<Action> actions)
    {
        foreach (var action in actions)
            try
            {
                action();
            }
            catch (Exception fault)
            {
                AnalyticsService.TrackException(fault);
            }
    }

    void FollowApplication()
    {
        pauseResolver = new ApplicationPauseResolver(this);
        var application = World.Application;
        application.Paused += OnApplicationPause;
        application.Quitting += closing => closing.Wait(Quit());
        application.LowMemory += static () =>
        {
            AnalyticsService.SetLogKey("low_memory", "true");
            AnalyticsService.TrackClientLog("Low Memory event received");
        };
        World.Screen.Resized += () =>
            AnalyticsService.TrackClientLog($"Resolution changed on {World.Screen.Size.X}x{World.Screen.Size.Y}");
        application.LinkOpened += OnLinkOpened;
        if (application.StartLink is not { } link)
            return;
        AnalyticsService.TrackClientLog($"DeepLink cold start: '{WithoutSecrets(link)}'");
        BetaLinks.HandleStart(link);
        DeepLinkingManager.Handle(link);
    }

    void OnApplicationPause(bool isPaused)
    {
        applicationPauseVersion++;
        AnalyticsService.TrackClientLog($"GameManager::OnApplicationPause({isPaused})");
        if (!isPaused)
        {
            ResumeAfterFirstFrame(applicationPauseVersion).Forget();
            return;
        }
        AnalyticsService.SetLogKey(LifecyclePhase, "shutdown");
        // First of all: the system may end a program that is not seen.
        DoAll(
            () => CryptoManager.SaveBeforeClosing().Forget(),
            pauseResolver.Pause,
            () => SessionEndTracker.OnPause(true, IdleSubtype),
            () => NotificationsManager?.OnPause(true),
            FrameMeasurement.Suspend
        );
    }

    async Task ResumeAfterFirstFrame(int version)
    {
        await Frame.Next();
        if (version != applicationPauseVersion)
            return;
        AnalyticsService.SetLogKey(LifecyclePhase, LoadCompleted ? "gameplay" : "init");
        DoAll(
            ModelView.SystemEventsModelView.ApplicationPaused,
            pauseResolver.Resume,
            () => SessionEndTracker.OnPause(false),
            () => NotificationsManager?.OnPause(false)
        );
    }

    /// <summary>The game stands still, is saved, and only then leaves the server.</summary>
    async Task Quit()
    {
        AnalyticsService.SetLogKey(LifecyclePhase, "shutdown");
        PauseService.Acquire();
        GameLoader.Abort();
        await CryptoManager.SaveBeforeClosing();
        if (RequestManager.BtlConnectManager is { IsAuthenticated: true } session)
        {
            // The game may have been minimised.
            session.Unpause();
            await CryptoManager.SendBeforeClosing();
        }
        DoAll(
            () =>
            {
                if (AnalyticsManager.VisitedLocation is { } location)
                    AnalyticsManager.LeaveLocation(location, "quit");
            },
            () => SessionEndTracker.OnQuit(IdleSubtype),
            AuthenticationManager.Dispose,
            World.Preferences.Save
        );
    }

    void OnLinkOpened(string link)
    {
        AnalyticsService.TrackClientLog($"DeepLink activated: '{WithoutSecrets(link)}'");
        BetaLinks.Handle(link);
        DeepLinkingManager.Handle(link);
    }

    /// <summary>What follows the path of a link may be the key of a tester.</summary>
    static string WithoutSecrets(string link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var uri) ? $"{uri.Scheme}://{uri.Host}{uri.AbsolutePath}" : "no link";
}
