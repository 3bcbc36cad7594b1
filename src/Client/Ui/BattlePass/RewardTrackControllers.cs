/*
 * Displays the two-track reward list of a pass, one row per level with a free and a premium cell.
 * ShowRewards stores the player and the pass, fills the rows and scrolls; SetStates then colours
 * them from the level reached and the claimed counts. SetStates relies on those stored values, so
 * ShowRewards must have run first, but it can be repeated alone whenever progress changes. Row
 * indices start at 0, while labels start at 1.
 */
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Passes;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.BattlePass;

/// <summary>
/// The numeric values are used as state indices, so their order must match the states set up on
/// each cell.
/// </summary>
public enum PassRewardState
{
    Locked,
    Ready,
    Claimed,
    NeedsPremium,
}

/// <summary>The rewards of one level on one track.</summary>
public sealed class ShopQuestBoxRewardItemController : Component
{
    public required RewardCells Cells { get; init; }

    /// <summary>Has one state per <see cref="PassRewardState"/>.</summary>
    public required StateElementBase States { get; init; }

    public PassRewardState State
    {
        get => (PassRewardState)States.State;
        set => States.State = (int)value;
    }

    /// <param name="reward">Null beyond the end of the track.</param>
    public void Show(Player player, IReward? reward)
    {
        // Hides the cell where one track is shorter than the other.
        Object.Active = reward is not null;
        if (reward is not null)
            Cells.Show(RewardInfo.GetInfo(player, reward));
    }
}

/// <summary>One level of the reward track.</summary>
public sealed class ShopQuestBoxRewardsItemController : Component
{
    public required CustomText LevelLabel { get; init; }

    /// <summary>State 1 marks a level that has been reached.</summary>
    public required StateElementBase Reached { get; init; }

    public required ShopQuestBoxRewardItemController Free { get; init; }

    public required ShopQuestBoxRewardItemController Premium { get; init; }
}

/// <summary>The scrolling list of levels. Rows are created on first use.</summary>
public sealed class ShopQuestBoxRewardsItemsController : Component
{
    readonly List<ShopQuestBoxRewardsItemController> rows = [];
    Player player = null!;
    ShopQuestsBoxDescription pass = null!;

    public required ScrollView Scroll { get; init; }

    public required Template RowTemplate { get; init; }

    public IReadOnlyList<ShopQuestBoxRewardsItemController> Rows => rows;

    /// <summary>Fills the list and scrolls to the first unclaimed level.</summary>
    public void ShowRewards(Player owner, ShopQuestsBoxDescription description)
    {
        (player, pass) = (owner, description);
        var (free, premium) = (pass.LevelDescriptions.Free.Count, pass.LevelDescriptions.Premium.Count);
        var count = Math.Max(free, premium);
        // Rows are only added; surplus ones from a longer pass are hidden below and reused later.
        while (rows.Count < count)
            rows.Add(RowTemplate.Create<ShopQuestBoxRewardsItemController>(Scroll.Content.Object));
        foreach (var (level, row) in rows.Index())
        {
            row.Object.Active = level < count;
            row.LevelLabel.Text = $"{level + 1}";
            row.Free.Show(player, level < free ? pass.GetLevelReward(isPremium: false, level) : null);
            row.Premium.Show(player, level < premium ? pass.GetLevelReward(isPremium: true, level) : null);
        }
        // The content needs its final size before the scroll position is set, as new or hidden
        // rows change its height.
        World.Interface.ArrangeNow(Scroll.Content);
        // The position runs from 1 at the start to 0 at the end. With 20 rows and reward level 6,
        // (6 - 1) / 20 = 0.25 gives 0.75. The maximum avoids dividing by zero on an empty track.
        Scroll.Position = new Vector2(0, 1 - Math.Min((pass.GetRewardLevel(player) - 1f) / Math.Max(count, 1), 1));
    }

    public void SetStates()
    {
        var (reached, hasPremium) = (pass.GetLevel(player), pass.PremiumActiveRequirement.Check(player));
        var (free, premium) = (
            pass.ClaimedFreeRewardsAmount.Generate(player),
            pass.ClaimedPremiumRewardsAmount.Generate(player)
        );
        foreach (var (level, row) in rows.Index())
        {
            // The reached level is an index too: at 0 the first row is marked, and at -1 none is.
            row.Reached.State = level <= reached ? 1 : 0;
            row.Free.State = StateOf(level, free);
            // Without premium the whole track shows NeedsPremium, whatever the level.
            row.Premium.State = hasPremium ? StateOf(level, premium) : PassRewardState.NeedsPremium;
        }

        // Claims count from the start of the track. With reached 4 and claimed 3, rows 0 to 2 are
        // Claimed, 3 and 4 are Ready, and 5 onwards are Locked.
        PassRewardState StateOf(int level, double claimed) =>
            level > reached ? PassRewardState.Locked
            : level < claimed ? PassRewardState.Claimed
            : PassRewardState.Ready;
    }
}
