using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.QuestSystem;

public enum QuestState
{
    Inactive = 0,
    Active = 1,
    Completed = 2,
    Claimed = 3,
}

/// <summary>
/// A quest of several tasks that count game events, in sequence or in parallel. It saves nothing: its owner restores
/// the state.
/// </summary>
public sealed class TaskQuest(string id, IReadOnlyList<TaskBase> tasks, bool sequential, IReward? reward)
{
    public event Action<string>? OnCompleted;

    public event Action<string>? OnClaimed;

    public event Action<string>? OnTaskProgressChanged;

    public string Id => id;

    public QuestState State { get; private set; }

    public IReadOnlyList<TaskBase> Tasks => tasks;

    public bool Sequential => sequential;

    public IReward? Reward => reward;

    public void RestoreState(QuestState state) => State = state;

    public void Activate()
    {
        if (State is QuestState.Completed or QuestState.Claimed)
            return;
        State = QuestState.Active;
        StartOpenTasks();
    }

    public void Claim(IEntity player)
    {
        if (State != QuestState.Completed)
            return;
        reward?.Award(player);
        State = QuestState.Claimed;
        OnClaimed?.Invoke(id);
    }

    public void Deactivate()
    {
        foreach (var task in tasks)
        {
            task.OnCounterChanged -= OnTaskProgress;
            task.OnCompleted -= OnTaskCompleted;
            task.Deactivate();
        }
    }

    public void Reset()
    {
        Deactivate();
        foreach (var task in tasks)
            task.Reset();
        State = QuestState.Inactive;
    }

    void StartOpenTasks()
    {
        Deactivate();
        foreach (var task in tasks.Where(task => !task.IsCompleted).Take(sequential ? 1 : tasks.Count))
        {
            task.OnCounterChanged += OnTaskProgress;
            task.OnCompleted += OnTaskCompleted;
            task.Activate();
        }
        CheckAllCompleted();
    }

    void OnTaskProgress(string taskId) => OnTaskProgressChanged?.Invoke(id);

    void OnTaskCompleted(string taskId)
    {
        if (sequential)
            StartOpenTasks();
        else
            CheckAllCompleted();
    }

    void CheckAllCompleted()
    {
        if (State != QuestState.Active || !tasks.All(task => task.IsCompleted))
            return;
        State = QuestState.Completed;
        OnCompleted?.Invoke(id);
    }
}
