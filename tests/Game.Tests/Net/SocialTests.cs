using System.Buffers.Text;
using System.Text;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SocialTests : ISocialSignIn, IServerRequestSender, ISocialDialogs, IGameFlow, IDisposable
{
    private readonly World _world = new();
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("emberhold");
    private readonly TestDialogs _messages = new();
    private readonly SocialConnect _saved = new(JsonReader.ReadNode("""{"name":"Ada","country":"UK"}"""));
    private readonly Dictionary<string, string> _answers = [];
    private readonly List<string> _events = [];
    private readonly SocialServices _social;

    public SocialTests()
    {
        var analytics = new AnalyticsManager();
        var requests = new RequestManager(new GameBuild([]), analytics, TimeProvider.System) { UidSocket = "me" };
        var storage = new AuthDataFileStorage(_folder.FullName);
        var login = new AuthenticationManager(requests, analytics, _messages, this, storage, TimeProvider.System);
        _social = new SocialServices(this, this, login, this, _messages, this, _saved, () => "Ada");
    }

    public string UserId => "g1";

    public string UserName => "Ada L.";

    public string IdToken { get; } = Token("""{"sub":"account"}""");

    public void Dispose()
    {
        _world.Dispose();
        _folder.Delete(recursive: true);
    }

    // Answers to "whose is this sign-in?" and to the binding; what the player says to an offer; how it ends.
    [Theory]
    [InlineData("""{"error":"not_found"}""", "{}", "", "get_google bind_google", "account", "Connected")]
    [InlineData("""{"uid":""}""", "{}", "", "get_google bind_google", "account", "Connected")]
    [InlineData("""{"uid":"me","auth":"x"}""", "{}", "", "get_google", "account", "Connected")]
    [InlineData("""{"error":"not_found"}""", null, "", "get_google bind_google", "", "Disconnected")]
    // Without a clear answer the sign-in may belong to somebody: it stays as it is.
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
    public void TiesOnlyWhatIsNobodyElses(
        string? owner,
        string? binding,
        string says,
        string expected,
        string uid,
        string status
    )
    {
        Answer("get_google", owner);
        Answer("bind_google", binding);
        _answers["says"] = says;
        Assert.Equal(uid != "", Run(_social.BindAndLogin(isManual: true)));
        Assert.Equal(expected, string.Join(' ', _events));
        Assert.Equal((uid, status), (_saved[TypeSocial.GPGS].Uid, _social.GetConnectionStatus().ToString()));
        Assert.Equal(uid == "" ? "Ada" : "Ada L.", _saved[TypeSocial.Local].Name);
        Assert.False(_social.IsConnecting);
    }

    [Fact]
    public void ARefusedPartingChangesNothing()
    {
        Answer("get_google", """{"uid":"me"}""");
        Run(_social.BindAndLogin(isManual: false));
        Answer("unbind_google", null);
        Assert.False(Run(_social.UnbindService()));
        Assert.True(_social.IsConnected);
        Answer("unbind_google", "{}");
        Assert.True(Run(_social.UnbindService()));
        Assert.False(_social.IsConnected);
        Assert.Equal(
            """{"gc_id":"","gc_name":"","gc_photo":"","gpg_id":"","gpg_name":"","gpg_photo":"","id":"","name":"Ada L.","photo":"","country":"UK","device":""}""",
            _saved.ToSavedText()
        );
    }

    [Fact]
    public void LooksEveryOtherStart()
    {
        Answer("get_google", """{"uid":"old","auth":"x"}""");
        _answers["says"] = "nn";
        for (var start = 0; start < 3; start++)
            Run(_social.Init().ContinueWith(_ => true, TaskContinuationOptions.ExecuteSynchronously));
        Assert.Equal("get_google load? get_google load?", string.Join(' ', _events));
    }

    [Theory]
    [InlineData("""{"sub":"me","x":1}""", "me")]
    [InlineData("""{"sub":null}""", "")]
    [InlineData("{}", "")]
    [InlineData("[]", "")]
    [InlineData("", "")]
    public void ReadsWhoATokenIsAbout(string payload, string expected) =>
        Assert.Equal(expected, SocialServices.ReadSub(Token(payload)));

    bool IGameFlow.LoadCompleted => true;

    void IGameFlow.RestartScene() { }

    void IGameFlow.ReloadProgress(DataNode save) { }

    Task IGameFlow.UnloadScene()
    {
        _events.Add("unload");
        return new TaskCompletionSource().Task;
    }

    Task<bool> ISocialSignIn.SignIn(bool isManual) => Task.FromResult(true);

    Task<bool> ISocialDialogs.AskToLoadProgress() => Say("load?");

    Task<bool> ISocialDialogs.ConfirmRestore(string playerName, string uid) => Say($"{playerName}:{uid}?");

    Task<SocketRequestResult> IServerRequestSender.SendRequestAsync(
        string requestId,
        IReadOnlyDictionary<string, string> parameters
    )
    {
        _events.Add(requestId);
        return Task.FromResult(
            _answers.TryGetValue(requestId, out var answer)
                ? new SocketRequestResult(true, answer, "")
                : new SocketRequestResult(false, "", """{"error": "socket_error"}""")
        );
    }

    private static string Token(string payload) =>
        $"head.{Base64Url.EncodeToString(Encoding.UTF8.GetBytes(payload))}.signed";

    private void Answer(string requestId, string? answer)
    {
        _answers.Remove(requestId);
        if (answer != null)
            _answers[requestId] = answer;
    }

    private Task<bool> Say(string question)
    {
        _events.Add(question);
        var says = _answers["says"];
        _answers["says"] = says[1..];
        return Task.FromResult(says[0] == 'y');
    }

    private bool Run(Task<bool> task)
    {
        for (var frame = 0; frame < 20 && !task.IsCompleted; frame++)
            _world.Tick();
        return task.IsCompletedSuccessfully && task.Result;
    }
}
