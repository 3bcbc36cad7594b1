using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// The services that reports go to. They start once a process or not at all; the game is played either way. Those of this
/// game write to its own log.
/// </summary>
/// <param name="isAvailable">Whether they can be used on this machine.</param>
public sealed class CloudServicesAdapter(Func<Task<bool>>? isAvailable = null)
{
    public static CloudServicesAdapter Instance { get; set; } = new();

    public bool IsInitialized { get; private set; }

    /// <summary>None before <see cref="Init"/>. Ends when the services are there or are known to be missing.</summary>
    public Task? InitAwaiter { get; private set; }

    public CrashReportService? CrashReportService { get; private set; }

    public CloudAnalyticsService? AnalyticsService { get; private set; }

    public RemoteConfigService? RemoteConfigService { get; private set; }

    public void Init()
    {
        if (IsInitialized)
            return;
        if (InitAwaiter is not null)
        {
            Log.Error("CloudServicesAdapter::Init() called while initialization is already in progress.");
            return;
        }
        InitAwaiter = Start();
    }

    async Task Start()
    {
        try
        {
            if (isAvailable is not null && !await isAvailable())
            {
                Log.Error("The services for reports are not available");
                return;
            }
        }
        catch (Exception fault)
        {
            Log.Error("The services for reports cannot be asked for", fault);
            return;
        }
        CrashReportService = new CrashReportService();
        AnalyticsService = new CloudAnalyticsService();
        Core.AnalyticsService.ApplyPendingKeys();
        RemoteConfigService = new RemoteConfigService();
        RemoteConfigService.Init();
        IsInitialized = true;
        Core.AnalyticsService.TrackClientLog("CloudServicesAdapter::Init() completed successfully.");
    }
}
