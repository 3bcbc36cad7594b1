namespace Emberhold.Game.Persistence;

/// <summary>
/// Holds the save lock, so that a multi-step change such as granting a purchase is saved atomically. See
/// <see cref="CryptoManager.GetSaveExclusiveSession"/>.
/// </summary>
public sealed class SaveExclusiveSession : IDisposable
{
    readonly CryptoManager saves;
    readonly SemaphoreSlim saveLock;
    bool isDisposed;

    internal SaveExclusiveSession(CryptoManager saves, SemaphoreSlim saveLock)
    {
        (this.saves, this.saveLock) = (saves, saveLock);
        saves.SetAutoSaveEnabled(false);
    }

    public Task<SaveStageResult> ImmediateSaveAsync() => saves.SaveToDiskAndStageSnapshotAsync();

    public void Dispose()
    {
        if (isDisposed)
            return;
        isDisposed = true;
        saves.SetAutoSaveEnabled(true);
        saveLock.Release();
    }
}
