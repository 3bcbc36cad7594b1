using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Payments;

public enum PurchaseOutcome
{
    Completed,
    Failed,
    Cancelled,

    /// <summary>Accepted, but the goods arrive later.</summary>
    Pending,
}

/// <summary>A store service. All events and callbacks are raised on the main thread.</summary>
public interface IPaymentsStrategy
{
    event Action? Initialized;

    /// <summary>Raised with the transaction id after its goods were granted.</summary>
    event Action<string>? Purchased;

    bool IsInitialized { get; }
    bool IsChineseStorefront { get; }

    void Init();

    void BuyItem(string id, Action<PurchaseOutcome> finished);

    double GetItemPrice(string id);

    string GetItemPriceCurrencyCode(string id);

    /// <summary>Called once earlier transactions have been recovered, so that interrupted orders can be delivered.</summary>
    void MarkPurchaseProcessingReady();
}

public interface IPurchaseDialogs
{
    void SetPurchaseInProgress(bool isInProgress);

    void ShowPurchaseMessage(string captionTerm, string textTerm);
}

/// <summary>The game's entry to the store service.</summary>
public sealed class PaymentsManager(IPurchaseDialogs dialogs)
{
    IPaymentsStrategy? strategy;

    public event Action<string>? OnTransactionPurchased;
    public event Action? OnInitializedComplete;

    public IPurchaseDialogs Dialogs => dialogs;

    public bool IsChineseStorefront => strategy?.IsChineseStorefront ?? false;

    public bool ActiveSubscription { get; set; }

    /// <summary>End of the paid period in Unix seconds; 0 if the store has reported none.</summary>
    public int SubscriptionExpireTime { get; set; }

    IPaymentsStrategy Strategy =>
        strategy
        ?? throw new InvalidOperationException(
            "PaymentsManager used before PaymentsManagerInitStep installed the payments engine. Before that step only "
                + "event subscription, IsInitialized(), IsChineseStorefront and teardown are valid; move the call after it "
                + "rather than adding a fallback."
        );

    /// <summary>Installs the store service. Later calls do nothing.</summary>
    public void Init(IPaymentsStrategy store)
    {
        if (strategy is not null)
            return;
        strategy = store;
        store.Initialized += () => OnInitializedComplete?.Invoke();
        store.Purchased += id => OnTransactionPurchased?.Invoke(id);
        store.Init();
    }

    public bool IsInitialized() => strategy?.IsInitialized ?? false;

    public void BuyItem(string id, Action<PurchaseOutcome> finished) => Strategy.BuyItem(id, finished);

    public double GetItemPrice(string id) => Strategy.GetItemPrice(id);

    public string GetItemPriceCurrencyCode(string id) => Strategy.GetItemPriceCurrencyCode(id);

    public void MarkPurchaseProcessingReady() => Strategy.MarkPurchaseProcessingReady();
}

public sealed class SubscriptionReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        (GameRoot.Current as IShopHost)?.PaymentsManager.ActiveSubscription = true;
        GameRoot.Current.AnalyticsManager?.SubscriptionActivate();
        return EmptyResult();
    }
}
