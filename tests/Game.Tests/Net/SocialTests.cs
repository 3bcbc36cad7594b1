using System.Buffers.Text;
using System.Text;
using System.Text.RegularExpressions;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SocialTests : ISocialSignIn, IServerRequestSender, ISocialDialogs, IGameFlow, IDisposable
{
    readonly World world = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly TestDialogs messages = new();
    readonly SocialConnect saved = new(JsonReader.ReadNode("""{"name":"Ada","country":"UK"}"""));
    readonly Dictionary<string, string> responses = [];
    readonly List<string> events = [];
    readonly SocialServices social;
    readonly SocialServices local;

    public SocialTests()
    {
        var analytics = new AnalyticsManager();
        var requests = new RequestManager(new GameBuild([]), analytics, TimeProvider.System) { UidSocket = "me" };
        var storage = new AuthDataFileStorage(folder.FullName);
        var login = new AuthenticationManager(requests, analytics, messages, this, storage, TimeProvider.System);
        social = new SocialServices(
            this,
            this,
            login,
            analytics,
            this,
            messages,
            this,
            saved,
            world.Preferences,
            () => "Ada"
        );
        local = new SocialServices(
            new LocalSocialService(),
            this,
            login,
            analytics,
            this,
            messages,
            this,
            saved,
            world.Preferences,
            () => "Ada"
        );
    }

    public bool IsAvailable => true;

    public string UserId { get; private set; } = "g1";

    public string UserName => "Ada L.";

    public string IdToken
    {
        get => field == "throw" ? throw new IOException("No token") : field;
        private set;
    } = Token("""{"sub":"account"}""");

    public void Dispose()
    {
        world.Dispose();
        folder.Delete(recursive: true);
    }

    // Lookup response, bind response, the player's replies to the prompts, then the expected calls, id and status.
    [Theory]
    [InlineData("""{"error":"not_found"}""", "{}", "", "get_google bind_google", "account", "Connected")]
    [InlineData("""{"uid":""}""", "{}", "", "get_google bind_google", "account", "Connected")]
    [InlineData("""{"uid":"me","auth":"x"}""", "{}", "", "get_google", "account", "Connected")]
    [InlineData("""{"error":"not_found"}""", null, "", "get_google bind_google", "", "Disconnected")]
    // Without a definite response the sign-in may belong to another account, so it is not linked.
    [InlineData("{}", "{}", "", "get_google", "", "Disconnected")]
    [InlineData(null, "{}", "", "get_google", "", "Disconnected")]
    [InlineData("""{"uid":"old","auth":"x"}""", "{}", "n", "get_google load?", "", "RestorePending")]
    [InlineData("""{"uid":"old","auth":"x"}""", "{}", "yn", "get_google load? Ada:old?", "", "RestorePending")]
    [InlineData("""{"uid":"old","auth":"nonsense"}""", "{}", "yy", "get_google load? Ada:old?", "", "RestorePending")]
    [InlineData(
        """{"uid":"old","auth":"g2sABnNlY3JldA=="}""",
        "{}",
        "yy",
        "get_google load? Ada:old? unload",
        "",
        "RestorePending"
    )]
    public void LinksOnlyUnclaimedSignIn(
        string? owner,
        string? binding,
        string replies,
        string expected,
        string uid,
        string status
    )
    {
        SetResponse("get_google", owner);
        SetResponse("bind_google", binding);
        responses["says"] = replies;
        Assert.Equal(uid != "", Run(social.BindAndLogin(isManual: true)));
        Assert.Equal(expected, string.Join(' ', events));
        Assert.Equal((uid, status), (saved[TypeSocial.GPGS].Uid, social.GetConnectionStatus().ToString()));
        Assert.Equal(uid == "" ? "Ada" : "Ada L.", saved[TypeSocial.Local].Name);
        Assert.False(social.IsConnecting);
    }

    [Fact]
    public void OnlyTheLocalProfileSavesCountryAndDevice()
    {
        foreach (var type in Enum.GetValues<TypeSocial>())
            (saved[type].PhotoUrl, saved[type].Country, saved[type].Device) = ($"{type}.png", "DE", "desk");
        Assert.Equal(["", "", "GPGS.png"], saved[TypeSocial.GPGS].Values.Values);
        Assert.Equal(["", "Ada", "Local.png", "DE", "desk"], saved[TypeSocial.Local].Values.Values);
    }

    [Fact]
    public void PendingRestoreClearsWhenLinkIsGone()
    {
        SetResponse("get_google", """{"uid":"old","auth":"x"}""");
        responses["says"] = "n";
        Run(social.BindAndLogin(isManual: true));
        Assert.Equal(SocialConnectionStatus.RestorePending, social.GetConnectionStatus());
        SetResponse("get_google", """{"error":"not_found"}""");
        SetResponse("bind_google", null);
        Run(social.BindAndLogin(isManual: true));
        Assert.Equal(SocialConnectionStatus.Disconnected, social.GetConnectionStatus());
    }

    [Fact]
    public void LocalServiceIsSignedInButNeverLinks()
    {
        Assert.False(Run(local.BindAndLogin(isManual: false)));
        Assert.Equal(
            (true, SocialConnectionStatus.Disconnected, ""),
            (local.IsLoggedIn, local.GetConnectionStatus(), local.GetSocialIdHash())
        );
        Assert.Empty(events);
    }

    [Fact]
    public void RejectedUnlinkKeepsLink()
    {
        SetResponse("get_google", """{"uid":"me"}""");
        Run(social.BindAndLogin(isManual: false));
        SetResponse("unbind_google", null);
        Assert.False(Run(social.UnbindService()));
        Assert.True(social.IsConnected);
        SetResponse("unbind_google", "{}");
        Assert.True(Run(social.UnbindService()));
        Assert.False(social.IsConnected);
        Assert.Equal(
            """{"gc_id":"","gc_name":"","gc_photo":"","gpg_id":"","gpg_name":"","gpg_photo":"","id":"","name":"Ada L.","photo":"","country":"UK","device":""}""",
            saved.ToSavedText()
        );
    }

    [Fact]
    public void ChecksLinkOnEverySecondLaunch()
    {
        SetResponse("get_google", """{"uid":"old","auth":"x"}""");
        responses["says"] = "nn";
        for (var start = 0; start < 3; start++)
            Run(social.Init().ContinueWith(_ => true, TaskContinuationOptions.ExecuteSynchronously));
        Assert.Equal("get_google load? get_google load?", string.Join(' ', events));
    }

    [Theory]
    [InlineData("""{"sub":"me","x":1}""", "me", SubExtractFailure.None)]
    [InlineData("""{"sub":null}""", "", SubExtractFailure.MissingSub)]
    [InlineData("{}", "", SubExtractFailure.MissingSub)]
    [InlineData("[]", "", SubExtractFailure.MalformedToken)]
    [InlineData("", "", SubExtractFailure.MalformedToken)]
    public void ReadsSubjectFromToken(string payload, string sub, SubExtractFailure failure) =>
        Assert.Equal((sub, failure), IdTokenSubExtractor.Extract(Token(payload)));

    [Theory]
    [InlineData("g1", "h.eyJzdWIiOiJhYmMifQ.s", "", true)]
    [InlineData("g1", "h.e30.s", "missing_sub", true)]
    [InlineData("g1", "no dots", "malformed_token", true)]
    [InlineData("g1", "", "empty_token", false)]
    [InlineData("g1", "throw", "exception", false)]
    [InlineData("", "h.e30.s", "not_authenticated", false)]
    public void TokenFailureIsReportedAndOnlyMissingTokenStopsRequest(
        string user,
        string token,
        string reason,
        bool isSent
    )
    {
        using var log = new CapturedLog();
        (UserId, IdToken) = (user, token);
        Run(social.UnbindService());
        Assert.Equal(isSent, events.Contains("unbind_google"));
        Assert.Contains(log.Lines, line => line.Contains($"error='{reason}'"));
        // The first 24 digits of SHA-256("abc").
        Assert.Equal(reason == "", log.Lines.Exists(line => line.EndsWith("sub_hash=ba7816bf8f01cfea414140de")));
    }

    [Theory]
    [InlineData(
        false,
        "n",
        "gpgs_init_attempt on_app_open gpgs_init_result idtoken_retrieve_result recovery_result user_declined"
    )]
    [InlineData(true, "yy", "idtoken_retrieve_result recovery_result server_recovered")]
    public void ReportsSignInOncePerProcessAndRestoreDecision(bool isReload, string replies, string expected)
    {
        using var log = new CapturedLog();
        SetResponse("get_google", """{"uid":"old","auth":"g2sABnNlY3JldA=="}""");
        responses["says"] = replies;
        Run(social.Init(isReload).ContinueWith(_ => true, TaskContinuationOptions.ExecuteSynchronously));
        var reported = Regex.Matches(string.Join('\n', log.Lines), @"(?<=(action|attempt_source|recovery_method)=)\w+");
        Assert.Equal(expected, string.Join(' ', reported));
    }

    bool IGameFlow.LoadCompleted => true;

    void IGameFlow.RestartScene() { }

    void IGameFlow.ReloadProgress(DataNode save) { }

    Task IGameFlow.UnloadScene()
    {
        events.Add("unload");
        return new TaskCompletionSource().Task;
    }

    Task<SignInStatus> ISocialSignIn.SignIn(bool isManual) => Task.FromResult(SignInStatus.Success);

    Task<bool> ISocialDialogs.AskToLoadProgress() => Prompt("load?");

    Task<bool> ISocialDialogs.ConfirmRestore(string playerName, string uid) => Prompt($"{playerName}:{uid}?");

    Task<SocketRequestResult> IServerRequestSender.SendRequestAsync(
        string requestId,
        IReadOnlyDictionary<string, string> parameters
    )
    {
        events.Add(requestId);
        return Task.FromResult(
            responses.TryGetValue(requestId, out var answer)
                ? new SocketRequestResult(true, answer, "")
                : new SocketRequestResult(false, "", """{"error": "socket_error"}""")
        );
    }

    static string Token(string payload) => $"head.{Base64Url.EncodeToString(Encoding.UTF8.GetBytes(payload))}.signed";

    void SetResponse(string requestId, string? answer)
    {
        responses.Remove(requestId);
        if (answer != null)
            responses[requestId] = answer;
    }

    Task<bool> Prompt(string question)
    {
        events.Add(question);
        var replies = responses["says"];
        responses["says"] = replies[1..];
        return Task.FromResult(replies[0] == 'y');
    }

    bool Run(Task<bool> task)
    {
        for (var frame = 0; frame < 20 && !task.IsCompleted; frame++)
            world.Tick();
        return task.IsCompletedSuccessfully && task.Result;
    }
}
