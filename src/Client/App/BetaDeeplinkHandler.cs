using Emberhold.Game.Core;

namespace Emberhold.Client.App;

/// <summary>Links that make this device one of a tester from the next start on, or end that.</summary>
public sealed class BetaDeeplinkHandler(GameManager manager)
{
    const string ExpectedHost = "links.emberhold.example";

    string? pendingActivation;
    string? lastHandled;

    string Salt => manager.Context.ConnectionInfo?.BetaData ?? "";

    ISystemNotification? Notices => manager.ModalDialogsManager?.SystemNotificationDialog;

    /// <summary>The link that the game was started by. Whether its token is right is known only with the configuration.</summary>
    public void HandleStart(string link)
    {
        var (isBeta, token) = Classify(link);
        if (token is not null)
            pendingActivation = token;
        else if (isBeta)
            BetaMode.Deactivate(manager.World.Preferences);
    }

    public void Handle(string link)
    {
        var (isBeta, token) = Classify(link);
        if (!isBeta || link == lastHandled)
            return;
        if (token is null)
            BetaMode.Deactivate(manager.World.Preferences);
        else if (!TryActivate(token))
            return;
        lastHandled = link;
        Notices?.Show(manager.World.Texts.Translate("ui_beta_restart_required"), -1, NotifyType.Message);
    }

    /// <summary>Decides for this run whether it is a tester's.</summary>
    public void Resolve()
    {
        if (pendingActivation is { } token)
            TryActivate(token);
        pendingActivation = null;
        BetaMode.ResolveCachedState(GameManager.ApplicationVersion, Salt, manager.World.Preferences);
        if (BetaMode.LastStatus == ResolveStatus.Mismatch)
            Notices?.Show(manager.World.Texts.Translate("ui_beta_inactive"), -1, NotifyType.Message);
        AnalyticsService.SetLogKey("build.track", BetaMode.IsActive ? "beta" : "prod");
        if (!BetaMode.IsActive)
            return;
        AnalyticsService.SetLogKey("build.cycle_id", BetaMode.ComputeCycleId(Salt));
        AnalyticsService.SetLogKey("beta.activated_for_version", BetaMode.ActivatedForVersion);
    }

    /// <param name="link">From anywhere.</param>
    /// <returns>Whether it is about testers at all; and the token, unless it ends the test.</returns>
    internal static (bool IsBeta, string? Token) Classify(string link)
    {
        if (
            !Uri.TryCreate(link, UriKind.Absolute, out var uri)
            || uri.Host != ExpectedHost
            || uri.AbsolutePath is not ("/beta" or "/beta/")
        )
            return default;
        var query = uri.Query.TrimStart('?').Split('&').Select(static pair => pair.Split('=', 2)).ToList();
        var token = query.Find(static pair => pair is ["activate", { Length: > 0 }])?[1];
        return (token is not null || query.Exists(static pair => pair[0] == "deactivate"), token);
    }

    bool TryActivate(string token) =>
        BetaMode.TryActivate(token, GameManager.ApplicationVersion, Salt, manager.World.Preferences);
}
