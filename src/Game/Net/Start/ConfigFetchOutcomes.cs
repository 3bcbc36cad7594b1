/*
 * Collects what happened to each configuration URL and keeps the first response that parses.
 * ConfigFetcher calls Record for a response and MarkFailed or MarkSuperseded when a request ends
 * without one, then calls ComposeFields once all URLs are done. Each URL owns the slot at its
 * index, and the winner is never replaced.
 */
using System.Net.NetworkInformation;
using Emberhold.Framework.Data;
using Emberhold.Game.Net.Http;

namespace Emberhold.Game.Net.Start;

/// <summary>Per-URL results of one configuration fetch, and the winner.</summary>
public sealed class ConfigFetchOutcomes(int count)
{
    const string SupersededToken = "superseded";

    /// <summary>
    /// A slot stays null if its request never started, for example a fallback that was cancelled
    /// during its delay.
    /// </summary>
    readonly ConfigUrlOutcome?[] outcomes = new ConfigUrlOutcome?[count];
    /// <summary>
    /// Stays -1, and is reported as such, when no URL wins.
    /// </summary>
    int winningIndex = -1;

    /// <summary>Result for one URL.</summary>
    /// <param name="ReasonToken">Failure reason; empty for the winner.</param>
    sealed record ConfigUrlOutcome(string ReasonToken, long DurationMs);

    public DataNode? WinningConfig { get; private set; }

    /// <summary>Records a response. Returns true for the first one that is a JSON object.</summary>
    public bool Record(int index, IRequestResult result, long durationMs)
    {
        // Transport and status errors are classified first, so the body is parsed only if the
        // response itself succeeded.
        var reason = NetReason.Classify(result.IsTimeOut, result.Result, result.ResponseCode, result.ErrorText);
        var config = reason == NetFetchReason.None ? TryParse(result.ResponseText) : null;
        if (config == null)
        {
            // No transport reason but no document either means that the body was unreadable, hence
            // Parse.
            MarkFailed(index, durationMs, reason == NetFetchReason.None ? NetFetchReason.Parse : reason);
            return false;
        }
        // Tested after parsing, so a late response with a bad body counts as failed and only a
        // usable one as superseded.
        if (WinningConfig != null)
        {
            MarkSuperseded(index, durationMs);
            return false;
        }
        WinningConfig = config;
        winningIndex = index;
        outcomes[index] = new ConfigUrlOutcome("", durationMs);
        return true;
    }

    public void MarkFailed(int index, long durationMs, NetFetchReason reason) =>
        outcomes[index] = new ConfigUrlOutcome(NetReason.Token(reason), durationMs);

    public void MarkSuperseded(int index, long durationMs) =>
        outcomes[index] = new ConfigUrlOutcome(SupersededToken, durationMs);

    /// <summary>Builds the analytics fields.</summary>
    public List<(string Name, object Value)> ComposeFields(long totalMs)
    {
        // hedge_fired looks only at slots above 0, because the first URL starts without a delay
        // and the others are fallbacks.
        var fields = new List<(string, object)>
        {
            ("winning_index", (long)winningIndex),
            ("t_total_ms", totalMs),
            ("hedge_fired", outcomes.Skip(1).Any(outcome => outcome != null) ? 1L : 0L),
            ("net_type", NetworkInterface.GetIsNetworkAvailable() ? "wifi" : "none"),
        };
        for (var i = 0; i < outcomes.Length; i++)
        {
            // URLs that were never asked add no fields. If URL 0 wins after 200 ms, before the
            // fallback starts, the list has ms_0 = 200 and nothing for index 1.
            if (outcomes[i] is not { } outcome)
                continue;
            if (outcome.ReasonToken != "")
                fields.Add(($"reason_{i}", outcome.ReasonToken));
            fields.Add(($"ms_{i}", outcome.DurationMs));
        }
        return fields;
    }

    static DataNode? TryParse(string? text)
    {
        try
        {
            return JsonReader.ReadNode(text ?? "");
        }
        catch (FormatException)
        {
            // Null makes Record store the parse failure, so a malformed body does not end the
            // fetch of the other URLs.
            return null;
        }
    }
}
