/*
 * Reads the display data of a reputation ladder and shows a single level of it. The description
 * classes read their values from data nodes once, when they are built. The controller's Init picks
 * a reward by its level key, compares the level with the player's count resource and fills the
 * widgets to match. Pressing the widget then opens a tooltip for the chosen reward and letting go
 * hides it, so Init has to come before any pointer event.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>The display data of a reputation ladder.</summary>
public sealed class BunkerHardReputationViewDescription(DataNode node)
{
    public List<string> PriceStackIds { get; } = node.GetStringList("price_stack_ids");

    public string DefaultRewardIcon { get; } = node.GetString("default_reward_icon");

    public string RewardActionId { get; } = node.GetString("reward_action_id");

    public string LevelResourceId { get; } = node.GetString("level_resource_id");

    /// <summary>A level counts as claimed once this resource has reached its number.</summary>
    public string CountResourceId { get; } = node.GetString("count_resource_id");

    public string ExperienceResourceId { get; } = node.GetString("experience_resource_id");

    public string DefaultRewardCaption { get; } = node.GetString("default_reward_caption");

    public string DefaultRewardDescription { get; } = node.GetString("default_reward_description");

    /// <summary>By level number, from "0".</summary>
    public OrderedDictionary<string, BunkerHardReputationRewardViewDescription> Rewards { get; } =
        node.GetNode("rewards")
            .ToMap(static (levels, key) => new BunkerHardReputationRewardViewDescription(levels.GetNode(key)));
}

/// <summary>
/// The data of one level, found in the ladder's Rewards under the level's number.
/// </summary>
public sealed class BunkerHardReputationRewardViewDescription(DataNode node)
{
    /// <summary>
    /// Only switches the arrow image on; it has no effect on whether the level counts as claimed.
    /// </summary>
    public bool IsModification { get; } = node.GetBool("is_modification");

    /// <summary>Empty if the reward is not an item.</summary>
    public string StackId { get; } = node.GetString("stack_id");

    public string RewardIcon { get; } = node.GetString("reward_icon");

    /// <summary>
    /// Together with the description it makes up the tooltip only if the stack id is empty;
    /// otherwise the tooltip is built from the stack id.
    /// </summary>
    public string Caption { get; } = node.GetString("caption");

    public string Description { get; } = node.GetString("description");
}

/// <summary>
/// Reads a single id, whose key in the data is "use_action_id" and not the property's name.
/// </summary>
public sealed class FrendlyUseViewDescription(DataNode node)
{
    public string ActionId { get; } = node.GetString("use_action_id");
}

/// <summary>One level of a reputation ladder. Pressing it shows its reward's tooltip.</summary>
public sealed class BunkerHardReputationRewardController : ControllerBase, IPointerDown, IPointerUp
{
    static readonly Color UnclaimedColor = Color.FromHex("#353732");
    static readonly Color ClaimedColor = Color.FromHex("#0D3F3F");

    /// <summary>
    /// May be null, in which case pressing the widget shows nothing.
    /// </summary>
    ITooltipService? tooltip;
    /// <summary>
    /// PointerDown reads this even without a tooltip service, so it must have been set by Init.
    /// </summary>
    BunkerHardReputationRewardViewDescription reward = null!;

    public required SceneObject Root { get; init; }

    public required Image Icon { get; init; }

    public required Image ArrowImage { get; init; }

    public required Image LevelBackground { get; init; }

    public required Image ClaimImage { get; init; }

    public required CustomText LevelLabel { get; init; }

    /// <summary>
    /// The key must exist in the view's rewards and be a whole number that fits a short, otherwise
    /// this throws before any widget is changed. The player must be loaded as well.
    /// </summary>
    public void Init(
        GameManager manager,
        ITooltipService? tooltips,
        BunkerHardReputationViewDescription view,
        string key
    )
    {
        (tooltip, reward) = (tooltips, view.Rewards[key]);
        var level = short.Parse(key);
        // Key "2" is claimed from an amount of 2 upwards. Key "0" is therefore claimed at an
        // amount of 0 already.
        var isClaimed = manager.Player!.Resources[view.CountResourceId].GetAmount() >= level;
        // Keys start at 0 but players see levels from 1, so key "2" reads as 3. The label shows
        // only on unclaimed levels; on claimed ones the claim image is on instead.
        LevelLabel.Text = $"{level + 1} {manager.World.Texts.Translate("ui_inventory_character_lvl")}";
        Icon.Sprite = manager.World.Assets.Find<Sprite>(reward.RewardIcon);
        (ArrowImage.Enabled, ClaimImage.Enabled, LevelLabel.Enabled) = (reward.IsModification, isClaimed, !isClaimed);
        LevelBackground.Color = isClaimed ? ClaimedColor : UnclaimedColor;
        Root.Active = true;
    }

    public void PointerDown(PointerEvent e)
    {
        // Half of the widget's height, so the tooltip's distance grows with the widget: a height
        // of 80 gives 40.
        var offset = new Vector3(0, Root.Rect.Size.Y / 2, 0);
        if (reward.StackId != "")
            tooltip?.ShowTooltip(reward.StackId, Root.Transform.Position, offset);
        else
            tooltip?.ShowTooltip(reward.Caption, reward.Description, Root.Transform.Position, offset, showDelay: 0.2f);
    }

    public void PointerUp(PointerEvent e) => tooltip?.HideTooltip();

    /// <summary>
    /// Hides the widget without clearing it; Init fills it and switches it on again, so it can be
    /// used for another level.
    /// </summary>
    protected override void OnDispose() => Root.Active = false;
}
