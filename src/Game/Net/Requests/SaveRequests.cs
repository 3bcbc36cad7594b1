using System.Globalization;
using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Messages;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Requests;

/// <summary>A request about the player's save. It fails with the server's own reason, for some of them pass.</summary>
public abstract class PlayerSaveRequest(
    AppChecksumMessage message,
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(message, parameters, callback)
{
    public override string GetErrorFail() => GetError() is { Length: > 0 } reason ? reason : base.GetErrorFail();

    /// <summary>The build's check value.</summary>
    protected static long Crc(IReadOnlyDictionary<string, string> parameters) =>
        long.Parse(parameters["crc"], CultureInfo.InvariantCulture);
}

/// <summary>
/// Asks for the player's save. The answer is a JSON object with the save as text in "data"; empty for a new player. A
/// build that the server does not know gets the answer {"error":"invalid_checksum"}.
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

/// <summary>Brings the player's save. A save of another player than the one who is connected is never sent.</summary>
/// <param name="parameters">"crc"; "data": the save; "uid": whose it is.</param>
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
