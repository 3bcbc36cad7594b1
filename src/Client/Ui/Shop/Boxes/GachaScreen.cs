using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Boxes;

/// <summary>
/// Base class of the screens that open one kind of inbox item at a time and offer to buy more. Closing returns to the
/// shop tab in the parameter "category", by default the inbox.
/// </summary>
public abstract class GachaScreen : FramedDialog
{
    string itemId = "";
    ShopPackViewDescription? buyPack;
    IPayment? buyPayment;

    public CustomText Name { get; set; } = null!;
    public CustomText Description { get; set; } = null!;

    /// <summary>The amount that the player owns.</summary>
    public CustomText Count { get; set; } = null!;
    public ButtonContainer OpenButton { get; set; } = null!;
    public ButtonContainer BuyButton { get; set; } = null!;

    /// <summary>Says that the prizes went to the inbox.</summary>
    public SceneObject ItemsSendText { get; set; } = null!;

    protected string GachaId => GetParam("gacha_id", "");

    /// <summary>Plays the reveal of an opening that has been awarded already.</summary>
    protected abstract IEnumerator Reveal();

    /// <summary>Awards the contents. If it throws, the player keeps the item.</summary>
    protected abstract void Award();

    protected abstract void OpenBuyDialog(ShopPackViewDescription pack);

    /// <summary>Call from <see cref="FramedDialog.OnOpen"/>.</summary>
    protected void Bind(string inboxItemId, string buyPackId)
    {
        itemId = inboxItemId;
        buyPack = ShopUtility.GetActiveShopViewDescription(Manager).PacksViewDescriptions.GetValueOrDefault(buyPackId);
        buyPayment = buyPack?.PaymentDescription?.Build(Manager);
        ItemsSendText.Active = false;
        Player.ShopInbox.ItemAdded += OnInboxChanged;
        Player.ShopInbox.ItemRemoved += OnInboxChanged;
        Player.ShopInbox.ItemUpdated += OnInboxChanged;
        UntilClosed.Add(() =>
        {
            Player.ShopInbox.ItemAdded -= OnInboxChanged;
            Player.ShopInbox.ItemRemoved -= OnInboxChanged;
            Player.ShopInbox.ItemUpdated -= OnInboxChanged;
            buyPayment?.Dispose();
        });
        Refresh();
    }

    protected override void OnInit()
    {
        OpenButton.Button.Clicked += OpenGacha;
        BuyButton.Button.Clicked += BuyMore;
    }

    protected override void OnCloseClick() =>
        Manager.OpenScreen(
            ShopDialogController.Id,
            new Dictionary<string, object?> { ["category"] = GetParam("category", "inbox") }
        );

    protected override bool OnSubmit()
    {
        if (OpenButton.Interactable)
            OpenGacha();
        else
            BuyMore();
        return true;
    }

    void OnInboxChanged(ShopInbox inbox, IShopInboxItem item) => Refresh();

    void Refresh()
    {
        Count.ShowTerm(
            "ui_gacha_count",
            Player.ShopInbox.GetItemsByIdOrderedByExpiry(itemId).Sum(static item => item.Count)
        );
        OpenButton.ChangeInteractable(Player.ShopInbox.FindFirstAvailable(itemId) is not null);
        BuyButton.Root.Active = buyPayment?.Check() == true && buyPack!.BuildRequirement.Check(Player);
    }

    void BuyMore()
    {
        if (BuyButton.Root.Active)
            ShopUtility.Isolate(() => OpenBuyDialog(buyPack!));
    }

    void OpenGacha()
    {
        if (!Player.ShopInbox.TryOpen(Player.ShopInbox.FindFirstAvailable(itemId), Award, out _))
        {
            Manager.PlaySound(UiSounds.Refused);
            Frame.Notice.Show(World.Texts.Translate("ui_gacha_cannot_open"));
            return;
        }
        StopRoutines();
        ItemsSendText.Active = false;
        StartRoutine(Reveal());
    }
}
