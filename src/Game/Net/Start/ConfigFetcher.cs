using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;

namespace Emberhold.Game.Net.Start;

public interface IConfigRequestSender
{
    /// <summary>Cancellation ends the wait immediately.</summary>
    Task<IRequestResult> SendAsync(string address, float timeoutSeconds, CancellationToken token);
}

/// <summary>
/// Fetches the start configuration with hedged requests: the fallback URLs start after a short delay, so a healthy
/// server costs one request and a dead one only that delay.
/// </summary>
public sealed class ConfigFetcher(
    IConfigRequestSender sender,
    IReadOnlyList<string> urls,
    TimeProvider time,
    float requestTimeoutSeconds = ConfigFetcher.DefaultRequestTimeoutSeconds
)
{
    public const float DefaultRequestTimeoutSeconds = 3;
    static readonly TimeSpan HedgeDelay = TimeSpan.FromSeconds(1);

    /// <summary>Returns null if no URL returned a JSON object.</summary>
    public async Task<DataNode?> FetchAsync()
    {
        var outcomes = new ConfigFetchOutcomes(urls.Count);
        var start = time.GetTimestamp();
        using var won = new CancellationTokenSource();
        await Task.WhenAll(urls.Select((_, index) => RunUrlAsync(index, outcomes, won)));
        Report(outcomes, (long)time.GetElapsedTime(start).TotalMilliseconds);
        return outcomes.WinningConfig;
    }

    static void Report(ConfigFetchOutcomes outcomes, long totalMs)
    {
        try
        {
            AnalyticsService.TrackConfigLoad(outcomes.ComposeFields(totalMs));
        }
        catch (Exception exception)
        {
            // A failed report must not block startup.
            AnalyticsService.SetLogKey("config_load.emit_failed", exception.GetType().Name);
        }
    }

    async Task RunUrlAsync(int index, ConfigFetchOutcomes outcomes, CancellationTokenSource won)
    {
        long? start = null;
        try
        {
            if (index > 0)
                await Task.Delay(HedgeDelay, time, won.Token);
            won.Token.ThrowIfCancellationRequested();
            start = time.GetTimestamp();
            var result = await sender.SendAsync(urls[index], requestTimeoutSeconds, won.Token);
            if (outcomes.Record(index, result, Elapsed()))
                won.Cancel();
        }
        catch (OperationCanceledException)
        {
            if (start != null)
                outcomes.MarkSuperseded(index, Elapsed());
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            outcomes.MarkFailed(index, Elapsed(), NetFetchReason.CannotConnect);
        }

        long Elapsed() => start is { } since ? (long)time.GetElapsedTime(since).TotalMilliseconds : 0;
    }
}
