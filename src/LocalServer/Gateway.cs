using System.Collections.Specialized;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using System.Text.Json.Nodes;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Values;

namespace Emberhold.LocalServer;

/// <summary>
/// The server's HTTP endpoints: start configuration, static data, account creation and channel tokens.
/// </summary>
sealed class Gateway : IDisposable
{
    const int MaxListenAttempts = 10;

    readonly ServerOptions options;
    readonly PlayerStore players;
    readonly Channels channels;
    readonly int udpPort;
    readonly Task<byte[]> references;
    readonly HttpListener listener;
    readonly AccountQuota accounts;
    readonly EtfEncoder encoder = new();
    readonly EtfDecoder decoder = new();

    public Gateway(ServerOptions options, PlayerStore players, Channels channels, int udpPort)
    {
        this.options = options;
        this.players = players;
        this.channels = channels;
        this.udpPort = udpPort;
        accounts = new AccountQuota(options.Time);
        references = Task.Run(options.References);
        (listener, Port) = Listen(options.Address, options.HttpPort);
        Task.Run(Serve);
    }

    public int Port { get; }

    string Address => options.PublicAddress ?? $"http://{LocalAddress}:{Port}";

    IPAddress LocalAddress => options.Address.Equals(IPAddress.Any) ? IPAddress.Loopback : options.Address;

    public string StartUrl => Address + "/config";

    public void Dispose() => listener.Close();

    static (HttpListener Listener, int Port) Listen(IPAddress address, int port)
    {
        for (var attempt = 1; ; attempt++)
        {
            var chosen = port == 0 ? FreePort(address) : port;
            var listener = new HttpListener();
            listener.Prefixes.Add($"http://{(address.Equals(IPAddress.Any) ? "*" : address)}:{chosen}/");
            try
            {
                listener.Start();
                return (listener, chosen);
            }
            catch (ArgumentNullException) when (attempt < MaxListenAttempts)
            {
                // HttpListener fails like this if a client connects while it starts, and leaves its socket open.
                listener.Abort();
                GC.Collect();
                GC.WaitForPendingFinalizers();
            }
            catch (HttpListenerException exception)
            {
                listener.Close();
                // Another process may take the probed port first.
                if (port != 0 || attempt == MaxListenAttempts)
                    throw new IOException($"TCP port {chosen} cannot be opened: {exception.Message}", exception);
            }
        }
    }

    static int FreePort(IPAddress address)
    {
        using var probe = new TcpListener(address, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    async Task Serve()
    {
        while (listener.IsListening)
        {
            try
            {
                var context = await listener.GetContextAsync();
                _ = Task.Run(() => Respond(context));
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                // A broken connection or shutdown; the loop condition distinguishes them.
            }
        }
    }

    void Respond(HttpListenerContext context)
    {
        var response = context.Response;
        try
        {
            var (status, body) = Respond(context.Request);
            response.StatusCode = status;
            response.Close(body, willBlock: true);
        }
        catch (Exception exception)
        {
            // Log only the path: the query may contain a credential.
            Log.Error($"Request for {context.Request.Url?.AbsolutePath}", exception);
            response.Abort();
        }
    }

    (int Status, byte[] Body) Respond(HttpListenerRequest request) =>
        (request.HttpMethod, request.Url?.AbsolutePath) switch
        {
            ("GET", "/config") => Json(Configuration()),
            ("GET", "/references") => (200, references.GetAwaiter().GetResult()),
            ("GET", "/gateway") => Json(Call(request.QueryString, ClientAddress(request))),
            _ => (404, []),
        };

    JsonObject Configuration() =>
        new()
        {
            ["versions"] = new JsonObject
            {
                [options.ClientVersion.ToString()] = new JsonObject
                {
                    ["platform"] = new JsonArray(options.ClientPlatform),
                    ["host_urls"] = new JsonArray(Address + "/gateway"),
                    ["reference_urls"] = new JsonArray(Address + "/references"),
                    ["show_patch_note"] = false,
                    // Latency reports are useful only for a remote server.
                    ["statistics"] = !options.IsLoopbackOnly,

                    ["udp_checksum_enabled"] = true,
                    // Frame statistics, written to the local log.
                    ["frame_stats_default_level"] = 1,
                },
            },
        };

    /// <summary>
    /// Address that the proxy on this machine reports; null for a program on this machine. Earlier entries of the header
    /// come from the client. Entries that are no address count as one.
    /// </summary>
    static IPAddress? ClientAddress(HttpListenerRequest request)
    {
        if (!request.IsLocal)
            return request.RemoteEndPoint.Address;
        if (request.Headers["X-Forwarded-For"]?.Split(',')[^1].Trim() is not { } forwarded)
            return null;
        return IPEndPoint.TryParse(forwarded, out var endPoint) ? endPoint.Address : IPAddress.None;
    }

    JsonObject Call(NameValueCollection query, IPAddress? client)
    {
        switch (query["method"])
        {
            case "generate" when client != null && !accounts.TryTake(client):
                return new JsonObject { ["error"] = "too_many_services" };
            case "generate":
                var (newUid, secret) = players.Create();
                var credential = Convert.ToBase64String(encoder.Encode(new StringValue(secret)));
                return new JsonObject { ["uid"] = newUid, ["token"] = credential };
            case "channel":
                var uid = query["uid"] ?? "";
                var presentedSecret = Secret(query["token"] ?? "");
                return
                    players.VerifySecret(uid, presentedSecret)
                    || (options.IsLoopbackOnly && players.TryRestoreAccount(uid, presentedSecret, options.IsEmbedded))
                    ? new JsonObject
                    {
                        ["host"] = new Uri(Address).Host,
                        ["port"] = udpPort,
                        ["token"] = channels.Open(uid),
                    }
                    : new JsonObject { ["error"] = "unauthenticated" };
            default:
                return new JsonObject { ["error"] = "unknown_method" };
        }
    }

    string Secret(string token)
    {
        var bytes = new byte[token.Length];
        return
            Convert.TryFromBase64String(token, bytes, out var length)
            && decoder.TryDecode(bytes.AsSpan(0, length), out var value)
            ? value.AsString("")
            : "";
    }

    static (int Status, byte[] Body) Json(JsonObject response) =>
        (response.ContainsKey("error") ? 400 : 200, JsonSerializer.SerializeToUtf8Bytes(response));
}
