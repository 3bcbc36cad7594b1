using Emberhold.Game.Model.Entities.Events;

namespace Emberhold.Game.Model.Progression.QuestSystem;

/// <summary>A counter with a target. The counter never exceeds the target.</summary>
public abstract class TaskBase(string id, string type, int targetAmount)
{
    public event Action<string>? OnCounterChanged;

    public event Action<string>? OnCompleted;

    public string Id => id;

    public string Type => type;

    public int Counter { get; private set; }

    public int TargetAmount => targetAmount;

    public bool IsCompleted { get; private set; }

    public float Progress => targetAmount < 1 ? 0 : (float)Counter / targetAmount;

    /// <summary>Subscribes to the events that the task counts, if any.</summary>
    public virtual void Activate() { }

    public virtual void Deactivate() { }

    public void Reset()
    {
        Deactivate();
        RestoreProgress(0, false);
    }

    public void RestoreProgress(int counter, bool isCompleted) => (Counter, IsCompleted) = (counter, isCompleted);

    public void IncrementCounter(int amount) => SetCounter(Counter + amount);

    public void SetCounter(int value)
    {
        if (IsCompleted)
            return;
        Counter = Math.Min(value, targetAmount);
        OnCounterChanged?.Invoke(id);
        if (Counter < targetAmount)
            return;
        IsCompleted = true;
        OnCompleted?.Invoke(id);
    }

    /// <summary>A null filter matches everything; an empty one only an empty value.</summary>
    protected static bool Matches(string actual, string? filter) => filter is null || actual == filter;
}

/// <summary>A task that counts one type of game event while it is active.</summary>
public abstract class EventTask<TEvent>(string id, string type, GameEventBus eventBus, int targetAmount)
    : TaskBase(id, type, targetAmount)
    where TEvent : struct, IGameEvent
{
    public override void Activate() => eventBus.Subscribe<TEvent>(OnEvent);

    public override void Deactivate() => eventBus.Unsubscribe<TEvent>(OnEvent);

    protected abstract void OnEvent(TEvent gameEvent);
}

public sealed class CraftTask(string id, GameEventBus eventBus, string? recipeId, int targetAmount)
    : EventTask<CraftEvent>(id, "craft", eventBus, targetAmount)
{
    protected override void OnEvent(CraftEvent gameEvent)
    {
        if (Matches(gameEvent.RecipeId, recipeId))
            IncrementCounter(1);
    }
}

public sealed class CustomTask(string id, GameEventBus eventBus, string? eventId, int targetAmount)
    : EventTask<CustomEvent>(id, "custom", eventBus, targetAmount)
{
    protected override void OnEvent(CustomEvent gameEvent)
    {
        if (Matches(gameEvent.EventId, eventId))
            IncrementCounter(gameEvent.Amount);
    }
}

public sealed class DealDamageTask(
    string id,
    GameEventBus eventBus,
    string? weaponType,
    string? targetAvatarId,
    string? locationId,
    int targetAmount
) : EventTask<DealDamageEvent>(id, "deal_damage", eventBus, targetAmount)
{
    protected override void OnEvent(DealDamageEvent gameEvent)
    {
        if (
            Matches(gameEvent.WeaponType, weaponType)
            && Matches(gameEvent.TargetAvatarId, targetAvatarId)
            && Matches(gameEvent.LocationId, locationId)
        )
            IncrementCounter(gameEvent.Amount);
    }
}

/// <summary>Counts the items that its owner hands in; it follows no event.</summary>
public sealed class FetchItemTask(string id, string itemId, int targetAmount) : TaskBase(id, "fetch_item", targetAmount)
{
    public string ItemId => itemId;

    public void FetchItems(int count) => IncrementCounter(count);
}

public sealed class GatherTask(
    string id,
    GameEventBus eventBus,
    string? resourceId,
    string? locationId,
    int targetAmount
) : EventTask<GatherEvent>(id, "gather", eventBus, targetAmount)
{
    protected override void OnEvent(GatherEvent gameEvent)
    {
        if (Matches(gameEvent.ResourceId, resourceId) && Matches(gameEvent.LocationId, locationId))
            IncrementCounter(gameEvent.Amount);
    }
}

/// <summary>Counts only the player's own kills, not a pet's.</summary>
public sealed class KillTask(
    string id,
    GameEventBus eventBus,
    string? targetAvatarId,
    string? targetTag,
    string? locationId,
    int targetAmount
) : EventTask<KillEvent>(id, "kill", eventBus, targetAmount)
{
    protected override void OnEvent(KillEvent gameEvent)
    {
        if (
            gameEvent.KillerType == KillerType.Player
            && Matches(gameEvent.AvatarId, targetAvatarId)
            && (targetTag is null || gameEvent.Tags.Contains(targetTag))
            && Matches(gameEvent.LocationId, locationId)
        )
            IncrementCounter(1);
    }
}

/// <param name="currentLevel">Lets a level that was reached before activation count.</param>
public sealed class ReachLevelTask(
    string id,
    GameEventBus eventBus,
    string? resourceId,
    int targetLevel,
    Func<int>? currentLevel = null
) : EventTask<LevelChangedEvent>(id, "reach_level", eventBus, targetLevel)
{
    public override void Activate()
    {
        base.Activate();
        if (currentLevel is not null)
            SetCounter(currentLevel());
    }

    protected override void OnEvent(LevelChangedEvent gameEvent)
    {
        if (Matches(gameEvent.ResourceId, resourceId))
            SetCounter(gameEvent.NewLevel);
    }
}

public sealed class UseItemTask(string id, GameEventBus eventBus, string? itemId, int targetAmount)
    : EventTask<UseItemEvent>(id, "use_item", eventBus, targetAmount)
{
    protected override void OnEvent(UseItemEvent gameEvent)
    {
        if (Matches(gameEvent.ItemId, itemId))
            IncrementCounter(1);
    }
}
