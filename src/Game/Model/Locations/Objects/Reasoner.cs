using System.Collections;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>
/// Collects the reasons an action is refused. Enumerates reason ids by ascending priority; the first is the one to
/// show.
/// </summary>
public interface IReasoner : IEnumerable<string>
{
    bool HasReasons { get; }

    /// <summary>Adds a reason, replacing any with the same priority.</summary>
    /// <param name="arguments">Message arguments; null keeps the reason's previous ones.</param>
    void AddReason(int priority, string reasonId, IArguments? arguments = null);

    void Clear();

    string? GetPriorityReason();

    /// <summary>Returns the arguments of the most urgent reason with this id.</summary>
    IArguments? GetReasonArguments(string reasonId);
}

public sealed class Reasoner : IReasoner
{
    readonly SortedList<int, (string Id, IArguments? Arguments)> reasons = [];

    public bool HasReasons => reasons.Count > 0;

    public void AddReason(int priority, string reasonId, IArguments? arguments = null) =>
        reasons[priority] = (reasonId, arguments ?? GetReasonArguments(reasonId));

    public void Clear() => reasons.Clear();

    public string? GetPriorityReason() => HasReasons ? reasons.GetValueAtIndex(0).Id : null;

    public IArguments? GetReasonArguments(string reasonId)
    {
        for (var i = 0; i < reasons.Count; i++)
            if (reasons.GetValueAtIndex(i) is var reason && reason.Id == reasonId)
                return reason.Arguments;
        return null;
    }

    public IEnumerator<string> GetEnumerator() => reasons.Values.Select(reason => reason.Id).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Null object for callers that do not need the reasons.</summary>
public sealed class EmptyReasoner : IReasoner
{
    public static readonly IReasoner Default = new EmptyReasoner();

    EmptyReasoner() { }

    public bool HasReasons => false;

    public void AddReason(int priority, string reasonId, IArguments? arguments = null) { }

    public void Clear() { }

    public string? GetPriorityReason() => null;

    public IArguments? GetReasonArguments(string reasonId) => null;

    public IEnumerator<string> GetEnumerator() => Enumerable.Empty<string>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
