/*
 * Maps each inbox group type to a handler that describes the item for its row and reacts to the
 * row's button. InboxItemLogic.For picks the handler and binds it to one item. A click enters
 * through TakeItem, which plays a sound and calls OpenDialog. From there stacks and deferred sets
 * are taken directly, boxes ask for confirmation first, gachas open their own screen, and notes
 * are shown and marked as read.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Client.Ui.Shop.Inbox;

/// <summary>Describes an inbox item and handles its button. There is one kind per group type.</summary>
abstract class InboxItemLogic
{
    public virtual string ButtonTerm => "ui_store_open";

    protected GameManager Manager { get; private set; } = null!;
    protected IShopInboxItem Item { get; private set; } = null!;
    protected Player Player => Manager.Player!;
    protected References References => Manager.References;
    protected string StackId => Item.Description.StackId;

    /// <summary>
    /// Manager and Item are assigned only after construction, so a subclass must not use them in
    /// its constructor or field initialisers.
    /// </summary>
    public static InboxItemLogic For(GameManager manager, IShopInboxItem item, LabelNotifyController notice)
    {
        // An unknown type throws. The row draws itself in isolation, so such an item costs only
        // its own row and not the whole inbox.
        InboxItemLogic logic = item.GroupDescription!.Type switch
        {
            "stack" or "weapon_stack" => new InboxStackItemLogic(notice),
            "gacha" => new InboxStandardGachaItemLogic(),
            "dota_gacha" or "new_dota_gacha" => new InboxDotaGachaItemLogic(),
            "special_box" or "simple_box" or "gift_box" => new InboxSpecialBoxItemLogic(),
            "cumulative_box" => new InboxCumulativeBoxItemLogic(),
            "deffered_set" => new InboxDeferredSetItemLogic(),
            "content_note" => new InboxContentNoteLogic(),
            var type => throw new NotSupportedException($"The inbox cannot show items of type '{type}'."),
        };
        (logic.Manager, logic.Item) = (manager, item);
        return logic;
    }

    /// <summary>Returns the icon, name and description.</summary>
    public abstract SingleRewardInfo Describe();

    /// <summary>Handles the row's button.</summary>
    public virtual void TakeItem()
    {
        // The sound plays before OpenDialog and whatever comes of it. A kind whose sound must
        // match the outcome overrides TakeItem.
        Manager.PlaySound(UiSounds.TakeLoot);
        OpenDialog();
    }

    protected abstract void OpenDialog();

    /// <summary>
    /// The amount is fixed at 1 because the row prints the item's count in a label of its own.
    /// </summary>
    protected SingleRewardInfo Describe(ShopBoxViewDescription view, string description) =>
        new(StackId, view.InboxSprite, 1, view.Name, description);

    /// <summary>Lists a box's contents. It is taken only if the player confirms.</summary>
    protected void ShowContents(List<SingleRewardInfo> rows, string sprite, Action? award)
    {
        var dialog = Manager.ShopDialogs().SpecialBoxDialog;
        // While the shared dialog is in use the click has no further effect, and the item stays in
        // the inbox.
        if (!dialog.CanBeUsed)
            return;
        dialog.Setup(rows, Describe().Name, sprite);
        // TryOpen runs only on confirmation, so its result at that moment picks the sound. The
        // award action is handed to it and not run here.
        dialog.AddOnConfirm(isConfirmed =>
        {
            if (isConfirmed)
                Manager.PlaySound(Player.ShopInbox.TryOpen(Item, award, out _) ? UiSounds.TakeLoot : UiSounds.Refused);
        });
        dialog.Show();
    }
}

sealed class InboxStackItemLogic(LabelNotifyController notice) : InboxItemLogic
{
    public override string ButtonTerm => "ui_store_take";

    public override SingleRewardInfo Describe()
    {
        var view = References.InventoryStackViews[StackId];
        return new(StackId, view.Sprite, 1, view.Name, view.Description);
    }

    // The sound depends on the outcome.
    public override void TakeItem() => OpenDialog();

    protected override void OpenDialog()
    {
        // Availability is worked out at the click, because the player's location and state may
        // have changed since the row was drawn.
        switch (ShopInboxTakeAvailability.GetTakeAvailability(Item, Player, Manager.LocationsManager.Current))
        {
            // The guard itself takes the item. If it fails, matching goes on to the default case,
            // which plays the refusal sound.
            case ShopInboxTakeAvailabilityResult.Available when Player.ShopInbox.TryTakeItem(Item, out var result):
                Manager.PlaySound(UiSounds.TakeLoot);
                // The take succeeded but the stock did not grow, for example 50 before and 50
                // after, so the player is told why nothing was added.
                if (result.OldCount == result.NewCount)
                    notice.Show(TextHelper.Translate("ui_notify_inventory_is_full"));
                break;
            case ShopInboxTakeAvailabilityResult.TakeRequirementNotMet:
                // Reported as a client error as well as shown to the player, under the id of the
                // item concerned.
                AnalyticsService.TrackClientError(
                    $"InboxItemController: take requirement is not met for item '{Item.Description.Id}'."
                );
                var terms = References.ContentViews["inbox_item"].ParamsNode;
                ShopUtility.ShowMessage(
                    Manager,
                    TextHelper.Translate(terms.GetString("not_accessible_dialog_header")),
                    TextHelper.Translate(terms.GetString("not_accessible_dialog_body"))
                );
                break;
            // Reached by the remaining results, and by an available item whose take failed.
            default:
                Manager.PlaySound(UiSounds.Refused);
                break;
        }
    }
}

sealed class InboxStandardGachaItemLogic : InboxItemLogic
{
    public override SingleRewardInfo Describe()
    {
        var view = References.ShopGachasViewDescriptions[StackId];
        return Describe(view, view.Title);
    }

    /// <summary>
    /// Nothing is taken here. The screen receives the inbox item itself along with the gacha's id.
    /// </summary>
    protected override void OpenDialog() =>
        Manager.OpenScreen(
            ShopGachaDialogController.Id,
            new Dictionary<string, object?> { ["gacha_id"] = StackId, ["inbox_item"] = Item }
        );
}

sealed class InboxDotaGachaItemLogic : InboxItemLogic
{
    public override SingleRewardInfo Describe()
    {
        var view = References.ShopDotaGachasViewDescriptions[StackId];
        return Describe(view, view.Description);
    }

    /// <summary>
    /// Two group types share this handler, so the type is passed on to select the screen. The
    /// screen gets the category "inbox" and not the item.
    /// </summary>
    protected override void OpenDialog() =>
        Manager.OpenScreen(
            ShopDotaGachaDialogController.IdFor(Item.GroupDescription!.Type),
            new Dictionary<string, object?> { ["gacha_id"] = StackId, ["category"] = "inbox" }
        );
}

sealed class InboxSpecialBoxItemLogic : InboxItemLogic
{
    public override SingleRewardInfo Describe()
    {
        var view = References.ShopGachasViewDescriptions[StackId];
        return Describe(view, view.Title);
    }

    protected override void OpenDialog()
    {
        var (box, view) = (
            References.ShopGachasDescriptions[Item.Description.Id],
            References.ShopGachasViewDescriptions[Item.Description.Id]
        );
        // ViewReward, when set, changes only the list on display. MainReward is what the
        // confirmation awards.
        ShowContents(
            RewardInfo.GetInfo(Player, view.ViewReward ?? box.MainReward),
            view.BigSprite,
            () => box.MainReward.Award(Player)
        );
    }
}

sealed class InboxCumulativeBoxItemLogic : InboxItemLogic
{
    public override SingleRewardInfo Describe() =>
        Describe(References.ShopCumulativeBoxesViewDescriptions[StackId], "ui_inbox_cumulative_box");

    /// <summary>
    /// Passes no award action, so TryOpen gets only the item. The rewards are worked out for the
    /// player when the dialog opens, and the cast requires a ShopInboxCumulativeBoxItem.
    /// </summary>
    protected override void OpenDialog() =>
        ShowContents(
            RewardInfo.GetInfo(Player, ((ShopInboxCumulativeBoxItem)Item).Rewards(Player)),
            Describe().SpriteId,
            null
        );
}

sealed class InboxDeferredSetItemLogic : InboxItemLogic
{
    public override string ButtonTerm => "ui_store_take";

    public override SingleRewardInfo Describe() =>
        Describe(References.ShopDefferedSetsViewDescriptions[StackId], "ui_inbox_deferred_set");

    protected override void OpenDialog()
    {
        var dialog = Manager.ShopDialogs().SpecialBoxDialog;
        // Gathered before TryTakeItem, so the dialog lists what was due at the click. A reward due
        // three times is repeated three times here, and the list is merged before display.
        var rows = RewardInfo.GetInfo(
            Player,
            ((ShopInboxDeferredSetItem)Item)
                .GetReadyRewards(Player.TimeNow)
                .SelectMany(static due => Enumerable.Repeat(due.Reward, due.Times))
        );
        // The order matters: the dialog is checked first, so nothing is taken while its result
        // could not be shown.
        if (!dialog.CanBeUsed || !Player.ShopInbox.TryTakeItem(Item, out _))
            return;
        var set = Describe();
        // The goods have already been handed over, so the dialog is told so and gets no
        // confirmation handler, unlike in ShowContents.
        dialog.Setup(
            RewardInfoUtility.MergeRewardsInList(rows),
            set.Name,
            set.SpriteId,
            "shop_coin_week_pack_result_description",
            isTaken: true
        );
        dialog.Show();
    }
}

/// <summary>A letter, which stays in the inbox until it expires.</summary>
sealed class InboxContentNoteLogic : InboxItemLogic
{
    public override string ButtonTerm => "ui_inbox_read";

    public override SingleRewardInfo Describe()
    {
        var view = References.ContentViews[StackId];
        return new(StackId, view.ParamsNode.GetString("inbox_sprite"), 1, view.Name, "ui_inbox_note");
    }

    protected override void OpenDialog()
    {
        // If the dialog is missing or busy, the method leaves before Read, so a letter that was
        // not shown is not marked as read.
        if (Manager.Overlays()?.CustomNotifyWarningDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.Setup(StackId);
        dialog.Show();
        if (Item is ShopInboxLetter letter)
            Player.ShopInbox.Read(letter);
    }
}
