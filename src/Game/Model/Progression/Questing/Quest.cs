using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Model.Progression.Questing;

/// <summary>The player's progress in one quest. Rewards and contracts drive it.</summary>
public sealed class Quest(QuestDescription description, SavedFields saved) : IModel
{
    // Older saves stored the current task's id instead of the flag.
    readonly SavedField<bool> activated = saved.Bool("activated", saved.Node.GetString("task") != "");
    readonly SavedField<int> counter = saved.Int("counter").Optional();
    readonly SavedField<bool> completed = saved.Bool("completed").Optional();

    /// <summary>Raised with the quest id, after <see cref="OnCompleted"/> if the count completed the quest.</summary>
    public event Action<string>? OnCounterChanged;

    public event Action<Quest>? OnActivated;

    public event Action<Quest>? OnCompleted;

    public event Action<Quest>? OnReset;

    public string Id => description.Id;

    public QuestDescription Description => description;

    public QuestTaskDescription CurrentTask => description.Task;

    public bool Activated => activated.Value;

    /// <summary>May exceed the task's amount.</summary>
    public int Counter => counter.Value;

    public bool Completed => completed.Value;

    public bool IsSerializable => Activated;

    public bool IsInProgress => Activated && !Completed;

    public bool CheckActivate() => !Activated && !Completed;

    public void Activate()
    {
        (counter.Value, activated.Value) = (0, true);
        Track(static (analytics, id) => analytics.SendQuestTake(id));
        OnActivated?.Invoke(this);
    }

    public bool CheckIncCounter() => Counter < CurrentTask.CompleteAmount;

    public void IncCounter(IEntity player, int amount)
    {
        counter.Value += amount;
        TryAutoComplete(player, fireEvents: true, sendAnalytics: true);
        OnCounterChanged?.Invoke(Id);
    }

    public bool CheckComplete() => !Completed && Counter >= CurrentTask.CompleteAmount;

    public bool TryAutoComplete(IEntity player, bool fireEvents, bool sendAnalytics)
    {
        if (!CheckComplete() || !CurrentTask.AutoComplete)
            return false;
        CurrentTask.CompleteReward.Award(player);
        completed.Value = true;
        if (sendAnalytics)
            Track(static (analytics, id) => analytics.SendQuestComplete(id));
        if (fireEvents)
            OnCompleted?.Invoke(this);
        return true;
    }

    /// <summary>Completes a loaded quest whose counter is already high enough, as after a lowered amount.</summary>
    public void TryFixCompleted(IEntity player)
    {
        if (Activated && TryAutoComplete(player, fireEvents: false, sendAnalytics: false))
            AnalyticsService.TrackClientError($"Quest '{Id}' was fixed.");
    }

    public void Reset()
    {
        (activated.Value, counter.Value, completed.Value) = (false, 0, false);
        OnReset?.Invoke(this);
    }

    public static void MarkChanged() => SavedFields.MarkChanged();

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    void Track(Action<AnalyticsManager, string> send) =>
        AnalyticsService.RunIsolated(() =>
        {
            if (GameRoot.Current.AnalyticsManager is { } analytics)
                send(analytics, Id);
        });
}

/// <summary>The player's quests by id, one for every record. Only activated quests are saved.</summary>
public sealed class Quests : OrderedDictionary<string, Quest>, IModel
{
    readonly PreservedEntries unknown;

    public Quests(Descriptions<QuestDescription> descriptions, DataNode saved)
    {
        foreach (var (id, description) in descriptions)
            Add(id, new Quest(description, saved.TryGetNode(id)));
        unknown = new PreservedEntries(saved, ContainsKey);
    }

    public void Serialize(ISerializeWriter writer) => unknown.Write(writer, this);
}
