using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SessionTests
{
    private readonly TestSession _session = new();
    private readonly List<string> _results = [];

    public SessionTests() => FactoryManager.Init();

    [Fact]
    public void ANewPlayerGetsAnAccountAndIsLetIn()
    {
        _session.Manager.Connect();
        _session.Manager.Generate();
        Assert.Equal("generate", _session.TakeCall());
        // The credential is the text "secret" as the server packed it.
        _session.Answer("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
        Assert.Equal("connected, account me \"secret\"", _session.Take());

        _session.Manager.Authorize("me", new StringValue("secret"));
        Assert.Equal("channel me g2sABnNlY3JldA==", _session.TakeCall());
        _session.GiveChannel();
        _session.Frame();
        Assert.Equal("""["authorize","me","me","key"]""", Assert.Single(_session.TakeSent()).ToString());
        _session.Say("authorized");
        _session.SayTime(1500);
        _session.Frame();
        Assert.Equal("connecting, authenticated, time 1.5", _session.Take());
    }

    [Theory]
    [InlineData("""{"token":"g2sABnNlY3JldA=="}""", "closed invalid_uid_token")]
    [InlineData("""{"uid":"me","token":""}""", "closed invalid_uid_token")]
    [InlineData("""{"uid":"me","token":"nonsense"}""", "closed invalid_uid_token")]
    [InlineData(null, "closed busy")]
    public void TellsWhenThereIsNoAccount(string? answer, string expected)
    {
        _session.Manager.Generate();
        if (answer == null)
            _session.Refuse("busy");
        else
            _session.Answer(answer);
        Assert.Equal(expected, _session.Take());
    }

    [Fact]
    public void ComesBackAfterLossesAndGivesUpInTheEnd()
    {
        _session.Join();
        _session.Transport.IsDead = true;
        _session.Transport.Connects.Clear();
        _session.Break();
        for (var channel = 1; channel <= 4; channel++)
        {
            _session.Frame();
            // Six more attempts after each first one; the first was lost while the player was in.
            Assert.Equal(channel == 1 ? 6 : 7, _session.Transport.Connects.Count);
            _session.Transport.Connects.Clear();
            if (channel == 4)
                break;
            Assert.StartsWith("channel me", _session.TakeCall());
            _session.GiveChannel();
        }
        Assert.StartsWith("lost, connecting", _session.Events[0] + ", " + _session.Events[1]);
        Assert.Equal("closed disconnected", _session.Events[^1]);
        Assert.Equal(3, _session.Events.Count(happened => happened == "again"));

        // Somebody tries again by hand.
        _session.Take();
        _session.Transport.IsDead = false;
        _session.Manager.ResetConnection();
        _session.Join();
        Assert.True(_session.Manager.IsAuthenticated);
    }

    [Fact]
    public void WaitsUntilTheServerHasForgottenTheOldConnection()
    {
        _session.Manager.Authorize("me", new StringValue("secret"));
        _session.GiveChannel();
        _session.Frame();
        for (var attempt = 0; attempt < 3; attempt++)
        {
            Assert.Single(_session.TakeSent());
            _session.Say("error", "already_connected");
            _session.Pass(2000);
            _session.Frame();
            Assert.Empty(_session.TakeSent());
            _session.Pass(1);
            _session.Frame();
        }
        _session.Say("authorized");
        _session.Frame();
        Assert.Equal("connecting, authenticated", _session.Take());
    }

    [Theory]
    [InlineData("error")]
    [InlineData("silence")]
    public void AsksForAnotherChannelWhenItIsNotLetIn(string answer)
    {
        _session.Manager.Authorize("me", new StringValue("secret"));
        _session.GiveChannel();
        _session.Frame();
        if (answer == "error")
            _session.Say("error", "restarting");
        _session.Pass(answer == "error" ? 1 : 10_000);
        _session.Frame();
        _session.Frame();
        Assert.StartsWith("channel me", _session.TakeCall());
    }

    [Fact]
    public void ClosingIsNotUndone()
    {
        _session.Join();
        _session.Manager.Close();
        _session.Frame();
        Assert.Equal("closed manual_close", _session.Take());
        _session.Manager.Close();
        Assert.Equal("", _session.Take());

        // The gateway was still looking for a way back in.
        _session.Manager.Authorize("me", new StringValue("secret"));
        _session.Manager.Close();
        _session.GiveChannel();
        _session.Frame();
        Assert.Equal("again", _session.Take());
    }

    [Fact]
    public void ThePlayerIsBackAfterAPause()
    {
        _session.Join();
        Ask("load");
        _session.Manager.Pause();
        Ask("load");
        _session.Frame();
        Assert.Equal("", _session.Take());
        _session.Manager.Unpause();
        _session.Frame();
        _session.Frame();
        Assert.Equal("lost, connecting", _session.Take());
        _session.TakeSent();
        _session.Say("authorized");
        _session.Frame();
        Assert.Equal(2, _session.TakeSent().Count);
    }

    [Fact]
    public void RequestsWaitForTheirPlayerAndEndInOrder()
    {
        Ask("load");
        Ask("save", "somebody");
        Ask("save", "me");
        _session.Frame();
        _session.Join();
        Assert.Equal(["wrong_uid"], _results);

        // The first caller breaks, the second asks again: neither keeps the third from his answer.
        _results.Clear();
        _session.Say(new StringValue("ack"), new LongValue(1), new StringValue("ok"));
        _session.Say(new StringValue("ack"), new LongValue(0), new NullValue());
        _session.Frame();
        Assert.Equal(["{}", "ok"], _results);
    }

    [Fact]
    public void AFaultyCallerHarmsNobodyElse()
    {
        _session.Join();
        Ask("load", then: () => throw new InvalidOperationException("a caller's fault"));
        Ask("load", then: () => Ask("load"));
        Ask("load");
        _session.Frame();
        for (var id = 0; id < 3; id++)
            _session.Say(new StringValue("ack"), new LongValue(id), new NullValue());
        _session.Frame();
        Assert.Equal(["{}", "{}", "{}"], _results);
        _session.TakeSent();
        _session.Frame();
        _session.Frame();
        // Only the one that was asked for meanwhile.
        Assert.Single(_session.TakeSent());
        Assert.Equal(3, _results.Count);
    }

    [Fact]
    public void ARequestWithoutAnAnswerEndsTheConnection()
    {
        _session.Join();
        Ask("load");
        _session.Frame();
        _session.Pass(10_000);
        _session.Frame();
        _session.Frame();
        Assert.StartsWith("channel me", _session.TakeCall());
        _session.GiveChannel();
        _session.Frame();
        _session.Say("authorized");
        _session.Frame();
        Assert.Equal(["timeout"], _results);
    }

    private void Ask(string id, string uid = "me", Action? then = null)
    {
        var parameters = new Dictionary<string, string>
        {
            ["crc"] = "1",
            ["uid"] = uid,
            ["data"] = "x",
        };
        Action<SocketRequestResult> callback = result =>
        {
            _results.Add(result.Result + result.Error);
            then?.Invoke();
        };
        _session.Manager.AddRequest(FactoryManager.Factory.Build<SocketRequest>(id, parameters, callback));
    }
}
