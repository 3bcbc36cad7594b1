using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class AuthenticationTests : IGameFlow, IDisposable
{
    // The text "secret" as the server packs it.
    private const string Token = "g2sABnNlY3JldA==";

    private readonly FakeTimeProvider _time = new();
    private readonly World _world;
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("emberhold");
    private readonly AnalyticsManager _analytics = new();
    private readonly TestSession _session = new();
    private readonly TestDialogs _dialogs = new();
    private readonly RequestManager _requests;
    private readonly AuthDataFileStorage _storage;
    private readonly AuthenticationManager _authentication;
    private readonly List<string> _events = [];

    public AuthenticationTests()
    {
        FactoryManager.Init();
        _world = new World(_time);
        _world.Faulted += (fault, _) => _events.Add(fault.Message);
        _requests = new RequestManager(new GameBuild([]) { SpecInfo = 7 }, _analytics, _time);
        _requests.Init(null!);
        _requests.Run(_session.Manager);
        _storage = new AuthDataFileStorage(Path.Combine(_folder.FullName, "Data"));
        _authentication = new AuthenticationManager(_requests, _analytics, _dialogs, this, _storage, _time);
        _authentication.OnGetData += data => _events.Add($"save {data.GetString("data", "none")}");
    }

    bool IGameFlow.LoadCompleted => true;

    public void Dispose()
    {
        _world.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void ANewPlayerIsKnownFromThenOn()
    {
        Begin();
        Assert.Equal("generate", _session.TakeCall());
        _session.Answer($$"""{"uid":"me","token":"{{Token}}"}""");
        LetIn("me");
        Assert.Equal("[request,0,[google_get,7]]", TakeRequest());
        Answer(0, new NullValue());
        Assert.Equal(["save none"], _events);
        Assert.True(_authentication.IsNewPlayer);

        var next = new AuthenticationManager(_requests, _analytics, _dialogs, this, _storage, _time);
        _requests.UidSocket = "";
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
        var begun = _time.GetTimestamp();
        var id = 0;
        foreach (var answer in answers.Split('|'))
        {
            for (var frame = 0; frame < 30 && _session.Transport.Sent.Count == 0; frame++)
                Frame(0.1);
            Assert.StartsWith("[request", TakeRequest());
            if (answer[0] == '+')
                Answer(id++, Json(answer[1..]));
            else
                Answer(id++, new StringValue(answer), "fail");
        }
        Frame(2);
        Assert.Empty(_session.TakeSent());
        Assert.Equal([expected], _events.Concat(_dialogs.Shown));
        Assert.InRange(_time.GetElapsedTime(begun).TotalSeconds, seconds, seconds + 4);
    }

    [Fact]
    public void ALostConnectionBringsTheSaveOnce()
    {
        BeginAs("me");
        TakeRequest();
        _session.Break();
        Frame();
        Frame();
        _session.TakeSent();
        _session.Say("authorized");
        Frame();
        Frame();
        Assert.StartsWith("[request", TakeRequest());
        Answer(0, new NullValue());
        Frame();
        Assert.Empty(_session.TakeSent());
        Assert.Equal(["save none"], _events);
    }

    [Fact]
    public void AServerThatNeverAnswersEndsInADialog()
    {
        BeginAs("me");
        for (var login = 0; login < 6 && _dialogs.Shown.Count == 0; login++)
        {
            _session.Pass(10_000);
            Frame();
            Frame();
            LetIn("me");
        }
        Assert.Equal(["no connection 14"], _dialogs.Shown);
    }

    [Fact]
    public void AskingAgainMakesNoSecondAccount()
    {
        Begin();
        _authentication.Connect();
        _session.Answer("""{"uid":"older","token":"g2sABnNlY3JldA=="}""");
        Assert.Equal("", _authentication.UidSocket);
        _session.Answer("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
        LetIn("me");
        Assert.Equal("", _session.TakeCall());
        Assert.Single(_session.TakeSent());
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
        _events.Clear();
        if (meanwhile != "playing")
        {
            _session.Manager.Close();
            Frame();
        }
        if (meanwhile is "asking the gateway" or "connecting")
            _authentication.Connect();
        if (meanwhile == "connecting")
            _session.GiveChannel();

        Assert.False(_authentication.LoadProgress("", Token));
        Assert.False(_authentication.LoadProgress("friend", "nonsense"));
        Assert.Empty(_events);
        Assert.True(_authentication.LoadProgress("friend", Token));
        Assert.False(_authentication.LoadProgress("friend", Token));
        for (var frame = 0; frame < 6; frame++)
        {
            Frame();
            if (_session.TakeSent().Exists(sent => sent[1].AsString("") == "me"))
                _session.Say("authorized");
        }
        if (meanwhile == "asking the gateway")
            _session.GiveChannel();
        LetIn("friend");
        TakeRequest();
        Answer(0, Json("""{"data":"his"}"""));
        Assert.Equal(["unloaded", "save his"], _events);
        Assert.Equal("friend", _storage.GetSocketAuth().Uid);
    }

    [Fact]
    public void AFullDiskCostsNoAccount()
    {
        var obstacle = Path.Combine(_folder.FullName, "Data");
        File.WriteAllText(obstacle, "");
        Begin();
        _session.Answer($$"""{"uid":"me","token":"{{Token}}"}""");
        Assert.StartsWith("channel me", _session.TakeCall());
        File.Delete(obstacle);
        LetIn("me");
        Assert.Equal("me", _storage.GetSocketAuth().Uid);
    }

    void IGameFlow.RestartScene() => _events.Add("restarted");

    Task IGameFlow.UnloadScene()
    {
        _events.Add("unloaded");
        return Task.CompletedTask;
    }

    void IGameFlow.ReloadProgress(DataNode save) => throw new NotSupportedException();

    private static IValue Json(string text) => new JsonDecoder().Decode(Encoding.UTF8.GetBytes(text));

    private void Begin(string uid = "") =>
        _authentication.ConnectAndAuthenticateToBtl("", "", uid, new StringValue("secret"), loadSave: true);

    private void BeginAs(string uid)
    {
        Begin(uid);
        LetIn(uid);
    }

    private void LetIn(string uid)
    {
        Assert.StartsWith($"channel {uid}", _session.TakeCall());
        _session.GiveChannel();
        Frame();
        Assert.Equal(uid, _session.TakeSent()[^1][1].AsString());
        _session.Say("authorized");
        Frame();
        Frame();
    }

    private string TakeRequest() => Assert.Single(_session.TakeSent()).ToString()!.Replace("\"", "");

    private void Answer(int id, IValue value, string kind = "ack")
    {
        _session.Say(new StringValue(kind), new LongValue(id), value);
        Frame();
    }

    private void Frame(double seconds = 0.01)
    {
        _time.Advance(TimeSpan.FromSeconds(seconds));
        _requests.OnUpdate();
        _world.Tick();
    }
}
