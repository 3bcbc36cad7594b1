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
    const int FailuresBeforeReport = 3;

    static readonly TimeSpan FinalUploadTimeout = TimeSpan.FromSeconds(1.5);

    readonly SemaphoreSlim sendSemaphore = new(1, 1);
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
    /// <returns>True if the server confirmed it.</returns>
    public Task<bool> TrySendSaveToServer(bool forceAwait) => TrySend(forceAwait, isLast: false);

    /// <summary>
    /// Uploads the final save on exit, even if no upload is scheduled, and ignoring the cooldown. Waits at most 1.5
    /// seconds.
    /// </summary>
    public async Task SendBeforeClosing()
    {
        if (!sendToServerEnabled || hardPreventSave)
            return;
        try
        {
            await TrySend(forceAwait: true, isLast: true).WaitAsync(FinalUploadTimeout, time);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "The final save upload failed");
        }
    }

    async Task<bool> TrySend(bool forceAwait, bool isLast)
    {
        if (keepServerSave || !await sendSemaphore.WaitAsync(forceAwait ? Timeout.Infinite : 0))
            return false;
        try
        {
            return staged is { } save && (isLast || now.Get > nextSendAttempt) && await Send(save);
        }
        finally
        {
            sendSemaphore.Release();
        }
    }

    async Task<bool> Send(SaveSnapshot save)
    {
        if (save.Uid != player?.Uid)
        {
            ResetPlayerScopedSaveState();
            return false;
        }
        // Copy the fields: the snapshot is recycled once a newer save is staged.
        var (uid, marker, time) = (save.Uid, save.Marker, save.Time);
        nextSendAttempt = now.Get + SaveRequestCooldown;
        var response = await requests.SendRequestAsync(
            "save",
            new Dictionary<string, string>
            {
                ["data"] = Encoding.ASCII.GetString(save.Packed),
                ["crc"] = build.SpecInfo.ToString(CultureInfo.InvariantCulture),
                ["uid"] = uid,
            }
        );
        if (uid != player?.Uid)
        {
            AnalyticsService.TrackClientLog("Ignoring a save response for the previous player");
            return false;
        }
        if (response.Success)
            OnConfirmed(marker);
        else
            OnRejected(response.Error, marker, now.Get - time);
        return response.Success;
    }

    void OnConfirmed(double marker)
    {
        failedSends = 0;
        nextSendAttempt = now.Get + SaveRequestCooldown;
        LastConfirmedSaveMarker = Math.Max(LastConfirmedSaveMarker, marker);
        // If a newer save was staged meanwhile, it stays queued.
        if (staged?.Marker == marker)
        {
            (staged, spare) = (null, spare ?? staged);
            sendToServer = false;
            UnconfirmedSaves = 0;
        }
        OnSavePushedToServer?.Invoke(marker);
    }

    void OnRejected(string reason, double marker, double age)
    {
        switch (reason)
        {
            case "cooldown" or "save_lock":
                nextSendAttempt = now.Get + SaveRequestCooldown;
                return;
            case "load_lock" or "migration_lock":
                nextSendAttempt = now.Get + LoadLockRetryDelay;
                return;
        }
        failedSends++;
        nextSendAttempt = now.Get + Math.Min(failedSends * failedSends * 200, MaxRetryDelay);
        if (reason == "invalid_checksum")
        {
            AnalyticsService.TrackSaveSendFailed(reason, failedSends, age);
            // The snapshot may be corrupt, so write a fresh one.
            if (staged?.Marker == marker)
            {
                staged = null;
                Dirty = true;
            }
        }
        else if (failedSends == FailuresBeforeReport)
        {
            AnalyticsService.TrackSaveSendFailed("retries_exhausted", failedSends, age);
        }
    }
}
