using System.Numerics;
using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Client.Ui.Shop.Inbox;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Shop;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Unused;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Shop;

public abstract class ShopScreenFixture(string? data = null) : ScreenFixture(data)
{
    protected ShopDialogController Shop => Scene.Dialogs.GetDialogController<ShopDialogController>("shop");

    protected ModalDialogController? Modal =>
        Scene.Game.ModelView.DialogsModel.CurrentOverlayDialogs.LastOrDefault() as ModalDialogController;

    protected double Amber
    {
        get => Player.Resource("donut").GetAmount();
        set => Player.Resource("donut").SetAmount(value);
    }

    protected int InInbox(string id) => Player.ShopInbox.GetItemsByIdOrderedByExpiry(id).Sum(static item => item.Count);

    protected T OpenPack<T>(string id)
        where T : ModalDialogController
    {
        Open("shop", ("pack_id", id));
        Settle();
        return Assert.IsAssignableFrom<T>(Modal);
    }

    protected void Settle()
    {
        for (var i = 0; i < 9; i++)
            Tick(0.1);
    }

    protected InboxItemController Row(string id) =>
        ((ShopCategoryInboxController)Shop.SelectedCategory!).Rows.Single(row => row.Item!.Description.Id == id);
}

public sealed class ShopScreenTests : ShopScreenFixture
{
    public ShopScreenTests() => Player.Resource("tier").SetAmount(1);

    [Fact]
    public void DeepLinkOpensTheShop()
    {
        Player.References.DeepLinks["shop"].Invoke(Player, null);
        Tick();

        Assert.Equal("shop", OpenDialog);
    }

    [Fact]
    public void EveryPackChargesItsPriceOnceForTwoClicksInOneFrame()
    {
        Player.Resource<ExperienceResource>("experience").LevelUp(Player, 8, Arguments.None);
        Player.Resource("experience").SetAmount(620);
        foreach (var pack in Shop.ViewDescription.PacksViewDescriptions.Values)
        {
            if (pack.DialogType is not ("modal" or "multiple") || pack.PaymentDescription!.Type == "transaction")
                continue;
            Amber = 1000;
            var button = OpenPack<ShopPackDialogController>(pack.Id)
                .BuyButtons.Last(static button => button.Root.Active);
            var price = int.TryParse(button.Price.Amount.Text, out var shown) ? shown : 0;
            Assert.True(button.Button.Interactable, pack.Id);

            button.Button.Button.Click();
            button.Button.Button.Click();

            Assert.Equal((pack.Id, 1000.0 - price), (pack.Id, Amber));
            for (Settle(); Modal is { } dialog; Settle())
                dialog.Hide();
        }
        Assert.Equal((2, 15, 1), (InInbox("scythe"), InInbox("salve"), InInbox("savings_jar")));
    }

    [Fact]
    public void WeaponSoldAloneShowsItsStats() =>
        Assert.Contains(
            "\nDamage: ",
            OpenPack<ShopPackDialogController>("scythe").Container.Description!.Text,
            StringComparison.Ordinal
        );

    /// <summary>The first click opens the pack's window, whose buy button appears under the pointer.</summary>
    [Fact]
    public void DoubleClickOnACardBuysNothing()
    {
        Amber = 500;
        var window = OpenPack<ShopPackDialogController>("standing_order");
        Settle();
        var buyButton = PositionOf(window.BuyButtons[0].Button.Button);
        window.Hide();
        Settle();
        for (var click = 0; click < 2; click++)
        {
            Press(buyButton);
            Release(buyButton);
            Tick(0.1);
        }
        Settle();
        Assert.Equal((500, true), (Amber, window.IsShow));
    }

    [Fact]
    public void BannerTurnsAtASwipeAndOpensItsPackAtAClick()
    {
        Open("shop", ("category", "featured"));
        Run(0.6);
        var banner = World
            .Scenes.SelectMany(static scene => scene.Objects)
            .SelectMany(static root => root.GetComponentsInChildren<ShopBannerSectionController>())
            .Single();
        var point = PositionOf(banner.Button);
        Press(point);
        Move(point - Vector2.UnitX * 20);
        Release(point - Vector2.UnitX * 20);
        Settle();
        Assert.Equal((1, true), (banner.CurrentIndex, Modal is null));

        Click(banner.Button);
        Settle();
        Assert.NotNull(Modal);
    }

    [Fact]
    public void CumulativeCardFollowsItsBoxWhileItIsShown()
    {
        Open("shop");
        var cells = Shop
            .Tabs.OfType<ShopCategoryController>()
            .SelectMany(static tab => tab.Cards)
            .Single(static card => card.Description.Id == "savings_jar")
            .Container.Cells!;
        var before = cells.Shown.Count();

        Player.Resource("experience").SetAmount(620);
        Run(0.6);

        Assert.True(cells.Shown.Count() > before);
    }

    [Fact]
    public void UnaffordablePackOffersAPouchOnlyIfItCoversTheShortfall()
    {
        var dialog = OpenPack<ShopPackDialogController>("food_bundle");
        foreach (
            var (amber, expected) in new[]
            {
                (10, typeof(ShopSpecialPackDialogController)),
                (9, typeof(ShowMessageNotifyDialog)),
            }
        )
        {
            Amber = amber;
            Click(dialog.BuyButtons[0].Button);
            Assert.IsType(expected, Modal);
            Settle();
            Press(Key.Escape);
            Settle();
            Assert.Equal((dialog, amber, 0), (Modal, Amber, InInbox("broth")));
        }
    }

    [Fact]
    public void SoldOutLockedAndCoolingPacksSayWhyAndCannotBeBought()
    {
        Amber = 500;
        Player.Resource("food_bundles_bought").SetAmount(3);
        Player.Resource("standing_order_until").SetAmount(Player.TimeNow + 600);
        foreach (
            var (pack, reason) in new[]
            {
                ("food_bundle", "Sold out"),
                ("hunter_bundle", "From level 4"),
                ("standing_order", "Back in 9"),
            }
        )
        {
            var dialog = OpenPack<ShopPackDialogController>(pack);
            dialog.BuyButtons[0].Button.Button.Click();
            Assert.StartsWith(reason, dialog.Container.StatusLabel!.Text);
            Assert.Equal(500, Amber);
            dialog.Hide();
            Settle();
        }
    }

    [Fact]
    public void GiftWaitsForTheVideoWhenOneIsAvailable()
    {
        var videos = new FakeVideos();
        Scene.Game.AdsManager = new(Scene.Game, Scene.Game.AnalyticsManager, videos) { IsEnabled = true };
        var taken = Player.Resource("ferryman_gifts_taken");

        OpenPack<ShopPackDialogController>("ferryman_gift");
        Press(Key.Enter);
        Assert.Equal((0, true), (taken.GetAmount(), Shop.SelectedCategory!.Container.NotifyRoot.Active));
        videos.End.SetResult(VideoEnd.Completed);
        Settle();

        Assert.Equal((1, false), (taken.GetAmount(), Shop.SelectedCategory.Container.NotifyRoot.Active));
    }

    [Fact]
    public void PouchThatTheStoreGivesAwayIsTakenLikeAGift()
    {
        var store = new GivingStore();
        Scene.Game.PaymentsManager.Init(store);
        var button = OpenPack<ShopPackDialogController>("amber_pouch").BuyButtons[0];
        Assert.Equal(("Free", "ui_store_take"), (button.Price.Amount.Text, button.Button.ButtonLocalize!.Term));

        Press(Key.Enter);

        Assert.Equal(["amber_pouch"], store.Ordered);
    }

    [Fact]
    public void InboxPinsBoxesListsNewestFirstAndKeepsWhatDoesNotFit()
    {
        Player.Resource("post_opened").SetAmount(1);
        foreach (var id in (string[])["rope", "flotsam_crate", "spear", "standing_order"])
            Player.ShopInbox.Add(id, 1);
        Fill(Bag, $"stone:1*{Bag.Cells.Count - 1}");
        Open("shop", ("category", "inbox"));
        var tab = (ShopCategoryInboxController)Shop.SelectedCategory!;
        Assert.Equal(
            "standing_order flotsam_crate spear rope",
            string.Join(' ', tab.Items.Select(static item => item.Description.Id))
        );

        Click(Row("spear").Button);
        Click(Row("rope").Button);
        Assert.Equal((1, 0, 1), (Bag.StackAmount("spear"), InInbox("spear"), InInbox("rope")));
        Assert.Equal(("Your bag is full", "3"), (Shop.Frame.Notice.Label.Text, tab.Container.NotifyCount.Text));

        var targets = Scene.Game.UiAssistRegistry.StackTargets(UiAssistScope.Inbox);
        Assert.NotNull(targets.Find("standing_order"));
        Click(Row("standing_order").Button);
        Assert.Equal((2, false), (InInbox("cooked_meat"), Row("standing_order").Button.Interactable));
        Run(1.1);
        Assert.Null(targets.Find("standing_order"));
    }

    [Fact]
    public void GiftIsTakenOnlyOnConfirmation()
    {
        Open("shop", ("category", "inbox"));
        Click(Row("welcome_gift").Button);
        Settle();
        Press(Key.Escape);
        Settle();
        Assert.Equal((1, 0), (InInbox("welcome_gift"), InInbox("bandage")));

        var (bandages, ropes) = (Player.Character.OwnedAmount("bandage"), Player.Character.OwnedAmount("rope"));
        Click(Row("welcome_gift").Button);
        Answer(Modal!.ConfirmButton);
        Assert.Equal((0, 0), (InInbox("welcome_gift"), InInbox("bandage")));
        Assert.Equal(
            (bandages + 2, ropes + 2),
            (Player.Character.OwnedAmount("bandage"), Player.Character.OwnedAmount("rope"))
        );
    }

    [Fact]
    public void CrateIsAwardedAtOnceAndRevealedWhenTheLidLifts()
    {
        Player.ShopInbox.Add("flotsam_crate", 1);
        Open("gacha", ("gacha_id", "flotsam_crate"));
        var screen = (ShopGachaDialogController)Scene.Dialogs.CurrentDialog!;

        Click(screen.OpenButton);
        Assert.Equal((0, 0), (Player.ShopInbox.Items.Count, screen.RewardItems.Shown.Count()));
        Assert.False(Bag.IsEmpty);
        Run(2);
        Assert.Equal((3, false), (screen.RewardItems.Shown.Count(), screen.OpenButton.Interactable));

        Press(Key.Escape);
        Assert.Equal(("shop", "ui_shop_category_inbox_category"), (OpenDialog, Shop.SelectedId));
    }

    [Fact]
    public void DiceGiveEveryPrizeOnceEvenIfRevealsAreCutShort()
    {
        Player.ShopInbox.Add("bone_dice", 6);
        Open("shop_dota_gacha", ("gacha_id", "bone_dice"));
        var screen = (ShopDotaGachaDialogController)Scene.Dialogs.CurrentDialog!;

        for (var i = 0; i < 6; i++)
            Click(screen.OpenButton);
        Assert.Equal(5, screen.Items.Count(static cell => cell.GottenMark.Active));
        Run(4);

        Assert.Empty(Player.ShopInbox.Items);
        Assert.All(
            (string[])["cooked_meat", "bandage", "plank", "leather", "iron", "bow"],
            prize => Assert.NotEqual(0, Player.Character.OwnedAmount(prize))
        );
        Assert.Equal(
            (2, 0),
            (screen.ReportCells.Shown.Count(), screen.Items.Count(static cell => cell.GottenMark.Active))
        );
    }

    [Fact]
    public void OfferCanBeReopenedFromTheHudAndEndsWhenBought()
    {
        var panel = Scene.Battle.BattleUiController.Container.MainUiController.Container.OffersPanelController;
        Amber = 60;
        Player.Offers.GrantOffer("half_price_kit");
        Tick();
        Click(panel.Button);
        Answer(Assert.IsType<SpecialOfferBuyDialogController>(Modal).CloseButton);

        Click(panel.Button);
        Answer(((PurchaseDialog)Modal!).BuyButtons[0].Button.Button);

        Assert.Equal((30, 1, false), (Amber, InInbox("fur_coat"), panel.Root.Active));
    }

    [Theory]
    [InlineData(500, false)]
    [InlineData(0, true)]
    public void MultipleBuyDialogClosesAndShowsOnlyAShortfall(int amber, bool isShort)
    {
        Amber = amber;
        var dialog = OpenPack<ShopMultipleBuyDialogController>("salves");
        Click(dialog.BuyButtons[0].Button);
        Settle();
        Assert.Equal((false, isShort, !isShort), (dialog.IsShow, Modal is not null, InInbox("salve") > 0));
    }

    [Fact]
    public void SpecialOfferActionOpensTheOffer()
    {
        var action = new ShowSpecialOfferDialogLocationAction(
            new("offer", []),
            Scene.Battle.BattleContext,
            Player.Character,
            null
        );
        action.Start();
        Assert.IsType<SpecialOfferBuyDialogController>(Modal);
    }

    [Fact]
    public void LevelsCountUpAfterTheBarHasFilledOnce()
    {
        Player.Resource("experience").SetAmount(175);
        var dialog = Scene.Overlays.Shop!.ShopExperienceResultDialogController;
        dialog.Setup("ui_pack_old_map_result", 170);
        dialog.Show();
        Assert.Equal("1", dialog.LevelLabel.Text);

        Run(10);
        var (index, fraction) = Player.Resource<ExperienceResource>("experience").LevelAt(175);
        Assert.Equal(($"{index + 1}", fraction), (dialog.LevelLabel.Text, dialog.ExperienceBar.FillAmount));
    }

    [Fact]
    public void ClosingTheLevelRewardsLeavesLaterLevelsUnclaimed()
    {
        var (dialog, reward) = (
            Scene.Overlays.Shop!.ShopAbonementGetRewardsDialogController,
            Player.References.Rewards["daily_amber"]
        );
        dialog.Setup(
            new([
                [reward],
                [reward],
                [reward],
            ]),
            4
        );
        dialog.Show();
        Run(1);
        Click(dialog.NextButton);
        Settle();
        dialog.Hide();
        Settle();

        Assert.Equal((20, "5"), (Amber, dialog.LevelText.Text));
    }

    /// <summary>Charges nothing.</summary>
    sealed class GivingStore : IPaymentsStrategy
    {
        public event Action? Initialized;

        public event Action<string>? Purchased
        {
            add { }
            remove { }
        }

        public List<string> Ordered { get; } = [];

        public bool IsInitialized { get; private set; }

        public bool IsChineseStorefront => false;

        public void Init()
        {
            IsInitialized = true;
            Initialized?.Invoke();
        }

        public void BuyItem(string id, Action<PurchaseOutcome> finished) => Ordered.Add(id);

        public double GetItemPrice(string id) => 0;

        public string GetItemPriceCurrencyCode(string id) => "";

        public void MarkPurchaseProcessingReady() { }
    }

    sealed class FakeVideos : IRewardedVideos
    {
        public TaskCompletionSource<VideoEnd> End { get; } = new();

        public bool IsAvailable => true;

        public Task<VideoEnd> Show(string placementId) => End.Task;
    }
}

public sealed class BrokenShopTests() : ShopScreenFixture(Data)
{
    const string Data = """
        {"shop_view": {"0": {
            "requirement": {}, "open_reward": {},
            "categories": {
                "lost": {"prefab": "Shop/Tab", "sections_prefab": "Shop/Nothing", "order": -1},
                "goods": {"prefab": "Shop/Tab", "sections_prefab": "Shop/Page", "packs": ["a", "broken", "b", "late", "c"]}
            },
            "inbox_category": {"prefab": "Shop/Tab", "sections_prefab": "Shop/InboxPage"},
            "sections": {"row": {"type": "packs", "prefab": "Shop/Sections/packs", "max_packs_size": 2}},
            "packs": {
                "a": {"type": "empty", "section": "row", "prefab": "Shop/Cards/small"},
                "b": {"type": "empty", "section": "row", "prefab": "Shop/Cards/small"},
                "c": {"type": "empty", "section": "row", "prefab": "Shop/Cards/small"},
                "jar": {"type": "cumulative", "item": "savings_jar", "build_requirement": {"type": "resource", "resource": "donut", "amount": 1}},
                "broken": {"type": "empty", "section": "row", "prefab": "Shop/Cards/animated"},
                "late": {"type": "empty", "section": "row", "prefab": "Shop/Cards/small", "build_requirement": {"type": "resource", "resource": "donut", "amount": 1}}
            }
        }}}
        """;

    string Sections =>
        string.Join(
            " | ",
            Shop.SelectedCategory!.Page.Content.Object.Children.Select(static section =>
                string.Join(
                    ' ',
                    section.GetComponentsInChildren<ShopPackController>().Select(static card => card.Description.Id)
                )
            )
        );

    [Fact]
    public void CumulativeBoxThatGoesOnSaleLaterDrawsItsRewards()
    {
        var box = Player.ShopCumulativeBoxes["savings_jar"];
        Assert.Empty(box.GeneratedRewards());
        Amber = 1;
        Open("shop");
        Assert.NotEmpty(box.GeneratedRewards());
        Errors.Clear();
    }

    [Fact]
    public void BrokenTabCardAndLinkAreReportedAndTheRestIsBuilt()
    {
        Open("shop", ("category", "unknown"), ("pack_id", "unknown"));
        Assert.Equal("a b | c", Sections);

        Amber = 1;
        Scene.Game.ModelView.ShopModelView.RebuildShop();
        Assert.Equal("a b | late c", Sections);
        Assert.NotEmpty(Errors);
        Errors.Clear();
    }
}
