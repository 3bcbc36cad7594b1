namespace Emberhold.LocalServer;

/// <summary>
/// The time of the game world. It follows the machine's clock but never goes back, not even between two runs: players
/// would find fires relit and wounds unhealed. The file behind it also keeps a second server away from the same folder.
/// </summary>
internal sealed class ServerClock : IDisposable
{
    private readonly Lock _gate = new();
    private readonly TimeProvider _time;
    private readonly FileStream _file;
    private TimeSpan _ahead;
    private DateTimeOffset _last;

    /// <param name="path">A file whose time of writing is when the world was last seen.</param>
    public ServerClock(TimeProvider time, string path)
    {
        _time = time;
        var isKnown = File.Exists(path);
        _file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        if (isKnown)
            _last = File.GetLastWriteTimeUtc(_file.SafeFileHandle);
    }

    public long UnixMilliseconds => Now().ToUnixTimeMilliseconds();

    /// <summary>Notes the time for the next run.</summary>
    public void Keep() => File.SetLastWriteTimeUtc(_file.SafeFileHandle, Now().UtcDateTime);

    public void Dispose()
    {
        Keep();
        _file.Dispose();
    }

    private DateTimeOffset Now()
    {
        lock (_gate)
        {
            var now = _time.GetUtcNow() + _ahead;
            if (now < _last)
            {
                _ahead += _last - now;
                now = _last;
            }
            return _last = now;
        }
    }
}
