using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Http;

/// <summary>A request that is one <see cref="WebRequest"/>. An error status with a body counts as an answer.</summary>
/// <param name="callback">Takes the answer, an empty text for none. Both callbacks are called each time.</param>
/// <param name="callbackError">The same for the error.</param>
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

    /// <summary>The request ended without ever having been sent.</summary>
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
