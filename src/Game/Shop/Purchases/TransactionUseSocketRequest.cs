/*
 * Reports a redeemed order to the server and sorts the reply into what a caller can do next. The
 * request builds its message from the parameters and adds analytics when it completes or meets a
 * data error. The classifier works separately on a SocketRequestResult, reading a code from its
 * JSON and mapping it to a UseResponseClass.
 */
using System.Globalization;
using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Messages;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net.Requests;

namespace Emberhold.Game.Shop.Purchases;

/// <summary>Reports that a purchase has been redeemed. A rejection keeps the server's code.</summary>
/// <param name="parameters">"order_id", "transaction" (the product) and "ts".</param>
public sealed class TransactionUseSocketRequest(
    IReadOnlyDictionary<string, string> parameters,
    Action<SocketRequestResult>? callback
) : SocketRequest(new UseTransactionMessage(parameters["transaction"], parameters["order_id"]), parameters, callback)
{
    /// <summary>
    /// All three keys must be present and "ts" must be a whole number, otherwise constructing the
    /// request throws.
    /// </summary>
    readonly TransactionModel transaction = new(
        parameters["transaction"],
        parameters["order_id"],
        long.Parse(parameters["ts"], CultureInfo.InvariantCulture)
    );
    IValue? serverFailValue;

    /// <summary>
    /// A server value is placed under "error", one of the two keys that ReadCode looks for.
    /// </summary>
    public override string GetErrorFail() =>
        serverFailValue is null ? base.GetErrorFail() : ToJson(("error", serverFailValue));

    protected override void SendCompleted(IValue value)
    {
        base.SendCompleted(value);
        GameRoot.Current.AnalyticsManager?.SendUseTransaction(transaction.Id, transaction.OrderId, transaction.Ts);
    }

    protected override void SendDataError(IValue value)
    {
        // Stored before the base call, so that GetErrorFail already returns the server's value if
        // it is called during the base handling.
        serverFailValue = value;
        base.SendDataError(value);
        AnalyticsService.TrackClientError(
            $"TransactionUseSocketRequest error with value = '{value}', productId: '{transaction.OrderId}', "
                + $"description: '{transaction.Id}', ts: '{transaction.Ts}'"
        );
    }
}

public enum UseResponseClass
{
    Success,
    IdempotentSuccess,
    TerminalNoRetry,

    /// <summary>The server does not know the order, perhaps only not yet.</summary>
    AmbiguousRetry,
    TransientRetry,
}

public static class TransactionUseResponseClassifier
{
    /// <summary>
    /// Error is consulted only when Result yields no code. {"error": "wrong_params"} in Error then
    /// gives TerminalNoRetry, while an unlisted code or none at all gives TransientRetry. For
    /// "unknown_transaction" the caller's isAlreadyUsed decides between success and another try.
    /// </summary>
    public static UseResponseClass Classify(SocketRequestResult response, bool isAlreadyUsed) =>
        (ReadCode(response.Result) ?? ReadCode(response.Error)) switch
        {
            "ok" or "predicted" or "changed" => UseResponseClass.Success,
            "unknown_transaction" => isAlreadyUsed
                ? UseResponseClass.IdempotentSuccess
                : UseResponseClass.AmbiguousRetry,
            "wrong_params" => UseResponseClass.TerminalNoRetry,
            _ => UseResponseClass.TransientRetry,
        };

    /// <summary>
    /// A code under "result" wins over one under "error". Null comes back when decoding fails or
    /// neither key holds text, which lets Classify move on to its next source.
    /// </summary>
    static string? ReadCode(string? json) =>
        new JsonDecoder().TryDecode(Encoding.UTF8.GetBytes(json ?? ""), out var value)
            ? ((string[])["result", "error"])
                .Select(key => value.TryGetNode(key).AsString(""))
                .FirstOrDefault(code => code != "")
            : null;
}

sealed class TransactionRequestTypes : TypeTable<SocketRequest>
{
    public TransactionRequestTypes() => Add<TransactionUseSocketRequest>("transactions_use");
}
