/*
 * Runs the HTTP and file requests to completion against a local WebServer, a raw socket listener
 * or a temporary folder. Run takes a request through its required order: Load, polling CheckLoaded
 * until it is true, then CallFinish, which invokes the callbacks. Many tests pass results.Add for
 * both callbacks, so results holds the response first and the error second. The server chooses its
 * answer by address and echoes the address if no special case matches, which lets a test see what
 * was sent.
 */
using System.Net.Sockets;
using System.Text;
using Emberhold.Game.Net.Http;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class HttpRequestTests : IDisposable
{
    /// <summary>
    /// Null means that no answer is sent. The address includes the query, and for a post the form
    /// body follows it directly.
    /// </summary>
    readonly WebServer server = new(address =>
        address switch
        {
            "/hangs" => null,
            "/breaks" => "nonsense"u8.ToArray(),
            "/404" => WebServer.Response(404, "lost"),
            "/long" => WebServer.Response(200, new byte[WebRequest.MaxTextBytes + 1]),
            "/500" => WebServer.Response(500, "broken"),
            _ => WebServer.Response(200, address),
        }
    );

    public void Dispose() => server.Dispose();

    /// <summary>
    /// The id is appended to the server's address, and parameters follow a question mark unescaped:
    /// the plus sign stays as it is. A 404 still counts as a response here, with its body reported
    /// and an empty error.
    /// </summary>
    [Theory]
    [InlineData("?x", null, "/?x")]
    [InlineData("", "a=1&b=+", "/?a=1&b=+")]
    [InlineData("404", null, "lost")]
    public void GetReportsResponseAndEmptyError(string requestId, string? parameters, string expected)
    {
        // Null parameters leave the map null instead of empty.
        var map = parameters?.Split('&').Select(pair => pair.Split('=')).ToDictionary(pair => pair[0], pair => pair[1]);
        var results = new List<string>();
        Run(new GetRequest(server.Url, requestId, map, results.Add, results.Add, 60));
        Assert.Equal([expected, ""], results);
    }

    // The keywords that NetReason classifies by.
    [Theory]
    [InlineData("hangs", "timeout")]
    [InlineData("http://127.0.0.1:1/", "connect")]
    [InlineData("https://nowhere.invalid/", "resolve")]
    [InlineData("http://nowhere.invalid/", "SSL")]
    [InlineData("no address", "URI")]
    public void FailedGetReportsEmptyResponseAndReason(string address, string word)
    {
        var results = new List<string>();
        // A case with a space or a colon is a complete address; "hangs" is a path on the test
        // server.
        var url = address.Contains(' ') || address.Contains(':') ? address : server.Url + address;
        // The hanging case gets a limit of 1 so that the test needn't wait long for its timeout.
        var request = new GetRequest(url, "", null, results.Add, results.Add, address == "hangs" ? 1 : 60);
        Run(request);
        Assert.Equal("", results[0]);
        // Plain http is accepted for the loopback address, which gets as far as a connection
        // error, but for another host the reason must mention SSL.
        Assert.Contains(word, results[1]);
        // IsTimeOut stays false even for the hanging case; the timeout shows only in the error
        // text.
        Assert.Equal((WebResult.ConnectionError, 0, false), (request.Result, request.ResponseCode, request.IsTimeOut));
    }

    [Fact]
    public void CompletionCallbackReceivesStatus()
    {
        GetRequest? finished = null;
        // This overload hands over the request itself, which exposes the status. Here the 404 is a
        // ProtocolError, though its body is kept.
        Run(new GetRequest(server.Url, "404", null, request => finished = request, 60));
        Assert.Equal(
            (WebResult.ProtocolError, 404, "lost"),
            (finished!.Result, finished.ResponseCode, finished.ResponseText)
        );
    }

    [Theory]
    [InlineData("file", "/file")]
    [InlineData("500", null)]
    public void BytesAreNullUnlessSuccessful(string file, string? expected)
    {
        // Both variables start with values that no case expects, so the assertions also prove that
        // both callbacks ran.
        byte[]? bytes = [];
        var error = "none told";
        Run(new GetByteRequest(server.Url + file, got => bytes = got, text => error = text, 60));
        Assert.Equal(expected, bytes == null ? null : Encoding.UTF8.GetString(bytes));
        Assert.Equal("", error);
    }

    [Fact]
    public void OnlyFilesMayBeLongerThanOneMegabyte()
    {
        GetRequest? text = null;
        // One byte over the limit discards the whole text, while GetByteRequest accepts the same
        // body.
        Run(new GetRequest(server.Url, "long", null, request => text = request, 60));
        Assert.Equal((WebResult.DataProcessingError, null), (text!.Result, text.ResponseText));
        byte[]? file = null;
        Run(new GetByteRequest(server.Url + "long", bytes => file = bytes, null, 60));
        Assert.Equal(WebRequest.MaxTextBytes + 1, file?.Length);
    }

    /// <summary>A server closes idle connections, perhaps just when the next request arrives.</summary>
    [Fact]
    public void EachLocalRequestHasItsOwnConnection()
    {
        // Port 0 lets the system pick a free port, which LocalEndpoint then reveals.
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        listener.Start();
        // Runs in the background until disposing the listener makes the accept call fail.
        _ = Serve();
        for (var i = 0; i < 2; i++)
        {
            var results = new List<string>();
            Run(new GetRequest($"http://{listener.LocalEndpoint}/", "", null, results.Add, results.Add, 60));
            Assert.Equal(["ok", ""], results);
        }

        async Task Serve()
        {
            while (true)
            {
                var client = await listener.AcceptSocketAsync();
                var request = new byte[1000];
                await client.ReceiveAsync(request);
                await client.SendAsync("HTTP/1.1 200 X\r\nContent-Length: 2\r\n\r\nok"u8.ToArray());
                _ = ResetOnNextRequest(client);
            }
        }

        static async Task ResetOnNextRequest(Socket client)
        {
            // Completes when the client sends anything more on the answered connection. Closing
            // with a zero timeout then resets it, so a second request that reused the connection
            // would fail.
            await client.ReceiveAsync(new byte[1]);
            client.Close(timeout: 0);
        }
    }

    [Fact]
    public void PostSendsAForm()
    {
        var results = new List<string>();
        var form = new Dictionary<string, string> { ["a"] = "1 2", ["b"] = "&" };
        Run(new PostRequest(server.Url, "form", form, results.Add, results.Add, 60));
        // The form is URL-encoded: the space becomes a plus sign and the ampersand %26.
        Assert.Equal(["/forma=1+2&b=%26", ""], results);
    }

    [Theory]
    [InlineData("file", "text", "")]
    [InlineData("nowhere", "", "nowhere")]
    public void FileRequestReportsContentOrError(string name, string expected, string error)
    {
        var folder = Directory.CreateTempSubdirectory("emberhold");
        File.WriteAllText(Path.Combine(folder.FullName, "file"), "text");
        var results = new List<string>();
        Run(new SystemFileRequest(folder.FullName + "/", name, null, results.Add, results.Add));
        // Deleted before the assertions, so that a failed one doesn't leave the folder behind.
        folder.Delete(recursive: true);
        Assert.Equal(expected, results[0]);
        Assert.Contains(error, results[1]);
        // Needed because Contains accepts any text when the expected error is empty.
        Assert.Equal(error == "", results[1] == "");
    }

    [Fact]
    public void UnsentRequestFinishesImmediately()
    {
        var results = new List<string>();
        var request = new GetRequest(server.Url, "", null, results.Add, results.Add, 60);
        // A request that was never loaded counts as finished, so a polling loop doesn't wait for
        // it forever. CallFinish then reports lost_connection, and here IsTimeOut is true.
        Assert.True(request.CheckLoaded());
        request.CallFinish();
        Assert.Equal(["", "lost_connection"], results);
        Assert.True(request.IsTimeOut);
    }

    static void Run(Request request)
    {
        request.Load();
        // The assertion keeps CallFinish from running on a request that is still loading after 90
        // seconds.
        Assert.True(SpinWait.SpinUntil(() => request.CheckLoaded(), TimeSpan.FromSeconds(90)));
        request.CallFinish();
    }
}
