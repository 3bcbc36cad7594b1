/*
 * Holds the display settings of the shop's box types, each read from a data node once, at
 * construction, into get-only members. ShopBoxViewDescription reads what all boxes share, and the
 * derived classes pass it the same node and read their own keys from it. The dota and pool gachas
 * also build nested group descriptions from child nodes. The one lookup with logic is
 * GetAnimationState, which picks a pool gacha state for a reward.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Views;

/// <summary>The name and icon of a box in the inbox.</summary>
public class ShopBoxViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "sprites")]
    public string InboxSprite { get; } = node.GetString("inbox_sprite");
}

public sealed class ShopDefferedSetViewDescription(string id, DataNode node) : ShopBoxViewDescription(id, node)
{
    /// <summary>The label of each reward row.</summary>
    [DslField(type: "terms")]
    public List<string> ItemsNames { get; } = node.GetStringList("items_names");
}

public sealed class ShopGachaViewDescription(string id, DataNode node) : ShopBoxViewDescription(id, node)
{
    /// <summary>
    /// Separate from the inherited Name, which is the box's name in the inbox, so changing one text
    /// leaves the other as it was.
    /// </summary>
    [DslField(type: "terms")]
    public string Title { get; } = node.GetString("title");

    [DslField(type: "sprites")]
    public string BigSprite { get; } = node.GetString("big_sprite");

    /// <summary>The animated box.</summary>
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    /// <summary>
    /// The key stands both in the attribute and in the GetString call, because it differs from the
    /// property's name. Change the two together.
    /// </summary>
    [DslField("buy_dialog_shop_pack", "shop_view_packs")]
    public string BuyDialogShopPackId { get; } = node.GetString("buy_dialog_shop_pack");

    [DslField(type: "terms")]
    public string RewardsDescription { get; } = node.GetString("rewards_description");

    /// <summary>Listed in place of the main reward.</summary>
    public IReward? ViewReward { get; } = node.GetOptional<IReward>("view_reward");

    /// <summary>
    /// These are ids only; whoever shows the items has to look them up.
    /// </summary>
    [DslField("framed_items")]
    public List<string> FramedItemsIds { get; } = node.GetStringList("framed_items");
}

/// <summary>
/// The animation states here belong to the box as a whole, while each entry of RarityGroups brings
/// a glowing state of its own. A change to the glow may therefore concern both levels.
/// </summary>
public sealed class ShopDotaGachaViewDescription(string id, DataNode node) : ShopBoxViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField("buy_dialog_shop_pack", "shop_view_packs")]
    public string BuyDialogShopPackId { get; } = node.GetString("buy_dialog_shop_pack");

    /// <summary>Cell state of a main reward won in this throw.</summary>
    public int GlowingAnimationState { get; } = node.GetInt("glowing_animation_state");

    /// <summary>Cell state of a reward passed over in this throw.</summary>
    public int HideAnimationState { get; } = node.GetInt("hide_animation_state");

    public int DefaultAnimationState { get; } = node.GetInt("default_animation_state");

    /// <summary>Cell state of a main reward won earlier in the cycle.</summary>
    public int HideGottenAnimationState { get; } = node.GetInt("hide_gotten_animation_state");

    [DslField("sound_cell_checked", "audio_views")]
    public string SoundCellCheckedId { get; } = node.GetString("sound_cell_checked");

    [DslField("sound_cell_common", "audio_views")]
    public string SoundCellCommonId { get; } = node.GetString("sound_cell_common");

    [DslField("sound_cell_rare", "audio_views")]
    public string SoundCellRareId { get; } = node.GetString("sound_cell_rare");

    [DslField(type: "terms")]
    public string DicesTooltipHeader { get; } = node.GetString("dices_tooltip_header");

    [DslField(type: "terms")]
    public string DicesTooltipText { get; } = node.GetString("dices_tooltip_text");

    public Descriptions<ShopDotaGachaRarityGroupViewDescription> RarityGroups { get; } =
        CreateDescriptions<ShopDotaGachaRarityGroupViewDescription>(node.GetNode("rarity_groups"));
}

/// <summary>
/// Ties a set of grid cells to one rarity. Indexes [0, 1, 6], for example, cover the first two main
/// rewards and the first additional one.
/// </summary>
public sealed class ShopDotaGachaRarityGroupViewDescription(string id, DataNode node) : Description(id)
{
    public int RarityState { get; } = node.GetInt("rarity_state");

    /// <summary>Grid cells: 0 to 5 are the main rewards, 6 to 8 the additional ones.</summary>
    public List<int> RewardsIndexes { get; } = node.GetIntList("rewards_indexes");

    /// <summary>
    /// Read from the group's own node, so it is independent of the box's value under the same key.
    /// </summary>
    public int GlowingAnimationState { get; } = node.GetInt("glowing_animation_state");

    /// <summary>
    /// These are amount rules, not fixed numbers, so a consumer has to evaluate each one before it
    /// can show a figure.
    /// </summary>
    public List<IAmount> Probabilities { get; } = node.GetDescriptionList<IAmount>("probabilities");
}

public sealed class ShopPoolGachaViewDescription(string id, DataNode node) : ShopBoxViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField("shop")]
    public string ShopId { get; } = node.GetString("shop");

    [DslField("shop_pack", "shop_view_packs")]
    public string ShopPackId { get; } = node.GetString("shop_pack");

    public int HideAnimationState { get; } = node.GetInt("hide_animation_state");

    /// <summary>
    /// Read with GetDescription, whereas ShopGachaViewDescription reads its ViewReward with
    /// GetOptional. This one is declared non-null, so consumers do not check for its absence.
    /// </summary>
    public IReward ShowReward { get; } = node.GetDescription<IReward>("show_reward");

    [DslField(type: "audio_views")]
    public string AnimationSound { get; } = node.GetString("animation_sound");

    [DslField("groups")]
    public Descriptions<ShopPoolGachaGroupViewDescription> GroupsDescriptions { get; } =
        CreateDescriptions<ShopPoolGachaGroupViewDescription>(node.GetNode("groups"));
}

/// <summary>
/// Gives the rewards of one pool group a common animation state, with exceptions for listed
/// rewards. With a group state of 1 and a custom animation of state 4 that lists "gold",
/// GetAnimationState returns 4 for "gold" and 1 for "wood".
/// </summary>
public sealed class ShopPoolGachaGroupViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// Private so that callers go through GetAnimationState and cannot miss a custom animation. A
    /// custom state of 0 still counts, because the fallback applies only when no custom animation
    /// lists the reward.
    /// </summary>
    readonly int animationState = node.GetInt("animation_state");
    /// <summary>
    /// If two custom animations list the same reward, the earlier one wins, so their order in the
    /// data matters. TryGetNode lets a group leave the section out and use its own state for every
    /// reward.
    /// </summary>
    readonly Descriptions<ShopPoolGachaCustomAnimationViewDescription> customAnimations =
        CreateDescriptions<ShopPoolGachaCustomAnimationViewDescription>(node.TryGetNode("custom_animations"));

    /// <summary>Returns the state of the first custom animation that lists the reward, otherwise the group's own.</summary>
    public int GetAnimationState(string rewardId) =>
        customAnimations.Values.FirstOrDefault(custom => custom.RewardIds.Contains(rewardId))?.AnimationState
        ?? animationState;
}

public sealed class ShopPoolGachaCustomAnimationViewDescription(string id, DataNode node) : Description(id)
{
    public int AnimationState { get; } = node.GetInt("animation_state");

    /// <summary>
    /// Matched against the whole reward id, including case, so "Gold" does not cover "gold".
    /// </summary>
    [DslField("rewards")]
    public List<string> RewardIds { get; } = node.GetStringList("rewards");
}
