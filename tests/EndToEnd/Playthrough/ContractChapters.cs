using Emberhold.Client.Ui.Contracts;
using Emberhold.Client.Ui.InventoryScreen.Trading;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Ferry Landing: trade with the Pedlar, fulfil a fetch contract.</summary>
sealed class ContractChapter : IChapter
{
    public string Name => "contract";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.Obtain("wood", 4);
        player.GoTo("ferry_landing");
        Trade(player);

        var card = OpenFetchContract(player);
        player.Click(card.Container.AcceptButton);
        var (itemId, amount) = (card.Contract.Description.FetchItemId, card.GetAmountToFetch());
        player.CloseDialog();
        player.WaitForQuest("quest_10");
        player.Obtain(itemId, amount);
        player.GoTo("ferry_landing");

        card = OpenFetchContract(player);
        player.Click(card.Container.GiveButton);
        player.Screenshot("contract_done");
        player.Click(card.Container.RewardButton);
        player.Confirm(player.Overlays.ShowMessageNotifyDialog!);
        Assert.True(card.Contract.Awarded);
        player.CloseDialog();

        player.Screenshot("notice_board");
        player.GoTo("home");
    }

    static void Trade(ScriptedPlayer player)
    {
        var ropes = player.Count("rope");
        player.MakeRoom(1);
        player.TalkTo("pedlar");
        var dialog = player.WaitFor<TradeDialog>();
        while (!dialog.TradeButton.Interactable)
            player.Drag(player.SlotOf(player.CellsOf("wood")[0]), dialog.PriceSlots[0].Cell);
        player.Screenshot("trade");
        player.Click(dialog.TradeButton.Button);
        player.CloseDialog();
        Assert.Equal(ropes + 2, player.Count("rope"));
        player.WaitForQuest("quest_10_trade");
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
