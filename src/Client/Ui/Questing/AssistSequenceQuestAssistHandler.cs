using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Ui.Questing;

public sealed class ReferencedQuestAssistHandler(
    QuestAssistContext context,
    QuestAssistReferenceDescription description
) : IQuestAssistHandler
{
    readonly QuestAssistGroup guidance = new();

    public QuestAssistReason? Reason => guidance.Reason;

    public GuidancePriority Priority => guidance.Priority;

    public bool TryActivateQuest()
    {
        var quest = context.Manager.References.Quests[description.QuestId];
        guidance.Start(context, [quest.Task.QuestAssistDescription!]);
        return !guidance.IsEmpty;
    }

    public void DeactivateQuest() => guidance.Stop();

    public void Update(double deltaTime) => guidance.Update(deltaTime);
}

/// <summary>Shows the guidance of the first step that has started, is not complete and has a goal.</summary>
public sealed class AssistSequenceQuestAssistHandler(QuestAssistContext context, AssistSequenceDescription description)
    : IQuestAssistHandler
{
    /// <summary>Containers have no observers, so the steps are also checked periodically.</summary>
    const double CheckIntervalSeconds = 0.5;

    readonly List<IRequirementObserver> observers = [];
    readonly QuestAssistGroup guidance = new();
    AssistSequenceStepDescription? activeStep;

    // Observers fire in the middle of dialog transitions and inventory moves, so the step changes on the next tick.
    bool isStale;
    double sinceCheck;

    public QuestAssistReason? Reason => guidance.Reason;

    public GuidancePriority Priority => guidance.Priority;

    public bool TryActivateQuest()
    {
        if (description.Steps.Count == 0)
            return false;
        foreach (var step in description.Steps)
        {
            Observe(step.StartRequirement);
            Observe(step.CompleteRequirement);
        }
        UpdateActiveStep();
        return true;
    }

    public void DeactivateQuest()
    {
        observers.ForEach(static observer => observer.Detach());
        observers.Clear();
        SetActiveStep(null);
    }

    public void Update(double deltaTime)
    {
        sinceCheck += deltaTime;
        if (isStale || sinceCheck >= CheckIntervalSeconds)
            UpdateActiveStep();
        guidance.Update(deltaTime);
    }

    void Observe(IRequirement requirement)
    {
        var observer = requirement.Observe(context.Manager.Player!);
        observer.Completed += Invalidate;
        observer.Incompleted += Invalidate;
        observer.Attach();
        observers.Add(observer);
    }

    void Invalidate(IRuleObserver observer) => isStale = true;

    void UpdateActiveStep()
    {
        (isStale, sinceCheck) = (false, 0);
        var (player, locations) = (context.Manager.Player!, context.Manager.LocationsManager);
        SetActiveStep(
            description.Steps.Find(step =>
                step.StartRequirement.Check(player)
                && !step.CompleteRequirement.Check(player)
                && (
                    step.Assists.Count == 0
                    || step.Assists.Exists(assist => assist.HasGoal(locations.GlobalMap, locations.Current))
                )
            )
        );
    }

    void SetActiveStep(AssistSequenceStepDescription? step)
    {
        if (step == activeStep)
            return;
        guidance.Stop();
        activeStep = step;
        if (step is null || !step.StepScope.IsCompatibleWith(context.Scope))
            return;
        // The craft dialog follows one recipe at a time.
        var recipe = step.Assists.Find(static assist => assist is UiCraftItemAssistDescription);
        guidance.Start(
            context,
            step.Assists.Where(assist => assist == recipe || assist is not UiCraftItemAssistDescription)
        );
    }
}
