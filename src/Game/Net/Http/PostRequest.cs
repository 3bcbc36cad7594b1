namespace Emberhold.Game.Net.Http;

/// <summary>A form sent to a server. It may take five minutes, whatever time was asked for.</summary>
public sealed class PostRequest : HttpRequest
{
    readonly Action<string>? callback;
    readonly Action<string>? callbackError;

    public PostRequest(
        string baseAddress,
        string requestId,
        IReadOnlyDictionary<string, string>? parameters,
        Action<string>? callback,
        Action<string>? callbackError,
        double maxTime
    )
        : base(baseAddress, requestId, parameters, maxTime, "post_request::")
    {
        this.callback = callback;
        this.callbackError = callbackError;
        MaxTimeOut = 300;
    }

    public override void CallFinish()
    {
        callback?.Invoke(GetResponse());
        callbackError?.Invoke(GetError());
    }

    protected override WebRequest Send(int timeout) => WebRequest.Post(Url, timeout, Parameters);
}
