using Emberhold.Game.Core;

namespace Emberhold.Client.App;

/// <summary>
/// Dispatches deep links such as "emberhold://shop" to the static-data record they name. Links are queued until a scene
/// is shown.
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

    /// <summary>Queues an untrusted link. Web links are ignored.</summary>
    public void Handle(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out var uri) || uri.Scheme is "http" or "https" || uri.Host == "")
            return;
        deepLinks.Add(uri.Host);
        InvokeAllDeepLinks();
    }

    /// <summary>Runs the queued links. Called whenever a scene is shown.</summary>
    public void InvokeAllDeepLinks()
    {
        if (!isInited || deepLinks.Count == 0 || manager.GameSceneManager.CurrentScene is not { IsShown: true })
            return;
        // Links that arrive during dispatch wait for the next call.
        var pending = deepLinks;
        deepLinks = [];
        var (player, location) = (manager.Player!, ((IGameRoot)manager).Location);
        foreach (var id in pending)
            AnalyticsService.RunIsolated(() =>
            {
                if (manager.References.DeepLinks.TryGetValue(id, out var link) && link.Check(player, location))
                    link.Invoke(player, location);
            });
    }
}
