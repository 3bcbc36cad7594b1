using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Purchases;

namespace Emberhold.Client.App.Boot;

/// <summary>Announces promotional products, which are delivered without a shop dialog.</summary>
public sealed class PromoTransactionsObserverStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "promo_transactions_observer";

    protected override void Run() => manager.PaymentsManager.OnTransactionPurchased += OnTransactionPurchased;

    void OnTransactionPurchased(string id)
    {
        if (manager.References.TransactionViews.GetValueOrDefault(id) is not { IsPromo: true })
            return;
        if (manager.Overlays()?.Shop is not null)
        {
            ShopUtility.ShowResult(manager, ShopUtility.DefaultResultTerm);
            return;
        }

        // Delivered while no scene is running.
        manager.PlaySound(ShopUtility.BuySound);
        manager.PaymentsManager.Dialogs.ShowPurchaseMessage("ui_store_result_caption", ShopUtility.DefaultResultTerm);
    }
}

public sealed class PaymentsManagerInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "payments_manager_init";

    protected override void Run() =>
        manager.PaymentsManager.Init(new LocalStore(manager, manager.TransactionManager, manager.AccountPreferences));
}

/// <summary>Completes purchases that an earlier run left unfinished.</summary>
public sealed class UseUnusedTransactionsStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "use_unused_transactions";

    protected override async Task<StepResult> RunAsync()
    {
        var transactions = manager.TransactionManager;
        manager.Context.UseUnusedTxPendingCount = transactions.Transactions.UnusedTransaction.Count;
        var result = TransactionResult.Error;
        try
        {
            result = await transactions.RecoverTransactionsAsync(manager.Context.LoadedSaveContext);
        }
        finally
        {
            // Also after an exception: a half-delivered purchase must not be saved.
            if (result == TransactionResult.Error)
                manager.Panic();
        }
        if (result == TransactionResult.Error)
            return StepResult.Fatal("transactions_not_recovered");
        manager.PaymentsManager.MarkPurchaseProcessingReady();
        return StepResult.Success;
    }
}
