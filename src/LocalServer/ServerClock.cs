using System.Globalization;
using System.Text;
using Emberhold.Framework.Files;

namespace Emberhold.LocalServer;

/// <summary>
/// World time. Follows the system clock but never runs backwards, even across restarts, which would relight fires and
/// undo healing. Its file also locks the data folder against a second server.
/// </summary>
sealed class ServerClock : IDisposable
{
    /// <summary>
    /// A longer lead ends when the system clock catches up with it: that clock had been years behind, as without a battery.
    /// </summary>
    const long MaxCertainLead = 24 * 60 * 60 * 1000;

    /// <summary>The year 2381. A later time comes from a damaged file.</summary>
    const long MaxTime = 13_000_000_000_000;

    readonly Lock gate = new();
    readonly TimeProvider time;
    readonly FileStream file;

    // In milliseconds: the last world time, and how far world time is ahead of a system clock that was set back.
    long last;
    long lead;

    /// <summary>Opens and locks the clock file.</summary>
    /// <param name="path">File that stores the last world time and its lead.</param>
    /// <param name="earliest">Unix time in milliseconds before which world time cannot begin.</param>
    /// <exception cref="IOException">Another server holds the file, or it is not writable.</exception>
    public ServerClock(TimeProvider time, string path, long earliest = 0)
    {
        this.time = time;
        // Read before the file is opened: one that cannot be opened is replaced.
        var modified = File.Exists(path)
            ? new DateTimeOffset(File.GetLastWriteTimeUtc(path))
            : DateTimeOffset.UnixEpoch;
        try
        {
            file = UnreadableFile.OpenLocked(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"A game server is already running, or cannot write. {exception.Message}", exception);
        }
        // Earlier versions stored the world time only as the modification time.
        if (!TryRead())
            (last, lead) = (modified.ToUnixTimeMilliseconds(), 0);
        if (earliest < MaxTime)
            last = Math.Max(last, earliest);
    }

    public long UnixMilliseconds => Now().Time;

    /// <summary>Persists the current time for the next run.</summary>
    public void Persist()
    {
        // The same length each time: overwriting needs no space on a full disk.
        var now = Now();
        var text = string.Create(CultureInfo.InvariantCulture, $"{now.Time:D15} {now.Lead:D15}");
        try
        {
            RandomAccess.Write(file.SafeFileHandle, Encoding.ASCII.GetBytes(text), fileOffset: 0);
        }
        catch (IOException exception) when (AtomicFile.IsDiskFull(exception))
        {
            // A new file on a full disk: tried again next time.
        }
        // Used if the content is missing, and by earlier versions.
        File.SetLastWriteTimeUtc(file.SafeFileHandle, DateTime.UnixEpoch.AddMilliseconds(now.Time));
    }

    public void Dispose()
    {
        Persist();
        file.Dispose();
    }

    (long Time, long Lead) Now()
    {
        lock (gate)
        {
            var now = time.GetUtcNow().ToUnixTimeMilliseconds();
            if (lead > MaxCertainLead && now >= last)
                lead = 0;
            lead = Math.Max(lead, last - now);
            last = now + lead;
            return (last, lead);
        }
    }

    bool TryRead()
    {
        var bytes = new byte[31];
        RandomAccess.Read(file.SafeFileHandle, bytes, fileOffset: 0);
        return Encoding.ASCII.GetString(bytes).Split(' ') is [var lastText, var leadText]
            && long.TryParse(lastText, NumberStyles.None, CultureInfo.InvariantCulture, out last)
            && long.TryParse(leadText, NumberStyles.None, CultureInfo.InvariantCulture, out lead)
            && last < MaxTime;
    }
}
