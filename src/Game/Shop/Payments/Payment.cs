/*
 * Turns a payment description into something a shop view can price, check and pay. The base class
 * holds the events and looks up the action; the subclasses pay with resources, go through the
 * store, switch between two branches or group several offers. Pay reports back through Complete or
 * Fail, and store payments do so later, from the store's callback. Prices can be unknown until the
 * store is initialized, so views read PriceReady and listen to OnPriceReady. The owner must
 * dispose a payment, which also disposes its nested payments and ends its store subscription.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;

namespace Emberhold.Game.Shop.Payments;

/// <summary>Shows a pack's price and buys it. Create one with <see cref="PaymentDescription.Build"/>.</summary>
public interface IPayment : IDisposable
{
    /// <summary>Raised if the price becomes known after the payment was built.</summary>
    event Action<IPayment>? OnPriceReady;

    /// <summary>Raised with the action id.</summary>
    event Action<string>? Complete;
    event Action? Fail;

    bool PriceReady { get; }
    bool IsFree { get; }
    string PriceIcon { get; }
    double PriceAmount { get; }

    /// <summary>Null for a composite payment.</summary>
    ActionDescription? ActionDescription { get; }

    /// <summary>Checks whether the pack is on sale. The price is not part of this.</summary>
    bool Check(IArguments? arguments = null);

    bool CheckPrice();

    void Pay();

    IRequirementObserver BuildRequirementObserver();

    List<SingleRewardInfo> GetRewardInfo();

    string FormatPrice();

    /// <param name="isPulledUpPrice">Makes a store price end in 99.</param>
    string FormatPrice(double amount, bool isPulledUpPrice);
}

public abstract class Payment(IShopHost host, PaymentDescription description, IArguments arguments) : IPayment
{
    public event Action<IPayment>? OnPriceReady;
    public event Action<string>? Complete;
    public event Action? Fail;

    public virtual bool PriceReady => true;

    public virtual bool IsFree => false;

    public virtual string PriceIcon => "";

    public virtual double PriceAmount => 0;

    /// <summary>
    /// Looked up anew on each read, because a requirement description can pick another action when
    /// the player's state changes.
    /// </summary>
    public ActionDescription? ActionDescription => description.ActionDescription(Player, arguments);

    protected Player Player => host.Player!;

    protected IArguments InitArguments => arguments;

    protected abstract IRequirement Requirement { get; }

    /// <summary>
    /// Without arguments this checks with Arguments.None, not with those the payment was built
    /// with; RequirementPayment falls back to the latter.
    /// </summary>
    public virtual bool Check(IArguments? arguments = null) => Requirement.Check(Player, arguments ?? Arguments.None);

    /// <summary>
    /// Needs an action, so it must not be called on a composite payment, whose action is null.
    /// GetRewardInfo has the same precondition.
    /// </summary>
    public bool CheckPrice() => ActionDescription!.Price.Check(Player, Arguments.None);

    public abstract void Pay();

    public virtual IRequirementObserver BuildRequirementObserver() => Requirement.Observe(Player);

    public List<SingleRewardInfo> GetRewardInfo() => RewardInfo.GetInfo(Player, ActionDescription!.Reward);

    public virtual string FormatPrice() => FormatPrice(PriceAmount, false);

    public abstract string FormatPrice(double amount, bool isPulledUpPrice);

    /// <summary>
    /// Drops all subscribers, so a purchase that finishes after disposal raises its events to
    /// nobody.
    /// </summary>
    public virtual void Dispose() => (OnPriceReady, Complete, Fail) = (null, null, null);

    protected void CallComplete() => Complete?.Invoke(description.ActionId);

    protected void CallFail() => Fail?.Invoke();

    protected void CallPriceReady() => OnPriceReady?.Invoke(this);
}

/// <summary>Pays with game resources.</summary>
public sealed class ActionPayment(IShopHost host, PaymentDescription description, IArguments arguments)
    : Payment(host, description, arguments)
{
    /// <summary>
    /// Taken once at construction, so the amount shown stays the same for the life of the payment,
    /// while the action itself is looked up again when paying.
    /// </summary>
    readonly PriceInfo price = PriceInfo.Of(
        host.Player!.References,
        description.ActionDescription(host.Player, arguments)!.Price
    );

    public override bool IsFree => PriceAmount <= 0;

    public override string PriceIcon => price.SpriteId;

    public override double PriceAmount => price.Amount;

    protected override IRequirement Requirement => ActionDescription!.Requirement;

    /// <summary>Does nothing if the action is not possible. If its reward throws, the price is refunded.</summary>
    public override void Pay()
    {
        var action = ActionDescription!;
        if (!action.Check(Player, Arguments.None))
            return;
        try
        {
            action.Make(Player, Arguments.None);
        }
        catch (Exception)
        {
            // The action has reported it.
            CallFail();
            return;
        }
        // Reached only when the action did not throw, so a refunded attempt is not counted as
        // spending.
        GameRoot.Current.AnalyticsManager?.SendSpendVirtualCurrency(action.Id, price.Currency, PriceAmount.ToInt());
        CallComplete();
    }

    /// <summary>
    /// Rounds to a whole number, so 249.6 shows as 250. For a free pack the given amount is
    /// ignored.
    /// </summary>
    public override string FormatPrice(double amount, bool isPulledUpPrice) =>
        IsFree ? TextHelper.Translate("ui_store_pack_free_price") : $"{amount:#.}";
}

/// <summary>Buys through the store. The goods are granted by the transaction, not by this class.</summary>
public sealed class TransactionPayment : Payment
{
    readonly PaymentsManager store;
    readonly string productId;

    public TransactionPayment(IShopHost host, TransactionPaymentDescription description, IArguments arguments)
        : base(host, description, arguments)
    {
        (store, productId, Requirement) = (host.PaymentsManager, ActionDescription!.Id, description.Requirement);
        // The store may still be starting when the pack is shown. Dispose must undo this, or the
        // manager would keep the payment alive and go on calling it.
        store.OnInitializedComplete += CallPriceReady;
    }

    public override bool PriceReady => store.IsInitialized();

    /// <summary>
    /// PriceAmount is 0 until the store is ready, so without the first test a paid pack would look
    /// free in the meantime.
    /// </summary>
    public override bool IsFree => PriceReady && PriceAmount <= 0;

    public override double PriceAmount => PriceReady ? store.GetItemPrice(productId) : 0;

    protected override IRequirement Requirement { get; }

    string CurrencyCode => PriceReady ? store.GetItemPriceCurrencyCode(productId) : "";

    public override void Pay()
    {
        // Set before the purchase starts, since a store may call OnFinished before BuyItem
        // returns; in the other order the progress state would then stay on.
        store.Dialogs.SetPurchaseInProgress(true);
        store.BuyItem(productId, OnFinished);
    }

    public override string FormatPrice() =>
        IsFree ? TextHelper.Translate("ui_store_pack_free_price") : $"{PriceAmount} {CurrencyCode}";

    public override string FormatPrice(double amount, bool isPulledUpPrice)
    {
        // Two decimals are forced so that the last two characters are the cents: 4.5 becomes 4.50
        // and, pulled up, 4.99.
        var text = $"{amount:F2}";
        return $"{(isPulledUpPrice ? text[..^2] + "99" : text)} {CurrencyCode}";
    }

    public override void Dispose()
    {
        store.OnInitializedComplete -= CallPriceReady;
        base.Dispose();
    }

    void OnFinished(PurchaseOutcome outcome)
    {
        store.Dialogs.SetPurchaseInProgress(false);
        if (outcome == PurchaseOutcome.Failed)
            store.Dialogs.ShowPurchaseMessage("ui_purchase_failed_caption", "ui_purchase_failed_text");
        else if (outcome == PurchaseOutcome.Pending)
            store.Dialogs.ShowPurchaseMessage("ui_purchase_pending_caption", "ui_purchase_pending_text");
        // Pending raises Fail too, because its goods have not arrived yet. Cancelled also ends in
        // Fail, but without a message.
        if (outcome == PurchaseOutcome.Completed)
            CallComplete();
        else
            CallFail();
    }
}

/// <summary>Delegates to one of two payments, chosen anew for every query.</summary>
public sealed class RequirementPayment : Payment
{
    /// <summary>
    /// Index 0 is the branch for a met requirement and 1 the other; Choose relies on this order.
    /// Both are built up front, since the answer can change later.
    /// </summary>
    readonly IPayment[] branches;

    public RequirementPayment(IShopHost host, RequirementPaymentDescription description, IArguments arguments)
        : base(host, description, arguments)
    {
        // The requirement and the branches must both be set before Current is first read at the
        // end of this constructor.
        Requirement = description.SelectionRequirement;
        branches =
        [
            description.TruePaymentDescription.Build(host, arguments),
            description.FalsePaymentDescription.Build(host, arguments),
        ];
        foreach (var branch in branches)
        {
            // The branch's action id is dropped; listeners receive the id from this payment's own
            // description.
            branch.Complete += _ => CallComplete();
            branch.Fail += CallFail;
        }
        Current.OnPriceReady += _ => CallPriceReady();
    }

    public override bool PriceReady => Current.PriceReady;

    public override bool IsFree => Current.IsFree;

    public override string PriceIcon => Current.PriceIcon;

    public override double PriceAmount => Current.PriceAmount;

    protected override IRequirement Requirement { get; }

    IPayment Current => Choose(InitArguments);

    public override bool Check(IArguments? arguments = null) =>
        Choose(arguments ?? InitArguments).Check(arguments ?? InitArguments);

    public override void Pay() => Current.Pay();

    public override IRequirementObserver BuildRequirementObserver() => Current.BuildRequirementObserver();

    public override string FormatPrice() => Current.FormatPrice();

    public override string FormatPrice(double amount, bool isPulledUpPrice) =>
        Current.FormatPrice(amount, isPulledUpPrice);

    public override void Dispose()
    {
        // The branch not in use is disposed as well, because it may hold a store subscription too.
        Array.ForEach(branches, branch => branch.Dispose());
        base.Dispose();
    }

    IPayment Choose(IArguments arguments) => branches[Requirement.Check(Player, arguments) ? 0 : 1];
}

/// <summary>Groups alternatives, such as one, three or five dice. It shows the first price and cannot be paid itself.</summary>
public sealed class CompositePayment : Payment
{
    /// <summary>
    /// True once readiness has been announced, which limits the event to one per payment.
    /// </summary>
    bool wasReady;

    public CompositePayment(IShopHost host, CompositePaymentDescription description, IArguments arguments)
        : base(host, description, arguments)
    {
        Requirement = description.Requirement;
        Payments = description.PaymentDescriptions.ConvertAll(payment => payment.Build(host, arguments));
        Payments.ForEach(payment => payment.OnPriceReady += OnPartReady);
    }

    public List<IPayment> Payments { get; }

    public override bool PriceReady => Payments.TrueForAll(payment => payment.PriceReady);

    protected override IRequirement Requirement { get; }

    public override void Pay() => throw new InvalidOperationException("A composite payment cannot be paid as a whole.");

    public override string FormatPrice() => Payments.FirstOrDefault()?.FormatPrice() ?? "";

    public override string FormatPrice(double amount, bool isPulledUpPrice) =>
        Payments.FirstOrDefault()?.FormatPrice(amount, isPulledUpPrice) ?? "";

    public override void Dispose()
    {
        Payments.ForEach(payment => payment.Dispose());
        base.Dispose();
    }

    void OnPartReady(IPayment payment)
    {
        // With three store payments, the first one's event already finds all three ready and is
        // passed on; the next two stop here. If one part is still waiting, nothing is raised until
        // it is ready.
        if (wasReady || !PriceReady)
            return;
        wasReady = true;
        CallPriceReady();
    }
}
