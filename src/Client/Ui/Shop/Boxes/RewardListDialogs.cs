using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Boxes;

/// <summary>Lists the contents of a box or delivery.</summary>
public sealed class SpecialBoxDialog : OkNotifyDialog
{
    public Image TitleIcon { get; set; } = null!;
    public CustomText TitleLabel { get; set; } = null!;
    public CustomText Description { get; set; } = null!;
    public RewardCells Items { get; set; } = null!;
    public TermText ConfirmCaption { get; set; } = null!;

    /// <param name="isTaken">True if the player already has the goods, so that the button only closes the dialog.</param>
    public void Setup(
        List<SingleRewardInfo> rows,
        string title,
        string icon,
        string? description = null,
        bool isTaken = false
    )
    {
        ConfirmCaption.Term = isTaken ? "ui_button_ok" : "ui_store_take";
        Items.Show(rows);
        TitleLabel.ShowTerm(title);
        TitleIcon.ShowSprite(icon);
        Description.ShowTerm(
            string.IsNullOrEmpty(description) ? "shop_ads_pack_reward_sent_to_inbox_label" : description
        );
    }
}

/// <summary>Awards and reveals the rewards of battle pass levels, one level at a time. Levels not reached before it closes stay unclaimed.</summary>
public sealed class ShopAbonementGetRewardsDialogController : OkNotifyDialog
{
    Queue<List<IReward>> batches = [];
    Routine? routine;
    int level;
    string showClip = "";
    string hideClip = "";

    public RewardCells Cells { get; set; } = null!;
    public ButtonContainer NextButton { get; set; } = null!;
    public SceneObject AllRewardsTakenGo { get; set; } = null!;
    public CustomText LevelText { get; set; } = null!;

    /// <param name="rewards">The rewards of each level; not empty.</param>
    /// <param name="level">The number shown for the first of them.</param>
    /// <param name="showClip">The cell clip that reveals a reward; empty for the usual one. Likewise for hiding.</param>
    public void Setup(Queue<List<IReward>> rewards, int level, string showClip = "", string hideClip = "")
    {
        (batches, this.level) = (rewards, level);
        this.showClip = showClip == "" ? ShopPackDialogItemController.ShowClip : showClip;
        this.hideClip = hideClip == "" ? ShopPackDialogItemController.HideClip : hideClip;
    }

    protected override Action? SubmitAction => NextButton.Root.Active ? ShowNext : base.SubmitAction;

    protected override void OnInit() => NextButton.Button.Clicked += ShowNext;

    protected override void OnShow() => routine = StartRoutine(Claim());

    protected override void OnHide()
    {
        routine?.Stop();
        base.OnHide();
    }

    void ShowNext()
    {
        if (IsShow && NextButton.Interactable)
            routine = StartRoutine(Next());
    }

    IEnumerator Next()
    {
        NextButton.ChangeInteractable(false);
        foreach (var cell in Cells.Shown)
            cell.Animate(hideClip);
        yield return Wait.Seconds(0.25);
        routine = StartRoutine(Claim());
    }

    IEnumerator Claim()
    {
        var (batch, player) = (batches.Dequeue(), Manager.Player!);

        // Described first, because awarding changes what a conditional reward shows.
        var rows = RewardInfo.GetInfo(player, batch);
        Cells.Show(rows);
        RewardNotice.Show(Manager, "notify_received", rows.Where(static row => row.IsInInbox));
        foreach (var reward in batch)
            ShopUtility.Isolate(() => reward.Award(player));
        LevelText.Text = $"{level++}";
        NextButton.ChangeInteractable(false);
        NextButton.Root.Active = batches.Count > 0;
        AllRewardsTakenGo.Active = batches.Count == 0;
        for (var reveal = Cells.Reveal(Manager, 0.1, 0.1, showClip); reveal.MoveNext(); )
            yield return reveal.Current;
        yield return Wait.Seconds(0.5);
        NextButton.ChangeInteractable(batches.Count > 0);
    }
}
