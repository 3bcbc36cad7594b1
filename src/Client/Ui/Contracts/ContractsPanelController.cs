using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Contracts;

/// <summary>Deals contracts and replaces the expired and cancelled ones. Card n shows the board's contract n.</summary>
public sealed class ContractsPanelController : ControllerBase
{
    /// <summary>Seconds left at which a contract counts as expired, so that its timer never shows zero.</summary>
    const double ExpiryMargin = 0.25;

    static readonly Wait Interval = Wait.Seconds(0.5);

    readonly List<ContractItemController> cards = [];

    /// <summary>Every card created so far; the inactive ones are free.</summary>
    readonly List<ContractItemController> pool = [];
    GameManager manager = null!;
    ContractBoardModel board = null!;
    LabelNotifyController notice = null!;

    public required Template CardTemplate { get; init; }

    public IReadOnlyList<ContractItemController> Cards => cards;

    public void Init(GameManager gameManager, ContractBoardModel boardModel, LabelNotifyController noticeLine)
    {
        (manager, board, notice) = (gameManager, boardModel, noticeLine);
        foreach (var contract in board.ContractsCollection)
            AddCard(contract);
        StartRoutine(KeepFilled());
    }

    /// <summary>Also frees the cards that are still closing.</summary>
    protected override void OnDispose()
    {
        StopRoutines();
        foreach (var card in pool)
            card.Dispose();
        cards.Clear();
    }

    IEnumerator KeepFilled()
    {
        while (true)
        {
            // A reward can cancel contracts while the board is open.
            for (var index = cards.Count - 1; index >= 0; index--)
                if (!board.ContractsCollection.Contains(cards[index].Contract))
                    CloseCard(index);
            while (board.CheckAddContract())
                if (board.InstantiateContract() is { } contract)
                    AddCard(contract).ShowNewContract();
            for (var index = 0; index < cards.Count; index++)
            {
                var contract = board.ContractsCollection[index];
                if ((contract.IsPendingCancellation || contract.GetTimeLeft() <= ExpiryMargin) && !TryReplace(index))
                    index--;
            }
            yield return Interval;
        }
    }

    /// <summary>Removes a contract. If none takes its place, its card closes and leaves the list.</summary>
    bool TryReplace(int index)
    {
        board.RemoveContract(board.ContractsCollection[index]);
        if (board.CheckAddContract() && board.InsertContract(index) is { } replacement)
        {
            cards[index].ChangeContract(replacement);
            return true;
        }
        CloseCard(index);
        return false;
    }

    void CloseCard(int index)
    {
        cards[index].CloseContract();
        cards.RemoveAt(index);
    }

    ContractItemController AddCard(ContractModel contract)
    {
        if (pool.Find(free => !free.Object.Active) is not { } card)
            pool.Add(card = CardTemplate.Create<ContractItemController>(Object));
        card.Object.MoveToLast();
        card.Init(manager, board, contract, notice);
        cards.Add(card);
        return card;
    }
}
