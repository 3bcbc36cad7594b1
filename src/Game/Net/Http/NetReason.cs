/*
 * Reduces a request's outcome to a small set of reasons and their text tokens. Classify decides by
 * the timeout flag, then the result and status, and passes connection errors to ClassifyRaw, which
 * searches the error text. Token turns the reason into a string.
 */
namespace Emberhold.Game.Net.Http;

public enum NetFetchReason
{
    None,
    Timeout,
    CannotResolve,
    CannotConnect,
    Ssl,
    Http4xx,
    Http5xx,
    Parse,
}

/// <summary>Classifies request failures for analytics.</summary>
public static class NetReason
{
    static readonly string[] CannotResolveWords =
    [
        "resolve",
        "unknown host",
        "no such host",
        "nodename",
        "could not be found",
        "dns",
    ];

    /// <summary>
    /// The flag wins over the result. A ProtocolError outside 400 to 599, like InProgress, ends as
    /// CannotConnect.
    /// </summary>
    public static NetFetchReason Classify(bool isTimeOut, WebResult result, long responseCode, string? errorText) =>
        isTimeOut
            ? NetFetchReason.Timeout
            : result switch
            {
                WebResult.Success => NetFetchReason.None,
                WebResult.ConnectionError => ClassifyRaw(errorText),
                WebResult.ProtocolError when responseCode is >= 400 and < 500 => NetFetchReason.Http4xx,
                WebResult.ProtocolError when responseCode is >= 500 and < 600 => NetFetchReason.Http5xx,
                WebResult.DataProcessingError => NetFetchReason.Parse,
                _ => NetFetchReason.CannotConnect,
            };

    /// <summary>Classifies by keywords in the error text.</summary>
    public static NetFetchReason ClassifyRaw(string? errorText)
    {
        bool Has(string word) => errorText?.Contains(word, StringComparison.OrdinalIgnoreCase) == true;
        // The order decides when several words match: "could not resolve host: timeout" gives
        // CannotResolve, not Timeout. WebRequest reports its own timeout as a ConnectionError with
        // "Request timeout", which is recognized here. Null text matches nothing and gives
        // CannotConnect.
        return Array.Exists(CannotResolveWords, Has) ? NetFetchReason.CannotResolve
            : Has("ssl") || Has("certificate") || Has("tls") ? NetFetchReason.Ssl
            : Has("timed out") || Has("timeout") ? NetFetchReason.Timeout
            : NetFetchReason.CannotConnect;
    }

    public static string Token(NetFetchReason reason) =>
        reason switch
        {
            NetFetchReason.Timeout => "timeout",
            NetFetchReason.CannotResolve => "cannot_resolve",
            NetFetchReason.CannotConnect => "cannot_connect",
            NetFetchReason.Ssl => "ssl",
            NetFetchReason.Http4xx => "http_4xx",
            NetFetchReason.Http5xx => "http_5xx",
            NetFetchReason.Parse => "parse",
            _ => "none",
        };
}
