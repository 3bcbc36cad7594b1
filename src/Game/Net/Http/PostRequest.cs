namespace Emberhold.Game.Net.Http;

/// <summary>A form sent to a server. It may take five minutes, whatever time was asked for.</summary>
public sealed class PostRequest : HttpRequest
{
    public PostRequest(
        string baseAddress,
        string requestId,
        IReadOnlyDictionary<string, string>? parameters,
        Action<string>? callback,
        Action<string>? callbackError,
        double maxTime
    )
        : base(baseAddress, requestId, parameters, callback, callbackError, maxTime, "post_request::") =>
        MaxTimeOut = 300;

    protected override WebRequest Send(int timeout) => WebRequest.Post(Url, timeout, Parameters);
}
