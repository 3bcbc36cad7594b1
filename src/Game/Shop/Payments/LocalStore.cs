/*
 * Simulates a store whose orders survive a restart. Buying writes the order to the player's
 * preferences first, then hands it to the TransactionManager, and the outcome goes back through
 * the callback. Redelivery walks the same stored list through the same delivery step. An order is
 * dropped from the list when the list is next stored after the order has joined the used
 * transactions.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Shop.Payments;

/// <summary>
/// A store that charges nothing. Like a real one it keeps each order until the server has recorded it, and delivers it
/// again after an interruption.
/// </summary>
public sealed class LocalStore(IShopHost host, TransactionManager transactions, PreferenceStore preferences)
    : IPaymentsStrategy
{
    public event Action? Initialized;
    public event Action<string>? Purchased;

    public bool IsInitialized { get; private set; }

    public bool IsChineseStorefront => false;

    /// <summary>
    /// Keyed by player, so accounts that share a device keep separate orders. A player must be
    /// loaded before this is read.
    /// </summary>
    string OrdersKey => $"store.orders.{host.Player!.Uid}";

    public void Init()
    {
        // Set before the event, because listeners react by reading prices, and TransactionPayment
        // reads them only from an initialized store.
        IsInitialized = true;
        AnalyticsService.SetGlobalKey("iap_available", "true");
        Initialized?.Invoke();
    }

    public double GetItemPrice(string id) => 0;

    public string GetItemPriceCurrencyCode(string id) => TextHelper.Translate("ui_store_no_charge");

    public void BuyItem(string id, Action<PurchaseOutcome> finished) => Buy(id, finished).Forget();

    public void MarkPurchaseProcessingReady() => Redeliver().Forget();

    async Task Buy(string id, Action<PurchaseOutcome> finished)
    {
        // Stays Failed unless delivery returns, so an exception anywhere in the block reaches the
        // caller as a failure.
        var outcome = PurchaseOutcome.Failed;
        try
        {
            // An order whose goods are still owed is retried instead of doubled.
            var orders = ReadOrders();
            var orderId =
                orders.Keys.FirstOrDefault(key =>
                    orders.GetString(key) == id
                    && !transactions.Transactions.ClientAppliedTransactions.ContainsOrderId(key)
                ) ?? $"local.{Guid.NewGuid():N}";
            orders[orderId] = host.Player!.References.Transactions[id].Id;
            // The order must be on record before goods are granted: if the game stops in between,
            // Redeliver can still find it.
            await Keep(orders);
            // False leaves the order stored for another attempt, so the buyer is told to wait.
            outcome = await Deliver(id, orderId, isRecovery: false)
                ? PurchaseOutcome.Completed
                : PurchaseOutcome.Pending;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            AnalyticsService.TrackPurchaseFailure(
                "purchase_failed",
                id,
                null,
                exception.GetType().Name,
                exception.Message
            );
        }
        finished(outcome);
    }

    async Task Redeliver()
    {
        var orders = ReadOrders();
        if (orders.Count == 0)
            return;
        // Drops the orders the server has recorded by now, so the loop delivers just the rest.
        await Keep(orders);
        foreach (var orderId in orders.Keys)
            await Deliver(orders.GetString(orderId), orderId, isRecovery: true);
    }

    /// <summary>Reads the open orders: product ids by order id. A damaged list is kept under another key.</summary>
    DataNode ReadOrders()
    {
        var text = preferences.GetText(OrdersKey, "{}");
        try
        {
            return JsonReader.ReadNode(text);
        }
        catch (FormatException exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "The open orders cannot be read");
            // Copied before the key is deleted, so the text is kept while new orders start from an
            // empty list.
            preferences.SetText($"{OrdersKey}.unreadable", text);
            preferences.Delete(OrdersKey);
            return [];
        }
    }

    async Task<bool> Deliver(string id, string orderId, bool isRecovery)
    {
        // Read before delivery, which can add the order to the applied list. An order applied
        // earlier therefore raises no second event or report.
        var isNew = !transactions.Transactions.ClientAppliedTransactions.ContainsOrderId(orderId);
        var isDelivered = await transactions.Deliver(id, orderId, isRecovery);
        if (isDelivered && isNew)
        {
            Report(id, orderId);
            Purchased?.Invoke(id);
        }
        return isDelivered;
    }

    void Report(string id, string orderId)
    {
        // Counted after delivery, so the current order is included: 1 is the first purchase, 2 the
        // second.
        var (analytics, count) = (host.AnalyticsManager, transactions.Transactions.ClientAppliedTransactions.Count);
        analytics.SendRealCurrencyTransaction(orderId, GetItemPrice(id), id, GetItemPriceCurrencyCode(id));
        if (count == 1)
            analytics.SendPayingConversionEvent();
        else if (count == 2)
            analytics.SendPayingConversionEventSecond();
    }

    /// <summary>Stores the orders that the server has not recorded yet.</summary>
    Task Keep(DataNode orders)
    {
        foreach (var orderId in orders.Keys.Where(transactions.Transactions.UsedTransaction.ContainsOrderId))
            orders.Remove(orderId);
        var writer = new JsonWriter(new CustomStringBuilder(256));
        writer.WriteAny(orders);
        preferences.SetText(OrdersKey, writer.GetString());
        preferences.Save();
        return preferences.Saved;
    }
}
