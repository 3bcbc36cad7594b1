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
/// The server's HTTP side: start configuration, static data, and the gateway that makes accounts and opens channels.
/// </summary>
internal sealed class Gateway : IDisposable
{
    private readonly ServerOptions _options;
    private readonly PlayerStore _players;
    private readonly Channels _channels;
    private readonly int _udpPort;
    private readonly Lazy<byte[]> _references;
    private readonly HttpListener _listener;
    private readonly EtfEncoder _encoder = new();
    private readonly EtfDecoder _decoder = new();

    public Gateway(ServerOptions options, PlayerStore players, Channels channels, int udpPort)
    {
        _options = options;
        _players = players;
        _channels = channels;
        _udpPort = udpPort;
        _references = new Lazy<byte[]>(options.References);
        (_listener, Port) = Listen(options.Address, options.HttpPort);
        Task.Run(Serve);
    }

    public int Port { get; }

    private string Address => _options.PublicAddress ?? $"http://{LocalAddress}:{Port}";

    private IPAddress LocalAddress => _options.Address.Equals(IPAddress.Any) ? IPAddress.Loopback : _options.Address;

    public string StartUrl => Address + "/config";

    public void Dispose() => _listener.Close();

    private static (HttpListener Listener, int Port) Listen(IPAddress address, int port)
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
            catch (HttpListenerException exception)
            {
                listener.Close();
                // Somebody else may take a free port before we do.
                if (port != 0 || attempt == 10)
                    throw new IOException($"TCP port {chosen} cannot be opened: {exception.Message}", exception);
            }
        }
    }

    private static int FreePort(IPAddress address)
    {
        using var probe = new TcpListener(address, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync();
                _ = Task.Run(() => Answer(context));
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                // One broken connection, or the end: the loop's condition tells.
            }
        }
    }

    private void Answer(HttpListenerContext context)
    {
        var response = context.Response;
        try
        {
            var (status, body) = Answer(context.Request);
            response.StatusCode = status;
            response.Close(body, willBlock: true);
        }
        catch (Exception exception)
        {
            // The address may carry a credential: only its path is told.
            Log.Error($"Request for {context.Request.Url?.AbsolutePath}", exception);
            response.Abort();
        }
    }

    private (int Status, byte[] Body) Answer(HttpListenerRequest request) =>
        (request.HttpMethod, request.Url?.AbsolutePath) switch
        {
            ("GET", "/config") => Json(Configuration()),
            ("GET", "/references") => (200, _references.Value),
            ("GET", "/gateway") => Json(Call(request.QueryString)),
            _ => (404, []),
        };

    private JsonObject Configuration() =>
        new()
        {
            ["versions"] = new JsonObject
            {
                [_options.ClientVersion.ToString()] = new JsonObject
                {
                    ["platform"] = new JsonArray(_options.ClientPlatform),
                    ["host_urls"] = new JsonArray(Address + "/gateway"),
                    ["reference_urls"] = new JsonArray(Address + "/references"),
                    ["show_patch_note"] = false,
                    ["udp_checksum_enabled"] = true,
                },
            },
        };

    private JsonObject Call(NameValueCollection query)
    {
        switch (query["method"])
        {
            case "generate":
                var (newUid, secret) = _players.Create();
                var credential = Convert.ToBase64String(_encoder.Encode(new StringValue(secret)));
                return new JsonObject { ["uid"] = newUid, ["token"] = credential };
            case "channel":
                var uid = query["uid"] ?? "";
                return _players.Check(uid, Secret(query["token"] ?? ""))
                    ? new JsonObject
                    {
                        ["host"] = new Uri(Address).Host,
                        ["port"] = _udpPort,
                        ["token"] = _channels.Open(uid),
                    }
                    : new JsonObject { ["error"] = "unauthenticated" };
            default:
                return new JsonObject { ["error"] = "unknown_method" };
        }
    }

    private string Secret(string token)
    {
        var bytes = new byte[token.Length];
        return
            Convert.TryFromBase64String(token, bytes, out var length)
            && _decoder.TryDecode(bytes.AsSpan(0, length), out var value)
            ? value.AsString("")
            : "";
    }

    private static (int Status, byte[] Body) Json(JsonObject answer) =>
        (answer.ContainsKey("error") ? 400 : 200, JsonSerializer.SerializeToUtf8Bytes(answer));
}
