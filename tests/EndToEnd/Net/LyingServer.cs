/*
 * Imitates the whole server side for one client session, with answers chosen by the test. A client
 * reads the config over HTTP, follows its URLs to the references and the gateway, and learns there
 * the account id and the port of the ENet host. Two background tasks do the work: one answers HTTP
 * requests, the other alone services the host and answers messages after construction. Dispose
 * ends both.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Content;
using Emberhold.Framework.Enet;
using Emberhold.Framework.Values;
using Emberhold.Platform.Assets;

namespace Emberhold.EndToEnd.Net;

/// <summary>A hostile server, which gives every player the same account.</summary>
sealed class LyingServer : IDisposable
{
    readonly string uid;
    readonly IValue load;
    readonly int port = ServerProcess.FreePort();
    readonly HttpListener web = new();
    /// <summary>
    /// Port 0 lets the system choose, and the gateway tells the client the result. The checksum
    /// setting must agree with udp_checksum_enabled in the config.
    /// </summary>
    readonly EnetHost host = new(new IPEndPoint(IPAddress.Loopback, 0), 8, 2, checksum: true);
    readonly MessagePackEncoder encoder = new();
    readonly MessagePackDecoder decoder = new();
    readonly CancellationTokenSource stop = new();
    readonly Task game;

    /// <param name="uid">Account id that it claims to have created.</param>
    /// <param name="load">Its response to the request for the save.</param>
    public LyingServer(string uid, IValue load)
    {
        (this.uid, this.load) = (uid, load);
        // Filled before the listener starts, so that the first request already finds its file.
        Files = new()
        {
            ["/config"] = Encoding.UTF8.GetBytes(
                $$"""
                {"versions": {"1": {
                    "platform": ["android"], "host_urls": ["{{Url}}gateway"], "reference_urls": ["{{Url}}references"],
                    "show_patch_note": false, "udp_checksum_enabled": true
                } } }
                """
            ),
            ["/references"] = ReferencesTree.Pack(ReferencesTree.Read(Path.Combine(Content.Folder, "references"))),
        };
        web.Prefixes.Add(Url);
        web.Start();
        Task.Run(ServeFiles);
        game = Task.Run(ServePlayers);
    }

    public string StartUrl => Url + "config";

    /// <summary>
    /// Looked up at each request, so a test can change what is served after construction. Keys are
    /// absolute paths with the leading slash.
    /// </summary>
    public Dictionary<string, byte[]> Files { get; }

    /// <summary>Queries of the gateway calls received.</summary>
    public ConcurrentQueue<string> Calls { get; } = [];

    string Url => $"http://127.0.0.1:{port}/";

    public void Dispose()
    {
        web.Close();
        stop.Cancel();
        // The loop still uses the host until it sees the cancellation, so the host is disposed
        // only after the task has ended.
        game.Wait();
        host.Dispose();
    }

    async Task ServeFiles()
    {
        while (web.IsListening)
        {
            var context = await web.GetContextAsync();
            // Blocks until the response is sent, so requests are answered one after another.
            context.Response.Close(Answer(context.Request), willBlock: true);
        }
    }

    byte[] Answer(HttpListenerRequest request)
    {
        if (request.Url!.AbsolutePath != "/gateway")
            return Files[request.Url.AbsolutePath];
        Calls.Enqueue(request.Url.Query);
        // Only "generate" returns an account; any other method returns the address of the host.
        return Encoding.UTF8.GetBytes(
            request.QueryString["method"] == "generate"
                ? $$"""{"uid": "{{uid}}", "token": "g2sABnNlY3JldA=="}"""
                : $$"""{"host": "127.0.0.1", "port": {{host.Port}}, "token": "key"}"""
        );
    }

    void ServePlayers()
    {
        while (!stop.IsCancellationRequested)
        {
            host.Service(10);
            // Takes every waiting event before servicing again; those that carry no message are
            // dropped.
            while (host.TryTakeEvent(out var netEvent))
                if (netEvent.Kind == EnetEventKind.Receive)
                    Answer(netEvent.Peer, decoder.Decode(netEvent.Data));
        }
    }

    void Answer(EnetPeer peer, IValue message)
    {
        if (message[0].AsString() == "authorize")
        {
            Send(peer, new StringValue("authorized"));
            var now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
            // The server also makes a request of its own, with id 0 and the current time in
            // milliseconds.
            Send(
                peer,
                new StringValue("request"),
                new LongValue(0),
                new ListValue([new StringValue("ping"), new LongValue(now)])
            );
        }
        else if (message[0].AsString() == "request")
        {
            // A request is a list of "request", an id and a list that starts with the method. The
            // ack repeats the id so that the client can match it. Messages of other kinds, such as
            // the client's own acks, get no answer.
            var isLoad = message[2][0].AsString() == "google_get";
            Send(peer, new StringValue("ack"), message[1], isLoad ? load : new StringValue("ok"));
        }
    }

    void Send(EnetPeer peer, params IValue[] message) => peer.Send(0, encoder.Encode(new ListValue([.. message])));
}
