using Emberhold.Game.Core;

namespace Emberhold.Client.App;

/// <summary>Handles links that turn beta mode on or off for this device, effective at the next start.</summary>
public sealed class BetaDeeplinkHandler(GameManager manager)
{
    const string ExpectedHost = "links.emberhold.example";

    string? pendingActivation;
    string? lastHandled;

    string Salt => manager.Context.ConnectionInfo?.BetaData ?? "";

    ISystemNotification? Notifications => manager.ModalDialogsManager?.SystemNotificationDialog;

    /// <summary>
    /// Handles the launch link. Its token can only be validated once the start configuration is loaded.
    /// </summary>
    public void HandleStart(string link)
    {
        var (isBeta, token) = Classify(link);
        if (isBeta)
            lastHandled = link;
        if (token is not null)
            pendingActivation = token;
        else if (isBeta)
            BetaMode.Deactivate(manager.AccountPreferences);
    }

    public void Handle(string link)
    {
        var (isBeta, token) = Classify(link);
        if (!isBeta || link == lastHandled)
            return;
        if (token is null)
            BetaMode.Deactivate(manager.AccountPreferences);
        else if (!TryActivate(token))
            return;
        lastHandled = link;
        Notifications?.Show(manager.World.Texts.Translate("ui_beta_restart_required"), -1, NotifyType.Message);
    }

    /// <summary>Resolves whether beta mode is active for this run.</summary>
    public void Resolve()
    {
        if (pendingActivation is { } token)
            TryActivate(token);
        pendingActivation = null;
        BetaMode.ResolveCachedState(GameManager.ApplicationVersion, Salt, manager.AccountPreferences);
        if (BetaMode.LastStatus == ResolveStatus.Mismatch)
            Notifications?.Show(manager.World.Texts.Translate("ui_beta_inactive"), -1, NotifyType.Message);
        AnalyticsService.SetLogKey("build.track", BetaMode.IsActive ? "beta" : "prod");
        if (!BetaMode.IsActive)
            return;
        AnalyticsService.SetLogKey("build.cycle_id", BetaMode.ComputeCycleId(Salt));
        AnalyticsService.SetLogKey("beta.activated_for_version", BetaMode.ActivatedForVersion);
    }

    /// <summary>Parses an untrusted link.</summary>
    /// <returns>Whether it is a beta link, and its activation token (null for deactivation).</returns>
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
        BetaMode.TryActivate(token, GameManager.ApplicationVersion, Salt, manager.AccountPreferences);
}
