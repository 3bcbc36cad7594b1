using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Ui.Questing;

public sealed class ReferencedQuestAssistHandler(
    QuestAssistContext context,
    QuestAssistReferenceDescription description
) : IQuestAssistHandler
{
    IQuestAssistHandler? handler;

    public QuestAssistReason? Reason => handler?.Reason;

    public GuidancePriority Priority => handler!.Priority;

    public bool TryActivateQuest()
    {
        var quest = context.Manager.References.Quests[description.QuestId];
        handler = context.TryActivate(quest.Task.QuestAssistDescription!);
        return handler is not null;
    }

    public void DeactivateQuest() => handler?.DeactivateQuest();

    public void Update(double deltaTime) => handler?.Update(deltaTime);
}

/// <summary>Shows the guidance of the first step that has started, is not complete and has a goal.</summary>
public sealed class AssistSequenceQuestAssistHandler(QuestAssistContext context, AssistSequenceDescription description)
    : IQuestAssistHandler
{
    /// <summary>Containers have no observers, so the steps are also checked periodically.</summary>
    const double CheckIntervalSeconds = 0.5;

    readonly List<IRequirementObserver> observers = [];
    readonly List<IQuestAssistHandler> handlers = [];
    AssistSequenceStepDescription? activeStep;

    // Observers fire in the middle of dialog transitions and inventory moves, so the step changes on the next tick.
    bool isStale;
    double sinceCheck;

    public QuestAssistReason? Reason => handlers.FindReason();

    public GuidancePriority Priority => handlers.FindPriority();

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
        foreach (var handler in handlers)
            handler.Update(deltaTime);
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
        handlers.ForEach(static handler => handler.DeactivateQuest());
        handlers.Clear();
        activeStep = step;
        if (step is null || !step.StepScope.IsCompatibleWith(context.Scope))
            return;
        // The craft dialog follows one recipe at a time.
        var recipe = step.Assists.Find(static assist => assist is UiCraftItemAssistDescription);
        foreach (var assist in step.Assists)
            if (
                (assist == recipe || assist is not UiCraftItemAssistDescription)
                && context.TryActivate(assist) is { } handler
            )
                handlers.Add(handler);
    }
}
