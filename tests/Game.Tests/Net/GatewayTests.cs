/*
 * Tests TransportHttpProtocol over a real HTTP transport against a local WebServer, with the test
 * class itself receiving the callbacks. Ack and Fail turn each answer into a line in results, and
 * Wait keeps calling Update until the expected number of lines is there. The last test needs no
 * server and checks how HttpCloseDetailCodec packs a result, a code and an error into one string.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Http;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class GatewayTests : IHttpCallbacks
{
    readonly List<string> results = [];

    /// <summary>
    /// With status 400 the reason is the body's error field, or invalid_format if there is none.
    /// With 503 a body is itself the reason, while an empty one gives an encoded detail: 3 for
    /// ProtocolError, then the code, then the text.
    /// </summary>
    [Theory]
    [InlineData(200, "{\"uid\":\"u\"}", "ack u")]
    [InlineData(200, "no json", "fail invalid_format")]
    [InlineData(400, "{\"error\":\"locked\"}", "fail locked")]
    [InlineData(400, "{}", "fail invalid_format")]
    [InlineData(400, "no json", "fail invalid_format")]
    [InlineData(503, "busy", "fail 503")]
    [InlineData(503, "", "fail \u00013\u0001503\u0001HTTP 503")]
    public void MapsHttpResponsesToCallbacks(int status, string body, string expected)
    {
        using var server = new WebServer(_ => WebServer.Response(status, body));
        using var protocol = Protocol(server.Url);
        protocol.Generate(this);
        Wait(protocol, 1);
        Assert.Equal([expected], results);
    }

    [Fact]
    public void EscapesCredentialAndReplacesExistingQuery()
    {
        // The server echoes the requested address as the error, so the failure reason shows the
        // exact query that was sent.
        using var server = new WebServer(address => WebServer.Response(400, $"{{\"error\":\"{address}\"}}"));
        using var protocol = Protocol(server.Url + "gateway?old=1");
        protocol.Channel("ü", "a+/=", this);
        Wait(protocol, 1);
        Assert.Equal(["fail /gateway?method=channel&uid=%C3%BC&token=a%2B%2F%3D"], results);
    }

    [Fact]
    public void DisposeFailsPendingCallsOnce()
    {
        // A null response leaves the request unanswered, so both calls are still pending at
        // Dispose.
        using var server = new WebServer(_ => null);
        var protocol = Protocol(server.Url);
        protocol.Generate(this);
        protocol.Generate(this);
        protocol.Dispose();
        // Together, Dispose and this update must yield exactly one failure per call.
        protocol.Update();
        Assert.Equal(["fail canceled", "fail canceled"], results);
    }

    [Theory]
    [InlineData("\u00012\u00010\u0001Cannot resolve host", true, WebResult.ConnectionError, 0, "Cannot resolve host")]
    [InlineData("\u00013\u0001503\u0001", true, WebResult.ProtocolError, 503, "")]
    [InlineData("\u00013\u0001x\u0001lost", false, WebResult.Success, 0, "\u00013\u0001x\u0001lost")]
    [InlineData("\u00013\u0001503", false, WebResult.Success, 0, "\u00013\u0001503")]
    [InlineData("disconnected", false, WebResult.Success, 0, "disconnected")]
    [InlineData("", false, WebResult.Success, 0, "")]
    public void CloseDetailsRoundTrip(string text, bool isDetail, WebResult result, long code, string error)
    {
        Assert.Equal(
            isDetail,
            HttpCloseDetailCodec.TryDecode(text, out var gotResult, out var gotCode, out var gotError)
        );
        Assert.Equal((result, code, error), (gotResult, gotCode, gotError));
        Assert.Equal(error, HttpCloseDetailCodec.Strip(text));
        if (isDetail)
            Assert.Equal(text, HttpCloseDetailCodec.Encode(result, code, error));
    }

    void IHttpCallbacks.Ack(IValue value) => results.Add($"ack {value["uid"].AsString()}");

    void IHttpCallbacks.Fail(string reason) => results.Add($"fail {reason}");

    static TransportHttpProtocol Protocol(string url) => new(new EngineHttpTransport(url, 60_000), new JsonDecoder());

    /// <summary>
    /// Waits for an exact count, so a surplus answer that arrives in the same update makes the wait
    /// fail after 90 seconds.
    /// </summary>
    void Wait(TransportHttpProtocol protocol, int answers) =>
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    protocol.Update();
                    return results.Count == answers;
                },
                TimeSpan.FromSeconds(90)
            )
        );
}
