/*
 * Holds the conditions that let an event through or stop it, which can be combined into trees with
 * AndFilter, OrFilter and NotFilter. The interface is contravariant, so a filter on IEvent also
 * serves where one for log entries or profiler measurements is expected.
 */
namespace Emberhold.Replication.Logging;

public interface IFilter<in TEvent>
{
    bool Check(TEvent entry);
}

public sealed class AndFilter<TEvent>(params IEnumerable<IFilter<TEvent>> filters) : IFilter<TEvent>
{
    /// <summary>
    /// Stops at the first filter that rejects. With no filters, every event passes.
    /// </summary>
    public bool Check(TEvent entry) => filters.All(filter => filter.Check(entry));
}

public sealed class OrFilter<TEvent>(params IEnumerable<IFilter<TEvent>> filters) : IFilter<TEvent>
{
    /// <summary>
    /// Stops at the first filter that accepts. With no filters, no event passes.
    /// </summary>
    public bool Check(TEvent entry) => filters.Any(filter => filter.Check(entry));
}

public sealed class NotFilter<TEvent>(IFilter<TEvent> filter) : IFilter<TEvent>
{
    public bool Check(TEvent entry) => !filter.Check(entry);
}

public sealed class CategoryFilter(params IEnumerable<string> categories) : IFilter<IEvent>
{
    readonly HashSet<string> categories = [.. categories];

    public bool Check(IEvent entry) => categories.Contains(entry.Category);
}

public sealed class SourceFilter(params IEnumerable<string> sources) : IFilter<IEvent>
{
    readonly HashSet<string> sources = [.. sources];

    public bool Check(IEvent entry) => sources.Contains(entry.Source);
}

/// <summary>Both ends are inclusive.</summary>
public class LevelRangeLoggerFilter(LoggerLevel minimum, LoggerLevel maximum) : IFilter<LoggerEvent>
{
    public bool Check(LoggerEvent entry) => minimum.Value <= entry.Level.Value && entry.Level.Value <= maximum.Value;
}

/// <summary>
/// A range whose two ends are equal, so only the level's Value is compared, not its name.
/// </summary>
public sealed class LevelMatchLoggerFilter(LoggerLevel level) : LevelRangeLoggerFilter(level, level);
