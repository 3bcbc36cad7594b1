using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class AuthenticationTests : IGameFlow, IDisposable
{
    // The string "secret" as a credential token.
    const string Token = "g2sABnNlY3JldA==";

    readonly FakeTimeProvider time = new();
    readonly World world;
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly AnalyticsManager analytics = new();
    readonly TestSession session = new();
    readonly TestDialogs dialogs = new();
    readonly RequestManager requests;
    readonly AuthDataFileStorage storage;
    readonly AuthenticationManager authentication;
    readonly List<string> events = [];

    public AuthenticationTests()
    {
        FactoryManager.Init();
        world = new World(time);
        world.ExceptionReported += (exception, _) => events.Add(exception.Message);
        requests = new RequestManager(new GameBuild([]) { SpecInfo = 7 }, analytics, time);
        requests.Init(null!);
        requests.Run(session.Manager);
        storage = new AuthDataFileStorage(Path.Combine(folder.FullName, "Data"));
        authentication = new AuthenticationManager(requests, analytics, dialogs, this, storage, time);
        authentication.OnGetData += data => events.Add($"save {data.GetString("data", "none")}");
    }

    bool IGameFlow.LoadCompleted => true;

    public void Dispose()
    {
        world.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void NewAccountIsStoredForNextLaunch()
    {
        Begin();
        Assert.Equal("generate", session.PeekCall());
        session.AckCall($$"""{"uid":"me","token":"{{Token}}"}""");
        CompleteLogin("me");
        Assert.Equal("[request,0,[google_get,7]]", TakeRequest());
        Respond(0, new NullValue());
        Assert.Equal(["save none"], events);
        Assert.True(authentication.IsNewPlayer);

        var next = new AuthenticationManager(requests, analytics, dialogs, this, storage, time);
        requests.UidSocket = "";
        next.LoadSocketAuthFromDisk();
        Assert.Equal(("me", "secret"), (next.UidSocket, next.AuthSocket!.AsString()));
    }

    [Theory]
    [InlineData("save_lock|load_lock|migration_lock|save_lock|save_lock|+{}", 5, "save none")]
    [InlineData("damaged|server_error|+{\"error\":\"odd\"}|+{\"data\":\"x\"}", 0, "save x")]
    [InlineData("busy|busy|busy|busy|busy|busy", 0, "no connection 14")]
    [InlineData("invalid_checksum", 0, "update")]
    public void LoadRetriesUntilSuccessOrAttemptLimit(string responses, int seconds, string expected)
    {
        BeginAs("me");
        var begun = time.GetTimestamp();
        var id = 0;
        foreach (var response in responses.Split('|'))
        {
            for (var frame = 0; frame < 30 && session.Transport.Sent.Count == 0; frame++)
                Frame(0.1);
            Assert.StartsWith("[request", TakeRequest());
            if (response[0] == '+')
                Respond(id++, Json(response[1..]));
            else
                Respond(id++, new StringValue(response), "fail");
        }
        Frame(2);
        Assert.Empty(session.TakeSent());
        Assert.Equal([expected], events.Concat(dialogs.Shown));
        Assert.InRange(time.GetElapsedTime(begun).TotalSeconds, seconds, seconds + 4);
    }

    [Fact]
    public void ReconnectDuringLoadDeliversSaveOnce()
    {
        BeginAs("me");
        TakeRequest();
        session.DropConnection();
        Frame();
        Frame();
        session.TakeSent();
        session.Receive("authorized");
        Frame();
        Frame();
        Assert.StartsWith("[request", TakeRequest());
        Respond(0, new NullValue());
        Frame();
        Assert.Empty(session.TakeSent());
        Assert.Equal(["save none"], events);
    }

    [Fact]
    public void ResumeAfterCloseLoadsSave()
    {
        Begin("me");
        session.GiveChannel();
        Frame();
        session.Receive("error", "restarting");
        Frame();
        Frame();
        session.FailCall("busy");
        Assert.EndsWith("closed busy", session.TakeEvents());

        // The player minimizes and restores the game.
        session.Manager.Pause();
        session.Manager.Unpause();
        Frame();
        Frame();
        session.TakeSent();
        session.Receive("authorized");
        Frame();
        Frame();
        TakeRequest();
        Respond(0, new NullValue());
        Assert.Equal(["save none"], events);
    }

    [Fact]
    public void PreviousAccountDoesNotReconnectAfterPause()
    {
        BeginAs("me");
        TakeRequest();
        Respond(0, new NullValue());
        session.Manager.Pause();
        Assert.True(authentication.LoadProgress("friend", Token));
        Frame();
        Frame();
        session.GiveChannel();
        session.Manager.Unpause();
        Frame();
        Frame();
        Assert.Empty(session.TakeSent());
        authentication.Connect();
        CompleteLogin("friend");
        TakeRequest();
    }

    [Fact]
    public void UnresponsiveServerShowsDialog()
    {
        BeginAs("me");
        for (var login = 0; login < 6 && dialogs.Shown.Count == 0; login++)
        {
            session.Advance(10_000);
            Frame();
            Frame();
            CompleteLogin("me");
        }
        Assert.Equal(["no connection 14"], dialogs.Shown);
    }

    [Fact]
    public void RetryDuringRegistrationUsesOneAccount()
    {
        Begin();
        authentication.Connect();
        session.AckCall("""{"uid":"older","token":"g2sABnNlY3JldA=="}""");
        Assert.Equal("", authentication.UidSocket);
        session.AckCall("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
        CompleteLogin("me");
        Assert.Equal("", session.PeekCall());
        Assert.Single(session.TakeSent());
    }

    [Theory]
    [InlineData("playing")]
    [InlineData("closed")]
    [InlineData("asking the gateway")]
    [InlineData("connecting")]
    public void SwitchesAccountFromAnyConnectionState(string state)
    {
        BeginAs("me");
        TakeRequest();
        Respond(0, new NullValue());
        events.Clear();
        if (state != "playing")
        {
            session.Manager.Close();
            Frame();
        }
        if (state is "asking the gateway" or "connecting")
            authentication.Connect();
        if (state == "connecting")
            session.GiveChannel();

        Assert.False(authentication.LoadProgress("", Token));
        Assert.False(authentication.LoadProgress("friend", "nonsense"));
        Assert.Empty(events);
        Assert.True(authentication.LoadProgress("friend", Token));
        Assert.False(authentication.LoadProgress("friend", Token));
        for (var frame = 0; frame < 6; frame++)
        {
            Frame();
            if (session.TakeSent().Exists(sent => sent[1].AsString("") == "me"))
                session.Receive("authorized");
        }
        if (state == "asking the gateway")
            session.GiveChannel();
        CompleteLogin("friend");
        TakeRequest();
        Respond(0, Json("""{"data":"his"}"""));
        Assert.Equal(["unloaded", "save his"], events);
        Assert.Equal("friend", storage.GetSocketAuth().Uid);
    }

    [Fact]
    public void FailedCredentialWriteIsRetriedAfterLogin()
    {
        var obstacle = Path.Combine(folder.FullName, "Data");
        File.WriteAllText(obstacle, "");
        Begin();
        session.AckCall($$"""{"uid":"me","token":"{{Token}}"}""");
        Assert.StartsWith("channel me", session.PeekCall());
        File.Delete(obstacle);
        CompleteLogin("me");
        Assert.Equal("me", storage.GetSocketAuth().Uid);
    }

    [Fact]
    public void RejectedSaveCredentialFallsBackToLoginFile()
    {
        storage.SaveSocketAuth("me", new StringValue("secret"));
        authentication.LoadSocketAuthFromDisk();
        authentication.ConnectAndAuthenticateToBtl("", "", "me", new StringValue("secrut"), loadSave: true);
        Assert.Equal("secret", storage.GetSocketAuth().Auth!.AsString());

        // A network failure says nothing about the credential.
        session.FailCall("503");
        Assert.Equal("", session.PeekCall());
        authentication.Connect();
        Assert.DoesNotContain(Token, session.PeekCall());

        session.FailCall("unauthenticated");
        Assert.Equal($"channel me {Token}", session.PeekCall());
        CompleteLogin("me");
        TakeRequest();
        Respond(0, new NullValue());
        Assert.Equal(["save none"], events);
        Assert.Equal("secret", storage.GetSocketAuth().Auth!.AsString());
    }

    [Theory]
    [InlineData("secret", 1)]
    [InlineData("other", 2)]
    public void EachCredentialIsTriedOnce(string inSave, int expected)
    {
        storage.SaveSocketAuth("me", new StringValue("secret"));
        authentication.LoadSocketAuthFromDisk();
        authentication.ConnectAndAuthenticateToBtl("", "", "me", new StringValue(inSave), loadSave: true);
        var attempts = 0;
        for (; attempts < 5 && session.PeekCall() != ""; attempts++)
            session.FailCall("unauthenticated");
        Assert.Equal((expected, "closed unauthenticated"), (attempts, session.Events[^1]));
    }

    [Fact]
    public void AcceptedSaveCredentialReplacesLoginFile()
    {
        storage.SaveSocketAuth("me", new StringValue("outdated"));
        authentication.LoadSocketAuthFromDisk();
        BeginAs("me");
        Assert.Equal("secret", storage.GetSocketAuth().Auth!.AsString());
    }

    void IGameFlow.RestartScene() => events.Add("restarted");

    Task IGameFlow.UnloadScene()
    {
        events.Add("unloaded");
        return Task.CompletedTask;
    }

    void IGameFlow.ReloadProgress(DataNode save) => throw new NotSupportedException();

    static IValue Json(string text) => new JsonDecoder().Decode(Encoding.UTF8.GetBytes(text));

    void Begin(string uid = "") =>
        authentication.ConnectAndAuthenticateToBtl("", "", uid, new StringValue("secret"), loadSave: true);

    void BeginAs(string uid)
    {
        Begin(uid);
        CompleteLogin(uid);
    }

    void CompleteLogin(string uid)
    {
        Assert.StartsWith($"channel {uid}", session.PeekCall());
        session.GiveChannel();
        Frame();
        Assert.Equal(uid, session.TakeSent()[^1][1].AsString());
        session.Receive("authorized");
        Frame();
        Frame();
    }

    string TakeRequest() => Assert.Single(session.TakeSent()).ToString()!.Replace("\"", "");

    void Respond(int id, IValue value, string kind = "ack")
    {
        session.Receive(new StringValue(kind), new LongValue(id), value);
        Frame();
    }

    void Frame(double seconds = 0.01)
    {
        time.Advance(TimeSpan.FromSeconds(seconds));
        requests.OnUpdate();
        world.Tick();
    }
}
