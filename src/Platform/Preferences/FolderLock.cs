using Emberhold.Framework.Files;

namespace Emberhold.Platform.Preferences;

/// <summary>
/// The folder is locked or not writable. The message is shown to the player before any texts are loaded, so it is in both
/// languages.
/// </summary>
public sealed class FolderInUseException(Exception cause)
    : Exception(
        "Emberhold runs already, or cannot write its saves.\nEmberhold ist schon offen oder kann nicht speichern.",
        cause
    );

/// <summary>
/// Exclusive lock file that keeps two game processes from overwriting each other's saves. The OS releases it on exit,
/// even after a crash.
/// </summary>
public sealed class FolderLock : IDisposable
{
    readonly FileStream file;

    /// <summary>Acquires the lock.</summary>
    /// <exception cref="FolderInUseException">Another process holds it, or the folder is not writable.</exception>
    public FolderLock(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            file = UnreadableFile.OpenLocked(Path.Combine(folder, "in_use"));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new FolderInUseException(exception);
        }
    }

    public void Dispose() => file.Dispose();
}
