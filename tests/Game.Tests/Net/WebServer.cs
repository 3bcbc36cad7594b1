/*
 * Accepts connections on a loopback port in a background task and answers one request per
 * connection. `Serve` hands each client to `HandleClient`, which reads the request line, headers
 * and body, passes path and body to `respond` and writes the returned bytes unchanged. `Response`
 * builds such bytes, and `Dispose` ends the accept loop.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Emberhold.Game.Tests.Net;

/// <summary>
/// Minimal HTTP server whose responses come from a callback. A null response leaves the request hanging.
/// </summary>
public sealed class WebServer : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which `Url` reads back once the listener has
    /// started.
    /// </summary>
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly Func<string, byte[]?> respond;

    // Referenced until the end, because the garbage collector would close the connection.
    readonly ConcurrentBag<TcpClient> hanging = [];

    public WebServer(Func<string, byte[]?> respond)
    {
        this.respond = respond;
        listener.Start();
        Task.Run(Serve);
    }

    public string Url => $"http://{listener.LocalEndpoint}/";

    public static byte[] Response(int status, string body) => Response(status, Encoding.UTF8.GetBytes(body));

    public static byte[] Response(int status, byte[] body) =>
        [
            .. Encoding.ASCII.GetBytes(
                $"HTTP/1.1 {status} X\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n"
            ),
            .. body,
        ];

    public void Dispose() => listener.Dispose();

    async Task Serve()
    {
        try
        {
            // The client's task is not awaited, so a hanging request does not block the next one.
            while (true)
                _ = HandleClient(await listener.AcceptTcpClientAsync());
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // Closed.
        }
    }

    async Task HandleClient(TcpClient client)
    {
        var reader = new StreamReader(client.GetStream());
        var request = await reader.ReadLineAsync();
        var length = 0;
        while (await reader.ReadLineAsync() is { Length: > 0 } header)
        {
            // The prefix has 15 characters, and `int.Parse` accepts the space that follows it.
            if (header.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase))
                length = int.Parse(header[15..]);
        }
        var body = new char[length];
        if (length > 0)
            await reader.ReadBlockAsync(body);
        // "POST /save HTTP/1.1" with the body "x" reaches the callback as "/savex".
        if (respond(request!.Split(' ')[1] + new string(body)) is not { } bytes)
        {
            hanging.Add(client);
            return;
        }
        await client.GetStream().WriteAsync(bytes);
        client.Dispose();
    }
}
