/*
 * Shows one contract as a card with its timer, quests, rewards and a button that follows its
 * progress. ContractsPanelController binds a card with Init and then calls ShowNewContract,
 * ChangeContract or CloseContract as the board changes. The button handlers change the model first
 * and then call ShowButtons, which derives the state from the model again. Closing ends in
 * Dispose, which deactivates the object and so returns the card to the panel's pool.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Shop;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Contracts;

/// <summary>
/// The numeric value is the index into ContractItemContainer.ButtonStates, from Offered at 0 to
/// Fetching at 4, so a change of order here needs the same change in that list.
/// </summary>
public enum ContractButtonState
{
    Offered,
    InProgress,
    Completed,
    Awarded,
    Fetching,
}

public sealed class ContractItemContainer
{
    /// <summary>Scaled and faded by the card's animations.</summary>
    public required Group CanvasGroup { get; init; }

    /// <summary>One state per difficulty.</summary>
    public required StateElementBase Hardness { get; init; }
    public required CustomText Timer { get; init; }
    public required CustomText Points { get; init; }
    public required CustomText Caption { get; init; }
    public required CustomText Description { get; init; }
    public required ContractQuestsController Quests { get; init; }
    public required RewardCells Rewards { get; init; }
    public required Button AcceptButton { get; init; }
    public required Button GiveButton { get; init; }
    public required Button RewardButton { get; init; }

    /// <summary>The object shown in each <see cref="ContractButtonState"/>.</summary>
    public required IReadOnlyList<SceneObject> ButtonStates { get; init; }
}

/// <summary>One contract's card.</summary>
public sealed class ContractItemController : ControllerBase, IUpdate
{
    const string AwardMessage = "acceptance_award_message";
    const float FadeSeconds = 0.25f;

    GameManager manager = null!;
    ContractBoardModel board = null!;
    LabelNotifyController notice = null!;
    Sequence? animation;
    /// <summary>
    /// The whole seconds last written to the timer. Update compares against it to rewrite the text
    /// only when the number changes.
    /// </summary>
    int shownSeconds;

    public required ContractItemContainer Container { get; init; }

    public ContractModel Contract { get; private set; } = null!;

    /// <summary>
    /// An empty string in either id makes this an ordinary contract without a give button.
    /// </summary>
    public bool IsFetchContract => Contract.Description is { FetchItemId: not "", MainQuestId: not "" };

    Player Player => manager.Player!;

    /// <summary>
    /// Use it only when IsFetchContract is true, since MainQuestId may be empty otherwise.
    /// </summary>
    Quest FetchQuest => Player.Quests[Contract.Description.MainQuestId];

    /// <summary>False while the card still shows a contract that has left the board.</summary>
    bool IsPosted => board.ContractsCollection.Contains(Contract);

    public void Init(
        GameManager gameManager,
        ContractBoardModel owner,
        ContractModel contract,
        LabelNotifyController line
    )
    {
        (manager, board, notice) = (gameManager, owner, line);
        Object.Active = true;
        // A reused card was left transparent and shrunk by its closing fade, so it has to be
        // restored here.
        SetVisibility(1);
        SetNewContractModel(contract);
        CallInited();
    }

    public void ShowNewContract() => Animate().Append(Tween.Between(0, 1, FadeSeconds, SetVisibility)).Play();

    /// <summary>
    /// Swaps the contract at the point where the card is invisible. Until then the card still holds
    /// the removed contract, and IsPosted makes its buttons do nothing.
    /// </summary>
    public void ChangeContract(ContractModel contract) =>
        FadeOut()
            .Call(() => SetNewContractModel(contract))
            .Append(new Tween(FadeSeconds, SetVisibility) { Ease = Ease.OutQuad })
            .Play();

    /// <summary>
    /// The card stays active until the fade ends, which keeps the pool from handing it out while it
    /// is still visible.
    /// </summary>
    public void CloseContract() => FadeOut().Call(Dispose).Play();

    /// <summary>
    /// A goal of 10 with a counter of 7 leaves 3, and a counter beyond the goal gives 0. Callers
    /// check IsFetchContract first, because this reads FetchQuest.
    /// </summary>
    public int GetAmountToFetch() => Math.Max(FetchQuest.CurrentTask.CompleteAmount - FetchQuest.Counter, 0);

    /// <summary>
    /// The first match wins. An accepted fetch contract stays in Fetching while items are owed;
    /// once nothing is owed it goes through the same checks as any other contract.
    /// </summary>
    public ContractButtonState GetButtonState() =>
        !Contract.Activated ? ContractButtonState.Offered
        : IsFetchContract && GetAmountToFetch() > 0 ? ContractButtonState.Fetching
        : Contract.Awarded ? ContractButtonState.Awarded
        : Contract.CheckQuestsCompleted(Player) ? ContractButtonState.Completed
        : ContractButtonState.InProgress;

    public void Update()
    {
        // Contract is null until Init has run, so InitedController has to be tested first.
        if (InitedController && Contract.GetTimeLeft().ToInt() != shownSeconds)
            ShowTime();
    }

    /// <summary>Hides the card, which frees it for another contract.</summary>
    protected override void OnDispose()
    {
        // A fade left running would go on changing a card that may already belong to another
        // contract.
        StopAnimation();
        Container.Quests.Dispose();
        Object.Active = false;
    }

    protected override void OnAwake()
    {
        // Attached here rather than in Init, which runs again on each reuse and would stack a
        // further handler on the same button.
        Container.AcceptButton.Clicked += Accept;
        Container.GiveButton.Clicked += Give;
        Container.RewardButton.Clicked += Claim;
    }

    void SetNewContractModel(ContractModel contract)
    {
        Contract = contract;
        var (description, view) = (contract.Description, manager.References.ContractViewDescriptions[contract.Id]);
        Container.Hardness.State = description.Hardness;
        Container.Caption.ShowTerm(view.Caption);
        Container.Description.ShowTerm(view.Description);
        // Only the first reward entry is shown as points; an empty list clears the text left by
        // the previous contract.
        Container.Points.Text = RewardInfo.GetInfo(Player, description.ContractBoardReward) is [var points, ..]
            ? $"+ {points.Amount}"
            : "";
        Container.Quests.Init(manager, description.QuestsId);
        Container.Rewards.Show(RewardInfo.GetInfo(Player, contract.Rewards));
        ShowTime();
        ShowButtons();
    }

    void ShowTime()
    {
        shownSeconds = Contract.GetTimeLeft().ToInt();
        // Time can run out while the card fades, so zero or less is shown as one second.
        Container.Timer.Text = TextHelper.ParsTimeWithoutSeconds(Math.Max(shownSeconds, 1));
    }

    void ShowButtons()
    {
        var state = (int)GetButtonState();
        foreach (var (index, shown) in Container.ButtonStates.Index())
            shown.Active = index == state;
    }

    void Accept()
    {
        if (!IsPosted || !Contract.CheckActivate())
            return;
        Contract.Activate(Player);
        manager.PlaySound("sounds_interface_blueprint_study");
        ShowButtons();
    }

    void Give()
    {
        if (!IsPosted || GetButtonState() != ContractButtonState.Fetching)
            return;
        var (bag, itemId) = (Player.Character.Inventories, Contract.Description.FetchItemId);
        // With 3 in the bag and 5 still needed, 3 are handed over. The Fetching state guarantees
        // that at least 1 is needed, so a result of 0 means that the bag holds none.
        var amount = Math.Min(bag.StackAmount(itemId), GetAmountToFetch());
        if (amount == 0)
        {
            manager.PlaySound(UiSounds.Refused);
            var item = World.Texts.Translate(manager.References.InventoryStackViews[itemId].Name);
            notice.Show(World.Texts.Translate("contract_board_nothing_to_give", item));
            return;
        }
        bag.RemoveStackAmount(itemId, amount);
        FetchQuest.IncCounter(Player, amount);
        manager.PlaySound(UiSounds.TakeLoot);
        ShowButtons();
    }

    void Claim()
    {
        if (!IsPosted || !Contract.CheckAward(Player))
            return;
        Contract.Award(Player, board);
        manager.PlaySound(UiSounds.Coin);
        ShowButtons();
        // The award has been made by now, so a message dialog that is missing or in use costs the
        // player only the message.
        if (manager.OverlayDialogs?.ShowMessageNotifyDialog is not { CanBeUsed: true } message)
            return;
        message.Setup(AwardMessage, pauseGame: false);
        message.Show();
    }

    /// <summary>
    /// Starts from the current alpha, so a card caught halfway through another fade does not jump
    /// to full opacity first.
    /// </summary>
    Sequence FadeOut() => Animate().Append(Tween.Between(Container.CanvasGroup.Alpha, 0, FadeSeconds, SetVisibility));

    /// <summary>
    /// Every fade starts here, which stops the previous sequence so that two never drive the alpha
    /// and scale together.
    /// </summary>
    Sequence Animate()
    {
        StopAnimation();
        return animation = Object.AddComponent<Sequence>();
    }

    void StopAnimation()
    {
        if (animation is { IsPlaying: true })
            animation.Kill();
        animation = null;
    }

    void SetVisibility(float visibility)
    {
        Container.CanvasGroup.Alpha = visibility;
        // The scale follows the alpha: 0 gives 0.92, 0.5 gives 0.96 and 1 gives full size.
        Container.CanvasGroup.Transform.LocalScale = new Vector3(float.Lerp(0.92f, 1, visibility));
    }
}
