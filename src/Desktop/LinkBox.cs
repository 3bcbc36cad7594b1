using System.Text;
using Emberhold.Framework.Files;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Desktop;

/// <summary>Passes a link from a second process to the running game through a file, which the game polls.</summary>
sealed class LinkBox : Component, IUpdate
{
    const double Pause = 0.5;

    double next;

    static string Box => Path.Combine(UserFolder.Path, "opened_link");

    /// <summary>Returns false if the file cannot be written.</summary>
    public static bool TryLeave(string link)
    {
        try
        {
            SafeFile.Write(Box, Encoding.UTF8.GetBytes(link));
            return true;
        }
        catch (Exception trouble) when (trouble is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Update()
    {
        if (World.Time.RealNow < next)
            return;
        next = World.Time.RealNow + Pause;
        if (!File.Exists(Box))
            return;
        var link = File.ReadAllText(Box);
        File.Delete(Box);
        World.Application.OpenLink(link);
    }
}
