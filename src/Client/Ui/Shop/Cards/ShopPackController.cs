using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Game.Model;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Shop.Cards;

/// <summary>
/// A pack's card. It shows whichever parts its template has, so most kinds of pack need no subclass. It never pays:
/// a click opens the pack's dialog.
/// </summary>
public class ShopPackController : ControllerBase
{
    ShopPacksLogicSupervisor? logics;
    bool hasBoxChanged;

    public ShopPackContainer Container { get; set; } = null!;
    public Button? Button { get; set; }

    /// <summary>State 0 while the pack is on sale, otherwise 1.</summary>
    public StateElementBase? PriceEnableStateControl { get; set; }

    public ShopPackViewDescription Description { get; private set; } = null!;

    /// <summary>True while it counts towards its tab's badge.</summary>
    public virtual bool IsCountedByCategory => false;

    protected GameManager Manager { get; private set; } = null!;
    protected Player Player => Manager.Player!;
    protected ShopDialogController Shop { get; private set; } = null!;

    /// <summary>Null for a card that sells nothing.</summary>
    protected IPayment? Payment { get; private set; }

    /// <summary>The pack whose goods and price it shows.</summary>
    protected virtual ShopPackViewDescription ShownPack => Description;

    public void Init(GameManager manager, ShopDialogController shop, ShopPackViewDescription description)
    {
        (Manager, Shop, Description) = (manager, shop, description);
        CallInited();
        UntilDisposed.OnClick(Button, OnClick);
        if (description is ShopPackExternalItemViewDescription { Type: "cumulative" } pack)
        {
            var box = Player.ShopCumulativeBoxes[pack.ItemId];
            box.Changed += OnBoxChanged;
            UntilDisposed.Add(() => box.Changed -= OnBoxChanged);
        }
        OnInit();
        Redraw();
    }

    /// <summary>Draws everything anew and restarts the logics.</summary>
    public void Redraw()
    {
        Release();
        Payment = ShownPack.PaymentDescription?.Build(Manager);
        Payment?.OnPriceReady += _ => DrawPrice();
        Container.Show(Description);
        InitContent();
        DrawPrice();
        logics = new(Manager, Description.Logics.Values, Container);
        logics.Init();
        if (IsOn)
            DrawGoods();
    }

    /// <summary>Called twice a second while the shop is shown.</summary>
    public virtual void OnUpdate()
    {
        if (hasBoxChanged && IsOn)
            DrawGoods();
        hasBoxChanged = false;
        logics?.Update();
        PriceEnableStateControl?.State = Payment?.Check() == false ? 1 : 0;
    }

    protected override void OnDispose() => Release();

    protected virtual void OnInit() { }

    protected virtual void InitContent() =>
        Container.ShowDescription(
            Description switch
            {
                { Description: not "" } => Description.Description,
                ShopPackExternalItemViewDescription { RewardDescriptionId: not "" and var term } => term,
                ShopPackExternalItemViewDescription => "ui_store_can_obtain_reward",
                _ => "",
            },
            ""
        );

    /// <summary>Called whenever the card becomes visible. Icons are rendered on first use, so hidden cards skip this.</summary>
    protected virtual void DrawGoods() => Container.ShowGoods(ShownPack, ShownPack.GetRewardInfo(Player, Payment));

    protected virtual void OnClick()
    {
        if (Description.BlockDialogWhenNotAvailable && Payment?.Check() == false)
        {
            Manager.PlaySound(UiSounds.Refused);
            Shop.Frame.Notice.Show(World.Texts.Translate("ui_store_not_available"));
            return;
        }
        Shop.OpenShopPackDialog(Description.Id);
    }

    protected override void OnEnabled()
    {
        if (InitedController)
            ShopUtility.Isolate(DrawGoods);
    }

    void OnBoxChanged(ShopCumulativeBox changed) => hasBoxChanged = true;

    void DrawPrice()
    {
        if (Payment is not null)
            Container.Price?.Show(Payment.Options()[0], ShownPack);
    }

    void Release()
    {
        logics?.Dispose();
        Payment?.Dispose();
        (logics, Payment) = (null, null);
    }
}
