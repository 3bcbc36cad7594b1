/*
 * Builds the requests that look up, link and unlink a social sign-in. Each concrete class only
 * picks a message and gives it the credential read from the string parameters; state handling and
 * the final callback come from SocketRequest. The credential is parsed while the constructor runs,
 * so a missing key or malformed Base64 throws there, before anything is sent. Lookups reshape the
 * answer into their own JSON, while link and unlink keep the base class's {"result": ...} form.
 */
using System.Globalization;
using System.Text;
using Emberhold.Framework.Messages;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Requests;

/// <summary>
/// Looks up the account linked to a sign-in. The result is {"uid", "auth"}, with the credential as a token, or
/// {"error":"not_found"}.
/// </summary>
public abstract class GetBindingSocketRequest(
    BindingMessage message,
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(message, parameters, callback)
{
    /// <summary>
    /// Expects the uid at index 0 and the credential bytes at index 1. An exception thrown here is
    /// caught by ConsoleSender, which fails the request with "invalid_format".
    /// </summary>
    protected override void SendCompleted(IValue value) =>
        Complete(ToJson(("uid", value[0]), ("auth", new StringValue(Convert.ToBase64String(value[1].AsByteArray())))));

    protected override void SendDataError(IValue value)
    {
        // A missing link counts as an answer, so the request succeeds and the caller must look for
        // "error" in the JSON. Other reasons mark the request as failed.
        if (value.AsString("") == "not_found")
            Complete(ToJson(("error", value)));
        else
            base.SendDataError(value);
    }
}

// Game services sign-in: authenticates with an ID token in "social_auth_key".

public sealed class GetGpgsSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : GetBindingSocketRequest(new GoogleGetBindingMessage(Credentials.Token(parameters)), parameters, callback);

public sealed class BindGpgsSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(new GoogleBindMessage(Credentials.Token(parameters)), parameters, callback);

public sealed class UnbindGpgsSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(new GoogleUnbindMessage(Credentials.Token(parameters)), parameters, callback);

// Game centre sign-in: authenticates with a signature in "social_uid", "social_auth_key", "salt" and "timestamp".

public sealed class GetGcSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : GetBindingSocketRequest(new AppleGetBindingMessage(Credentials.Signature(parameters)), parameters, callback);

public sealed class BindGcSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(new AppleBindMessage(Credentials.Signature(parameters)), parameters, callback);

public sealed class UnbindGcSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(new AppleUnbindMessage(Credentials.Signature(parameters)), parameters, callback);

file static class Credentials
{
    public static IValue Token(IReadOnlyDictionary<string, string> parameters) => Text(parameters["social_auth_key"]);

    /// <summary>
    /// The list is positional, so the order must stay uid, key, salt, timestamp. Here
    /// "social_auth_key" has to be Base64, whereas Token sends the same parameter as plain UTF-8
    /// text.
    /// </summary>
    public static IValue Signature(IReadOnlyDictionary<string, string> parameters) =>
        new ListValue([
            Text(parameters["social_uid"]),
            new ByteArrayValue(Convert.FromBase64String(parameters["social_auth_key"])),
            new ByteArrayValue(Convert.FromBase64String(parameters["salt"])),
            new LongValue(long.Parse(parameters["timestamp"], CultureInfo.InvariantCulture)),
        ]);

    static ByteArrayValue Text(string text) => new(Encoding.UTF8.GetBytes(text));
}
