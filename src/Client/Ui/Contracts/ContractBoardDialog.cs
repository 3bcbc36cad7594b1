/*
 * Opens a contract board by handing its model to three child controllers, and runs the paid
 * refresh of its contracts. The dialog ties each controller to UntilClosed, so they are bound anew
 * on each opening. A click on the refresh button leads through Ask and the confirmation dialog to
 * OnAnswer, which takes the payment and marks the contracts. The routine in
 * ContractsPanelController then does the actual replacing.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Contracts;

/// <summary>Shows the board named by the parameter "board_id" and keeps it filled while open.</summary>
public sealed class ContractBoardDialog : FramedDialog
{
    public const string Id = "contract_board";

    public override string DialogId => Id;

    public required TermText Caption { get; init; }

    public required ContractsBoardLevelPanelController LevelPanelController { get; init; }

    public required ContractsPanelController ContractsPanelController { get; init; }

    public required RefreshPanelController RefreshPanel { get; init; }

    protected override void OnOpen()
    {
        var board = Player.ContractBoardModels[GetParam("board_id", "")];
        Caption.Term = Manager.References.ContractBoardsViewDescriptions[board.Id].Caption;
        UntilClosed.Add(RefreshPanel).Init(Manager, board, Frame.Notice);
        UntilClosed.Add(LevelPanelController).Init(Manager, board);
        UntilClosed.Add(ContractsPanelController).Init(Manager, board, Frame.Notice);
    }
}

/// <summary>Sells a fresh set of contracts. Hidden on boards that cannot be refreshed.</summary>
public sealed class RefreshPanelController : ControllerBase
{
    GameManager manager = null!;
    ContractBoardModel board = null!;
    LabelNotifyController notice = null!;

    public required CustomText PriceValueText { get; init; }

    public required Image PriceImage { get; init; }

    public required Button RefreshButton { get; init; }

    /// <summary>
    /// Read this only on a refreshable board. Init returns before using it on other boards and
    /// leaves the button without a click handler there.
    /// </summary>
    ActionDescription Refresh => board.Description.RefreshAction!;

    public void Init(GameManager gameManager, ContractBoardModel boardModel, LabelNotifyController noticeLine)
    {
        (manager, board, notice) = (gameManager, boardModel, noticeLine);
        // Set on each Init, so a panel hidden for one board appears again for a refreshable one.
        Object.Active = board.Description.IsRefreshable;
        if (!Object.Active)
            return;
        var price = PriceInfo.Of(manager.References, Refresh.Price);
        PriceValueText.Text = $"{price.Amount}";
        // A price without a sprite hides the image, and no sprite is requested for the empty id.
        PriceImage.Object.Active = price.SpriteId != "";
        if (PriceImage.Object.Active)
            PriceImage.ShowSprite(price.SpriteId);
        UntilDisposed.OnClick(RefreshButton, Ask);
    }

    void Ask()
    {
        if (!Refresh.Requirement.Check(manager.Player!))
        {
            manager.PlaySound(UiSounds.Refused);
            notice.Show(World.Texts.Translate("contract_board_refresh_unavailable"));
            return;
        }
        if (manager.OverlayDialogs?.YesNoDialog is not { CanBeUsed: true } question)
            return;
        question.Setup(
            "ui_confirm_buy_dialog_caption",
            "contract_board_refresh_contracts_buy_description",
            "ui_confirm_button",
            enableCancelButton: true
        );
        question.AddOnConfirm(OnAnswer);
        question.Show();
    }

    void OnAnswer(bool isConfirmed)
    {
        var player = manager.Player!;
        // The requirement is checked again because it may have stopped holding while the question
        // was open.
        if (!isConfirmed || !Refresh.Requirement.Check(player))
            return;
        // Checked only after the player agrees, so someone who is short of currency is led to the
        // currency offer and nothing is paid or cancelled.
        if (!Refresh.Price.Check(player, Arguments.None))
        {
            manager.OfferCurrency(notice);
            return;
        }
        Refresh.Price.Pay(player, Arguments.None);
        manager.PlaySound(UiSounds.Coin);
        // Only marks the contracts and leaves the collection as it is. ContractsPanelController
        // looks for the mark every half second and swaps each marked contract, card by card.
        foreach (var contract in board.ContractsCollection)
            contract.MarkAsPendingCancellation();
    }
}
