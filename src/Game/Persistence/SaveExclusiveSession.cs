namespace Emberhold.Game.Persistence;

/// <summary>
/// What is done in it, such as paying out a purchase, is saved whole or not at all. See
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
