using Emberhold.Framework.Data;
using Emberhold.Framework.Files;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Persistence;

/// <summary>Result of writing a save.</summary>
/// <param name="Marker">Marker of the save; 0 if none was staged.</param>
public readonly record struct SaveStageResult(bool Success, double Marker);

// Serializes the models and writes the save to disk.
public sealed partial class CryptoManager
{
    const int MaxSaveAttempts = 3;
    const double MaxRetryDelay = 60_000;
    const int FailuresPerNotification = 20;

    readonly SemaphoreSlim saveSemaphore = new(1, 1);
    readonly SaveJob job = new();

    // Double buffering: the last save awaits upload, and the previous one's buffer is reused.
    SaveSnapshot? staged;
    SaveSnapshot? spare;
    long lastMarker;
    double nextSave;
    int failedSaves;

    public bool IsSaveSerializing { get; private set; }

    /// <summary>Save markers are strictly increasing sequence numbers.</summary>
    public double LastIssuedSaveMarker => lastMarker;

    /// <summary>Continues numbering from the highest marker on disk or on the server.</summary>
    public void InitializeSaveMarkers(LoadedSaveContext loaded)
    {
        var highest = Math.Max(Catalogue.NewestMarker, Math.Max(loaded.LocalSaveMarker, loaded.ServerSaveMarker));
        lastMarker = Math.Max(lastMarker, highest.ToLong());
        LastConfirmedSaveMarker = loaded.ServerSaveMarker;
    }

    /// <summary>Saves now.</summary>
    /// <param name="forceAwait">Waits for a running save instead of returning false.</param>
    /// <returns>True if the save reached the disk.</returns>
    public async Task<bool> StartSaveAsync(bool forceAwait) => (await Save(forceAwait)).Success;

    /// <summary>Saves now and schedules the upload.</summary>
    public async Task<SaveStageResult> ForceStageAndSendAsync()
    {
        var result = await Save(forceAwait: true);
        if (result is not { Success: true, Marker: > 0 })
            return default;
        IsUploadScheduled = true;
        return result;
    }

    /// <summary>
    /// Blocks all other saves until the session is disposed, so that none captures a partial transaction.
    /// </summary>
    public async Task<SaveExclusiveSession> GetSaveExclusiveSession()
    {
        await saveSemaphore.WaitAsync();
        return new SaveExclusiveSession(this, saveSemaphore);
    }

    async Task<SaveStageResult> Save(bool forceAwait, bool isLast = false)
    {
        if (!await saveSemaphore.WaitAsync(forceAwait ? Timeout.Infinite : 0))
            return default;
        IsSaveSerializing = true;
        try
        {
            return await SaveToDiskAndStageSnapshotAsync(isLast);
        }
        finally
        {
            IsSaveSerializing = false;
            saveSemaphore.Release();
        }
    }

    /// <summary>The caller must hold the save lock.</summary>
    internal async Task<SaveStageResult> SaveToDiskAndStageSnapshotAsync(bool isLast = false)
    {
        if (IsHardPrevented || player is not { Uid: { Length: > 0 } uid })
            return default;
        var snapshot = spare ?? new SaveSnapshot();
        (snapshot.Uid, snapshot.Marker, spare) = (uid, ++lastMarker, null);
        if (await WriteWithRetries(snapshot, isLast) is { } error)
        {
            spare = snapshot;
            OnFailed(error);
            return default;
        }
        failedSaves = 0;
        nextSave = now.Get + WaitSaveTime * 1000;
        if (BetaMode.IsActive || uid != player?.Uid)
        {
            spare = snapshot;
            return new SaveStageResult(BetaMode.IsActive, 0);
        }
        (staged, spare) = (snapshot, staged);
        staged.Time = now.Get;
        UnconfirmedSaves++;
        return new SaveStageResult(true, snapshot.Marker);
    }

    /// <summary>Retries with exponential backoff in real time, because a gameplay pause must not hold the lock.</summary>
    /// <returns>The last error, or null on success.</returns>
    async Task<SaveError?> WriteWithRetries(SaveSnapshot snapshot, bool isLast)
    {
        for (var attempt = 1; ; attempt++)
        {
            if (IsHardPrevented || snapshot.Uid != player?.Uid)
                return SaveError.Canceled;
            if (attempt > 1)
                AnalyticsService.TrackClientLog($"SaveToDiskAndStageSnapshotAsync attempt {attempt}");
            Dirty = false;
            var context = new SaveSerializationContext(snapshot.Marker, isLast);
            if (await job.Run(saveManagers, context, snapshot, Catalogue) is not { } error)
            {
                if (attempt > 1)
                    AnalyticsService.TrackClientLog($"SaveToDiskAndStageSnapshotAsync attempt {attempt} succeed");
                return null;
            }
            Dirty = true;
            if (error != SaveError.Canceled)
                AnalyticsService.TrackClientError($"CryptoManager::SerializeAndWriteSaveAsync error: '{error.Text}'");
            if (attempt == MaxSaveAttempts)
                return error;
            await Task.Delay(TimeSpan.FromMilliseconds(100 << (attempt - 1)), time);
        }
    }

    /// <summary>Backs off linearly. The player is notified of the first failure and then periodically.</summary>
    void OnFailed(SaveError error)
    {
        if (error == SaveError.Canceled)
            return;
        nextSave = now.Get + Math.Min(++failedSaves * WaitSaveTime * 1000, MaxRetryDelay);
        if (failedSaves % FailuresPerNotification != 1 || IsHardPrevented)
            return;
        var texts = World.Current.Texts;
        var reason = error.Cause switch
        {
            IOException cause when AtomicFile.IsDiskFull(cause) => "ui_save_failed_disk_full",
            UnauthorizedAccessException or IOException => "ui_save_failed_no_access",
            _ => "ui_save_failed",
        };
        dialogs.ShowMessage(texts.Translate("ui_save_failed_caption"), texts.Translate(reason, SaveFolder));
    }
}
