/*
 * Runs the shop window: it keeps a controller for each offered category plus the inbox, shows one
 * of them at a time and opens pack dialogs. OnInit reads the shop's description and subscribes to
 * rebuilds and used transactions until disposal. OnOpen calls Rebuild, picks a tab from the
 * parameters, then starts the routine that updates the tabs. Rebuild clears SelectedCategory when
 * that tab goes away, so its callers must make a selection afterwards.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Shop.Inbox;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>
/// The shop screen. Parameters: "category" selects a tab ("inbox" for the inbox) and "pack_id" opens a pack. Its tabs are
/// built when it is first shown, which keeps them out of the scene load.
/// </summary>
public sealed class ShopDialogController : FramedDialog, IShopNavigation, IDialogSelectionProvider
{
    public const string Id = "shop";

    static readonly Wait UpdateDelay = Wait.Seconds(0.5);

    readonly List<ShopCategoryController> categories = [];
    ShopCategoryInboxController? inbox;

    /// <summary>Raised with the guidance target id of a newly selected tab.</summary>
    public event Action<string?>? SelectionChanged;

    public override string DialogId => Id;

    /// <summary>The column of tab buttons.</summary>
    public SceneObject CategoriesContent { get; set; } = null!;

    /// <summary>The parent of the tabs' pages.</summary>
    public SceneObject ContentViewPort { get; set; } = null!;

    public ShopViewDescription ViewDescription { get; private set; } = null!;

    public ShopCategoryControllerBase? SelectedCategory { get; private set; }

    /// <summary>The guidance target id of the selected tab.</summary>
    public string? SelectedId => SelectedCategory?.TargetId;

    /// <summary>
    /// The inbox stays out of categories because Rebuild matches that list against the shop's
    /// ordered descriptions, whereas the inbox is made once and kept.
    /// </summary>
    public IEnumerable<ShopCategoryControllerBase> Tabs => inbox is null ? categories : [.. categories, inbox];

    protected override bool UsesUiLight => true;

    protected override KeyboardUiButtonEventSource ToggleKey => Input.ShopButtonUp;

    public void SwitchToCategory(string categoryId) => Select(FindTab(categoryId));

    /// <summary>A pack that cannot be opened is reported.</summary>
    public void OpenShopPackDialog(string packId) =>
        ShopUtility.Isolate(() =>
            ShopPackDialogOpener.OpenDialog(
                Manager,
                ViewDescription.PacksViewDescriptions[packId],
                SelectedCategory?.Description.Id ?? ""
            )
        );

    public void Select(ShopCategoryControllerBase? tab)
    {
        // A null tab, which FindTab returns for an unknown id, leaves the selection alone.
        // Choosing the current tab again reports no switch and raises no event.
        if (!IsShow || tab is null || tab == SelectedCategory)
            return;
        SelectedCategory?.Hide();
        SelectedCategory = tab;
        tab.Show();
        Manager.AnalyticsManager.ShopCategorySwitched(tab.Description.Id);
        SelectionChanged?.Invoke(SelectedId);
    }

    protected override void OnInit()
    {
        ViewDescription = ShopUtility.GetActiveShopViewDescription(Manager);
        Manager.ModelView.ShopModelView.OnShopRebuild += OnShopRebuild;
        UntilDisposed.Add(() => Manager.ModelView.ShopModelView.OnShopRebuild -= OnShopRebuild);
        // Without a transaction manager no purchases are counted, and both the subscription and
        // its removal do nothing.
        var transactions = Manager.TransactionManager?.Transactions;
        transactions?.OnUsedTransaction += CountPurchase;
        UntilDisposed.Add(() => transactions?.OnUsedTransaction -= CountPurchase);
        InitCumulativeBoxes();
    }

    protected override void OnOpen()
    {
        SetMapDrag(false);
        ShopUtility.Isolate(() => ViewDescription.OpenReward.Award(Player));
        Rebuild();
        // A tab that lists the pack wins over the category. An unknown category falls back to the
        // last selected tab, but no category at all means the first tab: reopening without
        // parameters after closing on the third tab shows the first.
        var (category, packId) = (GetParam("category", ""), GetParam("pack_id", ""));
        var tab =
            categories.Find(tab => tab.Description.PacksId.Contains(packId))
            ?? (category == "" ? null : FindTab(category) ?? SelectedCategory)
            ?? Tabs.FirstOrDefault();
        // OnClose hides the tab but leaves it selected, and Select ignores the selected tab, so on
        // reopening it has to be shown here.
        if (tab == SelectedCategory)
            tab?.Show();
        Select(tab);
        StartRoutine(UpdateTabs());
        if (packId != "")
            OpenShopPackDialog(packId);
        Manager.AnalyticsManager.SendOpenShopDialogWindow();
    }

    protected override void OnClose()
    {
        SelectedCategory?.Hide();
        SetMapDrag(true);
    }

    protected override void Localize()
    {
        foreach (var card in categories.SelectMany(tab => tab.Cards))
            card.Redraw();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        foreach (var tab in Tabs)
            tab.Dispose();
        categories.Clear();
        SelectedCategory = inbox = null;
    }

    void SetMapDrag(bool enable) => (SceneController as GlobalMapController)?.CameraDrag.SetEnable(enable);

    ShopCategoryControllerBase? FindTab(string id) =>
        id == "inbox" ? inbox : Tabs.FirstOrDefault(tab => tab.Description.Id == id);

    IEnumerable<T> PacksOnOffer<T>()
        where T : ShopPackViewDescription =>
        ViewDescription.PacksViewDescriptions.Values.OfType<T>().Where(pack => pack.BuildRequirement.Check(Player));

    // Here rather than on the streak's card, which does not exist until the shop has been opened.
    void CountPurchase(string productId)
    {
        // Each used transaction counts once, whatever the product, towards the first daily
        // purchases pack on offer.
        if (PacksOnOffer<DailyPurchasesViewDescription>().FirstOrDefault() is { } pack)
            ShopUtility.Isolate(() => new PurchaseStreak(Player, pack.Rewards).CountPurchase());
    }

    // These boxes fill up whether or not the player looks at the shop.
    void InitCumulativeBoxes()
    {
        foreach (var pack in PacksOnOffer<ShopPackExternalItemViewDescription>())
            if (pack.Type == "cumulative")
                ShopUtility.Isolate(() => Player.ShopCumulativeBoxes[pack.ItemId].TryInitBox(Player));
    }

    void OnShopRebuild()
    {
        if (!IsShow)
            return;
        Rebuild();
        // If the selected tab survived the rebuild, Select returns at once; if it was removed, the
        // first tab takes its place.
        Select(SelectedCategory ?? Tabs.FirstOrDefault());
    }

    /// <summary>Adds, removes and rebuilds only the tabs that changed. A broken tab is left out.</summary>
    void Rebuild()
    {
        // Repeated here because a pack may have come on offer since OnInit.
        InitCumulativeBoxes();
        // Tabs still offered are taken out of this dictionary below, so those left at the end are
        // to be disposed. With tabs A, B and C, and B's requirement now failing, A and C are
        // reused and B is left.
        var built = categories.ToDictionary(tab => tab.Description);
        categories.Clear();
        foreach (var description in ViewDescription.CategoriesByOrder)
            ShopUtility.Isolate(() =>
            {
                if (!description.Requirement.Check(Player))
                    return;
                var tab = built.Remove(description, out var kept) ? kept : new(Manager, this, description);
                // Added before its content is rebuilt, so that a tab whose rebuild throws is still
                // owned by the list and disposed later.
                categories.Add(tab);
                tab.RebuildIfNeeded();
            });
        foreach (var tab in built.Values)
        {
            // Otherwise the next Select would call Hide on a disposed tab.
            if (tab == SelectedCategory)
                SelectedCategory = null;
            tab.Dispose();
        }
        // Created once; if the constructor throws, the next rebuild tries again.
        ShopUtility.Isolate(() => inbox ??= new(Manager, this, ViewDescription.InboxCategoryViewDescription));
        // Moving each tab to the end in turn leaves them in the order of Tabs, however reused and
        // new ones were mixed.
        foreach (var tab in Tabs)
            tab.Container.Object.MoveToLast();
    }

    IEnumerator UpdateTabs()
    {
        while (true)
        {
            foreach (var tab in Tabs)
                tab.OnUpdate();
            yield return UpdateDelay;
        }
    }
}
