using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>One quest as a line: its text, and its progress or a check mark.</summary>
public sealed class QuestSimpleViewController : ControllerBase
{
    Quest? quest;
    Sequence? completion;

    public required TermText QuestDescriptionLocalize { get; init; }

    public required CustomText QuestProgressLabel { get; init; }

    public required Image CompleteIcon { get; init; }

    public void Init(GameManager manager, Quest shownQuest)
    {
        Dispose();
        quest = shownQuest;
        QuestDescriptionLocalize.Term = manager
            .References
            .QuestsTasksViewDescription[quest.Description.ViewDescriptionId]
            .Description;
        CallInited();
        UpdateQuestState();
    }

    public void UpdateQuestState()
    {
        if (quest is null)
            return;
        Unsubscribe();
        SetComplete(quest.Completed);
        if (quest.Completed)
            return;
        quest.OnCounterChanged += ShowProgress;
        quest.OnCompleted += PlayCompletion;
        ShowProgress(quest.Id);
    }

    public void SetComplete(bool isComplete)
    {
        (QuestProgressLabel.Object.Active, CompleteIcon.Object.Active) = (!isComplete, isComplete);
        SetProgressAlpha(1);
        SetIconAlpha(1);
        CompleteIcon.Transform.LocalScale = Vector3.One;
    }

    public void Activate() => quest!.Activate();

    protected override void OnDispose()
    {
        Unsubscribe();
        quest = null;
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
        quest?.OnCounterChanged -= ShowProgress;
        quest?.OnCompleted -= PlayCompletion;
    }

    void ShowProgress(string questId)
    {
        var amount = quest!.CurrentTask.CompleteAmount;
        QuestProgressLabel.Text = $"{Math.Min(quest.Counter, amount)}/{amount}";
    }

    void PlayCompletion(Quest completed)
    {
        var fadeOut = Tween.Between(1, 0, 0.8f, SetProgressAlpha);
        var fadeIn = Tween.Between(0, 1, 0.8f, SetIconAlpha);
        var punch = new Tween(
            0.8f,
            t => CompleteIcon.Transform.LocalScale = new Vector3(new Vector2(1 + 0.25f * t), 1)
        );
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
