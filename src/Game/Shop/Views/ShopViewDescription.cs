/*
 * Describes the layout of a shop and picks the layout that applies to a player. GetActive is the
 * way in: it returns one view, whose tabs are then read in display order through
 * CategoriesByOrder. Tabs name their cards by id, while the card descriptions are stored once in
 * the view, so the two are joined by looking the id up. Sections are stored beside them, and
 * SectionTypes ties their type names to classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Views;

/// <summary>The tabs, sections and cards of one version of the shop.</summary>
public sealed class ShopViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// Decides whether GetActive can return this view. If several views pass, the first in
    /// ShopViews.Values wins, so a view with a broad requirement hides those after it. If none
    /// passes, the result is null.
    /// </summary>
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>Awarded each time the shop is shown.</summary>
    public IReward OpenReward { get; } = node.GetDescription<IReward>("open_reward");

    [DslField("categories")]
    public Descriptions<ShopCategoryViewDescription> CategoriesViewDescriptions { get; } =
        CreateDescriptions<ShopCategoryViewDescription>(node.GetNode("categories"));

    /// <summary>The tab that sells the premium currency.</summary>
    [DslField(type: "shop_view_categories")]
    public string MoneyCategoryId { get; } = node.GetString("money_category_id");

    public Descriptions<ShopSectionViewDescription> Sections { get; } =
        CreateTypedDescriptions<ShopSectionViewDescription>(node.GetNode("sections"));

    [DslField("packs")]
    public Descriptions<ShopPackViewDescription> PacksViewDescriptions { get; } =
        CreateTypedDescriptions<ShopPackViewDescription>(node.GetNode("packs"));

    /// <summary>
    /// Built apart from the other categories, with a fixed id. CategoriesByOrder does not yield it,
    /// so its Order has no influence there.
    /// </summary>
    [DslField("inbox_category")]
    public ShopCategoryViewDescription InboxCategoryViewDescription { get; } =
        new("inbox_category", node.GetNode("inbox_category"));

    [DslField("special_packs")]
    public Descriptions<ShopSpecialPackViewDescription> SpecialPacksViewDescriptions { get; } =
        CreateDescriptions<ShopSpecialPackViewDescription>(node.TryGetNode("special_packs"));

    /// <summary>
    /// Sorted anew on each enumeration. OrderBy is stable, so equal values keep their order in the
    /// data: tabs a, b and c with orders 2, 1 and 1 come out as b, c, a.
    /// </summary>
    public IEnumerable<ShopCategoryViewDescription> CategoriesByOrder =>
        CategoriesViewDescriptions.Values.OrderBy(category => category.Order);

    /// <summary>Returns the first shop whose requirement passes.</summary>
    public static ShopViewDescription? GetActive(Player player) =>
        player.References.ShopViews.Values.FirstOrDefault(view => view.Requirement.Check(player, Arguments.None));
}

public sealed class ShopCategoryViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The tab button.</summary>
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    /// <summary>The tab's content.</summary>
    [DslField("sections_prefab", "templates")]
    public string SectionsTemplate { get; } = node.GetString("sections_prefab");

    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    [DslField("text_id", "terms")]
    public string Text { get; } = node.GetString("text_id");

    public int Order { get; } = node.GetInt("order");

    [DslField("disable_scroll")]
    public bool IsDisableScroll { get; } = node.GetBool("disable_scroll");

    /// <summary>
    /// Null for a tab without a ribbon. ShopCategoryRibbonBuilder accepts that null and keeps the
    /// ribbon hidden.
    /// </summary>
    [DslField("ribbon")]
    public ShopCategoryRibbonBuilderViewDescription? RibbonBuilderViewDescription { get; } =
        node.GetOptional<ShopCategoryRibbonBuilderViewDescription>("ribbon");

    /// <summary>
    /// Ids of cards, not the cards themselves; look them up in PacksViewDescriptions of the same
    /// view.
    /// </summary>
    [DslField("packs", "shop_view_packs")]
    public List<string> PacksId { get; } = node.GetStringList("packs");

    /// <summary>Checked when the shop is built.</summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>
/// Limits its content by the sum of card sizes, not by the number of cards. With a maximum of 4,
/// cards of sizes 1, 1 and 2 fill one section.
/// </summary>
public class ShopSectionViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    /// <summary>The total card size that one section holds.</summary>
    public int MaxPacksSize { get; } = node.GetInt("max_packs_size");
}

public sealed class ShopBannerSectionViewDescription(string id, DataNode node) : ShopSectionViewDescription(id, node)
{
    /// <summary>Idle seconds before the next banner is shown.</summary>
    [DslField("autoscroll_time")]
    public float AutoScrollTime { get; } = node.GetFloat("autoscroll_time");
}

sealed class SectionTypes : TypeTable<ShopSectionViewDescription>
{
    public SectionTypes()
    {
        // Both names share one class, so only the type name tells a header from a row of packs.
        Add<ShopSectionViewDescription>("header", "packs");
        Add<ShopBannerSectionViewDescription>("banner");
    }
}
