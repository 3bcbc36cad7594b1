using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

/// <summary>Result of <see cref="SaveExclusiveSession.ImmediateSaveAsync"/>.</summary>
/// <param name="SaveMarker">The last issued marker, also after a failure.</param>
public readonly record struct ImmediateSaveResult(bool Success, double SaveMarker);

/// <summary>
/// Holds the save lock, so that a multi-step change such as granting a purchase is saved atomically. See
/// <see cref="CryptoManager.GetSaveExclusiveSession"/>.
/// </summary>
public sealed class SaveExclusiveSession : IDisposable
{
    readonly CryptoManager saves;
    readonly SemaphoreSlim saveLock;
    bool isDisposed;
    bool isSucceed;

    internal SaveExclusiveSession(CryptoManager saves, SemaphoreSlim saveLock)
    {
        (this.saves, this.saveLock) = (saves, saveLock);
        saves.SetAutoSaveEnabled(false);
    }

    public async Task<ImmediateSaveResult> ImmediateSaveAsync() =>
        new((await saves.SaveToDiskAndStageSnapshotAsync()).Success, saves.LastIssuedSaveMarker);

    /// <summary>Records for the log that the caller's work succeeded.</summary>
    public void Succeed() => isSucceed = true;

    public void Dispose()
    {
        AnalyticsService.TrackClientLog($"SaveExclusiveSession::Dispose '{isSucceed}'");
        if (isDisposed)
            return;
        isDisposed = true;
        saves.SetAutoSaveEnabled(true);
        saveLock.Release();
    }
}
