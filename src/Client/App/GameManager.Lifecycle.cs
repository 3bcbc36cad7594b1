using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

// Application pause, resume, quit and links.
public sealed partial class GameManager
{
    const double SecondsToQuitUnsaved = 60;
    const int MaxFramesToDisconnect = 30;

    ApplicationPauseResolver pauseResolver = null!;
    double failedSaveWarnedAt = double.NegativeInfinity;

    /// <summary>
    /// Incremented on every pause and resume. A resume is handled one frame later and dropped if the version has
    /// changed.
    /// </summary>
    int applicationPauseVersion;

    internal BetaDeeplinkHandler BetaLinks => field ??= new BetaDeeplinkHandler(this);

    /// <summary>
    /// Pause length in seconds after which the scene restarts. The game stood still meanwhile, so it need not.
    /// </summary>
    public int PauseTime { get; set; } = int.MaxValue;

    void SubscribeToApplication()
    {
        pauseResolver = new ApplicationPauseResolver(this);
        var application = World.Application;
        application.Paused += OnApplicationPause;
        application.Quitting += closing => closing.Wait(Quit(closing));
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

    /// <summary>Stops play while the window is minimised. Loading continues.</summary>
    void StopTimeWhileMinimised()
    {
        var isStopped = World.Application.IsPaused && LoadCompleted && !GameSceneManager.IsSwitching;
        if (World.Time.IsStopped == isStopped)
            return;
        World.Time.IsStopped = isStopped;
        if (isStopped)
            RequestManager.StopUpdateTs();
        else
            RequestManager.StartUpdateTs(Context.TsNow!);
    }

    void OnApplicationPause(bool isPaused)
    {
        applicationPauseVersion++;
        StopTimeWhileMinimised();
        AnalyticsService.TrackClientLog($"GameManager::OnApplicationPause({isPaused})");
        if (!isPaused)
        {
            ResumeAfterFirstFrame(applicationPauseVersion).Forget();
            return;
        }
        AnalyticsService.SetLogKey(LifecyclePhase, "shutdown");
        // Save first: the OS may kill a background process.
        AnalyticsService.RunIsolated(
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
        AnalyticsService.RunIsolated(
            ModelView.SystemEventsModelView.ApplicationPaused,
            pauseResolver.Resume,
            () => SessionEndTracker.OnPause(false),
            () => NotificationsManager?.OnPause(false)
        );
    }

    /// <summary>
    /// Pauses the game, saves, uploads the save and then disconnects. If the save fails or takes too long, the player is told
    /// and the game goes on; quitting again within a minute ends it all the same.
    /// </summary>
    async Task Quit(Closing closing)
    {
        var pause = PauseService.Acquire();
        if (
            !await CryptoManager.SaveBeforeClosing()
            && LoadCompleted
            && !CryptoManager.IsHardPrevented
            && World.Time.Now - failedSaveWarnedAt > SecondsToQuitUnsaved
        )
        {
            failedSaveWarnedAt = World.Time.Now;
            closing.Cancel();
            PauseService.Release(pause);
            var isSlow = CryptoManager.IsSaveSerializing;
            ((IConnectionDialogs)ModalDialogsManager!).ShowMessage(
                World.Texts.Translate(isSlow ? "ui_save_slow_caption" : "ui_save_failed_caption"),
                World.Texts.Translate(isSlow ? "ui_save_slow_closing" : "ui_save_failed_closing")
            );
            return;
        }
        AnalyticsService.SetLogKey(LifecyclePhase, "shutdown");
        GameLoader.Abort();
        DailySupply.Dispose();
        if (RequestManager.BtlConnectManager is { IsAuthenticated: true })
            await CryptoManager.SendBeforeClosing();
        AnalyticsService.RunIsolated(
            () =>
            {
                if (AnalyticsManager.VisitedLocation is { } location)
                    AnalyticsManager.LeaveLocation(location, "quit");
            },
            () => SessionEndTracker.OnQuit(IdleSubtype),
            AuthenticationManager.Dispose,
            World.Preferences.Save
        );
        await AccountPreferences.Saved;
        // Without the goodbye the server would keep the player connected until a time-out.
        for (var frame = 0; frame < MaxFramesToDisconnect && IsConnected(); frame++)
            await Frame.Next();

        bool IsConnected() =>
            RequestManager.BtlConnectManager is { UdpUserWrapper.ConnectState: not UdpConnectState.Closed };
    }

    void OnLinkOpened(string link)
    {
        AnalyticsService.TrackClientLog($"DeepLink activated: '{WithoutSecrets(link)}'");
        BetaLinks.Handle(link);
        DeepLinkingManager.Handle(link);
    }

    /// <summary>Strips the query, which may contain a beta token.</summary>
    static string WithoutSecrets(string link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var uri) ? $"{uri.Scheme}://{uri.Host}{uri.AbsolutePath}" : "no link";
}
