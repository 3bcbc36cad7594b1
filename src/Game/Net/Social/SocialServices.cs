using System.Diagnostics;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Net.Social;

public enum SocialConnectionStatus
{
    Disconnected,

    /// <summary>The sign-in is linked to other progress, which the player has not restored.</summary>
    RestorePending,
    Connected,
}

/// <summary>
/// Links the player's progress to the platform sign-in, and offers to restore progress that is already linked to it.
/// Recreated for each player.
/// </summary>
public sealed class SocialServices(
    ISocialSignIn signIn,
    IServerRequestSender requests,
    AuthenticationManager login,
    AnalyticsManager analytics,
    IGameFlow game,
    IConnectionDialogs messages,
    ISocialDialogs dialogs,
    SocialConnect saved,
    PreferenceStore preferences,
    Func<string> playerName
) : IDisposable
{
    const string PendingForKey = "social_pending_restore_for_GPGS";
    const string PendingUidKey = "social_pending_restore_uid_GPGS";
    const string IdTokenSource = "gpgs_v1_id_token";
    const int IdHashLength = 24;

    string id = "";

    /// <summary>Raised after every link or unlink attempt, with whether the progress is now linked.</summary>
    public event Action<bool>? OnChangeConnectionStatus;

    public bool IsAvailable => signIn.IsAvailable;

    /// <summary>True while a link or unlink is running; further attempts are refused.</summary>
    public bool IsConnecting { get; private set; }

    public bool IsLoggedIn => signIn.IsSignedIn;

    public bool IsConnected => IsLoggedIn && saved.IsValidId(TypeSocial.GPGS, GetSocialId());

    SocialData Record => saved[TypeSocial.GPGS];

    /// <summary>Signs in silently and checks the link on every second launch.</summary>
    /// <param name="isReload">The process has already tried to sign in, for the previous player.</param>
    public async Task Init(bool isReload = false)
    {
        if (BetaMode.IsActive)
        {
            AnalyticsService.TrackClientLog("[BETA] social features are off");
            return;
        }
        if (!(isReload ? IsLoggedIn : await SignIn(isManual: false)))
            return;
        if (GetSocialId() is { Length: > 0 } id && ReadPreference(signIn.CheckedKey) == id)
            WritePreferences((signIn.CheckedKey, ""));
        else
            await BindAndLogin(isManual: false);
    }

    public void Dispose() => login.OnGetData -= OnGetData;

    public SocialConnectionStatus GetConnectionStatus()
    {
        if (IsConnected)
            return SocialConnectionStatus.Connected;
        var isPending =
            GetSocialId() is { Length: > 0 } id
            && ReadPreference(PendingForKey) == id
            && ReadPreference(PendingUidKey) is { Length: > 0 } uid
            && uid != login.UidSocket;
        return isPending ? SocialConnectionStatus.RestorePending : SocialConnectionStatus.Disconnected;
    }

    public string GetSocialIdForDisplay() =>
        !IsLoggedIn ? "<not_signed_in>"
        : GetSocialId() is { Length: > 0 } id ? id
        : "<no_id_token>";

    /// <summary>Pseudonym of the social id for analytics; empty without an id.</summary>
    public string GetSocialIdHash() => Hash(GetSocialId());

    /// <summary>The legacy id: the sign-in's user id.</summary>
    public string GetOldSocialId() => signIn.UserId;

    /// <summary>Signs in and links the progress.</summary>
    /// <param name="isManual">The player requested it, so prompts and errors are shown.</param>
    /// <returns>True if the progress is now linked.</returns>
    public Task<bool> BindAndLogin(bool isManual) => Change("request", () => Bind(isManual));

    public Task<bool> UnbindService() => Change("unbind", Unbind);

    static string Hash(string id) => CryptoUtilities.Sha256Hex(id, IdHashLength);

    static long ElapsedMs(long start) => (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds;

    string ReadPreference(string key) => preferences.GetText(key);

    void WritePreferences(params ReadOnlySpan<(string Key, string Value)> entries)
    {
        foreach (var (key, value) in entries)
            preferences.SetText(key, value);
        preferences.Save();
    }

    async Task<bool> SignIn(bool isManual)
    {
        var start = Stopwatch.GetTimestamp();
        analytics.SendAuthGpgsInitAttempt(
            isManual ? AuthAttemptSource.ManualLogin : AuthAttemptSource.OnAppOpen,
            signIn.IsAvailable ? "true" : "false"
        );
        var status = await signIn.SignIn(isManual);
        var isSignedIn = status == SignInStatus.Success;
        analytics.SendAuthGpgsInitResult(isSignedIn, isSignedIn ? "" : $"{status}", ElapsedMs(start));
        return isSignedIn;
    }

    async Task<bool> Change(string name, Func<Task<bool>> change)
    {
        if (BetaMode.IsActive)
        {
            AnalyticsService.TrackClientLog($"[BETA] social {name} refused");
            return false;
        }
        if (IsConnecting)
            return false;
        IsConnecting = true;
        try
        {
            var isChanged = await change();
            if (isChanged)
                CryptoManager.ScheduleSendSaveToServer();
            return isChanged;
        }
        finally
        {
            IsConnecting = false;
            OnChangeConnectionStatus?.Invoke(IsConnected);
        }
    }

    async Task<bool> Bind(bool isManual)
    {
        WritePreferences((signIn.CheckedKey, ""));
        if (!IsLoggedIn && !await SignIn(isManual))
            return false;
        // Older saves identify the sign-in by its user id.
        if (Record.Uid != "" && Record.Uid != GetSocialId() && Record.Uid != GetOldSocialId())
        {
            if (isManual)
                ShowError("ui_bind_has_progress_error_window_text_android");
            return false;
        }

        var response = await SendRequest("get_google");
        var error = response.GetString("error");
        // Treat the sign-in as unlinked only if the server says so: linking it by mistake would orphan its progress.
        if (error == "" && !response.ContainsKey("uid"))
            error = "invalid_format";
        if (error is not ("" or "not_found"))
        {
            if (isManual)
                ShowError("ui_bind_error_window_text", error);
            return false;
        }

        var uid = response.GetString("uid");
        if (uid != "" && uid != login.UidSocket)
        {
            WritePreferences((PendingForKey, GetSocialId()), (PendingUidKey, uid));
            await OfferRestore(uid, response.GetString("auth"));
            return false;
        }
        WritePreferences((PendingForKey, ""), (PendingUidKey, ""));
        if (uid == "" && (await SendRequest("bind_google")).ContainsKey("error"))
            return false;
        Record.Uid = GetSocialId();
        saved.UpdateName(TypeSocial.GPGS, signIn.UserName);
        return true;
    }

    async Task<bool> Unbind()
    {
        if ((await SendRequest("unbind_google")).ContainsKey("error"))
            return false;
        Record.Clear();
        WritePreferences((signIn.CheckedKey, ""), (PendingForKey, ""), (PendingUidKey, ""));
        id = "";
        return true;
    }

    async Task OfferRestore(string uid, string auth)
    {
        if (!await dialogs.AskToLoadProgress() || !await dialogs.ConfirmRestore(playerName(), uid))
        {
            analytics.SendAuthRecoveryResult(false, AuthRecoveryMethod.UserDeclined, 0, GetSocialIdHash());
            WritePreferences((signIn.CheckedKey, GetSocialId()));
            return;
        }
        login.BeginReload();
        login.OnGetData += OnGetData;
        if (login.LoadProgress(uid, auth))
        {
            analytics.SendAuthRecoveryResult(true, AuthRecoveryMethod.ServerRecovered, 0, GetSocialIdHash());
            return;
        }
        login.OnGetData -= OnGetData;
        ShowError("ui_bind_error_window_text", "invalid_login");
    }

    void OnGetData(DataNode save)
    {
        login.OnGetData -= OnGetData;
        game.ReloadProgress(save);
    }

    /// <summary>Returns the server's response, or a node with "error".</summary>
    async Task<DataNode> SendRequest(string requestId)
    {
        if (RetrieveIdToken() is not { Length: > 0 } token)
            return new DataNode { ["error"] = "unknown" };
        var result = await requests.SendRequestAsync(
            requestId,
            new Dictionary<string, string> { ["social_auth_key"] = token }
        );
        return result.Success ? JsonReader.ReadNode(result.Result) : new DataNode { ["error"] = "socket_error" };
    }

    /// <summary>Fetches the token for a request and reports the outcome. A token without a subject is still usable.</summary>
    string? RetrieveIdToken()
    {
        var start = Stopwatch.GetTimestamp();
        var token = IsLoggedIn ? GetIdToken() : "";
        var (sub, failure) = IdTokenSubExtractor.Extract(token ?? "");
        var reason = failure switch
        {
            _ when !IsLoggedIn => "not_authenticated",
            _ when token is null => "exception",
            _ when token == "" => "empty_token",
            SubExtractFailure.MissingSub => "missing_sub",
            SubExtractFailure.MalformedToken => "malformed_token",
            _ => "",
        };
        analytics.SendAuthIdtokenRetrieveResult(reason == "", IdTokenSource, ElapsedMs(start), reason, Hash(sub));
        return token;
    }

    string GetSocialId() => id = id != "" ? id : IdTokenSubExtractor.Extract(GetIdToken() ?? "").Sub;

    /// <summary>Returns null if the platform throws.</summary>
    string? GetIdToken()
    {
        try
        {
            return signIn.IdToken;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return null;
        }
    }

    void ShowError(string term, params ReadOnlySpan<object?> values)
    {
        var texts = World.Current.Texts;
        messages.ShowMessage(texts.Translate("ui_bind_error_window_caption"), texts.Translate(term, values));
    }
}
