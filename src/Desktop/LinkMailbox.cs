using System.Diagnostics;
using System.Text;
using Emberhold.Framework.Files;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Desktop;

/// <summary>Passes a link from a second process to the running game through a file, which the game polls.</summary>
sealed class LinkMailbox : Component, IUpdate
{
    const double PollInterval = 0.5;

    double nextPoll;

    static string FilePath => Path.Combine(UserFolder.Path, "opened_link");

    /// <summary>Returns false if the file cannot be written.</summary>
    public static bool TryPost(string link)
    {
        try
        {
            AtomicFile.Write(FilePath, Encoding.UTF8.GetBytes(link));
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Update()
    {
        if (World.Time.RealNow < nextPoll)
            return;
        nextPoll = World.Time.RealNow + PollInterval;
        if (!File.Exists(FilePath))
            return;
        var link = File.ReadAllText(FilePath);
        // An earlier game closed before it read the link.
        var isStale = File.GetLastWriteTimeUtc(FilePath) < Process.GetCurrentProcess().StartTime.ToUniversalTime();
        File.Delete(FilePath);
        if (!isStale)
            World.Application.OpenLink(link);
    }
}
