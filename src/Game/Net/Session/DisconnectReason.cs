using Emberhold.Game.Net.Http;

namespace Emberhold.Game.Net.Session;

/// <summary>Classifies session close reasons for analytics.</summary>
public static class DisconnectReason
{
    const string Unknown = "unknown";

    static readonly HashSet<string> Known =
    [
        "manual_close",
        "disconnected",
        "already_connected",
        "unauthenticated",
        "not_authorize",
        "dispose",
        "transport_stopping",
        "too_many_services",
        "destination_error",
        "close_waiter",
        "restarting",
    ];

    public static string Classify(string reason)
    {
        if (HttpCloseDetailCodec.TryDecode(reason, out var result, out var responseCode, out var errorText))
        {
            var kind = NetReason.Classify(false, result, responseCode, errorText);
            return kind == NetFetchReason.None ? Unknown : NetReason.Token(kind);
        }
        var word = reason.Trim().ToLowerInvariant();
        if (Known.Contains(word))
            return word;
        return NetReason.ClassifyRaw(reason) is var raw && raw == NetFetchReason.CannotConnect
            ? Unknown
            : NetReason.Token(raw);
    }
}
