using Emberhold.Framework.Files;

namespace Emberhold.LocalServer;

/// <summary>
/// World time. Follows the system clock but never runs backwards, even across restarts, which would relight fires and
/// undo healing. Its file also locks the data folder against a second server.
/// </summary>
sealed class ServerClock : IDisposable
{
    readonly Lock gate = new();
    readonly TimeProvider time;
    readonly FileStream file;
    TimeSpan offset;
    DateTimeOffset last;

    /// <summary>Opens and locks the clock file.</summary>
    /// <param name="path">File whose modification time stores the last world time.</param>
    /// <exception cref="IOException">Another server holds the file, or it is not writable.</exception>
    public ServerClock(TimeProvider time, string path)
    {
        this.time = time;
        // Read before the file is opened: one that cannot be opened is replaced.
        if (File.Exists(path))
            last = File.GetLastWriteTimeUtc(path);
        try
        {
            file = UnreadableFile.OpenLocked(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"A game server is already running, or cannot write. {exception.Message}", exception);
        }
    }

    public long UnixMilliseconds => Now().ToUnixTimeMilliseconds();

    /// <summary>Persists the current time for the next run.</summary>
    public void Persist() => File.SetLastWriteTimeUtc(file.SafeFileHandle, Now().UtcDateTime);

    public void Dispose()
    {
        Persist();
        file.Dispose();
    }

    DateTimeOffset Now()
    {
        lock (gate)
        {
            var now = time.GetUtcNow() + offset;
            if (now < last)
            {
                offset += last - now;
                now = last;
            }
            return last = now;
        }
    }
}
