using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Http;

/// <summary>
/// A request backed by one <see cref="WebRequest"/>. An error status with a body counts as a response.
/// </summary>
/// <param name="callback">Receives the response, or an empty string. Both callbacks are always called.</param>
/// <param name="callbackError">Receives the error, or an empty string.</param>
public abstract class HttpRequest(
    string baseAddress,
    string requestId,
    IReadOnlyDictionary<string, string>? parameters,
    Action<string>? callback,
    Action<string>? callbackError,
    double maxTime,
    string errorPrefix
) : Request(baseAddress, requestId, parameters, maxTime)
{
    const string LostConnection = "lost_connection";

    protected WebRequest? Web { get; private set; }

    /// <summary>True if the request finished without being sent.</summary>
    public bool IsTimeOut { get; private set; }

    protected virtual string Address => Url;

    public override void Load() => Web = Send((int)MaxTimeOut);

    public override bool CheckLoaded()
    {
        IsTimeOut = Web == null;
        return Web == null || Web.IsDone;
    }

    public override string GetResponse() =>
        Web is { Result: not WebResult.ConnectionError, Text: { } text } ? text : "";

    public override string GetError()
    {
        if (Web == null)
            return LostConnection;
        if (Web.Result != WebResult.ConnectionError)
            return "";
        var error = Web.ErrorText ?? "";
        AnalyticsService.TrackClientError($"{errorPrefix}{Url}::{error}");
        return error;
    }

    public override void CallFinish()
    {
        callback?.Invoke(GetResponse());
        callbackError?.Invoke(GetError());
    }

    protected virtual WebRequest Send(int timeout) => WebRequest.Get(Address, timeout);
}
