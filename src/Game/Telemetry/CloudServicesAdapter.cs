using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// Starts the reporting services, at most once per process. They write to the local log, and the game runs without
/// them.
/// </summary>
/// <param name="isAvailable">Checks whether they can be used on this machine.</param>
public sealed class CloudServicesAdapter(Func<Task<bool>>? isAvailable = null)
{
    static readonly CloudServicesAdapter Shared = new();
    static readonly AsyncLocal<CloudServicesAdapter?> Replaced = new();

    /// <summary>Setting it affects the calling thread and the tasks and threads that it starts.</summary>
    public static CloudServicesAdapter Instance
    {
        get => Replaced.Value ?? Shared;
        set => Replaced.Value = value;
    }

    public bool IsInitialized { get; private set; }

    /// <summary>
    /// Null before <see cref="Init"/>. Completes when the services have started or are known to be unavailable.
    /// </summary>
    public Task? InitAwaiter { get; private set; }

    public CrashReportService? CrashReportService { get; private set; }

    public CloudAnalyticsService? AnalyticsService { get; private set; }

    public RemoteConfigService? RemoteConfigService { get; private set; }

    internal PendingAnalyticsKeys PendingKeys { get; } = new();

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
                Log.Error("Reporting services are not available");
                return;
            }
        }
        catch (Exception exception)
        {
            Log.Error("Availability check of the reporting services failed", exception);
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
