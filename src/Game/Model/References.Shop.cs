/*
 * Declares the shop's tables, from transactions, gachas and boxes to abonements, offers and the
 * inbox. Many come in pairs, a definition and a view under separate keys, and nothing here checks
 * that both hold the same ids. The abonement view settings and the inbox items are single objects
 * instead, each built from a whole node and read through a property that forwards to a private
 * field. The constructor gathers all of these families before Build fills them.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Offers;
using Emberhold.Game.Shop.Passes;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    /// <summary>
    /// Build asks for families by the entries of Keys, so changing this singular key here alone
    /// would leave the table unfilled without an error.
    /// </summary>
    public Descriptions<TransactionDescription> Transactions { get; } =
        Family.Records<TransactionDescription>("transaction");

    public Descriptions<TransactionViewDescription> TransactionViews { get; } =
        Family.Records<TransactionViewDescription>("transaction_view");

    public Descriptions<ShopGachaDescription> ShopGachasDescriptions { get; } =
        Family.Records<ShopGachaDescription>("shop_gachas");

    public Descriptions<ShopGachaViewDescription> ShopGachasViewDescriptions { get; } =
        Family.Records<ShopGachaViewDescription>("shop_gachas_views");

    public Descriptions<ShopDotaGachaDescription> ShopDotaGachasDescriptions { get; } =
        Family.Records<ShopDotaGachaDescription>("shop_dota_gachas");

    public Descriptions<ShopDotaGachaViewDescription> ShopDotaGachasViewDescriptions { get; } =
        Family.Records<ShopDotaGachaViewDescription>("shop_dota_gachas_views");

    public Descriptions<ShopCumulativeBoxDescription> ShopCumulativeBoxDescriptions { get; } =
        Family.Records<ShopCumulativeBoxDescription>("shop_cumulative_boxes");

    public Descriptions<ShopBoxViewDescription> ShopCumulativeBoxesViewDescriptions { get; } =
        Family.Records<ShopBoxViewDescription>("shop_cumulative_boxes_view");

    /// <summary>
    /// The spelling "deffered" belongs to the key and has to match Keys and the document letter for
    /// letter.
    /// </summary>
    public Descriptions<ShopDefferedSetDescription> ShopDefferedSetDescriptions { get; } =
        Family.Records<ShopDefferedSetDescription>("shop_deffered_sets");

    public Descriptions<ShopDefferedSetViewDescription> ShopDefferedSetsViewDescriptions { get; } =
        Family.Records<ShopDefferedSetViewDescription>("shop_deffered_sets_view");

    /// <summary>
    /// The data says abonements where the record type says pass, so a search for one word misses
    /// the other.
    /// </summary>
    public Descriptions<ShopPassDescription> ShopAbonementsDescriptions { get; } =
        Family.TypedRecords<ShopPassDescription>("shop_abonements");

    public Descriptions<ShopAbonementBaseViewDescription> ShopAbonementViewDescriptions { get; } =
        Family.TypedRecords<ShopAbonementBaseViewDescription>("shop_abonements_view");

    public ShopAbonementViewSettingsDescription AbonementViewSettings => passSettings.Value;

    /// <summary>
    /// The short form new(node) takes its type from the field's type argument, so changing that
    /// argument also changes what is constructed.
    /// </summary>
    readonly SingleFamily<ShopAbonementViewSettingsDescription> passSettings = new(
        "abonement_view_setting",
        node => new(node)
    );

    public Descriptions<LimitedTimeOfferDescription> OfferDescriptions { get; } =
        Family.TypedRecords<LimitedTimeOfferDescription>("offers");

    public Descriptions<SimpleOfferViewDescription> OfferViewDescriptions { get; } =
        Family.TypedRecords<SimpleOfferViewDescription>("offers_view");

    public Descriptions<ShopInboxItemViewDescription> ShopInboxItemsViewDescriptions { get; } =
        Family.Records<ShopInboxItemViewDescription>("inbox_items_view");

    public Descriptions<ShopViewDescription> ShopViews { get; } = Family.Records<ShopViewDescription>("shop_view");

    public ShopInboxItemsDescription ShopInboxItemsDescription => inboxItems.Value;

    /// <summary>
    /// An exception while this object is built leaves Build and stops the loading, whereas a bad
    /// record in "inbox_items_view" is reported and skipped.
    /// </summary>
    readonly SingleFamily<ShopInboxItemsDescription> inboxItems = new("inbox_items", node => new(node));
}
