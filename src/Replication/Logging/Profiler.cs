/*
 * Times labelled scopes and reports them through the same kind of node tree as log entries.
 * Profilers keeps one Profiler per category; its Start returns a ProfilerEvent that is already
 * running, and disposing that event stops the clock and writes the event itself to the context. A
 * using statement fits both outcomes of Start, since it accepts null.
 */
using System.Diagnostics;

namespace Emberhold.Replication.Logging;

public sealed record ProfilerDescription(bool IsEnabled, INode<ProfilerEvent> Node);

public sealed class ProfilerContext(ServiceLocator services, ProfilerDescription description, AppInfo appInfo)
    : EventContext<ProfilerEvent>(services, description.Node, appInfo)
{
    public bool IsEnabled => description.IsEnabled;
}

/// <summary>The profilers of one source, by category.</summary>
public sealed class Profilers(ProfilerContext context, string source)
{
    readonly Dictionary<string, Profiler> profilers = [];

    public Profiler Get(string category) =>
        profilers.TryGetValue(category, out var profiler)
            ? profiler
            : profilers[category] = new(context, source, category);
}

public sealed class Profiler(ProfilerContext context, string source, string category)
{
    /// <summary>Opens a timed scope, or returns null if profiling is disabled.</summary>
    public IDisposable? Start(string label) =>
        context.IsEnabled ? new ProfilerEvent(context, source, category, label) : null;
}

/// <summary>A timed scope that reports itself when disposed.</summary>
public sealed class ProfilerEvent(ProfilerContext context, string source, string category, string label)
    : IEvent,
        IDisposable
{
    readonly Stopwatch stopwatch = Stopwatch.StartNew();

    public string Source => source;

    public string Category => category;

    public string Label => label;

    /// <summary>
    /// Grows while the scope is open and stays fixed once Dispose has stopped the stopwatch.
    /// </summary>
    public double ElapsedMilliseconds => stopwatch.Elapsed.TotalMilliseconds;

    public void Dispose()
    {
        // Stopped before writing, so time spent in filters, formatters and sinks is not counted
        // and every sink reads the same duration.
        stopwatch.Stop();
        context.Write(this);
    }
}
