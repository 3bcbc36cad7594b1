namespace Emberhold.Game.Net.Http;

/// <summary>Downloads a file. The bytes are null unless it succeeded. The error callback is always called.</summary>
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

    protected override WebRequest Send(int timeout) => WebRequest.Get(Address, timeout, WebRequest.MaxFileBytes);
}
