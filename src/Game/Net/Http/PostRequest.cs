/*
 * Sends its parameters as a form body instead of a query string. The constructor body runs after
 * the base one and replaces the timeout derived from maxTime, while MaxTime keeps the passed
 * value.
 */
namespace Emberhold.Game.Net.Http;

/// <summary>HTTP form POST. Always uses a five-minute timeout.</summary>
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
