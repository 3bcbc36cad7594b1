/*
 * Plays a dice throw over a grid of reward cells. The base screen's opening runs Award, which
 * notes the cells marked before the throw in "earlier" and the cells to light in "won", and then
 * starts Reveal, which only animates those two lists. The rewards are therefore granted before the
 * animation, and interrupting it loses nothing. Both lists hold grid indexes: main rewards come
 * first, and additional ones are shifted by MainCells. RowOf does the reverse shift to find the
 * reward behind a cell.
 */
using System.Collections;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Boxes;

/// <summary>A cell of the dice grid.</summary>
public sealed class ShopDotaGachaRewardItemController : ShopPackDialogItemController
{
    /// <summary>Takes the animation states of the dice's view record.</summary>
    public StateElementBase StateAnimation { get; set; } = null!;
    public StateElementBase RarityStateGroupController { get; set; } = null!;

    /// <summary>Marks a reward that was won earlier in the cycle.</summary>
    public SceneObject GottenMark { get; set; } = null!;

    /// <summary>A reward that was not won loses its amount and its tooltip until the next Init.</summary>
    public void Animate(int state, bool isAchieved)
    {
        StateAnimation.State = state;
        if (isAchieved)
        {
            Animate(PulseClip);
            return;
        }
        // The cleared amount and tooltip return when DrawRewards calls Init on the cell again.
        Count.Text = "";
        (Tooltip.Stack, Tooltip.ItemId, Tooltip.Terms) = (null, null, null);
    }
}

/// <summary>
/// Throws dice from the inbox; the parameter is "gacha_id". A sweep over the grid lights what was won. The first six cells
/// are the main rewards and the last three the additional ones.
/// </summary>
/// <param name="type">"dota_gacha" marks earlier wins and lists each throw's prizes; "new_dota_gacha" lights all main rewards.</param>
public sealed class ShopDotaGachaDialogController(string type) : GachaScreen
{
    const int MainCells = 6;

    static readonly Wait PassDelay = Wait.Seconds(0.15);
    static readonly Wait WinDelay = Wait.Seconds(0.2);

    /// <summary>
    /// Main rewards won before the current throw; stays empty for the type without cycles.
    /// </summary>
    List<int> earlier = [];
    List<int> won = [];

    public override string DialogId => IdFor(type);

    public List<ShopDotaGachaRewardItemController> Items { get; set; } = [];

    /// <summary>The prizes of the last throw.</summary>
    public RewardCells ReportCells { get; set; } = null!;
    public Image Image { get; set; } = null!;
    public ItemTooltipTrigger DiceTooltip { get; set; } = null!;

    /// <summary>Has the clip "roll".</summary>
    public ClipPlayer DiceAnimation { get; set; } = null!;

    /// <summary>
    /// Decides whether earlier wins are marked and skipped, and whether the prizes of a throw are
    /// listed at the end.
    /// </summary>
    bool HasCycles => type == "dota_gacha";

    ShopDotaGacha Dice => Player.ShopDotaGachas[GachaId];

    ShopDotaGachaViewDescription View => Manager.References.ShopDotaGachasViewDescriptions[GachaId];

    /// <summary>Returns the dialog id for a pack or inbox group type.</summary>
    public static string IdFor(string type) => type == "dota_gacha" ? "shop_dota_gacha" : "new_shop_dota_gacha";

    protected override void OnOpen()
    {
        Name.ShowTerm(View.Name);
        Description.ShowTerm(View.Description);
        Image.ShowSprite(View.InboxSprite);
        DiceTooltip.Terms = (View.DicesTooltipHeader, View.DicesTooltipText);
        ReportCells.Show([]);
        DrawRewards(Dice.AlreadyGotMainRewardIndexes());
        Bind(Dice.Description.InboxItemId, View.BuyDialogShopPackId);
    }

    protected override void Award()
    {
        // Read before awarding, because afterwards the list could already contain the new wins and
        // the sweep would skip them.
        earlier = HasCycles ? Dice.AlreadyGotMainRewardIndexes() : [];
        // Listens only during the award, which reports the winning indexes through this event. The
        // finally block unsubscribes even if awarding throws, so a later throw is not recorded
        // twice.
        Dice.OnGachaOpened += Record;
        try
        {
            Dice.AwardGachaRewards(Player);
        }
        finally
        {
            Dice.OnGachaOpened -= Record;
        }

        // Turns reward indexes into grid indexes. With cycles, main [2] and additional [1] give
        // cells 2 and 7; without cycles, the same throw gives cells 0 to 5 and 7.
        void Record(List<int> main, List<int> additional) =>
            won = [
                .. HasCycles ? main : Enumerable.Range(0, MainCells),
                .. additional.Select(static i => MainCells + i),
            ];
    }

    protected override void OpenBuyDialog(ShopPackViewDescription pack) =>
        Manager.ShopDialogs().ShopDotaGachaBuyDialogController.Open(pack);

    protected override IEnumerator Reveal()
    {
        ReportCells.Show([]);
        // Drawn with the marks from before the throw, so the grid does not give away the result
        // while the dice roll.
        DrawRewards(earlier);
        DiceAnimation.Play("roll");
        Manager.PlaySound("sounds_gacha_dice_roll");
        foreach (var index in earlier.Where(static i => i < MainCells))
            Items[index].Animate(View.HideGottenAnimationState, isAchieved: false);
        yield return Wait.Seconds(0.6);
        // Visits the visible cells in grid order and leaves out earlier wins, which were dimmed
        // above. Winning cells hold the sweep a little longer: nine cells with two wins take about
        // 2 × 0.2 + 7 × 0.15 = 1.45 seconds.
        foreach (
            var (index, cell) in Items.Index().Where(cell => cell.Item.Object.Active && !earlier.Contains(cell.Index))
        )
        {
            var isWon = won.Contains(index);
            // Three cases: a cell that was not won is hidden, a main win glows with the common
            // sound, and an additional win uses the glow of its rarity group, or the common glow
            // if it has no group, with the rare sound.
            var (state, sound) =
                !isWon ? (View.HideAnimationState, View.SoundCellCheckedId)
                : index < MainCells ? (View.GlowingAnimationState, View.SoundCellCommonId)
                : (
                    GroupsOf(index).FirstOrDefault()?.GlowingAnimationState ?? View.GlowingAnimationState,
                    View.SoundCellRareId
                );
            cell.Animate(state, isWon);
            Manager.PlaySound(sound);
            yield return isWon ? WinDelay : PassDelay;
        }
        if (HasCycles)
        {
            // Cells without a reward yield null, and OfType drops them.
            ReportCells.Show([.. won.Select(RowOf).OfType<SingleRewardInfo>()]);
            yield return StartRoutine(ReportCells.Reveal(Manager, 0.3, 0.2));
        }
        ItemsSendText.Active = true;
        yield return Wait.Seconds(1.5);
        // Redraws from the present state of the dice, which restores the amounts and tooltips
        // removed by the sweep and marks the new wins.
        DrawRewards(Dice.AlreadyGotMainRewardIndexes());
    }

    IEnumerable<ShopDotaGachaRarityGroupViewDescription> GroupsOf(int cell) =>
        View.RarityGroups.Values.Where(group => group.RewardsIndexes.Contains(cell));

    /// <summary>
    /// Cell 7 reads additional reward 7 - 6 = 1. An index past the end of its list gives null, and
    /// a reward that expands to several rows is represented by the first.
    /// </summary>
    SingleRewardInfo? RowOf(int cell)
    {
        var reward =
            cell < MainCells
                ? Dice.Description.MainRewardsGenerator.Rewards.ElementAtOrDefault(cell)
                : Dice.Description.AdditionalRewardsGenerator.Rewards.ElementAtOrDefault(cell - MainCells);
        return reward is null ? null : RewardInfo.GetInfo(Player, reward).FirstOrDefault();
    }

    /// <summary>
    /// Resets each cell to its resting look and hides those without a reward. Marks are limited to
    /// main cells, because "gotten" holds main reward indexes.
    /// </summary>
    void DrawRewards(List<int> gotten)
    {
        foreach (var (index, cell) in Items.Index())
        {
            var row = RowOf(index);
            cell.Object.Active = row is not null;
            if (row is null)
                continue;
            cell.Init(row);
            cell.StateAnimation.State = View.DefaultAnimationState;
            cell.RarityStateGroupController.State = GroupsOf(index).LastOrDefault()?.RarityState ?? 0;
            cell.GottenMark.Active = HasCycles && index < MainCells && gotten.Contains(index);
        }
    }
}
