using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Net.Social;

public enum SocialConnectionStatus
{
    Disconnected,

    /// <summary>The sign-in has another progress, which the player has not taken.</summary>
    RestorePending,
    Connected,
}

/// <summary>
/// Ties the player's progress to his sign-in, so that he finds it again on another device, and offers him what his sign-in
/// already has. Made anew for each player.
/// </summary>
public sealed class SocialServices(
    ISocialSignIn signIn,
    IServerRequestSender requests,
    AuthenticationManager login,
    IGameFlow game,
    IConnectionDialogs messages,
    ISocialDialogs dialogs,
    SocialConnect saved,
    Func<string> playerName
) : IDisposable
{
    const string CheckedKey = "social_gpgs_id_checked";
    const string PendingForKey = "social_pending_restore_for_GPGS";
    const string PendingUidKey = "social_pending_restore_uid_GPGS";

    string id = "";

    /// <summary>A change ended, well or not: whether the progress is tied now.</summary>
    public event Action<bool>? OnChangeConnectionStatus;

    /// <summary>A change is under way; no other begins.</summary>
    public bool IsConnecting { get; private set; }

    public bool IsLoggedIn => signIn.UserId != "";

    public bool IsConnected => IsLoggedIn && Record.Uid != "" && Record.Uid == GetSocialId();

    SocialData Record => saved[TypeSocial.GPGS];

    /// <summary>Signs in without a question, and looks every other time whether the progress is tied.</summary>
    public async Task Init()
    {
        if (BetaMode.IsActive)
        {
            AnalyticsService.TrackClientLog("[BETA] social features are off");
            return;
        }
        if (!await signIn.SignIn(isManual: false))
            return;
        if (GetSocialId() is { Length: > 0 } id && Read(CheckedKey) == id)
            Remember((CheckedKey, ""));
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
            && Read(PendingForKey) == id
            && Read(PendingUidKey) is { Length: > 0 } uid
            && uid != login.UidSocket;
        return isPending ? SocialConnectionStatus.RestorePending : SocialConnectionStatus.Disconnected;
    }

    public string GetSocialIdForDisplay() =>
        !IsLoggedIn ? "<not_signed_in>"
        : GetSocialId() is { Length: > 0 } id ? id
        : "<no_id_token>";

    /// <summary>The sign-in's own name for the player.</summary>
    public string GetOldSocialId() => signIn.UserId;

    /// <param name="isManual">The player wants it: he may be asked to sign in, and is told what goes wrong.</param>
    /// <returns>Whether the progress is tied now.</returns>
    public Task<bool> BindAndLogin(bool isManual) => Change("request", () => Bind(isManual));

    public Task<bool> UnbindService() => Change("unbind", Unbind);

    /// <summary>Who is signed in, by the token that proves it; its other parts are the server's business.</summary>
    internal static string ReadSub(string idToken)
    {
        try
        {
            return idToken.Split('.') is [_, var payload, ..] && TextHelper.Base64UrlDecodeToString(payload) is { } json
                ? JsonReader.ReadNode(json).GetValue("sub")?.ToString() ?? ""
                : "";
        }
        catch (FormatException)
        {
            return "";
        }
    }

    static string Read(string key) => World.Current.Preferences.GetText(key);

    static void Remember(params ReadOnlySpan<(string Key, string Value)> entries)
    {
        foreach (var (key, value) in entries)
            World.Current.Preferences.SetText(key, value);
        World.Current.Preferences.Save();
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
        Remember((CheckedKey, ""));
        if (!IsLoggedIn && !await signIn.SignIn(isManual))
            return false;
        // Saves from before the tokens name the sign-in by its user.
        if (Record.Uid != "" && Record.Uid != GetSocialId() && Record.Uid != GetOldSocialId())
        {
            if (isManual)
                Tell("ui_bind_has_progress_error_window_text_android");
            return false;
        }

        var answer = await Ask("get_google");
        var error = answer.GetString("error");
        // It is nobody's only when the server says so: tied to this progress by mistake, it would lose its own.
        if (error == "" && !answer.ContainsKey("uid"))
            error = "invalid_format";
        if (error is not ("" or "not_found"))
        {
            if (isManual)
                Tell("ui_bind_error_window_text", error);
            return false;
        }

        var uid = answer.GetString("uid");
        if (uid != "" && uid != login.UidSocket)
        {
            Remember((PendingForKey, GetSocialId()), (PendingUidKey, uid));
            await OfferRestore(uid, answer.GetString("auth"));
            return false;
        }
        Remember((PendingForKey, ""), (PendingUidKey, ""));
        if (uid == "" && (await Ask("bind_google")).ContainsKey("error"))
            return false;
        Record.Uid = GetSocialId();
        saved.UpdateName(TypeSocial.GPGS, signIn.UserName);
        return true;
    }

    async Task<bool> Unbind()
    {
        if ((await Ask("unbind_google")).ContainsKey("error"))
            return false;
        Record.Clear();
        Remember((CheckedKey, ""), (PendingForKey, ""), (PendingUidKey, ""));
        id = "";
        return true;
    }

    async Task OfferRestore(string uid, string auth)
    {
        if (!await dialogs.AskToLoadProgress() || !await dialogs.ConfirmRestore(playerName(), uid))
        {
            Remember((CheckedKey, GetSocialId()));
            return;
        }
        login.BeginReload();
        login.OnGetData += OnGetData;
        if (login.LoadProgress(uid, auth))
            return;
        login.OnGetData -= OnGetData;
        Tell("ui_bind_error_window_text", "invalid_login");
    }

    void OnGetData(DataNode save)
    {
        login.OnGetData -= OnGetData;
        game.ReloadProgress(save);
    }

    /// <summary>The server's answer, or "error".</summary>
    async Task<DataNode> Ask(string requestId)
    {
        if (GetIdToken() is not { Length: > 0 } token)
            return new DataNode { ["error"] = "unknown" };
        var result = await requests.SendRequestAsync(
            requestId,
            new Dictionary<string, string> { ["social_auth_key"] = token }
        );
        return result.Success ? JsonReader.ReadNode(result.Result) : new DataNode { ["error"] = "socket_error" };
    }

    string GetSocialId() => id = id != "" ? id : ReadSub(GetIdToken());

    string GetIdToken()
    {
        try
        {
            return signIn.IdToken;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return "";
        }
    }

    void Tell(string term, params ReadOnlySpan<object?> values)
    {
        var texts = World.Current.Texts;
        messages.ShowMessage(texts.Translate("ui_bind_error_window_caption"), texts.Translate(term, values));
    }
}
