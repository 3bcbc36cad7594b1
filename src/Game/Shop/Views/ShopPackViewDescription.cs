/*
 * Holds the static settings of shop cards, read from a DataNode when each object is constructed.
 * The base class reads the common settings and each subclass adds the keys of its own kind, with
 * the same node passed up the chain of constructors. PackTypes ties the type names used in the
 * data to these classes. Nothing here draws or sells a card: payments, rewards and requirements
 * are only carried for other code to use, and ShopViewDescription keeps the cards of one shop
 * together.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;

namespace Emberhold.Game.Shop.Views;

/// <summary>A card in the shop.</summary>
public class ShopPackViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>
    /// Where the key is the property name in snake case, as here, the attribute gives only the
    /// type. Where the two differ, as with Template and "prefab", it gives the key as well. That
    /// key repeats the string passed to the node, so change both together.
    /// </summary>
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    public string NameArgument { get; } = node.GetString("name_argument");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField(type: "terms")]
    public string DialogDescription { get; } = node.GetString("dialog_description");

    public List<string> DialogDescriptionArgs { get; } = node.GetStringList("dialog_description_args");

    public bool BlockDialogWhenNotAvailable { get; } = node.GetBool("block_dialog_when_not_available");

    [DslField(type: "shop_view_sections")]
    public string Section { get; } = node.GetString("section");

    /// <summary>Selects the dialog opener.</summary>
    public string DialogType { get; } = node.GetString("dialog_type");

    /// <summary>The dialog kind for the "modal" opener.</summary>
    [DslField("dialog")]
    public string DialogId { get; } = node.GetString("dialog");

    /// <summary>
    /// Null when the data has no payment, so check it before reading a price.
    /// </summary>
    [DslField("payment")]
    public PaymentDescription? PaymentDescription { get; } = node.GetOptional<PaymentDescription>("payment");

    /// <summary>
    /// The presence of the key decides: without it the property is null, and with it the object is
    /// built from the child node.
    /// </summary>
    [DslField("attached_special_packs")]
    public ShopAttachedSpecialPacksViewDescription? AttachedSpecialPacksViewDescription { get; } =
        node.ContainsKey("attached_special_packs") ? new(node.GetNode("attached_special_packs")) : null;

    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    /// <summary>Replaces the payment's reward in the preview.</summary>
    [DslField("show_reward")]
    public ShopPackShowRewardViewDescription? ShowRewardViewDescription { get; } =
        node.GetOptional<ShopPackShowRewardViewDescription>("show_reward");

    /// <summary>
    /// A tab's ribbon is selected for the player by a rule, but a card's ribbon is fixed by the
    /// data. It is null without the key, which ShopRibbon.Draw turns into a hidden ribbon.
    /// </summary>
    public ShopRibbon? Ribbon { get; } = node.ContainsKey("ribbon") ? new(node.GetNode("ribbon")) : null;

    public string Profit { get; } = node.GetString("profit");

    /// <summary>
    /// The full set of the card's logics. Code that works for the dialog should go through
    /// DialogLogics, which leaves out the excluded ones.
    /// </summary>
    public Descriptions<ShopPackLogicViewDescription> Logics { get; } =
        CreateTypedDescriptions<ShopPackLogicViewDescription>(node.TryGetNode("logics"));

    /// <summary>
    /// Ids of entries in Logics. An id that matches no logic has no effect, so a misspelt one
    /// silently leaves its logic in the dialog.
    /// </summary>
    public List<string> ExcludeLogicsForDialog { get; } = node.GetStringList("exclude_logics_for_dialog");

    /// <summary>The card's share of its section.</summary>
    public int Size { get; } = node.GetInt("size", 1);

    [DslField(type: "sprites")]
    public string ImageSprite { get; } = node.GetString("image_sprite");

    public string ImageMaterial { get; } = node.GetString("image_material");

    [DslField(type: "terms")]
    public string ResultTerm { get; } = node.GetString("result_term");

    /// <summary>Reward rows to highlight.</summary>
    public List<string> FramedItems { get; } = node.GetStringList("framed_items");

    /// <summary>The card exists only while this passes.</summary>
    public IRequirement BuildRequirement { get; } = node.TryGetDescription<IRequirement>("build_requirement");

    /// <summary>True to rebuild the tab while <see cref="RebuildRequirement"/> passes.</summary>
    [DslField("custom_rebuild")]
    public bool IsCustomRebuild { get; } = node.GetBool("custom_rebuild");

    /// <summary>
    /// Read whether or not custom_rebuild is set, so a requirement in the data does not turn
    /// rebuilding on by itself.
    /// </summary>
    public IRequirement RebuildRequirement { get; } = node.TryGetDescription<IRequirement>("rebuild_requirement");

    /// <summary>
    /// Passed on as a raw node. The keys inside are neither read nor checked here, so a wrong one
    /// shows up only where the dialog's settings are used.
    /// </summary>
    public DataNode DialogParams { get; } = node.TryGetNode("dialog_params");

    /// <summary>
    /// Filtered anew on each enumeration, in the order of Logics.Values. With logics a, b and c and
    /// the exclusion list b, it yields a and c; an empty list leaves the full set.
    /// </summary>
    public IEnumerable<ShopPackLogicViewDescription> DialogLogics =>
        Logics.Values.Where(logic => !ExcludeLogicsForDialog.Contains(logic.Id));
}

/// <summary>
/// The layer for cards that can show an old price. Banner, header and daily purchase cards derive
/// straight from the base class, so they have neither of these settings.
/// </summary>
public class ShopPackWithPriceStatesViewDescription(string id, DataNode node) : ShopPackViewDescription(id, node)
{
    /// <summary>Gives the crossed-out price; 0 for none.</summary>
    public float PriceMultiplier { get; } = node.GetFloat("price_multiplier");

    [DslField("pulled_up_old_price")]
    public bool IsPulledUpOldPrice { get; } = node.GetBool("pulled_up_old_price");
}

/// <summary>
/// Adds two payments to the inherited one. Each is optional on its own, and nothing here demands a
/// second payment before a third, so test each for null.
/// </summary>
public class ShopPackMultiplePaymentsViewDescription(string id, DataNode node)
    : ShopPackWithPriceStatesViewDescription(id, node)
{
    [DslField("second_payment")]
    public PaymentDescription? SecondPaymentDescription { get; } =
        node.GetOptional<PaymentDescription>("second_payment");

    [DslField("third_payment")]
    public PaymentDescription? ThirdPaymentDescription { get; } = node.GetOptional<PaymentDescription>("third_payment");
}

/// <summary>
/// Inherits the second and third payment in spite of its name. A type test for
/// ShopPackMultiplePaymentsViewDescription therefore matches this class too.
/// </summary>
public class ShopPackSingleViewDescription(string id, DataNode node) : ShopPackMultiplePaymentsViewDescription(id, node)
{
    public bool HideSmallImage { get; } = node.GetBool("hide_small_image");

    public int ButtonState { get; } = node.GetInt("button_state");
}

/// <summary>
/// Ends a chain of four base card classes. A type switch must test this class before
/// ShopPackSingleViewDescription and the others above it, or the abonement case is never reached.
/// </summary>
public sealed class ShopPackAbonementViewDescription(string id, DataNode node) : ShopPackSingleViewDescription(id, node)
{
    [DslField("abonement", "shop_abonements")]
    public string AbonementId { get; } = node.GetString("abonement");
}

/// <summary>
/// Serves several kinds of item with one class. The attribute on ItemId names no target type, and
/// the class does not tell the kinds apart, so the card's type name has to.
/// </summary>
public sealed class ShopPackExternalItemViewDescription(string id, DataNode node)
    : ShopPackWithPriceStatesViewDescription(id, node)
{
    /// <summary>The gacha, cumulative box or deferred set on sale.</summary>
    [DslField("item")]
    public string ItemId { get; } = node.GetString("item");

    [DslField("reward_description", "terms")]
    public string RewardDescriptionId { get; } = node.GetString("reward_description");
}

public sealed class ShopPackAdvertismentViewDescription(string id, DataNode node)
    : ShopPackWithPriceStatesViewDescription(id, node)
{
    /// <summary>The rewarded ad placement.</summary>
    public string Advertisment { get; } = node.GetString("advertisment");

    [DslField(type: "sprites")]
    public string SmallImage { get; } = node.GetString("small_image");
}

public sealed class ShopPackCatalogViewDescription(string id, DataNode node)
    : ShopPackWithPriceStatesViewDescription(id, node)
{
    public int CatalogMode { get; } = node.GetInt("catalog_mode");
}

public sealed class ShopPackAnimatedViewDescription(string id, DataNode node)
    : ShopPackWithPriceStatesViewDescription(id, node)
{
    /// <summary>
    /// Declared here and not inherited, because this class does not derive from
    /// ShopPackMultiplePaymentsViewDescription. Code that looks for second payments through that
    /// class will not find this one.
    /// </summary>
    [DslField("second_payment")]
    public PaymentDescription? SecondPaymentDescription { get; } =
        node.GetOptional<PaymentDescription>("second_payment");

    [DslField("object_prefab", "templates")]
    public string ObjectTemplate { get; } = node.GetString("object_prefab");

    [DslField(type: "sprites")]
    public string ObjectIcon { get; } = node.GetString("object_icon");

    public string ObjectMaterial { get; } = node.GetString("object_material");

    public string StartPackAnimationTrigger { get; } = node.GetString("start_pack_animation_trigger");

    public string StartDialogAnimationTrigger { get; } = node.GetString("start_dialog_animation_trigger");

    /// <summary>The animator state in which the next animation may start.</summary>
    public string IdleDialogAnimationState { get; } = node.GetString("idle_dialog_animation_state");

    /// <summary>Keyed "0", "1" and so on; played in a loop.</summary>
    public Descriptions<ShopPackAnimationViewDescription> Animations { get; } =
        CreateDescriptions<ShopPackAnimationViewDescription>(node.GetNode("animations"));

    public string Rank { get; } = node.GetString("rank");
}

/// <summary>
/// One step in the loop of an animated card. Steps share a single shape, so they are built with
/// CreateDescriptions and need no type name, unlike the cards.
/// </summary>
public sealed class ShopPackAnimationViewDescription(string id, DataNode node) : Description(id)
{
    [DslField("animation_trigger")]
    public string AnimationTriggerId { get; } = node.GetString("animation_trigger");

    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");
}

/// <summary>
/// A card that stands for other items. The order of ItemsReferences matters: if the first and the
/// third entry both pass, the first is presented, so put the narrower requirements before the broad
/// ones.
/// </summary>
public sealed class ShopPackMultiBannerViewDescription(string id, DataNode node) : ShopPackViewDescription(id, node)
{
    [DslField(type: "sprites")]
    public string Background { get; } = node.GetString("background");

    [DslField(type: "terms")]
    public string BannerDescription { get; } = node.GetString("banner_description");

    [DslField(type: "terms")]
    public string SecondBannerDescription { get; } = node.GetString("second_banner_description");

    [DslField(type: "terms")]
    public string SoonName { get; } = node.GetString("soon_name");

    [DslField(type: "terms")]
    public string SoonDescription { get; } = node.GetString("soon_description");

    /// <summary>
    /// Independent of the inherited Ribbon, which is still read from the data when this is true.
    /// </summary>
    public bool HideRibbon { get; } = node.GetBool("hide_ribbon");

    public int Mode { get; } = node.GetInt("mode");

    /// <summary>The banner presents the first whose requirement passes.</summary>
    [DslField("items")]
    public Descriptions<ShopItemReferenceViewDescription> ItemsReferences { get; } =
        CreateTypedDescriptions<ShopItemReferenceViewDescription>(node.GetNode("items"));
}

public sealed class ShopPackHeaderViewDescription(string id, DataNode node) : ShopPackViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string HeaderText { get; } = node.GetString("header_text");
}

/// <summary>
/// The rewards are cast while the object is constructed. An entry that is not a CompositeReward
/// makes Cast throw InvalidCastException, so even a single reward must be wrapped in a composite.
/// The list keeps the order of the data, on which the turns depend.
/// </summary>
public sealed class DailyPurchasesViewDescription(string id, DataNode node) : ShopPackViewDescription(id, node)
{
    /// <summary>The reward sets that are offered in turn.</summary>
    public List<CompositeReward> Rewards { get; } =
    [.. node.GetDescriptionList<IReward>("rewards").Cast<CompositeReward>()];
}

/// <summary>
/// The strings are the type names that the data uses, so renaming one here needs the same change in
/// the data. A new card class needs an entry as well.
/// </summary>
sealed class PackTypes : TypeTable<ShopPackViewDescription>
{
    public PackTypes()
    {
        // The base class is registered itself, so an "empty" card still has a name, a ribbon,
        // logics and the other common settings.
        Add<ShopPackViewDescription>("empty");
        Add<ShopPackWithPriceStatesViewDescription>("standard");
        // Both names give the same class with the same keys. Code that treats them differently
        // must compare the type name, not the class.
        Add<ShopPackMultiplePaymentsViewDescription>("small", "selectable");
        Add<ShopPackSingleViewDescription>("single");
        Add<ShopPackAbonementViewDescription>("abonement");
        Add<ShopPackExternalItemViewDescription>("dota_gacha", "new_dota_gacha", "cumulative", "deffered");
        Add<ShopPackAdvertismentViewDescription>("advertisment");
        Add<ShopPackCatalogViewDescription>("catalog");
        Add<ShopPackAnimatedViewDescription>("animated");
        Add<ShopPackMultiBannerViewDescription>("multi_banner");
        Add<ShopPackHeaderViewDescription>("header");
        Add<DailyPurchasesViewDescription>("daily_purchases");
    }
}
