/*
 * Tests the session manager through TestSession, where each test plays the gateway, the server and
 * the clock and compares the recorded events as text. A login takes several steps: Authorize asks
 * the gateway for a channel, GiveChannel answers, a Frame connects and sends the authorize
 * message, and the server's "authorized" takes effect in the next Frame. Tests that start from a
 * finished login call Join, which leaves no events behind. Callbacks of requests made with
 * SendRequest write to results.
 */
using Emberhold.Framework.Values;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net.Requests;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SessionTests
{
    readonly TestSession session = new();
    readonly List<string> results = [];

    /// <summary>
    /// SendRequest builds its requests by id through the factory, which must be initialised first.
    /// </summary>
    public SessionTests() => FactoryManager.Init();

    [Fact]
    public void NewPlayerRegistersAndAuthenticates()
    {
        session.Manager.Connect();
        session.Manager.Generate();
        // Peeking leaves the call pending; AckCall then answers it.
        Assert.Equal("generate", session.PeekCall());
        // The token encodes the string "secret".
        session.AckCall("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
        Assert.Equal("connected, account me \"secret\"", session.TakeEvents());

        session.Manager.Authorize("me", new StringValue("secret"));
        Assert.Equal("channel me g2sABnNlY3JldA==", session.PeekCall());
        session.GiveChannel();
        session.Frame();
        Assert.Equal("""["authorize","me","me","key"]""", Assert.Single(session.TakeSent()).ToString());
        session.Receive("authorized");
        session.ReceiveTime(1500);
        // Received messages wait for a frame, so both the login and the time are reported only
        // now. The time of 1500 ms becomes 1.5 seconds.
        session.Frame();
        Assert.Equal("connecting, authenticated, time 1.5", session.TakeEvents());
    }

    /// <summary>
    /// A missing uid, an empty token and an undecodable token share one reason, while a failed call
    /// passes on its own. A null response selects the failed call.
    /// </summary>
    [Theory]
    [InlineData("""{"token":"g2sABnNlY3JldA=="}""", "closed invalid_uid_token")]
    [InlineData("""{"uid":"me","token":""}""", "closed invalid_uid_token")]
    [InlineData("""{"uid":"me","token":"nonsense"}""", "closed invalid_uid_token")]
    [InlineData(null, "closed busy")]
    public void FailedRegistrationClosesWithReason(string? response, string expected)
    {
        session.Manager.Generate();
        if (response == null)
            session.FailCall("busy");
        else
            session.AckCall(response);
        Assert.Equal(expected, session.TakeEvents());
    }

    [Fact]
    public void ReconnectsUntilRetryLimitThenCloses()
    {
        session.Join();
        session.Transport.IsUnreachable = true;
        // Forgets the attempt made by Join, so that the counts below cover only reconnects.
        session.Transport.Connects.Clear();
        session.DropConnection();
        for (var channel = 1; channel <= 4; channel++)
        {
            // One frame covers a whole series of attempts, because the fake transport also raises
            // the events that handlers queue during its update.
            session.Frame();
            // One initial attempt plus six retries per channel; the first channel was already connected.
            Assert.Equal(channel == 1 ? 6 : 7, session.Transport.Connects.Count);
            session.Transport.Connects.Clear();
            // After the fourth channel the manager gives up, so there is no further gateway call
            // to check.
            if (channel == 4)
                break;
            Assert.StartsWith("channel me", session.PeekCall());
            session.GiveChannel();
        }
        Assert.StartsWith("lost, connecting", session.Events[0] + ", " + session.Events[1]);
        Assert.Equal("closed disconnected", session.Events[^1]);
        // One "again" for each of the three channels requested after the first.
        Assert.Equal(3, session.Events.Count(entry => entry == "again"));

        // Manual retry.
        session.TakeEvents();
        session.Transport.IsUnreachable = false;
        session.Manager.ResetConnection();
        session.Join();
        Assert.True(session.Manager.IsAuthenticated);
    }

    [Fact]
    public void AlreadyConnectedErrorRetriesAfterDelay()
    {
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        for (var attempt = 0; attempt < 3; attempt++)
        {
            Assert.Single(session.TakeSent());
            session.Receive("error", "already_connected");
            // The retry is due only after more than 2000 ms: nothing is sent at exactly 2000, and
            // the next millisecond triggers it. The following round checks that a single message
            // went out.
            session.Advance(2000);
            session.Frame();
            Assert.Empty(session.TakeSent());
            session.Advance(1);
            session.Frame();
        }
        session.Receive("authorized");
        session.Frame();
        // The three rejections stay invisible to the player, as no event reports them.
        Assert.Equal("connecting, authenticated", session.TakeEvents());
    }

    [Theory]
    [InlineData("error")]
    [InlineData("silence")]
    [InlineData("silence, whatever the player tries")]
    public void FailedAuthorizationRequestsNewChannel(string response)
    {
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        if (response == "error")
            session.Receive("error", "restarting");
        // A reset by the player while the answer is outstanding mustn't cancel the timeout.
        if (response.Contains("tries"))
            session.Manager.ResetConnection();
        // A "restarting" error leads to a new channel almost at once, silence only after 10
        // seconds.
        session.Advance(response == "error" ? 1 : 10_000);
        session.Frame();
        session.Frame();
        Assert.StartsWith("channel me", session.PeekCall());
    }

    [Fact]
    public void LoginElsewhereEndsTheSessionWithoutReconnecting()
    {
        session.Join();
        session.Receive("error", "not_authorize");
        session.Frame();
        session.Frame();
        // Neither "lost" nor "connecting" may appear: the close is final, even with a second frame
        // to react in.
        Assert.Equal("closed not_authorize", session.TakeEvents());
    }

    [Fact]
    public void ManualCloseDoesNotReconnect()
    {
        session.Join();
        session.Manager.Close();
        session.Frame();
        Assert.Equal("closed manual_close", session.TakeEvents());
        // Closing a closed session adds no event.
        session.Manager.Close();
        Assert.Equal("", session.TakeEvents());

        // Close while a gateway call is pending.
        session.Manager.Authorize("me", new StringValue("secret"));
        session.Manager.Close();
        // The gateway's answer arrives after the close and mustn't start a connection, so
        // "connecting" is absent below.
        session.GiveChannel();
        session.Frame();
        Assert.Equal("again", session.TakeEvents());
    }

    [Fact]
    public void StaleErrorDoesNotBlockNextLogin()
    {
        session.Join();
        session.Receive("error", "already_connected");
        // Closes before any frame has handled the error.
        session.Manager.Close();
        session.Frame();
        // Passes the 2000 ms retry delay, so a retry left over from the closed session would show
        // up now.
        session.Advance(2001);
        session.Frame();
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        // Exactly one message proves that the new login is neither held back nor sent twice.
        Assert.Equal("authorize", Assert.Single(session.TakeSent())[0].AsString());
    }

    [Fact]
    public void PauseDuringAuthorizationReconnectsOnResume()
    {
        session.Manager.Authorize("me", new StringValue("secret"));
        session.GiveChannel();
        session.Frame();
        session.Receive("authorized");
        // The pause begins before a frame has handled the "authorized" answer.
        session.Manager.Pause();
        session.Advance(60_000);
        session.Frame();
        session.Manager.Unpause();
        session.Frame();
        session.Frame();
        // The second "connecting" comes from the resume. There is no "lost" because the session
        // never got as far as being authenticated.
        Assert.Equal("connecting, connecting", session.TakeEvents());
        session.Receive("authorized");
        session.Frame();
        Assert.Equal("authenticated", session.TakeEvents());
    }

    [Fact]
    public void ResumeReconnectsAndSendsQueuedRequests()
    {
        session.Join();
        // One request is made before the pause and one during it; neither has been sent when the
        // pause begins.
        SendRequest("load");
        session.Manager.Pause();
        SendRequest("load");
        session.Frame();
        // While paused, the session reports nothing.
        Assert.Equal("", session.TakeEvents());
        session.Manager.Unpause();
        session.Frame();
        session.Frame();
        Assert.Equal("lost, connecting", session.TakeEvents());
        // Discards what was sent so far, including the login message, so that the count below
        // covers only the two requests.
        session.TakeSent();
        session.Receive("authorized");
        session.Frame();
        Assert.Equal(2, session.TakeSent().Count);
    }

    [Fact]
    public void ReconnectsAfterSocketError()
    {
        session.Join();
        session.Transport.Fail();
        session.Frame();
        session.Receive("authorized");
        session.Frame();
        // A socket error is recovered within the same channel, so no gateway call is answered
        // here.
        Assert.Equal("lost, connecting, authenticated", session.TakeEvents());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReconnectsAfterTransportFailure(bool isSocketMissing)
    {
        session.Join();
        // Makes the restart that follows the error throw. The flag clears itself, so a later start
        // succeeds.
        session.Transport.HasNoSocket = isSocketMissing;
        if (isSocketMissing)
            session.Transport.Fail();
        else
            // Stopped without a request: the network thread has ended.
            session.Transport.Stop();
        session.Frame();
        // Without a socket the transport stays stopped for now; after a plain stop it is already
        // running again.
        Assert.Equal(isSocketMissing, session.Manager.IsTransportStopped);
        // Gives the failed start its second chance. The case that has already restarted must be
        // unaffected by the wait.
        session.Advance(1000);
        session.Frame();
        session.Frame();
        session.Receive("authorized");
        session.Frame();
        Assert.Equal("lost, connecting, authenticated", session.TakeEvents());
    }

    [Fact]
    public void ResumeBeforeLoginDoesNotConnect()
    {
        session.Manager.Pause();
        session.Manager.Unpause();
        session.Frame();
        session.Frame();
        // With no login to resume, unpausing mustn't connect.
        Assert.Equal("", session.TakeEvents());
        session.Join();
        Assert.True(session.Manager.IsAuthenticated);
    }

    [Fact]
    public void RequestsWaitForLoginAndCompleteInOrder()
    {
        SendRequest("load");
        SendRequest("save", "somebody");
        SendRequest("save", "me");
        session.Frame();
        session.Join();
        // The uid is compared only once the login is known: the save for "somebody" fails, and the
        // other two are sent.
        Assert.Equal(["wrong_uid"], results);

        // Responses arrive out of order; the callbacks run in request order.
        results.Clear();
        // The rejected request used up no id, so 0 is the load and 1 the save for "me".
        session.Receive(new StringValue("ack"), new LongValue(1), new StringValue("ok"));
        session.Receive(new StringValue("ack"), new LongValue(0), new NullValue());
        session.Frame();
        // The load comes first although its answer came second. A null answer is reported as "{}".
        Assert.Equal(["{}", "ok"], results);
    }

    [Fact]
    public void ThrowingCallbackDoesNotBlockOtherResponses()
    {
        session.Join();
        // The first callback throws after recording its result, and the second queues a fourth
        // request while responses are being handled.
        SendRequest("load", then: () => throw new InvalidOperationException("Callback failed"));
        SendRequest("load", then: () => SendRequest("load"));
        SendRequest("load");
        session.Frame();
        for (var id = 0; id < 3; id++)
            session.Receive(new StringValue("ack"), new LongValue(id), new NullValue());
        session.Frame();
        Assert.Equal(["{}", "{}", "{}"], results);
        // Removes the three answered requests from the list of sent messages.
        session.TakeSent();
        session.Frame();
        session.Frame();
        // Only the request queued by the callback.
        Assert.Single(session.TakeSent());
        // The fourth request has had no answer, so it adds no result.
        Assert.Equal(3, results.Count);
    }

    [Fact]
    public void RequestTimeoutClosesConnection()
    {
        session.Join();
        SendRequest("load");
        session.Frame();
        // A request unanswered for 10 seconds counts as a dead connection, so the manager asks for
        // a new channel.
        session.Advance(10_000);
        session.Frame();
        session.Frame();
        Assert.StartsWith("channel me", session.PeekCall());
        session.GiveChannel();
        session.Frame();
        session.Receive("authorized");
        session.Frame();
        // The request fails exactly once, even after the new login.
        Assert.Equal(["timeout"], results);
    }

    void SendRequest(string id, string uid = "me", Action? then = null)
    {
        var parameters = new Dictionary<string, string>
        {
            ["crc"] = "1",
            ["uid"] = uid,
            ["data"] = "x",
        };
        Action<SocketRequestResult> callback = result =>
        {
            // Joins result and error into one string, since in these tests one of the two is
            // empty. It is added before the follow-up action, so a throwing one still leaves its
            // result.
            results.Add(result.Result + result.Error);
            then?.Invoke();
        };
        // Only queues the request; it is sent in a later frame, once the session is logged in.
        session.Manager.AddRequest(FactoryManager.Factory.Build<SocketRequest>(id, parameters, callback));
    }
}
