/*
 * Describes what surrounds a shop card: follow-up special packs, dialog panels, reward previews
 * and banner links. Draw checks a requirement, finds the candidates for the bought action and
 * makes a weighted choice. For previews, GetRewardInfo asks the subclass for its rewards and turns
 * them into display entries. Banner references resolve their card and name from the shop
 * description and navigate through IShopNavigation. The two type tables map text keys to the
 * preview and reference subclasses.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Shop.Views;

/// <summary>Follow-up offers that a purchase can trigger.</summary>
public sealed class ShopAttachedSpecialPacksViewDescription(DataNode node)
{
    /// <summary>
    /// Draw checks this first, with no arguments, so the rule can rely only on the player and not
    /// on which action was bought.
    /// </summary>
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>Awarded when a special pack is offered.</summary>
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    /// <summary>
    /// Names the player's random source for Draw. It is used only after the requirement has passed
    /// and at least one candidate exists, so a purchase without a possible offer takes no draw from
    /// it.
    /// </summary>
    [DslField("random", "randoms")]
    public string RandomId { get; } = node.GetString("random");

    /// <summary>Candidates by the id of the action bought.</summary>
    public Descriptions<ShopAttachedSpecialPackViewDescription> Packs { get; } =
        Description.CreateDescriptions<ShopAttachedSpecialPackViewDescription>(node.GetNode("packs"));

    /// <summary>Draws the id of the special pack to offer after a purchase, or null for none.</summary>
    public string? Draw(Player player, string actionId) =>
        Requirement.Check(player, Arguments.None)
        && Packs.GetValueOrDefault(actionId)?.WeightSpecialPacks is { Count: > 0 } packs
            ? packs[Weights.Pick(packs, pack => pack.Weight, player.Draw(RandomId))].SpecialPackId
            : null;
}

/// <summary>
/// The id must equal the id of the bought action, since Draw looks the entry up by it. A missing
/// entry and an empty list both end in no offer.
/// </summary>
public sealed class ShopAttachedSpecialPackViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// The entries have no ids of their own, so they are kept as a list in data order. Draw uses
    /// the index returned by Weights.Pick on this same list.
    /// </summary>
    [DslField("special_packs")]
    public List<ShopWeightSpecialPackViewDescription> WeightSpecialPacks { get; } =
        node.GetNodeList("special_packs").ConvertAll(entry => new ShopWeightSpecialPackViewDescription(entry));
}

public sealed class ShopWeightSpecialPackViewDescription(DataNode node)
{
    public float Weight { get; } = node.GetFloat("weight");

    [DslField("special_pack", "shop_view_special_packs")]
    public string SpecialPackId { get; } = node.GetString("special_pack");
}

public sealed class ShopSpecialPackViewDescription(string id, DataNode node) : Description(id)
{
    [DslField("payment")]
    public PaymentDescription PaymentDescription { get; } = node.GetDescription<PaymentDescription>("payment");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    public string ImageMaterial { get; } = node.GetString("image_material");

    public string Profit { get; } = node.GetString("profit");
}

/// <summary>Read from a card's dialog parameters.</summary>
public sealed class ShopPackDoublePanelViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Header { get; } = node.GetString("header");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    /// <summary>
    /// Each entry's class is chosen by its type. The section is read with TryGetNode, so a panel
    /// can do without logics.
    /// </summary>
    public Descriptions<ShopPackLogicViewDescription> Logics { get; } =
        CreateTypedDescriptions<ShopPackLogicViewDescription>(node.TryGetNode("logics"));
}

/// <summary>Read from a card's dialog parameters.</summary>
public sealed class ShopPackTriplePanelViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    public IRequirement BoughtRequirement { get; } = node.GetDescription<IRequirement>("bought_requirement");

    public IReward Reward { get; } = node.GetDescription<IReward>("reward");
}

/// <summary>The rewards that a card's dialog previews.</summary>
public abstract class ShopPackShowRewardViewDescription(DataNode node) : ITyped
{
    /// <summary>
    /// Matches one of the keys in ShowRewardTypes, so a new kind of preview needs both a subclass
    /// and an entry there.
    /// </summary>
    public string Type { get; } = node.GetString("type");

    public List<SingleRewardInfo> GetRewardInfo(Player player) => RewardInfo.GetInfo(player, RewardsToShow(player));

    /// <summary>
    /// Runs anew on every GetRewardInfo call, so a preview that depends on the player follows the
    /// player's current state.
    /// </summary>
    public abstract List<IReward> RewardsToShow(Player player);
}

public sealed class ShopPackExplicitShowRewardViewDescription(DataNode node) : ShopPackShowRewardViewDescription(node)
{
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public override List<IReward> RewardsToShow(Player player) => [Reward];
}

public sealed class ShopPackDotaGachaShowRewardViewDescription(DataNode node) : ShopPackShowRewardViewDescription(node)
{
    [DslField(type: "shop_dota_gachas")]
    public string Gacha { get; } = node.GetString("gacha");

    public override List<IReward> RewardsToShow(Player player)
    {
        var gacha = player.References.ShopDotaGachasDescriptions[Gacha];
        // Main rewards come first and additional ones after them, each in its generator's order.
        // Six main and three additional rewards give nine entries, with the additional ones at 6
        // to 8.
        return [.. gacha.MainRewardsGenerator.Rewards, .. gacha.AdditionalRewardsGenerator.Rewards];
    }
}

public sealed class ShopPackCumulativeShowRewardViewDescription(DataNode node) : ShopPackShowRewardViewDescription(node)
{
    [DslField(type: "shop_cumulative_boxes")]
    public string CumulativeBox { get; } = node.GetString("cumulative_box");

    /// <summary>
    /// Taken from the player's own box and not from the shared descriptions, so two players can see
    /// different previews for the same card.
    /// </summary>
    public override List<IReward> RewardsToShow(Player player) =>
        player.ShopCumulativeBoxes[CumulativeBox].GeneratedRewards();
}

sealed class ShowRewardTypes : TypeTable<ShopPackShowRewardViewDescription>
{
    public ShowRewardTypes()
    {
        Add<ShopPackExplicitShowRewardViewDescription>("reward");
        // Both keys share one class, so either name in the data gives the same preview.
        Add<ShopPackDotaGachaShowRewardViewDescription>("dota_gacha", "new_dota_gacha");
        Add<ShopPackCumulativeShowRewardViewDescription>("cumulative");
    }
}

/// <summary>The link target of a banner.</summary>
public abstract class ShopItemReferenceViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>
    /// Read with TryGetDescription, unlike the requirements above, so a banner's data may omit it.
    /// </summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    /// <summary>The card whose picture and payment the banner shows.</summary>
    public abstract ShopPackViewDescription? GetPackViewDescription(ShopViewDescription shop);

    public abstract string GetName(ShopViewDescription shop);

    public abstract void Open(IShopNavigation shop);
}

/// <summary>
/// Lets a reference move the shop without knowing the window behind it. Open makes exactly one of
/// these calls, depending on the kind of reference.
/// </summary>
public interface IShopNavigation
{
    void SwitchToCategory(string categoryId);

    void OpenShopPackDialog(string packId);
}

public sealed class ShopPackReferenceViewDescription(string id, DataNode node)
    : ShopItemReferenceViewDescription(id, node)
{
    [DslField("pack", "shop_view_packs")]
    public string PackId { get; } = node.GetString("pack");

    /// <summary>
    /// Narrows the base's nullable result to non-null, which lets GetName use the pack without a
    /// check. PackId must therefore name an existing card.
    /// </summary>
    public override ShopPackViewDescription GetPackViewDescription(ShopViewDescription shop) =>
        shop.PacksViewDescriptions[PackId];

    public override string GetName(ShopViewDescription shop)
    {
        var pack = GetPackViewDescription(shop);
        // The card's name can carry an argument, so both are passed on; the name alone could leave
        // a placeholder unfilled.
        return World.Current.Texts.Translate(pack.Name, pack.NameArgument);
    }

    public override void Open(IShopNavigation shop) => shop.OpenShopPackDialog(PackId);
}

public sealed class ShopCategoryReferenceViewDescription(string id, DataNode node)
    : ShopItemReferenceViewDescription(id, node)
{
    [DslField("category", "shop_view_categories")]
    public string CategoryId { get; } = node.GetString("category");

    /// <summary>
    /// The last pack in the category stands for the whole: packs a, b and c give c. An empty
    /// category gives null, so code that draws a banner must cope with having no card.
    /// </summary>
    public override ShopPackViewDescription? GetPackViewDescription(ShopViewDescription shop) =>
        shop.CategoriesViewDescriptions[CategoryId].PacksId is [.., var last] ? shop.PacksViewDescriptions[last] : null;

    /// <summary>
    /// Uses the category's own text and not a pack's name, so it also works for a category without
    /// packs.
    /// </summary>
    public override string GetName(ShopViewDescription shop) =>
        TextHelper.Translate(shop.CategoriesViewDescriptions[CategoryId].Text);

    public override void Open(IShopNavigation shop) => shop.SwitchToCategory(CategoryId);
}

sealed class ItemReferenceTypes : TypeTable<ShopItemReferenceViewDescription>
{
    public ItemReferenceTypes()
    {
        Add<ShopPackReferenceViewDescription>("pack");
        Add<ShopCategoryReferenceViewDescription>("category");
    }
}
