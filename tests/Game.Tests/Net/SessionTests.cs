using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SessionTests
{
    readonly TestSession session = new();
    readonly List<string> results = [];

    public SessionTests() => FactoryManager.Init();

    [Fact]
    public void ANewPlayerGetsAnAccountAndIsLetIn()
    {
        session.Manager.Connect();
        session.Manager.Generate();
        Assert.Equal("generate", session.TakeCall());
        // The token encodes the string "secret".
        session.Answer("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
        Assert.Equal("connected, account me \"secret\"", session.Take());

        session.Manager.Authorize("me", new StringValue("secret"));
        Assert.Equal("channel me g2sABnNlY3JldA==", session.TakeCall());
        session.GiveChannel();
        session.Frame();
        Assert.Equal("""["authorize","me","me","key"]""", Assert.Single(session.TakeSent()).ToString());
        session.Say("authorized");
        session.SayTime(1500);
        session.Frame();
        Assert.Equal("connecting, authenticated, time 1.5", session.Take());
    }

    [Theory]
    [InlineData("""{"token":"g2sABnNlY3JldA=="}""", "closed invalid_uid_token")]
    [InlineData("""{"uid":"me","token":""}""", "closed invalid_uid_token")]
    [InlineData("""{"uid":"me","token":"nonsense"}""", "closed invalid_uid_token")]
    [InlineData(null, "closed busy")]
    public void TellsWhenThereIsNoAccount(string? answer, string expected)
    {
        session.Manager.Generate();
        if (answer == null)
            session.Refuse("busy");
        else
            session.Answer(answer);
        Assert.Equal(expected, session.Take());
    }

    [Fact]
    public void ComesBackAfterLossesAndGivesUpInTheEnd()
    {
        session.Join();
        session.Transport.IsDead = true;
        session.Transport.Connects.Clear();
        session.Break();
        for (var channel = 1; channel <= 4; channel++)
        {
            session.Frame();
            // One initial attempt plus six retries per channel; the first channel was already connected.
            Assert.Equal(channel == 1 ? 6 : 7, session.Transport.Connects.Count);
            session.Transport.Connects.Clear();
            if (channel == 4)
                break;
            Assert.StartsWith("channel me", session.TakeCall());
            session.GiveChannel();
        }
        Assert.StartsWith("lost, connecting", session.Events[0] + ", " + session.Events[1]);
        Assert.Equal("closed disconnected", session.Events[^1]);
        Assert.Equal(3, session.Events.Count(happened => happened == "again"));

        // Manual retry.
        session.Take();
        session.Transport.IsDead = false;
        session.Manager.ResetConnection();
        session.Join();
        Assert.True(session.Manager.IsAuthenticated);
    }

    [Fact]
    public void WaitsUntilTheServerHasForgottenTheOldConnection()
    {
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        for (var attempt = 0; attempt < 3; attempt++)
        {
            Assert.Single(session.TakeSent());
            session.Say("error", "already_connected");
            session.Pass(2000);
            session.Frame();
            Assert.Empty(session.TakeSent());
            session.Pass(1);
            session.Frame();
        }
        session.Say("authorized");
        session.Frame();
        Assert.Equal("connecting, authenticated", session.Take());
    }

    [Theory]
    [InlineData("error")]
    [InlineData("silence")]
    [InlineData("silence, whatever the player tries")]
    public void AsksForAnotherChannelWhenItIsNotLetIn(string answer)
    {
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        if (answer == "error")
            session.Say("error", "restarting");
        if (answer.Contains("tries"))
            session.Manager.ResetConnection();
        session.Pass(answer == "error" ? 1 : 10_000);
        session.Frame();
        session.Frame();
        Assert.StartsWith("channel me", session.TakeCall());
    }

    [Fact]
    public void ClosingIsNotUndone()
    {
        session.Join();
        session.Manager.Close();
        session.Frame();
        Assert.Equal("closed manual_close", session.Take());
        session.Manager.Close();
        Assert.Equal("", session.Take());

        // Close while a gateway call is pending.
        session.Manager.Authorize("me", new StringValue("secret"));
        session.Manager.Close();
        session.GiveChannel();
        session.Frame();
        Assert.Equal("again", session.Take());
    }

    [Fact]
    public void AWordThatComesTooLateKeepsNobodyOutside()
    {
        session.Join();
        session.Say("error", "already_connected");
        session.Manager.Close();
        session.Frame();
        session.Pass(2001);
        session.Frame();
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        Assert.Equal("authorize", Assert.Single(session.TakeSent())[0].AsString());
    }

    [Fact]
    public void APauseWhileThePlayerIsLetInCostsOnlyItsTime()
    {
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        session.Say("authorized");
        session.Manager.Pause();
        session.Pass(60_000);
        session.Frame();
        session.Manager.Unpause();
        session.Frame();
        session.Frame();
        Assert.Equal("connecting, connecting", session.Take());
        session.Say("authorized");
        session.Frame();
        Assert.Equal("authenticated", session.Take());
    }

    [Fact]
    public void ThePlayerIsBackAfterAPause()
    {
        session.Join();
        Ask("load");
        session.Manager.Pause();
        Ask("load");
        session.Frame();
        Assert.Equal("", session.Take());
        session.Manager.Unpause();
        session.Frame();
        session.Frame();
        Assert.Equal("lost, connecting", session.Take());
        session.TakeSent();
        session.Say("authorized");
        session.Frame();
        Assert.Equal(2, session.TakeSent().Count);
    }

    [Fact]
    public void ThePlayerIsBackAfterTheSocketFailed()
    {
        session.Join();
        session.Transport.Fail();
        session.Frame();
        session.Say("authorized");
        session.Frame();
        Assert.Equal("lost, connecting, authenticated", session.Take());
    }

    [Fact]
    public void APauseBeforeAnybodyIsInConnectsToNothing()
    {
        session.Manager.Pause();
        session.Manager.Unpause();
        session.Frame();
        session.Frame();
        Assert.Equal("", session.Take());
        session.Join();
        Assert.True(session.Manager.IsAuthenticated);
    }

    [Fact]
    public void RequestsWaitForTheirPlayerAndEndInOrder()
    {
        Ask("load");
        Ask("save", "somebody");
        Ask("save", "me");
        session.Frame();
        session.Join();
        Assert.Equal(["wrong_uid"], results);

        // Responses arrive out of order; the callbacks run in request order.
        results.Clear();
        session.Say(new StringValue("ack"), new LongValue(1), new StringValue("ok"));
        session.Say(new StringValue("ack"), new LongValue(0), new NullValue());
        session.Frame();
        Assert.Equal(["{}", "ok"], results);
    }

    [Fact]
    public void AFaultyCallerHarmsNobodyElse()
    {
        session.Join();
        Ask("load", then: () => throw new InvalidOperationException("Callback failed"));
        Ask("load", then: () => Ask("load"));
        Ask("load");
        session.Frame();
        for (var id = 0; id < 3; id++)
            session.Say(new StringValue("ack"), new LongValue(id), new NullValue());
        session.Frame();
        Assert.Equal(["{}", "{}", "{}"], results);
        session.TakeSent();
        session.Frame();
        session.Frame();
        // Only the request queued by the callback.
        Assert.Single(session.TakeSent());
        Assert.Equal(3, results.Count);
    }

    [Fact]
    public void ARequestWithoutAnAnswerEndsTheConnection()
    {
        session.Join();
        Ask("load");
        session.Frame();
        session.Pass(10_000);
        session.Frame();
        session.Frame();
        Assert.StartsWith("channel me", session.TakeCall());
        session.GiveChannel();
        session.Frame();
        session.Say("authorized");
        session.Frame();
        Assert.Equal(["timeout"], results);
    }

    void Ask(string id, string uid = "me", Action? then = null)
    {
        var parameters = new Dictionary<string, string>
        {
            ["crc"] = "1",
            ["uid"] = uid,
            ["data"] = "x",
        };
        Action<SocketRequestResult> callback = result =>
        {
            results.Add(result.Result + result.Error);
            then?.Invoke();
        };
        session.Manager.AddRequest(FactoryManager.Factory.Build<SocketRequest>(id, parameters, callback));
    }
}
