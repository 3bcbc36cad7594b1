using Emberhold.Client.App.Notifications;
using Emberhold.Client.App.Telemetry;
using Emberhold.Client.App.Telemetry.Frames;
using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Hosting;

namespace Emberhold.Client.App;

// Session telemetry and platform services.
public sealed partial class GameManager
{
    SceneLoadReporter? sceneLoadReporter;

    public SessionEndTracker SessionEndTracker { get; private set; } = null!;

    public BootTimingReporter BootTimingReporter { get; private set; } = null!;

    public FrameMeasurement FrameMeasurement { get; private set; } = null!;

    public DeepLinkingManager DeepLinkingManager => field ??= new DeepLinkingManager(this);

    /// <summary>Null until the static data is loaded.</summary>
    public NotificationsManager? NotificationsManager { get; set; }

    /// <summary>True while a key, button or stick is held.</summary>
    bool HasActivity
    {
        get
        {
            const float deadZone = 0.15f;
            var input = World.Input;
            return input.IsAnythingHeld
                || Math.Abs(input.Axis(PadAxis.LeftX)) > deadZone
                || Math.Abs(input.Axis(PadAxis.LeftY)) > deadZone;
        }
    }

    /// <summary>Describes what the character does while the player is idle.</summary>
    string IdleSubtype =>
        Player is null ? ""
        : Player.Character.States.TryGetValue("auto", out var auto) && auto.Activated ? "auto_active"
        : "unattended";

    /// <summary>Called when the loading screen has been hidden.</summary>
    /// <param name="durationMs">Duration of the transition.</param>
    public void OnSceneShown(string sceneId, long durationMs)
    {
        // Stages run without telemetry and login.
        if (BootTimingReporter is null)
            return;
        AuthenticationManager.SetInitedPlayer();
        sceneLoadReporter ??= new SceneLoadReporter(AnalyticsManager, World.Preferences);
        // The scene is already shown, so failures here must not abort the transition.
        AnalyticsService.RunIsolated(
            () => BootTimingReporter.OnSceneShown(sceneId, durationMs),
            () =>
                sceneLoadReporter.TrackSceneLoad(
                    PlayersManager.Uid,
                    Build.Version,
                    sceneId,
                    AnalyticsManager.VisitedLocation,
                    durationMs,
                    (long)(World.Time.RealNow * 1000),
                    Context.ConnectionInfo
                ),
            DeepLinkingManager.InvokeAllDeepLinks
        );
    }

    void StartTelemetry()
    {
        CloudServicesAdapter.Instance.Init();
        AnalyticsService.SetGlobalKey("build_number", $"{Build.Version}");
        AnalyticsService.SetGlobalKey("device_perf_code", $"{SystemInfo.DevicePerfCode}");
        AnalyticsService.SetGlobalKey("device_ram_mb", $"{SystemInfo.SystemMemorySize}");
        AnalyticsService.SetLogKey("gfx_api", World.Graphics.IsOpen ? "opengl" : "none");
        BootTimingReporter = new BootTimingReporter(this);
        AnalyticsManager.LocationMeasurement = FrameMeasurement = new FrameMeasurement(this);
        SessionEndTracker = new SessionEndTracker(
            World.Preferences,
            World.Time.Provider,
            () => CryptoManager.UnconfirmedSaves
        );
        GameLoader.Completed += () => BootTimingReporter.OnGameLoaderComplete(GameLoader);
    }
}
