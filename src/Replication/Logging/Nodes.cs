/*
 * Carries events from a single entry point, EventContext.Write, down a tree of nodes to the sinks.
 * Inner nodes copy, filter or select, and SinkNode ends a path by formatting the event and writing
 * the text. The calls are nested, so an exception in any node travels back up to EventContext,
 * which handles it.
 */
namespace Emberhold.Replication.Logging;

/// <summary>The common part of log entries and profiler measurements.</summary>
public interface IEvent
{
    string Source { get; }
    string Category { get; }
}

/// <summary>A node of the tree that routes events to sinks.</summary>
public interface INode<in TEvent>
{
    void Write(ServiceLocator services, TEvent entry, AppInfo appInfo);
}

public sealed class CompositeNode<TEvent>(params IEnumerable<INode<TEvent>> children) : INode<TEvent>
{
    public void Write(ServiceLocator services, TEvent entry, AppInfo appInfo)
    {
        // Children run in the given order. If one throws, the later ones do not receive this
        // event.
        foreach (var child in children)
            child.Write(services, entry, appInfo);
    }
}

/// <summary>
/// Typed on IEvent, so contravariance lets it stand in for a log node or a profiler node.
/// </summary>
public sealed class EmptyNode : INode<IEvent>
{
    public void Write(ServiceLocator services, IEvent entry, AppInfo appInfo) { }
}

public sealed class FilterNode<TEvent>(IFilter<TEvent> filter, INode<TEvent> child) : INode<TEvent>
{
    public void Write(ServiceLocator services, TEvent entry, AppInfo appInfo)
    {
        if (filter.Check(entry))
            child.Write(services, entry, appInfo);
    }
}

public sealed class SinkNode<TEvent>(ISink sink, IFormatter<TEvent> formatter) : INode<TEvent>
{
    /// <summary>
    /// Text is built only here, so an event that a filter stops costs no formatting.
    /// </summary>
    public void Write(ServiceLocator services, TEvent entry, AppInfo appInfo) =>
        sink.Write(services, formatter.Format(entry, appInfo));
}

/// <summary>Routes by level.</summary>
public sealed class MatchingLoggerNode(
    INode<LoggerEvent> debug,
    INode<LoggerEvent> info,
    INode<LoggerEvent> warning,
    INode<LoggerEvent> error,
    INode<LoggerEvent> fatal
) : INode<LoggerEvent>
{
    /// <summary>
    /// The position must equal LoggerLevel.Value: Debug is 0, Fatal is 4, and a Warning goes to
    /// children[2].
    /// </summary>
    readonly List<INode<LoggerEvent>> children = [debug, info, warning, error, fatal];

    public void Write(ServiceLocator services, LoggerEvent entry, AppInfo appInfo) =>
        children[entry.Level.Value].Write(services, entry, appInfo);
}

/// <summary>The root of a tree. A failing node never throws into the caller; the first failure goes to stderr.</summary>
public abstract class EventContext<TEvent>(ServiceLocator services, INode<TEvent> node, AppInfo appInfo)
{
    bool hasFailed;

    public void Write(TEvent entry)
    {
        try
        {
            node.Write(services, entry, appInfo);
        }
        catch (Exception exception)
        {
            // Exchange returns the previous value, so when several threads fail at once only one
            // sees false and prints. The flag is not reset, which keeps a broken sink from
            // flooding stderr.
            if (!Interlocked.Exchange(ref hasFailed, true))
                Console.Error.WriteLine($"Logging failed: {exception.Message}");
        }
    }
}
