namespace Emberhold.LocalServer;

/// <summary>
/// The time of the game world. It follows the machine's clock but never goes back, not even between two runs: players
/// would find fires relit and wounds unhealed. The file behind it also keeps a second server away from the same folder.
/// </summary>
sealed class ServerClock : IDisposable
{
    readonly Lock gate = new();
    readonly TimeProvider time;
    readonly FileStream file;
    TimeSpan ahead;
    DateTimeOffset last;

    /// <param name="path">A file whose time of writing is when the world was last seen.</param>
    /// <exception cref="IOException">Another server has it, or nothing can be written there.</exception>
    public ServerClock(TimeProvider time, string path)
    {
        this.time = time;
        var isKnown = File.Exists(path);
        try
        {
            file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException trouble)
        {
            throw new IOException($"A game server runs already, or cannot write. {trouble.Message}", trouble);
        }
        if (isKnown)
            last = File.GetLastWriteTimeUtc(file.SafeFileHandle);
    }

    public long UnixMilliseconds => Now().ToUnixTimeMilliseconds();

    /// <summary>Notes the time for the next run.</summary>
    public void Keep() => File.SetLastWriteTimeUtc(file.SafeFileHandle, Now().UtcDateTime);

    public void Dispose()
    {
        Keep();
        file.Dispose();
    }

    DateTimeOffset Now()
    {
        lock (gate)
        {
            var now = time.GetUtcNow() + ahead;
            if (now < last)
            {
                ahead += last - now;
                now = last;
            }
            return last = now;
        }
    }
}
