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
    const double MaxRetryDelay = 60_000;
    const int FailuresPerNotification = 20;

    readonly SemaphoreSlim saveSemaphore = new(1, 1);
    readonly SaveJob job = new();

    // Double buffering: the last save awaits upload, and the previous one's buffer is reused.
    SaveSnapshot? staged;
    SaveSnapshot? spare;
    long lastMarker;
    long savedChange;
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
        sendToServer = true;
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
            return isLast && savedChange == LastChangeTs ? default : await SaveToDiskAndStageSnapshotAsync(isLast);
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
        if (hardPreventSave || player is not { Uid: { Length: > 0 } uid })
            return default;
        var change = LastChangeTs;
        var snapshot = spare ?? new SaveSnapshot();
        (snapshot.Uid, snapshot.Marker, spare) = (uid, ++lastMarker, null);
        Dirty = false;
        try
        {
            job.Write(saveManagers, new SaveSerializationContext(snapshot.Marker, isLast));
            await Task.Run(() => Store(snapshot));
        }
        catch (Exception exception)
        {
            spare = snapshot;
            OnFailed(exception);
            return default;
        }
        failedSaves = 0;
        savedChange = change;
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

    void Store(SaveSnapshot snapshot)
    {
        snapshot.Length = job.Pack(ref snapshot.Data);
        if (hardPreventSave)
            throw new OperationCanceledException("Saving was disabled during the write");
        Catalogue.SaveToDataFile(snapshot.Packed);
    }

    /// <summary>Backs off linearly. The player is notified of the first failure and then periodically.</summary>
    void OnFailed(Exception exception)
    {
        AnalyticsService.TrackExceptionWithLog(exception, "CryptoManager: the game was not saved");
        Dirty = true;
        nextSave = now.Get + Math.Min(++failedSaves * WaitSaveTime * 1000, MaxRetryDelay);
        if (failedSaves % FailuresPerNotification != 1 || hardPreventSave)
            return;
        var texts = World.Current.Texts;
        var reason =
            AtomicFile.IsDiskFull(exception) ? "ui_save_failed_disk_full"
            : exception is UnauthorizedAccessException or IOException ? "ui_save_failed_no_access"
            : "ui_save_failed";
        dialogs.ShowMessage(texts.Translate("ui_save_failed_caption"), texts.Translate(reason, SaveFolder));
    }

    /// <summary>A packed save awaiting upload. Its buffer is reused.</summary>
    sealed class SaveSnapshot
    {
        public byte[] Data = [];

        public int Length { get; set; }

        public string Uid { get; set; } = "";

        public double Marker { get; set; }

        /// <summary>Time of staging, on the manager's monotonic clock.</summary>
        public double Time { get; set; }

        public ReadOnlySpan<byte> Packed => Data.AsSpan(0, Length);
    }
}
