using Emberhold.Game.Core;

namespace Emberhold.Client.App;

/// <summary>
/// Links that lead to something in the game, such as "emberhold://shop". Each names a record of the static data, which says
/// what happens. What comes before the player is in a scene waits.
/// </summary>
public sealed class DeepLinkingManager(GameManager manager)
{
    HashSet<string> deepLinks = [];
    bool isInited;

    public void Init()
    {
        isInited = true;
        InvokeAllDeepLinks();
    }

    /// <param name="link">From anywhere. Those of the web lead elsewhere.</param>
    public void Handle(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out var uri) || uri.Scheme is "http" or "https" || uri.Host == "")
            return;
        deepLinks.Add(uri.Host);
        InvokeAllDeepLinks();
    }

    /// <summary>Called whenever another scene is shown.</summary>
    public void InvokeAllDeepLinks()
    {
        if (!isInited || deepLinks.Count == 0 || manager.GameSceneManager.CurrentScene is not { IsShown: true })
            return;
        // What comes while these are at work waits for the next call.
        var due = deepLinks;
        deepLinks = [];
        var (player, location) = (manager.Player!, ((IGameRoot)manager).Location);
        foreach (var id in due)
            GameManager.DoAll(() =>
            {
                if (manager.References.DeepLinks.TryGetValue(id, out var link) && link.Check(player, location))
                    link.Invoke(player, location);
            });
    }
}
