/*
 * Reduces close reasons to a small set of words that analytics can group. Token maps the server's
 * enum to a word. Classify takes free text and tries it as an encoded HTTP failure, then as a
 * known session word, and last through the rules of NetReason.
 */
using Emberhold.Game.Net.Http;

namespace Emberhold.Game.Net.Session;

/// <summary>Reasons for which the game server ends a session.</summary>
public enum DisconnectSessionReason
{
    AlreadyConnected,
    Unauthenticated,
    NotAuthorize,
    CloseWaiter,
    Disconnected,
    Restarting,
    TooManyServices,
    DestinationError,
}

/// <summary>Classifies session close reasons for analytics.</summary>
public static class DisconnectReason
{
    const string Unknown = "unknown";

    /// <summary>
    /// Contains the words that Token gives for the named enum values, plus "manual_close",
    /// "dispose" and "transport_stopping". A new word has to be added in both places, or Classify
    /// passes it on to NetReason.
    /// </summary>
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

    public static string Token(DisconnectSessionReason reason) =>
        reason switch
        {
            DisconnectSessionReason.AlreadyConnected => "already_connected",
            DisconnectSessionReason.Unauthenticated => "unauthenticated",
            DisconnectSessionReason.NotAuthorize => "not_authorize",
            DisconnectSessionReason.CloseWaiter => "close_waiter",
            DisconnectSessionReason.Disconnected => "disconnected",
            DisconnectSessionReason.Restarting => "restarting",
            DisconnectSessionReason.TooManyServices => "too_many_services",
            DisconnectSessionReason.DestinationError => "destination_error",
            _ => Unknown,
        };

    public static string Classify(string reason)
    {
        if (HttpCloseDetailCodec.TryDecode(reason, out var result, out var responseCode, out var errorText))
        {
            var kind = NetReason.Classify(false, result, responseCode, errorText);
            return kind == NetFetchReason.None ? Unknown : NetReason.Token(kind);
        }
        // Makes " Restarting " match "restarting".
        var word = reason.Trim().ToLowerInvariant();
        if (Known.Contains(word))
            return word;
        // CannotConnect is treated as no match, so such text is reported as "unknown" and not as a
        // connection failure.
        return NetReason.ClassifyRaw(reason) is var raw && raw == NetFetchReason.CannotConnect
            ? Unknown
            : NetReason.Token(raw);
    }
}
