/*
 * Turns log calls into events and sends them to a tree of nodes. Loggers keeps one Logger per
 * category; a Logger drops calls below the context's minimum level and passes the rest to
 * LoggerContext, whose base class writes them to the root node. Plain messages and format strings
 * become different event types, and both yield their text through BuildMessage.
 */
using System.Collections.Concurrent;
using System.Globalization;

namespace Emberhold.Replication.Logging;

/// <summary>
/// Value gives the order of severity and is also the child index in MatchingLoggerNode, so
/// renumbering levels means changing that list too.
/// </summary>
public sealed record LoggerLevel(int Value, string? Name)
{
    public static readonly LoggerLevel Debug = new(0, "debug");
    public static readonly LoggerLevel Info = new(1, "info");
    public static readonly LoggerLevel Warning = new(2, "warning");
    public static readonly LoggerLevel Error = new(3, "error");
    public static readonly LoggerLevel Fatal = new(4, "fatal");

    /// <summary>As a minimum level, disables logging.</summary>
    public static readonly LoggerLevel None = new(5, null);
}

public abstract record LoggerEvent(LoggerLevel Level, string Source, string Category) : IEvent
{
    public abstract string BuildMessage();
}

public sealed record MessageLoggerEvent(LoggerLevel Level, string Source, string Category, string Message)
    : LoggerEvent(Level, Source, Category)
{
    /// <summary>
    /// Returned without formatting, so braces in the message stay as they are.
    /// </summary>
    public override string BuildMessage() => Message;
}

/// <summary>Formatted only when it reaches a sink.</summary>
public sealed record FormatableLoggerEvent(
    LoggerLevel Level,
    string Source,
    string Category,
    string Format,
    object?[] Arguments
) : LoggerEvent(Level, Source, Category)
{
    /// <summary>
    /// Runs while the nodes handle the event, so a bad format string raises its exception inside
    /// EventContext.Write, which catches it, and not at the log call. The text is built again for
    /// each sink that formats the event.
    /// </summary>
    public override string BuildMessage() => string.Format(CultureInfo.InvariantCulture, Format, Arguments);
}

public sealed record LoggerDescription(LoggerLevel MinLevel, INode<LoggerEvent> Node);

public sealed class LoggerContext(ServiceLocator services, LoggerDescription description, AppInfo appInfo)
    : EventContext<LoggerEvent>(services, description.Node, appInfo)
{
    public LoggerLevel MinLevel => description.MinLevel;
}

/// <summary>The loggers of one source, by category.</summary>
public sealed class Loggers(LoggerContext context, string source)
{
    readonly ConcurrentDictionary<string, ILogger> loggers = [];

    /// <summary>
    /// Threads that race for a new category may each build a Logger, but all receive the one that
    /// was stored. The extra one holds no state of its own and can be dropped.
    /// </summary>
    public ILogger Get(string category) => loggers.GetOrAdd(category, _ => new Logger(context, source, category));
}

/// <summary>Pass untrusted text as the message or as an argument, never as the format.</summary>
public interface ILogger
{
    /// <param name="arguments">Null if the text is not a format string.</param>
    void Write(LoggerLevel level, string text, object?[]? arguments);

    /// <summary>
    /// These are default interface methods, so a caller needs a reference of type ILogger, not
    /// Logger. A call with text alone picks this overload, whose null marks the text as literal.
    /// </summary>
    void Fatal(string message) => Write(LoggerLevel.Fatal, message, null);
    void Fatal(string format, params object?[] arguments) => Write(LoggerLevel.Fatal, format, arguments);
    void Error(string message) => Write(LoggerLevel.Error, message, null);
    void Error(string format, params object?[] arguments) => Write(LoggerLevel.Error, format, arguments);
    void Warning(string message) => Write(LoggerLevel.Warning, message, null);
    void Warning(string format, params object?[] arguments) => Write(LoggerLevel.Warning, format, arguments);
    void Info(string message) => Write(LoggerLevel.Info, message, null);
    void Info(string format, params object?[] arguments) => Write(LoggerLevel.Info, format, arguments);
    void Debug(string message) => Write(LoggerLevel.Debug, message, null);
    void Debug(string format, params object?[] arguments) => Write(LoggerLevel.Debug, format, arguments);
}

public sealed class Logger(LoggerContext context, string source, string category) : ILogger
{
    public void Write(LoggerLevel level, string text, object?[]? arguments)
    {
        // Checked before an event is allocated, so dropped calls stay cheap. With a minimum of
        // Warning (2), Info (1) is dropped and Error (3) passes.
        if (level.Value >= context.MinLevel.Value)
            context.Write(
                arguments is null
                    ? new MessageLoggerEvent(level, source, category, text)
                    : new FormatableLoggerEvent(level, source, category, text, arguments)
            );
    }
}

/// <summary>
/// Lets code log without a null check where no output is wanted.
/// </summary>
public sealed class EmptyLogger : ILogger
{
    public void Write(LoggerLevel level, string text, object?[]? arguments) { }
}
