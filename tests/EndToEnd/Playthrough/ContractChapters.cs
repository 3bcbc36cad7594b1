using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Contracts;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>After the tutorial, the player takes the daily supply, fulfils a fetch contract and claims an Almanac level.</summary>
sealed class ContractChapter : IChapter
{
    public string Name => "contract";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        Assert.Equal(1, player.Game.Player!.DailyLoginRewardTrack.TotalClaimed);
        if (player.Game.GameSceneManager.CurrentScene!.SceneController is BattleController)
            player.LeaveForMap();
        player.DismissMapNotices();
        player.SetOut("ferry_landing", run: true);
        player.EnterOnArrival();

        var card = OpenFetchContract(player);
        player.Click(card.Container.AcceptButton);
        var (itemId, amount) = (card.Contract.Description.FetchItemId, card.GetAmountToFetch());
        player.CloseDialog();
        player.Gather(itemId == "wood" ? "deadwood" : "nettles", itemId, amount);

        card = OpenFetchContract(player);
        player.Click(card.Container.GiveButton);
        player.Screenshot("contract_done");
        player.Click(card.Container.RewardButton);
        player.Confirm(player.Overlays.ShowMessageNotifyDialog!);
        Assert.True(card.Contract.Awarded);
        player.CloseDialog();

        player.Screenshot("notice_board");
        player.Click(player.FindAll<DiaryButtonController>().Single());
        var almanac = Assert.IsType<ShopQuestBoxDialogController>(player.Dialog);
        player.Click(almanac.Container.TakeButton);
        player.Wait(1);
        player.Screenshot("almanac_reward");
        player.Confirm(player.Game.ShopDialogs().ShopAbonementGetRewardsDialogController);
        player.CloseDialog();
    }

    static ContractItemController OpenFetchContract(ScriptedPlayer player)
    {
        var board = player
            .Battle.Location.LocationObjects.OfType<LyingObjectModel>()
            .Single(item => item.LocationObjectId == "notice_board");
        player.Approach(board, board.Position);
        var dialog = player.Open<ContractBoardDialog>(Key.E);
        return dialog.ContractsPanelController.Cards.Single(card => card.IsFetchContract);
    }
}

/// <summary>A restart offers nothing that was already claimed.</summary>
sealed class ClaimsKeptChapter : IChapter
{
    public string Name => "claims_kept";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var model = player.Game.Player!;
        Assert.Equal(1, model.DailyLoginRewardTrack.TotalClaimed);
        Assert.Equal(1, model.Resources["almanac_free_claimed"].GetAmount());
        Assert.Single(model.ContractBoardModels["ferry_landing"].ContractsCollection, contract => contract.Awarded);
    }
}
