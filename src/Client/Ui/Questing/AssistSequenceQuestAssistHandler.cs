using Emberhold.Game.Model.Progression.Questing;

namespace Emberhold.Client.Ui.Questing;

public sealed class ReferencedQuestAssistHandler(
    QuestAssistContext context,
    QuestAssistReferenceDescription description
) : IQuestAssistHandler
{
    readonly QuestAssistGroup guidance = new();

    public QuestAssistReason? Reason => guidance.Reason;

    public GuidancePriority Priority => guidance.IsEmpty ? context.FindPriority(Assists) : guidance.Priority;

    QuestAssistDescription[] Assists =>
        [context.Manager.References.Quests[description.QuestId].Task.QuestAssistDescription!];

    public bool TryActivateQuest()
    {
        guidance.Start(context, Assists);
        return !guidance.IsEmpty;
    }

    public void DeactivateQuest() => guidance.Stop();

    public void Update(double deltaTime) => guidance.Update(deltaTime);
}

/// <summary>Shows the guidance of the first step that has started, is not complete and has a goal.</summary>
public sealed class AssistSequenceQuestAssistHandler(QuestAssistContext context, AssistSequenceDescription description)
    : IQuestAssistHandler
{
    const double CheckIntervalSeconds = 0.1;

    readonly QuestAssistGroup guidance = new();
    AssistSequenceStepDescription? activeStep;
    double sinceCheck;

    public QuestAssistReason? Reason => guidance.Reason;

    public GuidancePriority Priority =>
        guidance.IsEmpty ? context.FindPriority(FindAssists(FindStep())) : guidance.Priority;

    public bool TryActivateQuest()
    {
        SetActiveStep(FindStep());
        return description.Steps.Count > 0;
    }

    public void DeactivateQuest() => SetActiveStep(null);

    public void Update(double deltaTime)
    {
        sinceCheck += deltaTime;
        if (sinceCheck >= CheckIntervalSeconds)
        {
            sinceCheck = 0;
            SetActiveStep(FindStep());
        }
        guidance.Update(deltaTime);
    }

    AssistSequenceStepDescription? FindStep()
    {
        var (player, locations) = (context.Manager.Player!, context.Manager.LocationsManager);
        return description.Steps.Find(step =>
            step.StartRequirement.Check(player)
            && !step.CompleteRequirement.Check(player)
            && (
                step.Assists.Count == 0
                || step.Assists.Exists(assist => assist.HasGoal(locations.GlobalMap, locations.Current))
            )
        );
    }

    void SetActiveStep(AssistSequenceStepDescription? step)
    {
        if (step == activeStep)
            return;
        guidance.Stop();
        activeStep = step;
        guidance.Start(context, FindAssists(step));
    }

    IEnumerable<QuestAssistDescription> FindAssists(AssistSequenceStepDescription? step)
    {
        if (step is null || !step.StepScope.IsCompatibleWith(context.Scope))
            return [];
        // The craft dialog follows one recipe at a time.
        var recipe = step.Assists.Find(static assist => assist is UiCraftItemAssistDescription);
        return step.Assists.Where(assist => assist == recipe || assist is not UiCraftItemAssistDescription);
    }
}
