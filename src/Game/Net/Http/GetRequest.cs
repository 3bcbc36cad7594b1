/*
 * Issues a GET through the WebRequest held by the base class and hands the outcome back in one of
 * two styles, fixed by the constructor used. The string constructor leaves onComplete null, so
 * CallFinish falls back to the base and its two callbacks. The other passes null for both strings
 * and gives the request itself to onComplete, which reads the result properties.
 */
namespace Emberhold.Game.Net.Http;

/// <summary>HTTP GET. Reports through one completion callback, or through a response and an error callback.</summary>
public sealed class GetRequest : HttpRequest, IRequestResult
{
    readonly Action<GetRequest>? onComplete;

    public GetRequest(
        string baseAddress,
        string requestId,
        IReadOnlyDictionary<string, string>? parameters,
        Action<string>? callback,
        Action<string>? callbackError,
        double maxTime
    )
        : base(baseAddress, requestId, parameters, callback, callbackError, maxTime, "get_request::") { }

    public GetRequest(
        string baseAddress,
        string requestId,
        IReadOnlyDictionary<string, string>? parameters,
        Action<GetRequest> onComplete,
        double maxTime
    )
        : base(baseAddress, requestId, parameters, null, null, maxTime, "get_request::") =>
        this.onComplete = onComplete;

    /// <summary>
    /// Before Load there is no Web, so this reads InProgress and ResponseCode reads 0.
    /// </summary>
    public WebResult Result => Web?.Result ?? WebResult.InProgress;

    public string? ResponseText => Web?.Text;

    public long ResponseCode => Web?.ResponseCode ?? 0;

    public string? ErrorText => Web?.ErrorText;

    /// <summary>Parameters must already be URL-escaped.</summary>
    protected override string Address => Parameters.Count == 0 ? Url : $"{Url}?{GetParam()}";

    public override void CallFinish()
    {
        if (onComplete == null)
            base.CallFinish();
        else
            onComplete(this);
    }

    string GetParam() => string.Join('&', Parameters.Select(pair => $"{pair.Key}={pair.Value}"));
}
