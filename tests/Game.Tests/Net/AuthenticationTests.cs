using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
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
        world.Faulted += (fault, _) => events.Add(fault.Message);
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
    public void ANewPlayerIsKnownFromThenOn()
    {
        Begin();
        Assert.Equal("generate", session.TakeCall());
        session.Answer($$"""{"uid":"me","token":"{{Token}}"}""");
        LetIn("me");
        Assert.Equal("[request,0,[google_get,7]]", TakeRequest());
        Answer(0, new NullValue());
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
    public void AsksForTheSaveUntilItComes(string answers, int seconds, string expected)
    {
        BeginAs("me");
        var begun = time.GetTimestamp();
        var id = 0;
        foreach (var answer in answers.Split('|'))
        {
            for (var frame = 0; frame < 30 && session.Transport.Sent.Count == 0; frame++)
                Frame(0.1);
            Assert.StartsWith("[request", TakeRequest());
            if (answer[0] == '+')
                Answer(id++, Json(answer[1..]));
            else
                Answer(id++, new StringValue(answer), "fail");
        }
        Frame(2);
        Assert.Empty(session.TakeSent());
        Assert.Equal([expected], events.Concat(dialogs.Shown));
        Assert.InRange(time.GetElapsedTime(begun).TotalSeconds, seconds, seconds + 4);
    }

    [Fact]
    public void ALostConnectionBringsTheSaveOnce()
    {
        BeginAs("me");
        TakeRequest();
        session.Break();
        Frame();
        Frame();
        session.TakeSent();
        session.Say("authorized");
        Frame();
        Frame();
        Assert.StartsWith("[request", TakeRequest());
        Answer(0, new NullValue());
        Frame();
        Assert.Empty(session.TakeSent());
        Assert.Equal(["save none"], events);
    }

    [Fact]
    public void ASessionThatComesBackByItselfBringsTheSave()
    {
        Begin("me");
        session.GiveChannel();
        Frame();
        session.Say("error", "restarting");
        Frame();
        Frame();
        session.Refuse("busy");
        Assert.EndsWith("closed busy", session.Take());

        // The player minimizes and restores the game.
        session.Manager.Pause();
        session.Manager.Unpause();
        Frame();
        Frame();
        session.TakeSent();
        session.Say("authorized");
        Frame();
        Frame();
        TakeRequest();
        Answer(0, new NullValue());
        Assert.Equal(["save none"], events);
    }

    [Fact]
    public void WhoeverHasLeftDoesNotComeBackAfterAPause()
    {
        BeginAs("me");
        TakeRequest();
        Answer(0, new NullValue());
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
        LetIn("friend");
        TakeRequest();
    }

    [Fact]
    public void AServerThatNeverAnswersEndsInADialog()
    {
        BeginAs("me");
        for (var login = 0; login < 6 && dialogs.Shown.Count == 0; login++)
        {
            session.Pass(10_000);
            Frame();
            Frame();
            LetIn("me");
        }
        Assert.Equal(["no connection 14"], dialogs.Shown);
    }

    [Fact]
    public void AskingAgainMakesNoSecondAccount()
    {
        Begin();
        authentication.Connect();
        session.Answer("""{"uid":"older","token":"g2sABnNlY3JldA=="}""");
        Assert.Equal("", authentication.UidSocket);
        session.Answer("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
        LetIn("me");
        Assert.Equal("", session.TakeCall());
        Assert.Single(session.TakeSent());
    }

    [Theory]
    [InlineData("playing")]
    [InlineData("closed")]
    [InlineData("asking the gateway")]
    [InlineData("connecting")]
    public void GoesOnAsAnotherPlayer(string meanwhile)
    {
        BeginAs("me");
        TakeRequest();
        Answer(0, new NullValue());
        events.Clear();
        if (meanwhile != "playing")
        {
            session.Manager.Close();
            Frame();
        }
        if (meanwhile is "asking the gateway" or "connecting")
            authentication.Connect();
        if (meanwhile == "connecting")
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
                session.Say("authorized");
        }
        if (meanwhile == "asking the gateway")
            session.GiveChannel();
        LetIn("friend");
        TakeRequest();
        Answer(0, Json("""{"data":"his"}"""));
        Assert.Equal(["unloaded", "save his"], events);
        Assert.Equal("friend", storage.GetSocketAuth().Uid);
    }

    [Fact]
    public void AFullDiskCostsNoAccount()
    {
        var obstacle = Path.Combine(folder.FullName, "Data");
        File.WriteAllText(obstacle, "");
        Begin();
        session.Answer($$"""{"uid":"me","token":"{{Token}}"}""");
        Assert.StartsWith("channel me", session.TakeCall());
        File.Delete(obstacle);
        LetIn("me");
        Assert.Equal("me", storage.GetSocketAuth().Uid);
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
        LetIn(uid);
    }

    void LetIn(string uid)
    {
        Assert.StartsWith($"channel {uid}", session.TakeCall());
        session.GiveChannel();
        Frame();
        Assert.Equal(uid, session.TakeSent()[^1][1].AsString());
        session.Say("authorized");
        Frame();
        Frame();
    }

    string TakeRequest() => Assert.Single(session.TakeSent()).ToString()!.Replace("\"", "");

    void Answer(int id, IValue value, string kind = "ack")
    {
        session.Say(new StringValue(kind), new LongValue(id), value);
        Frame();
    }

    void Frame(double seconds = 0.01)
    {
        time.Advance(TimeSpan.FromSeconds(seconds));
        requests.OnUpdate();
        world.Tick();
    }
}
