using Emberhold.Game.Model.Progression.Questing;

namespace Emberhold.Client.Ui.Questing;

/// <summary>The handlers of guidance records that are shown together, such as a trail and the button to press at its end.</summary>
public sealed class QuestAssistGroup
{
    readonly List<IQuestAssistHandler> handlers = [];

    /// <summary>True before it starts, and if none of its records shows anything in the current scene.</summary>
    public bool IsEmpty => handlers.Count == 0;

    /// <inheritdoc cref="IQuestAssistHandler.Detour"/>
    public Quest? Detour => handlers.Find(static handler => handler.Detour is not null)?.Detour;

    /// <inheritdoc cref="IQuestAssistHandler.Reason"/>
    public QuestAssistReason? Reason => handlers.Find(static handler => handler.Reason is not null)?.Reason;

    /// <summary>The best priority of its handlers.</summary>
    public GuidancePriority Priority =>
        IsEmpty ? GuidancePriority.None : handlers.Min(static handler => handler.Priority);

    public void Start(QuestAssistContext context, IEnumerable<QuestAssistDescription> assists)
    {
        foreach (var assist in assists)
            if (context.TryActivate(assist) is { } handler)
                handlers.Add(handler);
    }

    public void Update(double deltaTime)
    {
        // Not an enumeration: an update may complete the quest, which stops the group.
        for (var i = 0; i < handlers.Count; i++)
            handlers[i].Update(deltaTime);
    }

    public void Stop()
    {
        var stopped = handlers.ToList();
        handlers.Clear();
        stopped.ForEach(static handler => handler.DeactivateQuest());
    }
}
