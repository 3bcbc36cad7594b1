using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Shop.Display;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// Lists the guided quests and the accepted contracts on the HUD. Entries beyond the fourth wait hidden, but never urgent ones
/// and the one to which the guidance belongs.
/// </summary>
public sealed class QuestPanelController : IDisposable
{
    public const int MaximumQuestsInPanel = 4;
    public const string CompletedSound = "sounds_quest_completed";

    const float CheckMarkSeconds = 1.1f;

    readonly GameManager manager;
    readonly QuestPanelView view;
    readonly Dictionary<string, QuestListItemController> entries = [];
    readonly List<QuestListItemController> waiting = [];
    readonly Dictionary<ContractModel, Cleanup> contracts = [];
    readonly Cleanup subscriptions = new();

    public QuestPanelController(GameManager manager, QuestPanelView view)
    {
        (this.manager, this.view) = (manager, view);
        view.Init();
        view.EmptyPanelFiller.Active = true;
        foreach (var board in manager.Player!.ContractBoardModels.Values)
            Follow(board);
        foreach (var quest in manager.Player!.Quests.Values.Where(static quest => quest.Description.IsGuided))
            Follow(quest);
        view.SetPanelMode(entries.Count > 0);
        view.Updated += ShowImportant;
    }

    public void Dispose()
    {
        view.Updated -= ShowImportant;
        subscriptions.Dispose();
        foreach (var contract in contracts.Values)
            contract.Dispose();
        contracts.Clear();
        // Includes the entries that are still leaving.
        foreach (var item in view.QuestListRoot.GetComponentsInChildren<QuestListItemController>(includeInactive: true))
            Destroy(item);
        entries.Clear();
        waiting.Clear();
        view.Dispose();
    }

    static void Destroy(QuestListItemController item)
    {
        item.QuestViewController.Dispose();
        item.Object.Destroy();
    }

    void Follow(Quest quest)
    {
        quest.OnActivated += OnQuestActivated;
        quest.OnCompleted += OnQuestCompleted;
        quest.OnReset += Remove;
        subscriptions.Add(() =>
        {
            quest.OnActivated -= OnQuestActivated;
            quest.OnCompleted -= OnQuestCompleted;
            quest.OnReset -= Remove;
        });
        OnQuestActivated(quest);
    }

    void Follow(ContractBoardModel board)
    {
        board.OnContractAdded += Follow;
        board.OnBeforeRemoveContract += Drop;
        subscriptions.Add(() =>
        {
            board.OnContractAdded -= Follow;
            board.OnBeforeRemoveContract -= Drop;
        });
        foreach (var contract in board.ContractsCollection)
            Follow(contract);
    }

    void Follow(ContractModel contract)
    {
        if (contract.IsPendingCancellation || contract.Awarded || QuestOf(contract) is null)
            return;
        contract.OnActivated += OnContractActivated;
        contract.OnAwarded += Drop;
        contract.OnMarkedAsCancelled += Drop;
        (contracts[contract] = new Cleanup()).Add(() =>
        {
            contract.OnActivated -= OnContractActivated;
            contract.OnAwarded -= Drop;
            contract.OnMarkedAsCancelled -= Drop;
        });
        if (contract.Activated)
            OnContractActivated(contract);
    }

    Quest? QuestOf(ContractModel contract) =>
        manager.Player!.Quests.GetValueOrDefault(contract.Description.MainQuestId);

    void OnContractActivated(ContractModel contract)
    {
        var quest = QuestOf(contract)!;
        Add(quest);
        var entry = entries[quest.Id];
        entry.PayHint.Active = quest.Completed;
        // The player has just accepted it.
        if (waiting.Contains(entry))
            TakePlaceOfOldest(entry);
        quest.OnCompleted += OnContractQuestCompleted;
        contracts[contract].Add(() => quest.OnCompleted -= OnContractQuestCompleted);
        var expiry = (contract.Clock.Now + contract.GetTimeLeft()).ToLong();
        contracts[contract].Add(manager.Context.PlayTimers!.StartTimer(expiry, () => Expire(contract)));
    }

    void OnContractQuestCompleted(Quest quest)
    {
        manager.PlaySound(CompletedSound);
        entries.GetValueOrDefault(quest.Id)?.PayHint.Active = true;
    }

    void Expire(ContractModel contract)
    {
        var name = manager.World.Texts.Translate(manager.References.ContractViewDescriptions[contract.Id].Caption);
        // Removes its entry here and in later places until the board replaces it.
        contract.MarkAsPendingCancellation();
        (manager.GameSceneManager.CurrentScene?.SceneController as IMainSceneController)?.UiController?.Notify(
            manager.World.Texts.Translate("notify_contract_expired", name),
            NotifyHudType.Bad,
            isLimited: false
        );
    }

    void Drop(ContractModel contract)
    {
        if (!contracts.Remove(contract, out var cleanup))
            return;
        cleanup.Dispose();
        if (contract.Activated)
            Remove(QuestOf(contract)!);
    }

    void OnQuestActivated(Quest quest)
    {
        if (!quest.IsInProgress)
            return;
        view.SetPanelMode(isOpened: true);
        Add(quest);
    }

    void OnQuestCompleted(Quest quest)
    {
        manager.PlaySound(CompletedSound);
        RewardNotice.Show(
            manager,
            "notify_task_done_reward",
            RewardInfo.GetInfo(manager.Player!, quest.CurrentTask.CompleteReward),
            // The ending's own window says it.
            emptyTerm: manager.OverlayDialogs?.ShowMessageNotifyDialog is { CanBeUsed: false } ? "" : "notify_task_done"
        );
        Remove(quest);
    }

    void Add(Quest quest)
    {
        if (entries.ContainsKey(quest.Id))
            return;
        var urgentCount = entries.Values.Count(static entry => entry.QuestViewController.Quest!.CurrentTask.IsUrgent);
        var item = entries[quest.Id] = view.CreateQuestListItem(urgentCount);
        item.QuestViewController.Init(manager, quest);
        view.EmptyPanelFiller.Active = item.Object.Active = false;
        waiting.Add(item);
        if (entries.Count <= MaximumQuestsInPanel)
            ShowWaiting();
    }

    void Remove(Quest quest)
    {
        if (!entries.Remove(quest.Id, out var item))
            return;
        waiting.Remove(item);
        // Animations stand still while the list is closed.
        if (item.Object.ActiveInHierarchy)
            item.HideAnimation(quest.Completed ? CheckMarkSeconds : 0, Finish);
        else
            Finish();

        void Finish()
        {
            Destroy(item);
            view.EmptyPanelFiller.Active = entries.Count == 0;
            ShowWaiting();
        }
    }

    void ShowWaiting()
    {
        while (waiting is [var oldest, ..] && entries.Count - waiting.Count < MaximumQuestsInPanel)
            Show(oldest);
    }

    /// <summary>Called every frame, so it allocates only when an entry changes places.</summary>
    void ShowImportant()
    {
        // Otherwise an entry is leaving, and a waiting one follows it.
        if (entries.Count - waiting.Count < MaximumQuestsInPanel)
            return;
        foreach (var item in waiting)
        {
            if (!IsImportant(item))
                continue;
            TakePlaceOfOldest(item);
            return;
        }
    }

    /// <summary>Shows a waiting entry instead of the oldest one. Contracts, which run out, are the last to go.</summary>
    void TakePlaceOfOldest(QuestListItemController item)
    {
        // The newest entry is the first in the list.
        var oldest = entries
            .Values.Except(waiting)
            .Where(entry => !IsImportant(entry))
            .OrderBy(static entry => !entry.QuestViewController.Quest!.Description.IsGuided)
            .ThenByDescending(static entry => entry.Object.SiblingIndex)
            .FirstOrDefault();
        if (oldest is null)
            return;
        oldest.Object.Active = false;
        waiting.Insert(0, oldest);
        Show(item);
    }

    bool IsImportant(QuestListItemController item) =>
        item.QuestViewController.Quest is { } quest
        && (quest.CurrentTask.IsUrgent || quest == manager.QuestAssistService?.GuidedQuest);

    void Show(QuestListItemController item)
    {
        waiting.Remove(item);
        item.Object.Active = true;
        item.ShowAnimation();
    }
}
