using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Model;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Packs;

/// <summary>One way to pay: a button with a price, and optionally the goods that it buys.</summary>
public sealed class PaymentButton : Component
{
    public SceneObject Root { get; set; } = null!;
    public ButtonContainer Button { get; set; } = null!;
    public PriceTag Price { get; set; } = null!;
    public RewardCells? Goods { get; set; }
    public required KeyTip SubmitKeyTip { get; init; }
}

/// <summary>Base class of modal dialogs that sell something. It owns its payments from when they are added until it hides.</summary>
public abstract class PurchaseDialog : ModalDialogController, IUpdate
{
    readonly List<IPayment> owned = [];
    readonly List<IPayment> options = [];

    public ShopPackContainer Container { get; set; } = null!;
    public Button CloseButton { get; set; } = null!;

    /// <summary>One per payment, in order; spare ones are hidden.</summary>
    public List<PaymentButton> BuyButtons { get; set; } = [];

    /// <summary>The payments behind the buy buttons.</summary>
    protected IReadOnlyList<IPayment> Options => options;

    protected Player Player => Manager.Player!;

    protected virtual bool IsOnSale => !Container.IsBlocked;

    /// <summary>Takes a free offer; never buys.</summary>
    protected override Action? SubmitAction => IsGift && CanBuy(0) ? () => Buy(options[0]) : base.SubmitAction;

    bool IsGift => options is [{ IsFree: true }];

    public void Update()
    {
        if (IsShow)
            OnUpdate();
    }

    /// <summary>Binds the payment, or each part of a composite one, to the next free buy button.</summary>
    protected IPayment AddPayment(PaymentDescription description)
    {
        var payment = description.Build(Manager);
        owned.Add(payment);
        foreach (var option in payment.Options().Take(BuyButtons.Count - options.Count))
        {
            var button = BuyButtons[options.Count];
            options.Add(option);
            option.Complete += OnComplete;
            option.Fail += OnPaymentFail;
            option.OnPriceReady += _ => Draw(button, option);
            Draw(button, option);
            button.Goods?.Show(option.GetRewardInfo());
        }
        for (var i = 0; i < BuyButtons.Count; i++)
            BuyButtons[i].Root.Active = i < options.Count;
        return payment;
    }

    protected virtual void DrawPrice(PaymentButton button, IPayment payment) => button.Price.Show(payment);

    protected abstract void OnComplete(string actionId);

    protected virtual void OnPaymentFail() => Hide();

    protected virtual void Buy(IPayment payment)
    {
        if (payment.CheckPrice())
            payment.Pay();
        else
            ShopUtility.ShowBuyCoinsDialog(Manager, payment.ActionDescription!.Price);
    }

    protected virtual void OnUpdate()
    {
        for (var i = 0; i < options.Count; i++)
            if (CanBuy(i) is var canBuy && canBuy != BuyButtons[i].Button.Interactable)
                BuyButtons[i].Button.ChangeInteractable(canBuy);
    }

    /// <summary>Undoes the set-up, including one that threw halfway.</summary>
    protected virtual void Release()
    {
        owned.ForEach(static payment => payment.Dispose());
        owned.Clear();
        options.Clear();
    }

    protected override void OnInit()
    {
        CloseButton.Clicked += CallCancelButtonClick;
        foreach (var (index, button) in BuyButtons.Index())
            button.Button.Button.Clicked += () =>
            {
                if (IsReady && CanBuy(index))
                    Buy(options[index]);
            };
    }

    protected override void OnShow() => OnUpdate();

    protected override void OnHide() => Release();

    protected override void OnDispose() => Release();

    protected override void OnNativeReturn() => CallBackgroundButtonClick();

    void Draw(PaymentButton button, IPayment payment)
    {
        DrawPrice(button, payment);
        button.Button.SetLocalizeTerm(payment.IsFree ? "ui_store_take" : "ui_store_buy");
        BuyButtons.ForEach(option => option.SubmitKeyTip.IsSuppressed = !IsGift);
    }

    bool CanBuy(int index) => index < options.Count && IsOnSale && options[index].PriceReady && options[index].Check();
}
