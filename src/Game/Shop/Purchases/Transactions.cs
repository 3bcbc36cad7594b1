using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Shop.Purchases;

public enum ApplyOutcomeKind
{
    Success,

    /// <summary>The purchase is still unapplied and can be retried.</summary>
    ErrorBeforeMake,

    /// <summary>The goods were granted, but are not known to be on disk.</summary>
    FatalAfterMake,
}

/// <param name="SaveMarker">The save that contains the goods.</param>
public readonly record struct ApplyOutcome(ApplyOutcomeKind Kind, double SaveMarker = 0)
{
    public bool IsSuccess => Kind == ApplyOutcomeKind.Success;
}

/// <summary>The player's purchases as the server and the save know them.</summary>
public sealed class Transactions
{
    readonly Player player;
    readonly CryptoManager saves;

    public Transactions(Player player, CryptoManager saves, DataNode serverData, DataNode save)
    {
        (this.player, this.saves) = (player, saves);
        UsedTransaction = new(serverData.TryGetNode("transactions"), player.TsNow);
        UnusedTransaction = new(serverData.TryGetNode("unused_transactions"), player.TsNow);
        ClientAppliedTransactions = new(
            (save.ContainsKey("transactions") ? save : serverData).TryGetNode("transactions"),
            player.TsNow
        );
        LastTransactionTs = Math.Max(UsedTransaction.LastTransactionTs, ClientAppliedTransactions.LastTransactionTs);
    }

    /// <summary>Raised with the product id after a purchase was applied and saved.</summary>
    public event Action<string>? OnUsedTransaction;

    /// <summary>Redeemed, according to the server.</summary>
    public TransactionModels UsedTransaction { get; }

    /// <summary>Bought but not redeemed.</summary>
    public TransactionModels UnusedTransaction { get; }

    /// <summary>Purchases whose goods are in this save.</summary>
    public TransactionModels ClientAppliedTransactions { get; }

    public double LastTransactionTs { get; private set; }

    public int Count => UsedTransaction.Count + UnusedTransaction.Count;

    /// <summary>Checks whether a product has been delivered at least once.</summary>
    public bool WasUsed(string id) =>
        ClientAppliedTransactions.ByOrderId.Values.Concat(UsedTransaction.ByOrderId.Values).Any(item => item.Id == id);

    /// <summary>Returns the server's two lists in the form in which it sends them.</summary>
    public DataNode ToServerData() =>
        new() { ["transactions"] = UsedTransaction.ToNode(), ["unused_transactions"] = UnusedTransaction.ToNode() };

    /// <summary>
    /// Grants the goods unless they were granted before, then saves. No other save can capture the state in between.
    /// </summary>
    /// <param name="isRecovery">True after a load, where finding the order already applied is expected.</param>
    public async Task<ApplyOutcome> ApplyTransaction(TransactionModel transaction, bool isRecovery)
    {
        if (!player.References.Actions.TryGetValue(transaction.Id, out var action))
            return Refuse(isRecovery ? "ApplyForRecovery not found" : "ApplyTransaction not found", transaction);
        if (action.Reward is EmptyReward)
            return Refuse("ApplyTransaction missing reward", transaction);
        ImmediateSaveResult saved;
        bool isNew;
        using (var session = await saves.GetSaveExclusiveSession())
        {
            isNew = !ClientAppliedTransactions.ContainsOrderId(transaction.OrderId);
            if (!isNew && !isRecovery)
                AnalyticsService.TrackClientError($"ApplyTransaction: already applied '{transaction}'");
            if (isNew && !TryMake(action, transaction))
                return new(ApplyOutcomeKind.ErrorBeforeMake);
            saved = await session.ImmediateSaveAsync();
            if (!saved.Success)
            {
                AnalyticsService.TrackClientError($"ApplyTransaction save failed: '{transaction}'");
                return new(ApplyOutcomeKind.FatalAfterMake);
            }
            session.Succeed();
        }
        if (isNew)
            Announce(transaction);
        return new(ApplyOutcomeKind.Success, saved.SaveMarker);
    }

    // The goods are saved, so a failing handler must not make the purchase look undelivered.
    void Announce(TransactionModel transaction) =>
        AnalyticsService.RunIsolated(() => OnUsedTransaction?.Invoke(transaction.Id));

    static ApplyOutcome Refuse(string reason, TransactionModel transaction)
    {
        AnalyticsService.TrackClientError($"{reason}: '{transaction}'");
        return new(ApplyOutcomeKind.ErrorBeforeMake);
    }

    // The purchase is recorded only after its reward has succeeded; otherwise it would be lost for good.
    bool TryMake(ActionDescription action, TransactionModel transaction)
    {
        try
        {
            action.Make(player, Arguments.None);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"ApplyTransaction error '{transaction}'");
            return false;
        }
        UnusedTransaction.RemoveItem(transaction);
        ClientAppliedTransactions.AddItem(transaction);
        LastTransactionTs = player.TimeNow;
        CryptoManager.MarkDirtyAndBumpVersion();
        return true;
    }
}
