using System.Globalization;
using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Messages;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Requests;

/// <summary>
/// Base of the save upload and download. Fails with the server's reason, because some reasons are transient.
/// </summary>
public abstract class PlayerSaveRequest(
    AppChecksumMessage message,
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(message, parameters, callback)
{
    public override string GetErrorFail() => GetError() is { Length: > 0 } reason ? reason : base.GetErrorFail();

    /// <summary>Reads the build checksum parameter.</summary>
    protected static long Crc(IReadOnlyDictionary<string, string> parameters) =>
        long.Parse(parameters["crc"], CultureInfo.InvariantCulture);
}

/// <summary>
/// Downloads the player's save. The result is a JSON object with the packed save in "data", an empty object for a new
/// player, or {"error":"invalid_checksum"} for an unsupported build.
/// </summary>
/// <param name="parameters">"crc".</param>
public sealed class LoadSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : PlayerSaveRequest(new GoogleGetMessage(Crc(parameters)), parameters, callback)
{
    protected override void SendCompleted(IValue value) => Complete(value.IsNull ? "{}" : ToJson(value));

    protected override void SendDataError(IValue value)
    {
        if (value.AsString("") == "invalid_checksum")
            Complete(ToJson(("error", value)));
        else
            base.SendDataError(value);
        AnalyticsService.TrackClientError($"LoadSocketRequest::SendDataError '{value}'");
    }
}

/// <summary>Uploads the player's save. It is never sent on another account's connection.</summary>
/// <param name="parameters">"crc"; "data": the packed save; "uid": its owner.</param>
public sealed class SaveSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : PlayerSaveRequest(ToMessage(parameters), parameters, callback)
{
    readonly string uid = parameters["uid"];

    public override bool CheckFail(string uid) => this.uid != uid;

    protected override void SendCompleted(IValue value) => Complete(value.AsString());

    static GoogleSetMessage ToMessage(IReadOnlyDictionary<string, string> parameters)
    {
        var data = Encoding.UTF8.GetBytes(parameters["data"]);
        return new GoogleSetMessage(Crc(parameters), data, Crc32.Compute(data));
    }
}
