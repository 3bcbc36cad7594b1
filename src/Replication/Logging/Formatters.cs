/*
 * Turns log entries and profiler measurements into text from a template. The base class supplies
 * five common values and the subclass adds its own through GetValues, whose order must match the
 * placeholder names it passes to the constructor.
 */
using System.Globalization;

namespace Emberhold.Replication.Logging;

public interface IFormatter<in TEvent>
{
    string Format(TEvent entry, AppInfo appInfo);
}

/// <summary>Fills a template with named placeholders, which are converted to positional ones once.</summary>
public abstract class TemplateFormatter<TEvent>(string template, TimeFormatter time, params string[] eventPlaceholders)
    : IFormatter<TEvent>
{
    /// <summary>
    /// For log entries the common names take 0 to 4 and level starts at 5, so "{time} [{level}]
    /// {message}" becomes "{0} [{5}] {8}". Only the exact form is replaced: "{level,5}" stays as it
    /// is and makes string.Format throw.
    /// </summary>
    readonly string format = ((string[])["time", "app_name", "process", "version", "environment", .. eventPlaceholders])
        .Index()
        .Aggregate(template, (text, name) => text.Replace($"{{{name.Item}}}", $"{{{name.Index}}}"));

    /// <summary>
    /// The values must follow the order of the names above. The time formatter is passed as an
    /// object, so its text is produced anew in each call.
    /// </summary>
    public string Format(TEvent entry, AppInfo appInfo) =>
        string.Format(
            CultureInfo.InvariantCulture,
            format,
            [time, appInfo.Name, appInfo.Process, appInfo.Version, appInfo.Environment, .. GetValues(entry)]
        );

    protected abstract object?[] GetValues(TEvent entry);
}

public sealed class SimpleLoggerFormatter(string template, TimeFormatter time)
    : TemplateFormatter<LoggerEvent>(template, time, "level", "source", "category", "message")
{
    protected override object?[] GetValues(LoggerEvent entry) =>
        [entry.Level.Name, entry.Source, entry.Category, entry.BuildMessage()];
}

public sealed class SimpleProfilerFormatter(string template, TimeFormatter time)
    : TemplateFormatter<ProfilerEvent>(template, time, "source", "category", "label", "elapsed_time")
{
    protected override object?[] GetValues(ProfilerEvent entry) =>
        [entry.Source, entry.Category, entry.Label, entry.ElapsedMilliseconds];
}
