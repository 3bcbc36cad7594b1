using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.Contracts;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Unused;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Contracts;

public sealed class ContractBoardDialogTests : ScreenFixture
{
    ContractBoardModel Board => Player.ContractBoardModels["ferry_landing"];

    ContractBoardDialog Dialog => Scene.Dialogs.GetDialogController<ContractBoardDialog>(ContractBoardDialog.Id);

    IReadOnlyList<ContractItemController> Cards => Dialog.ContractsPanelController.Cards;

    IResource Amber => Player.Resources["donut"];

    [Fact]
    public void FetchContractTakesOnlyWhatItNeedsAndPaysOnce()
    {
        OpenBoard();
        var card = Cards.Single(shown => shown.IsFetchContract);
        var (itemId, needed, amber) = (
            card.Contract.Description.FetchItemId,
            card.GetAmountToFetch(),
            Amber.GetAmount()
        );
        Click(PositionOf(card.Container.AcceptButton), times: 2);
        Assert.Equal(needed, card.GetAmountToFetch());

        var progress = card.Container.Quests.QuestViewControllers[0].QuestProgressLabel;
        Bag.Give(itemId, 3);
        Assert.Equal($"3/{needed}", progress.Text);
        Click(card.Container.GiveButton);
        Assert.Equal((0, needed - 3), (Bag.StackAmount(itemId), card.GetAmountToFetch()));
        Assert.Equal($"3/{needed}", progress.Text);
        Bag.Give(itemId, needed);
        Click(card.Container.GiveButton);
        Assert.Equal((3, ContractButtonState.Completed), (Bag.StackAmount(itemId), card.GetButtonState()));
        Click(PositionOf(card.Container.RewardButton), times: 2);

        Assert.Equal(ContractButtonState.Awarded, card.GetButtonState());
        Assert.Equal(amber + ((StaticResourceReward)card.Contract.Rewards[0]).Amount, Amber.GetAmount());
        Assert.Equal("10/20", Dialog.LevelPanelController.Progress.ProgressLabel.Text);
    }

    [Theory]
    [InlineData(4, 4, true)]
    [InlineData(7, 2, false)]
    public void RefreshReplacesAcceptedContractsOnlyIfPaid(int amber, int left, bool isKept)
    {
        Amber.SetAmount(amber);
        OpenBoard();
        var old = Cards[0].Contract;
        Click(Cards[0].Container.AcceptButton);

        Click(Dialog.RefreshPanel.RefreshButton);
        Answer(Scene.Overlays.YesNoDialog!.ConfirmButton);
        Run(1);

        Assert.Equal((left, isKept), ((int)Amber.GetAmount(), Board.ContractsCollection.Contains(old)));
        Assert.Equal(isKept, Player.Quests[old.Description.QuestsId[0]].Activated);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void EveryPaidRefreshBringsOnlyNewContracts(int fulfilled)
    {
        for (var i = 0; i < fulfilled; i++)
            Player.References.Rewards["contract_points_2"].Award(Board, new Arguments { ["player"] = Player });
        Amber.SetAmount(100);
        OpenBoard();
        for (var refresh = 0; refresh < 6; refresh++)
        {
            var old = Ids();
            Click(Dialog.RefreshPanel.RefreshButton);
            Answer(Scene.Overlays.YesNoDialog!.ConfirmButton);
            Run(1);
            Assert.Equal((3, 0), (Cards.Count, Ids().Intersect(old).Count()));
        }

        List<string> Ids() => [.. Board.ContractsCollection.Select(contract => contract.Id)];
    }

    [Fact]
    public void ExpiredContractCannotBeAcceptedWhileItsCardFades()
    {
        OpenBoard();
        var old = Cards[1].Contract;
        old.SetActivationTime(Player.TimeNow - old.Description.Time);
        while (Board.ContractsCollection.Contains(old))
            Tick();

        Press(PositionOf(Cards[1].Container.AcceptButton));
        Release(PositionOf(Cards[1].Container.AcceptButton));
        Press(Key.Escape);
        OpenBoard();

        Assert.DoesNotContain(Player.Quests.Values, quest => quest.Id.StartsWith("contract_") && quest.Activated);
        Assert.Equal(Board.ContractsCollection, Cards.Select(card => card.Contract));
        Assert.All(Cards, card => Assert.Equal(1, card.Container.CanvasGroup.Alpha));
    }

    [Fact]
    public void BoardThatARewardEmptiesWhileOpenIsFilledAgain()
    {
        OpenBoard();
        var old = Cards.Select(card => card.Contract).ToList();
        new CancelBoardContractsReward(new DataNode { ["board_id"] = Board.Id }).Award(Player, Arguments.None);
        Run(2);
        Assert.Equal((3, 0), (Cards.Count, old.Count(Board.ContractsCollection.Contains)));
        Assert.Equal(Board.ContractsCollection, Cards.Select(card => card.Contract));
    }

    [Fact]
    public void LastLevelShowsAFullBarAndEveryLevelPaysThePlayer()
    {
        OpenBoard();
        var amber = Amber.GetAmount();

        for (var i = 0; i < 30; i++)
            Player.References.Rewards["contract_points_2"].Award(Board, new Arguments { ["player"] = Player });

        var progress = Dialog.LevelPanelController.Progress;
        Assert.Equal(("Standing 8", "190/190"), (progress.LevelLabel.Text, progress.ProgressLabel.Text));
        Assert.Equal(amber + 75, Amber.GetAmount());
    }

    void OpenBoard()
    {
        Open(ContractBoardDialog.Id, ("board_id", Board.Id));
        Run(0.3);
        Assert.Equal(3, Cards.Count);
    }
}
