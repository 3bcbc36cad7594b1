using Emberhold.Framework.Files;

namespace Emberhold.Platform.Preferences;

/// <summary>The folder is locked or not writable. The message is shown to the player.</summary>
public sealed class FolderInUseException(string message) : Exception(message);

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
            throw new FolderInUseException(
                $"Emberhold runs already, or cannot write to the folder of its saves. {exception.Message}"
            );
        }
    }

    public void Dispose() => file.Dispose();
}
