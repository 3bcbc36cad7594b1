using System.Text;

namespace Emberhold.Game.Net.Http;

public enum WebResult
{
    InProgress = 0,
    Success = 1,

    /// <summary>No response was received.</summary>
    ConnectionError = 2,

    /// <summary>The response has an error status and may have a body.</summary>
    ProtocolError = 3,

    /// <summary>The response was malformed.</summary>
    DataProcessingError = 4,
}

/// <summary>
/// A background HTTP request, polled from the main thread. Network errors never throw. URLs carry credentials, so plain
/// HTTP is allowed only to loopback and never through a proxy.
/// </summary>
public sealed class WebRequest : IDisposable
{
    /// <summary>Size limit of a response that is text, such as the start configuration.</summary>
    public const int MaxTextBytes = 1 << 20;

    /// <summary>Size limit of a file, such as the static data.</summary>
    public const int MaxFileBytes = 64 << 20;

    static readonly HttpClient RemoteClient = Client(new SocketsHttpHandler());
    static readonly HttpClient LoopbackClient = Client(
        new SocketsHttpHandler
        {
            UseProxy = false,
            AllowAutoRedirect = false,
            // Never reuse a connection: the server may close it as idle while a request is on its way, which fails.
            PooledConnectionLifetime = TimeSpan.Zero,
        }
    );

    readonly CancellationTokenSource abort = new();
    volatile bool isDone;

    WebRequest(string address, int timeout, int maxBytes, IReadOnlyDictionary<string, string>? form)
    {
        if (timeout > 0)
            abort.CancelAfter(TimeSpan.FromSeconds(timeout));
        // Name resolution and the first write can block, so keep them off the calling thread.
        Task.Run(() => Run(address, maxBytes, form, abort.Token));
    }

    public bool IsDone => isDone;

    public WebResult Result { get; private set; }

    /// <summary>The HTTP status, or 0 without a response.</summary>
    public long ResponseCode { get; private set; }

    /// <summary>
    /// Contains "resolve", "SSL" or "timeout" where applicable; <see cref="NetReason"/> classifies by these keywords.
    /// </summary>
    public string? ErrorText { get; private set; }

    public byte[]? Data { get; private set; }

    public string? Text => Data == null ? null : Encoding.UTF8.GetString(Data);

    /// <summary>Starts a GET.</summary>
    /// <param name="timeout">In seconds; 0 disables it.</param>
    /// <param name="maxBytes">A longer response is an error.</param>
    public static WebRequest Get(string address, int timeout, int maxBytes = MaxTextBytes) =>
        new(address, timeout, maxBytes, null);

    public static WebRequest Post(string address, int timeout, IReadOnlyDictionary<string, string> form) =>
        new(address, timeout, MaxTextBytes, form);

    public void Dispose() => abort.Cancel();

    static HttpClient Client(SocketsHttpHandler handler) => new(handler) { Timeout = Timeout.InfiniteTimeSpan };

    async Task Run(string address, int maxBytes, IReadOnlyDictionary<string, string>? form, CancellationToken abort)
    {
        var result = WebResult.ConnectionError;
        try
        {
            using var message = new HttpRequestMessage(form == null ? HttpMethod.Get : HttpMethod.Post, address);
            message.Content = form == null ? null : new FormUrlEncodedContent(form);
            using var response = await ClientFor(message.RequestUri!)
                .SendAsync(message, HttpCompletionOption.ResponseHeadersRead, abort)
                .ConfigureAwait(false);
            await response.Content.LoadIntoBufferAsync(maxBytes, abort).ConfigureAwait(false);
            Data = await response.Content.ReadAsByteArrayAsync(abort).ConfigureAwait(false);
            ResponseCode = (long)response.StatusCode;
            result = ResponseCode < 400 ? WebResult.Success : WebResult.ProtocolError;
            ErrorText = ResponseCode < 400 ? null : $"HTTP {ResponseCode}";
        }
        catch (HttpRequestException exception)
        {
            ErrorText = exception.HttpRequestError switch
            {
                HttpRequestError.NameResolutionError => "Cannot resolve host",
                HttpRequestError.SecureConnectionError => "SSL error",
                HttpRequestError.ConnectionError => "Cannot connect to host",
                _ => exception.Message,
            };
            if (
                exception.HttpRequestError
                is HttpRequestError.InvalidResponse
                    or HttpRequestError.ConfigurationLimitExceeded
            )
                result = WebResult.DataProcessingError;
        }
        catch (OperationCanceledException)
        {
            ErrorText = "Request timeout";
        }
        catch (Exception exception) when (exception is UriFormatException or InvalidOperationException or IOException)
        {
            ErrorText = exception.Message;
        }
        Result = result;
        isDone = true;
    }

    static HttpClient ClientFor(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps ? RemoteClient
        : address.Scheme == Uri.UriSchemeHttp && address.IsLoopback ? LoopbackClient
        : throw new InvalidOperationException("SSL is required for non-loopback addresses");
}
