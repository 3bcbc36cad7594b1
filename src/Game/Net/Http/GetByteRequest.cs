namespace Emberhold.Game.Net.Http;

/// <summary>A GET of a file. Its bytes come only with a success; the error callback is called each time.</summary>
public sealed class GetByteRequest(
    string address,
    Action<byte[]?>? callbackBytes,
    Action<string>? callbackError,
    double maxTime
) : HttpRequest(address, "", null, null, callbackError, maxTime, "byte_request::")
{
    public byte[]? GetByteResponse() => Web is { Result: WebResult.Success } ? Web.Data : null;

    public override void CallFinish()
    {
        callbackBytes?.Invoke(GetByteResponse());
        base.CallFinish();
    }
}
