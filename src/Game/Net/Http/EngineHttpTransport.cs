using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Net.Http;

/// <summary>Gateway transport over <see cref="WebRequest"/>.</summary>
/// <param name="timeout">In milliseconds; truncated to whole seconds, at least one.</param>
public sealed class EngineHttpTransport(string url, int timeout) : IHttpTransport
{
    readonly int timeout = Math.Max(1, timeout / 1000);
    readonly List<(int Id, WebRequest Request)> requests = [];

    public event TransportReceivedHandler? Received;
    public event TransportErrorHandler? Error;

    public void Send(int id, IReadOnlyList<KeyValuePair<string, string>> arguments)
    {
        var query = arguments.Select(pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}");
        var address = new UriBuilder(url) { Query = string.Join('&', query) }.Uri;

        // The query contains a credential and must not be logged.
        Log.Debug($"Send http request: '{address.GetLeftPart(UriPartial.Path)}'");
        requests.Add((id, WebRequest.Get(address.AbsoluteUri, timeout)));
    }

    public void Update()
    {
        // A handler may send another request during this loop.
        for (var i = 0; i < requests.Count; )
        {
            var (id, request) = requests[i];
            if (!request.IsDone)
            {
                i++;
                continue;
            }
            requests.RemoveAt(i);
            Finish(id, request);
        }
    }

    public void Dispose()
    {
        foreach (var (_, request) in requests)
            request.Dispose();
        requests.Clear();
    }

    void Finish(int id, WebRequest request)
    {
        // An error status with a body counts as a response.
        if (
            request is { Data: { } data, ResponseCode: not 0 }
            && (request.Result == WebResult.Success || data.Length > 0)
        )
            Received?.Invoke(this, id, (int)request.ResponseCode, data);
        else
            Error?.Invoke(
                this,
                id,
                HttpCloseDetailCodec.Encode(request.Result, request.ResponseCode, request.ErrorText)
            );
    }
}
