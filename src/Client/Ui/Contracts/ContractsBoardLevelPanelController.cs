/*
 * Shows how far a board has advanced and what its current level pays, and opens the list of all
 * level rewards. Init subscribes to the board's experience resource, and each change of amount or
 * level redraws the whole panel through Show. Both buttons open ContractBoardRewardsDialog, which
 * is filled by Setup before it is shown. Panel and dialog alike leave out the closing entry of the
 * level table.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Contracts;

/// <summary>A board's level, its progress and the reward for finishing it.</summary>
public sealed class ContractsBoardLevelPanelController : ControllerBase
{
    GameManager manager = null!;
    ContractBoardModel board = null!;
    ExperienceResource? experience;

    public required LevelProgressView Progress { get; init; }

    public required RewardCells Reward { get; init; }

    public required Button ShowAllReward { get; init; }

    public required Button CurrentReward { get; init; }

    public void Init(GameManager gameManager, ContractBoardModel boardModel)
    {
        (manager, board) = (gameManager, boardModel);
        var view = manager.References.ContractBoardsViewDescriptions[board.Id];
        experience = board.Resources.Get<ExperienceResource>(view.ExperienceResourceId);
        experience.LevelChanged += OnLevelChanged;
        // The resource belongs to the board, so without this a disposed panel would still be
        // called on each level change and play the sound.
        UntilDisposed.Add(() => experience.LevelChanged -= OnLevelChanged);
        UntilDisposed.OnAmount(experience, OnAmountChanged);
        UntilDisposed.OnClick(ShowAllReward, ShowRewardsList);
        UntilDisposed.OnClick(CurrentReward, ShowRewardsList);
        Show();
    }

    void OnLevelChanged(IResource resource, int oldLevel, int newLevel)
    {
        manager.PlaySound("sounds_interface_battlepass_level_up");
        Show();
    }

    void OnAmountChanged(IResource resource, double oldAmount, double newAmount) => Show();

    void Show()
    {
        var (description, level) = (board.Description, board.Description.GetLevel(board));
        // A negative level has no entry in the table, so the panel keeps what it showed before.
        if (level < 0)
            return;
        // The table's last entry only closes it, so a finished board keeps showing the entry before.
        var isLast = description.IsLastLevel(board);
        // With 6 entries, a finished board shows index 4, labelled 5. On any other board the index
        // is the level itself, so level 2 is labelled 3.
        var shown = isLast ? description.Levels.Count - 2 : level;
        Progress.LevelLabel.Text = $"{World.Texts.Translate("contract_board_current_level_text")} {shown + 1}";
        Progress.ShowProgress(experience!, shown, isLast);
        // Only the level's first reward is shown; a level without one passes an empty list instead
        // of failing.
        Reward.Show([.. RewardInfo.GetInfo(manager.Player!, description.Levels[shown].Reward).Take(1)]);
    }

    void ShowRewardsList()
    {
        if (manager.OverlayDialogs?.ContractBoardRewardsDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.Setup(board.Description);
        dialog.Show();
    }
}

/// <summary>Lists the reward of every level of a board.</summary>
public sealed class ContractBoardRewardsDialog : OkNotifyDialog
{
    /// <summary>Their name labels show the levels.</summary>
    public RewardCells RewardItems { get; set; } = null!;

    public void Setup(ContractBoardDescription board)
    {
        // With 6 entries this makes 5 cells. A level without a reward gets a blank one, because
        // the loop below takes the level number from the cell's position.
        RewardItems.Show([
            .. board
                .Levels[..^1]
                .Select(level =>
                    RewardInfo.GetInfo(Manager.Player!, level.Reward).FirstOrDefault(SingleRewardInfo.Blank)
                ),
        ]);
        foreach (var (index, item) in RewardItems.Items.Index())
            item.Name!.Text = $"{World.Texts.Translate("contract_board_current_level_text")} {index + 1}";
    }
}
