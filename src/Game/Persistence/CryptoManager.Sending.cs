using System.Globalization;
using System.Text;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

// Uploads staged saves to the server.
public sealed partial class CryptoManager
{
    /// <summary>Minimum interval between uploads, in milliseconds.</summary>
    const double SaveRequestCooldown = 10_000;

    const double LoadLockRetryDelay = 1_000;
    const int MaxSendAttempts = 3;

    /// <summary>An embedded server is only slow while the machine is busy.</summary>
    readonly TimeSpan finalUploadTimeout = TimeSpan.FromSeconds(build.IsServerEmbedded ? 5 : 1.5);

    readonly SemaphoreSlim sendSemaphore = new(1, 1);
    double cooldownEnd;
    double nextSendAttempt;
    int failedSends;
    bool keepServerSave;

    /// <summary>Raised with the save marker when the server confirms an upload.</summary>
    public event Action<double>? OnSavePushedToServer;

    public double LastConfirmedSaveMarker { get; private set; }

    /// <summary>Number of saves written since the server last had the newest one.</summary>
    public int UnconfirmedSaves { get; private set; }

    bool CanSendNow =>
        staged is not null && !keepServerSave && now.Get > nextSendAttempt && sendSemaphore.CurrentCount > 0;

    /// <summary>Disables uploads for this run, so that a corrupt server save can still be repaired.</summary>
    public void KeepServerSave() => keepServerSave = true;

    /// <summary>Uploads the staged save, unless the cooldown is active.</summary>
    /// <param name="forceAwait">Waits for a running upload instead of returning false.</param>
    /// <param name="maxSendAttempts">Attempts after unexplained errors. A lock or cooldown ends the call at once.</param>
    /// <returns>True if the server confirmed it.</returns>
    public Task<bool> TrySendSaveToServer(bool forceAwait, int maxSendAttempts = MaxSendAttempts) =>
        TrySend(forceAwait, maxSendAttempts, isLast: false);

    /// <summary>
    /// Uploads the final save on exit, even if no upload is scheduled, and ignoring the cooldown. Waits a few seconds at
    /// most.
    /// </summary>
    public async Task SendBeforeClosing()
    {
        if (!sendToServerEnabled || IsHardPrevented)
            return;
        try
        {
            await TrySend(forceAwait: true, maxAttempts: 1, isLast: true).WaitAsync(finalUploadTimeout, time);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "The final save upload failed");
        }
    }

    async Task<bool> TrySend(bool forceAwait, int maxAttempts, bool isLast)
    {
        if (BetaMode.IsActive)
        {
            IsUploadScheduled = false;
            AnalyticsService.TrackClientLog("CryptoManager::TrySendSaveToServer suppressed in beta mode");
            return false;
        }
        if (keepServerSave || staged is null || !await sendSemaphore.WaitAsync(forceAwait ? Timeout.Infinite : 0))
            return false;
        try
        {
            return await SendWithRetries(maxAttempts, isLast);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return false;
        }
        finally
        {
            sendSemaphore.Release();
        }
    }

    async Task<bool> SendWithRetries(int maxAttempts, bool isLast)
    {
        // Counts the attempts for one marker: a save staged in between starts over.
        (double Marker, int Attempt, bool AllOtherError) cycle = default;
        for (var attempt = 1; attempt <= maxAttempts; attempt++)
        {
            if (attempt > 1)
                await Task.Delay(TimeSpan.FromMilliseconds(Backoff(attempt - 1)), time);
            if (GetStagedSave() is not { } save)
                return false;
            // Copy the fields: the snapshot is recycled once a newer save is staged.
            var (uid, marker, stagedAt) = (save.Uid, save.Marker, save.Time);
            cycle = cycle.Marker == marker ? (marker, cycle.Attempt + 1, cycle.AllOtherError) : (marker, 1, true);

            AnalyticsService.TrackClientLog($"Send save attempt {attempt}");
            var result =
                isLast || now.Get > cooldownEnd ? await SendSaveToServerAsync(save) : SaveResult.ClientCooldown;
            AnalyticsService.TrackClientLog($"Send save attempt {attempt} result: {result}");
            if (uid != player?.Uid)
            {
                AnalyticsService.TrackClientLog(
                    $"CryptoManager::TrySendSaveToServer ack ignored, uid switched: '{uid}/{player?.Uid}'"
                );
                return false;
            }

            ApplyResult(result, marker);
            cycle.AllOtherError &= result == SaveResult.OtherError;
            if (result == SaveResult.InvalidChecksum)
                AnalyticsService.TrackSaveSendFailed("invalid_checksum", cycle.Attempt, now.Get - stagedAt);
            else if (cycle.AllOtherError && cycle.Attempt == maxAttempts)
                AnalyticsService.TrackSaveSendFailed("retries_exhausted", cycle.Attempt, now.Get - stagedAt);
            if (result is not (SaveResult.OtherError or SaveResult.RequestException))
                return result == SaveResult.Success;
        }
        return false;
    }

    /// <summary>Returns the staged save if it belongs to the current player, and drops it otherwise.</summary>
    SaveSnapshot? GetStagedSave()
    {
        if (staged is null)
        {
            AnalyticsService.TrackClientLog("CryptoManager::TrySendSaveToServer staged save cleared mid-cycle");
        }
        else if (staged.Uid != player?.Uid)
        {
            AnalyticsService.TrackClientLog(
                $"CryptoManager::TrySendSaveToServer different uid: '{staged.Uid}/{player?.Uid}'"
            );
            ResetPlayerScopedSaveState();
        }
        return staged;
    }

    async Task<SaveResult> SendSaveToServerAsync(SaveSnapshot save)
    {
        try
        {
            var response = await requests.SendRequestAsync(
                "save",
                new Dictionary<string, string>
                {
                    ["data"] = Encoding.ASCII.GetString(save.Packed),
                    ["crc"] = build.SpecInfo.ToString(CultureInfo.InvariantCulture),
                    ["uid"] = save.Uid,
                }
            );
            return response.Error switch
            {
                _ when response.Success => SaveResult.Success,
                "cooldown" => SaveResult.ServerCooldown,
                "save_lock" => SaveResult.WriteLock,
                "load_lock" or "migration_lock" => SaveResult.ReadLock,
                "invalid_checksum" => SaveResult.InvalidChecksum,
                _ => SaveResult.OtherError,
            };
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "CryptoManager::SendSaveToServerAsync Error");
            return SaveResult.RequestException;
        }
    }

    void ApplyResult(SaveResult result, double marker)
    {
        nextSendAttempt = result switch
        {
            SaveResult.ClientCooldown => cooldownEnd,
            SaveResult.Success or SaveResult.ServerCooldown or SaveResult.WriteLock => now.Get + SaveRequestCooldown,
            SaveResult.ReadLock => now.Get + LoadLockRetryDelay,
            _ => now.Get + Backoff(++failedSends),
        };
        if (result == SaveResult.Success)
        {
            OnConfirmed(marker);
        }
        else if (result == SaveResult.InvalidChecksum && staged?.Marker == marker)
        {
            // The snapshot may be corrupt, so write a fresh one.
            staged = null;
            Dirty = true;
        }
    }

    /// <summary>Quadratic backoff in milliseconds.</summary>
    static double Backoff(int failures) => Math.Min(200.0 * failures * failures, MaxRetryDelay);

    void OnConfirmed(double marker)
    {
        failedSends = 0;
        cooldownEnd = now.Get + SaveRequestCooldown;
        LastConfirmedSaveMarker = Math.Max(LastConfirmedSaveMarker, marker);
        // If a newer save was staged meanwhile, it stays queued.
        if (staged?.Marker == marker)
        {
            (staged, spare) = (null, spare ?? staged);
            IsUploadScheduled = false;
            UnconfirmedSaves = 0;
        }
        OnSavePushedToServer?.Invoke(marker);
    }

    enum SaveResult
    {
        Success,
        ClientCooldown,
        ServerCooldown,
        WriteLock,
        ReadLock,
        InvalidChecksum,
        OtherError,
        RequestException,
    }
}
