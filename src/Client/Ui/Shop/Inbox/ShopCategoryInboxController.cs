/*
 * Keeps the inbox tab in step with the player's inbox. Each inbox event leads to Reload, which
 * rebuilds the sorted items and the badge and, while the list is visible, its rows. Rows read
 * Items by index and borrow Notice from here. Regular updates refresh only timers and guidance on
 * the rows in use. The event subscriptions last from construction to Dispose, not just while the
 * tab is shown.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Lists;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Inbox;

/// <summary>The inbox page: a recycling list, and a notice for when it is empty.</summary>
public sealed class InfinityInboxScrollView : InfinityScrollView<InboxItemController>
{
    public SceneObject EmptyPanel { get; set; } = null!;
}

/// <summary>The tab that lists the goods waiting to be taken. Its badge counts them, and unread letters.</summary>
public sealed class ShopCategoryInboxController : ShopCategoryControllerBase
{
    readonly Player player;
    readonly InfinityInboxScrollView list;
    readonly InboxDialogAssistController assist;
    /// <summary>
    /// Refilled in place by Reload. Rows look items up by index, so the list must be set up again
    /// after each change while it is visible.
    /// </summary>
    readonly List<IShopInboxItem> items = [];

    public ShopCategoryInboxController(
        GameManager manager,
        ShopDialogController shop,
        ShopCategoryViewDescription description
    )
        : base(manager, shop, description)
    {
        player = manager.Player!;
        assist = new(manager, ScrollToInboxItem);
        // Set before the list gets its collection, because rows pass Notice on when they draw.
        Notice = shop.Frame.Notice;
        list = Page.GetComponent<InfinityInboxScrollView>()!;
        list.SetCollection(manager, this);
        player.ShopInbox.ItemAdded += OnChanged;
        player.ShopInbox.ItemRemoved += OnChanged;
        player.ShopInbox.ItemUpdated += OnChanged;
        Reload();
    }

    /// <summary>Pinned items by priority, then the others; the newest first among equals.</summary>
    public IReadOnlyList<IShopInboxItem> Items => items;

    public IEnumerable<InboxItemController> Rows =>
        list.ItemsList.Where(static row => row.IsOn && row.Item is not null);

    internal LabelNotifyController Notice { get; }

    public override void Show()
    {
        base.Show();
        // Changes that arrive while the list is hidden update only the items and badge, so the
        // rows are built here.
        Reload();
        assist.AttachDialogAssist();
    }

    public override void Hide()
    {
        // Hide and Dispose both dispose the assist, and Show attaches it again, so it has to cope
        // with repeated disposal and reuse.
        assist.Dispose();
        base.Hide();
    }

    public void ScrollToInboxItem(string itemId)
    {
        // An item that is not listed, or a list that is not visible, makes this do nothing.
        if (items.FindIndex(item => item.Description.Id == itemId) is >= 0 and var index && list.IsOn)
            list.ScrollToIndex(index);
    }

    public override void OnUpdate()
    {
        foreach (var row in Rows)
        {
            row.UpdateTimeView();
            row.UpdateAssistTarget();
        }
    }

    public override void Dispose()
    {
        player.ShopInbox.ItemAdded -= OnChanged;
        player.ShopInbox.ItemRemoved -= OnChanged;
        player.ShopInbox.ItemUpdated -= OnChanged;
        assist.Dispose();
        list.DisposeItems();
        base.Dispose();
    }

    void OnChanged(ShopInbox inbox, IShopInboxItem item) => Reload();

    void Reload()
    {
        var views = player.References.ShopInboxItemsViewDescriptions;
        items.Clear();
        // OrderBy is stable, so the reversed order survives among equal keys. Smaller TopPriority
        // values come first. If A, B and C arrived in that order and only A is pinned, the result
        // is A, C, B.
        items.AddRange(
            player
                .ShopInbox.Items.OfType<ShopInboxItem>()
                .Reverse()
                .OrderBy(item =>
                    views.GetValueOrDefault(item.Description.Id) is { OnTop: true } view
                        ? view.TopPriority
                        : long.MaxValue
                )
        );
        SetBadge(items.Count(static item => item is ShopInboxItem { IsWaiting: true }));
        list.EmptyPanel.Active = items.Count == 0;
        if (list.IsOn)
            list.Setup(items.Count);
    }
}
