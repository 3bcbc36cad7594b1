namespace Emberhold.Platform.Preferences;

/// <summary>The folder cannot be used; the message is for the player.</summary>
public sealed class FolderInUseException(string message) : Exception(message);

/// <summary>
/// Keeps a folder for one copy of the game: two would write over each other's saves. The system lets go of it when the
/// program ends, however it ends.
/// </summary>
public sealed class FolderLock : IDisposable
{
    readonly FileStream file;

    /// <exception cref="FolderInUseException">Another copy has it, or nothing can be written there.</exception>
    public FolderLock(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var path = Path.Combine(folder, "in_use");
            file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception trouble) when (trouble is IOException or UnauthorizedAccessException)
        {
            throw new FolderInUseException(
                $"Emberhold runs already, or cannot write to the folder of its saves. {trouble.Message}"
            );
        }
    }

    public void Dispose() => file.Dispose();
}
