/*
 * Binds one reusable list row to whichever inbox item its index names. Reload fetches the item
 * from the owning category, and Draw asks InboxItemLogic for a matching handler and fills in the
 * labels. That handler then serves button clicks until the next Reload. The category calls the
 * time and guidance updates again for its visible rows. A null logic means that the row shows
 * nothing and its button does nothing.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Lists;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Shop.Inbox;

namespace Emberhold.Client.Ui.Shop.Inbox;

/// <summary>A recycled row of the inbox. Its item's <see cref="InboxItemLogic"/> decides what the button does.</summary>
public sealed class InboxItemController : InfinityBaseItemGeneric<ShopCategoryInboxController>
{
    InboxItemLogic? logic;

    public ShopPackDialogItemController Cell { get; set; } = null!;
    public CustomText NameLabel { get; set; } = null!;
    public CustomText DescriptionLabel { get; set; } = null!;
    public CustomText AmountLabel { get; set; } = null!;
    public CustomText TimeLabel { get; set; } = null!;
    public ButtonContainer Button { get; set; } = null!;
    public UiAssistTarget UiAssistTarget { get; set; } = null!;

    /// <summary>Null for a spare row.</summary>
    public IShopInboxItem? Item { get; private set; }

    /// <summary>
    /// Needs a non-null Item. The result is null when the item has no view entry, so callers must
    /// allow for that.
    /// </summary>
    ShopInboxItemViewDescription? View =>
        Manager.References.ShopInboxItemsViewDescriptions.GetValueOrDefault(Item!.Description.Id);

    /// <summary>Runs inside the inbox's change events, so an item that cannot be drawn must not throw.</summary>
    public override void Reload(int index)
    {
        base.Reload(index);
        (Item, logic) = (Collection.Items.ElementAtOrDefault(index), null);
        // Draw sets logic before it fills the labels, so a failure halfway would leave a
        // half-drawn row clickable. Clearing logic hides its button instead.
        if (Item is not null && !ShopUtility.Isolate(Draw))
            logic = null;
        Button.Root.Active = logic is not null;
        UpdateAssistTarget();
    }

    /// <summary>Guidance points only at goods that can be taken now.</summary>
    public void UpdateAssistTarget()
    {
        var canTake = ShopInboxTakeAvailability.IsTakeAvailable(
            Item,
            Manager.Player!,
            Manager.LocationsManager.Current
        );
        UiAssistTarget.SetStack(canTake ? Item!.Description.Id : "", UiAssistScope.Inbox);
    }

    public void UpdateTimeView()
    {
        if (Item is null || logic is null)
            return;
        var now = Manager.Player!.TimeNow;
        // Only deferred sets make the player wait. If the next delivery is at 1000 and it is now
        // 940, the wait is 60 and the button stays off.
        var wait = Item is ShopInboxDeferredSetItem set ? set.NearestTs(now) - now : 0;
        Button.ChangeInteractable(wait <= 0);
        if (wait > 0)
            TimeLabel.ShowTerm("ui_inbox_next_delivery", TextHelper.ParsTime(wait));
        else if (Item.IsExpired && View is not { HideExpiringTime: true })
            TimeLabel.ShowTerm("ui_inbox_expires", TextHelper.ParsTime(Item.ExpiringTs - now));
        else
            TimeLabel.Text = "";
    }

    protected override void OnDispose()
    {
        (Item, logic) = (null, null);
        UiAssistTarget.SetStack("", UiAssistScope.Inbox);
    }

    /// <summary>
    /// Subscribed once per row. The lambda reads logic at the moment of the click, so it follows
    /// the row through recycling.
    /// </summary>
    protected override void OnAwake() => Button.Button.Clicked += () => logic?.TakeItem();

    void Draw()
    {
        logic = InboxItemLogic.For(Manager, Item!, Collection.Notice);
        var row = logic.Describe();
        Cell.Init(row);
        NameLabel.ShowTerm(row.Name);
        DescriptionLabel.ShowTerm(row.Description);
        // The view's ShowAmount decides if there is one, so a count of 1 can show as "x1".
        // Otherwise only counts above 1 show.
        AmountLabel.Text = View?.ShowAmount ?? Item!.Count > 1 ? $"x{Item!.Count}" : "";
        Button.SetLocalizeTerm(logic.ButtonTerm);
        UpdateTimeView();
    }
}
