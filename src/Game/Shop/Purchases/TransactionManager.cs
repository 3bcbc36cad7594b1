/*
 * Carries a purchase from the store's order to the server's record of its use. An order enters the
 * unused list, its goods are applied to the player, and it then waits in a queue with the marker
 * of the save that contains them. Each save pushed to the server starts a pass that reports the
 * queued orders whose marker is confirmed and moves accepted ones to the used list.
 * LoadTransactions must run before orders are delivered or recovered. Loading can replace the
 * model during an await, so the longer operations compare it with the one they started with.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Shop.Purchases;

public enum TransactionResult
{
    Success,

    /// <summary>Interrupted by a change of player; may be tried again.</summary>
    Repeat,
    Error,
}

/// <summary>
/// Grants each purchase exactly once, and reports it as used only after the server has confirmed a save that contains
/// its goods.
/// </summary>
public sealed class TransactionManager : ISaveManager
{
    /// <summary>
    /// Counts unclear answers for one queued record; transient failures do not use up these tries.
    /// </summary>
    const int MaxAmbiguousUseRetries = 3;

    readonly CryptoManager saves;
    readonly IServerRequestSender requests;
    readonly SemaphoreSlim passGate = new(1, 1);
    /// <summary>
    /// Held in memory only. After a restart, RecoverTransactionsAsync refills it from the orders
    /// that are applied but still unused.
    /// </summary>
    readonly List<PendingUseRecord> pendingUses = [];
    Player player = null!;

    public TransactionManager(CryptoManager saves, IServerRequestSender requests)
    {
        (this.saves, this.requests) = (saves, requests);
        saves.OnSavePushedToServer += _ => UseQueuedTransactionsOnServer().Forget();
    }

    public Transactions Transactions { get; private set; } = null!;

    /// <summary>Replaces the model for a newly loaded player.</summary>
    public void LoadTransactions(Player loaded, DataNode serverData, DataNode save)
    {
        player = loaded;
        Transactions = new(player, saves, serverData, save);
        // The same player may have been reloaded.
        var applied = Transactions.ClientAppliedTransactions;
        // Records survive a reload if the new model has applied their order; the rest belong to
        // another state and must not be reported for this player.
        pendingUses.RemoveAll(record => !applied.ContainsOrderId(record.Transaction.OrderId));
        UpdatePlayer();
    }

    /// <summary>Records, applies and reports an order from the store. Delivering an order again is harmless.</summary>
    /// <returns>True if the goods are saved.</returns>
    public async Task<bool> Deliver(string id, string orderId, bool isRecovery)
    {
        var (used, unused) = (Transactions.UsedTransaction, Transactions.UnusedTransaction);
        // A known order keeps its first record and timestamp. The used list is searched first, so
        // a finished order is not added to the unused list again.
        var transaction = used.ByOrderId.GetValueOrDefault(orderId) ?? unused.ByOrderId.GetValueOrDefault(orderId);
        if (transaction is null)
            unused.AddItem(transaction = new(id, orderId, (long)player.TimeNow));
        var outcome = await ApplyAndQueue(transaction, isRecovery);
        CryptoManager.ScheduleSendSaveToServer();
        UpdatePlayer();
        return outcome.IsSuccess;
    }

    /// <summary>Applies every purchase that is waiting, stopping at the first that fails.</summary>
    public Task<TransactionResult> UseAllUnusedTransactions() =>
        WithoutAutomaticUploads(async () =>
        {
            // Kept to notice a player change during an await; continuing would apply the former
            // player's orders to the new one.
            var model = Transactions;
            foreach (var transaction in model.UnusedTransaction.Except(model.ClientAppliedTransactions))
            {
                if (model != Transactions)
                    return Cancelled("UseAllUnusedTransaction");
                if (
                    !model.UsedTransaction.ContainsOrderId(transaction.OrderId)
                    && !(await ApplyAndQueue(transaction, isRecovery: false)).IsSuccess
                )
                    return TransactionResult.Error;
            }
            return TransactionResult.Success;
        });

    /// <summary>Reconciles the save with the server's lists after a load. An error means that saving is broken.</summary>
    public Task<TransactionResult> RecoverTransactionsAsync(LoadedSaveContext loaded) =>
        WithoutAutomaticUploads(async () =>
        {
            // For example, an order only in used is applied but not queued; one only in unused is
            // applied and queued; one in unused and applied is just queued; one in used and
            // applied needs nothing.
            var model = Transactions;
            var (used, unused, applied) = (
                model.UsedTransaction,
                model.UnusedTransaction,
                model.ClientAppliedTransactions
            );
            // The used list wins: the server has already recorded the order, so it must not be
            // reported again.
            foreach (var collision in unused.Intersect(used))
            {
                collision.TrackGuard("transactions_collision");
                unused.RemoveItem(collision);
            }
            // Applied orders that neither list knows are only tracked; their goods stay with the
            // player.
            foreach (var orphan in applied.Except(used).Where(item => !unused.ContainsOrderId(item.OrderId)))
                orphan.TrackGuard("transactions_orphan");

            // Taken before the loop, because the orders applied there are queued by ApplyAndQueue
            // and would otherwise be queued twice.
            var unreported = unused.Intersect(applied);
            foreach (var transaction in unused.Except(applied).Concat(used.Except(applied)))
            {
                if (model != Transactions)
                    return Cancelled("RecoverTransactionsAsync");
                // Other failures let the loop go on, so one order that cannot be applied does not
                // hold up the rest.
                if ((await ApplyAndQueue(transaction, isRecovery: true)).Kind == ApplyOutcomeKind.FatalAfterMake)
                    return TransactionResult.Error;
            }
            if (unreported.Count > 0)
                await QueueApplied(unreported, loaded);
            return TransactionResult.Success;
        });

    /// <summary>Reports the queued purchases whose save the server has confirmed. Passes never overlap.</summary>
    public async Task UseQueuedTransactionsOnServer()
    {
        await passGate.WaitAsync();
        try
        {
            // Iterates over a copy, since deliveries and reloads can change the queue during an
            // await; the Contains test skips records removed meanwhile. A record that needs marker
            // 7 waits while 6 is confirmed and is sent at 7 or above.
            foreach (var record in pendingUses.ToList())
                if (
                    pendingUses.Contains(record)
                    && saves.LastConfirmedSaveMarker >= record.RequiredMarker
                    && await TrySettle(record)
                )
                    pendingUses.Remove(record);
            UpdatePlayer();
        }
        finally
        {
            passGate.Release();
        }
    }

    public void Serialize(ISerializeWriter writer) => Transactions.ClientAppliedTransactions.Serialize(writer);

    static TransactionResult Cancelled(string operation)
    {
        AnalyticsService.TrackClientLog($"{operation} operation cancelled", LogChannel.Purchases);
        return TransactionResult.Repeat;
    }

    async Task<TransactionResult> WithoutAutomaticUploads(Func<Task<TransactionResult>> apply)
    {
        // Holds back automatic uploads while several orders are applied, so that one upload
        // afterwards can cover them all.
        saves.SetServerSendEnabled(false);
        try
        {
            var result = await apply();
            // A confirmed upload starts a pass by itself.
            if (
                result == TransactionResult.Success
                && pendingUses.Count > 0
                && !await saves.TrySendSaveToServer(forceAwait: true)
            )
            {
                // The upload did not succeed, so another is scheduled. The pass is started by hand
                // for records that an earlier confirmation already covers.
                CryptoManager.ScheduleSendSaveToServer();
                await UseQueuedTransactionsOnServer();
            }
            return result;
        }
        finally
        {
            saves.SetServerSendEnabled(true);
            UpdatePlayer();
        }
    }

    async Task<ApplyOutcome> ApplyAndQueue(TransactionModel transaction, bool isRecovery)
    {
        var model = Transactions;
        var outcome = await model.ApplyTransaction(transaction, isRecovery);
        // Skips orders the server already lists as used, and those whose player was replaced
        // during the await, as they no longer belong to the current queue.
        if (outcome.IsSuccess && model == Transactions && !model.UsedTransaction.ContainsOrderId(transaction.OrderId))
            pendingUses.Add(new(transaction, outcome.SaveMarker));
        return outcome;
    }

    async Task QueueApplied(List<TransactionModel> transactions, LoadedSaveContext loaded)
    {
        // A save loaded from the server already contains these goods there, so its own marker will
        // do. Any other save must first be staged and sent to get one; if that fails, nothing is
        // queued.
        var stage =
            loaded.SelectedSaveSource == SaveSource.Server
                ? new(true, loaded.SelectedSaveMarker)
                : await saves.ForceStageAndSendAsync();
        if (stage.Success)
            pendingUses.AddRange(transactions.Select(transaction => new PendingUseRecord(transaction, stage.Marker)));
    }

    /// <returns>False to retry in the next pass.</returns>
    async Task<bool> TrySettle(PendingUseRecord record)
    {
        switch (await UseTransactionAsync(record.Transaction))
        {
            // The guard raises the count once per unclear answer: the first two return false, the
            // third gives up and returns true. The order then leaves the queue but stays in the
            // unused list.
            case UseResponseClass.AmbiguousRetry when ++record.RetryCount >= MaxAmbiguousUseRetries:
                record.Transaction.TrackGuard("transactions_use_unverified");
                return true;
            case UseResponseClass.AmbiguousRetry or UseResponseClass.TransientRetry:
                return false;
            default:
                return true;
        }
    }

    async Task<UseResponseClass> UseTransactionAsync(TransactionModel transaction)
    {
        // Captured before the request, so the answer is written to the lists of the player it was
        // sent for, even after a reload.
        var (used, unused) = (Transactions.UsedTransaction, Transactions.UnusedTransaction);
        if (used.ContainsOrderId(transaction.OrderId))
            return UseResponseClass.IdempotentSuccess;
        // The used list is looked up again after the reply, because the order may have been added
        // to it during the request.
        var result = TransactionUseResponseClassifier.Classify(
            await SendUse(transaction),
            used.ContainsOrderId(transaction.OrderId)
        );
        if (result == UseResponseClass.Success)
        {
            used.AddItem(transaction);
            unused.RemoveItem(transaction);
        }
        return result;
    }

    async Task<SocketRequestResult> SendUse(TransactionModel transaction)
    {
        var (id, orderId, ts) = transaction;
        // Remains the default if sending throws, so the failure is classified like a reply and the
        // pass can go on to the next record.
        SocketRequestResult response = default;
        try
        {
            response = await requests.SendRequestAsync(
                "transactions_use",
                new Dictionary<string, string>
                {
                    ["order_id"] = orderId,
                    ["transaction"] = id,
                    ["ts"] = $"{ts}",
                }
            );
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientError($"transactions_use_error '{exception.Message}', '{orderId}/{id}'");
        }
        AnalyticsService.TrackClientLog(
            $"transactions_use order id: '{orderId}', transaction id: '{id}'\nresponse: '{response.Success}'\n'{response.Result}'\n'{response.Error}'",
            LogChannel.Purchases
        );
        return response;
    }

    /// <summary>
    /// Before the first load there is no player, and the null-conditional call then also skips
    /// reading Transactions, which is still null.
    /// </summary>
    void UpdatePlayer() => player?.SetTransactions(Transactions.Count, Transactions.LastTransactionTs);

    sealed record PendingUseRecord(TransactionModel Transaction, double RequiredMarker)
    {
        public int RetryCount { get; set; }
    }
}
