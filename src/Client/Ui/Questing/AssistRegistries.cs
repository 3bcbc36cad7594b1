using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Guidance targets by id. A later registration replaces an earlier one.</summary>
public sealed class AssistTargetRegistry<T>
    where T : class
{
    readonly Dictionary<string, T> targets = [];

    /// <summary>Raised with the id and its new target, or null when it was removed.</summary>
    public event Action<string, T?>? TargetChanged;

    public T? Find(string id) => targets.GetValueOrDefault(id);

    public void RegisterTarget(string id, T target)
    {
        if (id == "" || Find(id) == target)
            return;
        targets[id] = target;
        TargetChanged?.Invoke(id, target);
    }

    /// <param name="target">If given, the id is removed only while it still holds this target.</param>
    public void UnregisterTarget(string id, T? target = null)
    {
        if ((target is null || Find(id) == target) && targets.Remove(id))
            TargetChanged?.Invoke(id, null);
    }
}

/// <summary>The widgets on screen that guidance can highlight: named ones, and those that show an item.</summary>
public sealed class UiAssistRegistry : IUiTargets
{
    readonly Dictionary<UiAssistScope, AssistTargetRegistry<UiAssistTarget>> stackTargets =
        Enum.GetValues<UiAssistScope>()
            .ToDictionary(static scope => scope, static _ => new AssistTargetRegistry<UiAssistTarget>());

    public UiAssistRegistry() => UiTargets.TargetChanged += (id, _) => UiTargetChanged?.Invoke(id);

    public event Action<string>? UiTargetChanged;

    public AssistTargetRegistry<UiAssistTarget> UiTargets { get; } = new();

    /// <summary>Returns the targets of one scope, by stack, recipe or inbox item id.</summary>
    public AssistTargetRegistry<UiAssistTarget> StackTargets(UiAssistScope scope) => stackTargets[scope];

    public bool HasUiTarget(string id) => UiTargets.Find(id) is not null;

    /// <summary>Returns the item's target in the filter's most preferred scope that has one.</summary>
    public UiAssistTarget? Resolve(UiAssistScopeFilter filter, string stackId) =>
        filter
            .ScopesByPriority.Select(scope => stackTargets[scope].Find(stackId))
            .FirstOrDefault(static target => target.Exists());
}

/// <summary>The one row of a long list, a recipe or an inbox item, that guidance points at.</summary>
/// <param name="isEligible">Tells whether the player can act on a row now.</param>
public sealed class ListAssistRegistry(Predicate<string> isEligible)
{
    public event Action<string?>? ActiveChanged;

    public string? ActiveId { get; private set; }

    public bool IsEligible(string id) => id != "" && isEligible(id);

    public void SetActive(string? id)
    {
        id = id == "" ? null : id;
        if (id == ActiveId)
            return;
        ActiveId = id;
        ActiveChanged?.Invoke(id);
    }

    /// <summary>Does nothing if another row has become active meanwhile.</summary>
    public void ClearActive(string id)
    {
        if (id == ActiveId)
            SetActive(null);
    }
}
