/*
 * Draws quests as lines of text with a progress count or a check mark, singly or as the rows of a
 * contract card. Init binds a line to a quest and ends in UpdateQuestState, which detaches old
 * handlers, draws the current state and, while the quest is unfinished, listens to the quest and,
 * for fetched goods, to the bag. Enabling the line runs UpdateQuestState again and disabling it
 * detaches, so a hidden line catches up when it returns.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// One quest as a line: its text, and its progress or a check mark. What the player carries counts towards goods for the notice board.
/// </summary>
public sealed class QuestSimpleViewController : ControllerBase
{
    Sequence? completion;
    IInventories? bag;

    /// <summary>The goods to bring to the notice board; empty for other quests.</summary>
    string fetchedItem = "";

    /// <summary>The quest that is shown, until the line is disposed.</summary>
    public Quest? Quest { get; private set; }

    public required TermText QuestDescriptionLocalize { get; init; }

    public required CustomText QuestProgressLabel { get; init; }

    public required Image CompleteIcon { get; init; }

    public void Init(GameManager manager, Quest quest)
    {
        // Must come before Quest is replaced, because handlers are removed through the old Quest
        // and bag.
        Dispose();
        Quest = quest;
        bag = manager.Player!.Character.Inventories;
        // A quest that is no contract's main quest finds nothing here, so fetchedItem becomes
        // empty and the bag is not watched.
        var contract = manager.References.ContractDescriptions.Values.FirstOrDefault(candidate =>
            candidate.MainQuestId == quest.Id
        );
        fetchedItem = contract?.FetchItemId ?? "";
        QuestDescriptionLocalize.Term = manager.References.GetTaskTerm(quest.Description.ViewDescriptionId);
        CallInited();
        UpdateQuestState();
    }

    public void UpdateQuestState()
    {
        // Enabling the line or showing the card can get here before a quest is bound.
        if (Quest is null)
            return;
        // Keeps repeated calls from attaching a handler twice, and stops a running completion
        // animation that would go on changing the colours reset below.
        Unsubscribe();
        SetComplete(Quest.Completed);
        if (Quest.Completed)
            return;
        Quest.OnCounterChanged += ShowProgress;
        Quest.OnCompleted += PlayCompletion;
        if (fetchedItem != "")
            bag!.InventoryChanged += OnBagChanged;
        ShowProgress(Quest.Id);
    }

    public void SetComplete(bool isComplete)
    {
        (QuestProgressLabel.Object.Active, CompleteIcon.Object.Active) = (!isComplete, isComplete);
        // An animation stopped halfway leaves the label and icon part faded and the icon scaled,
        // so they are put back.
        SetProgressAlpha(1);
        SetIconAlpha(1);
        CompleteIcon.Transform.LocalScale = Vector3.One;
    }

    public void Activate() => Quest!.Activate();

    protected override void OnDispose()
    {
        Unsubscribe();
        Quest = null;
    }

    protected override void OnEnabled() => UpdateQuestState();

    protected override void OnDisabled() => Unsubscribe();

    void SetProgressAlpha(float alpha) => QuestProgressLabel.Color = QuestProgressLabel.Color.WithAlpha(alpha);

    void SetIconAlpha(float alpha) => CompleteIcon.Color = CompleteIcon.Color.WithAlpha(alpha);

    void Unsubscribe()
    {
        if (completion.Exists())
            completion.Kill();
        completion = null;
        Quest?.OnCounterChanged -= ShowProgress;
        Quest?.OnCompleted -= PlayCompletion;
        bag?.InventoryChanged -= OnBagChanged;
    }

    void OnBagChanged(IInventories changed) => ShowProgress(Quest!.Id);

    void ShowProgress(string questId)
    {
        var amount = Quest!.CurrentTask.CompleteAmount;
        var carried = fetchedItem == "" ? 0 : bag!.StackAmount(fetchedItem);
        // Capped so that surplus goods don't overshoot: for an amount of 5 and a counter of 1,
        // carrying 2 reads 3/5 and carrying 7 reads 5/5.
        QuestProgressLabel.Text = $"{Math.Min(Quest.Counter + carried, amount)}/{amount}";
    }

    void PlayCompletion(Quest completed)
    {
        var fadeOut = Tween.Between(1, 0, 0.8f, SetProgressAlpha);
        var fadeIn = Tween.Between(0, 1, 0.8f, SetIconAlpha);
        var punch = new Tween(
            0.8f,
            t => CompleteIcon.Transform.LocalScale = new Vector3(new Vector2(1 + 0.25f * t), 1)
        );
        // The label fades out from 0 to 0.8 s and the icon fades in from 0.3 to 1.1 s, inactive
        // until its fade starts. SetComplete(true) then hides the label and restores its alpha and
        // the icon's scale.
        completion = Object
            .AddComponent<Sequence>()
            .Insert(0, fadeOut)
            .Insert(0.3f, fadeIn with { Starts = () => CompleteIcon.Object.Active = true })
            .Join(punch with { Ease = Ease.Punch(1, 0.8f) })
            .Call(() => SetComplete(true))
            .Play();
    }
}

/// <summary>The quest lines of a contract card. Quests beyond the number of lines are not shown.</summary>
public sealed class ContractQuestsController : ControllerBase
{
    public required IReadOnlyList<QuestSimpleViewController> QuestViewControllers { get; init; }

    public void Init(GameManager manager, IReadOnlyList<string> questIds)
    {
        Dispose();
        foreach (var (i, view) in QuestViewControllers.Index())
        {
            // With 3 rows and 2 ids the third row is hidden. It holds no quest after Dispose, so
            // Show passes over it.
            view.Object.Active = i < questIds.Count;
            if (i < questIds.Count)
                view.Init(manager, manager.Player!.Quests[questIds[i]]);
        }
    }

    public void Show()
    {
        foreach (var view in QuestViewControllers)
            view.UpdateQuestState();
    }

    protected override void OnDispose()
    {
        foreach (var view in QuestViewControllers)
            view.Dispose();
    }
}
