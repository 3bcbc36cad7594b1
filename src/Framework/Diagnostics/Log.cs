namespace Emberhold.Framework.Diagnostics;

public enum LogLevel
{
    Debug,
    Info,
    Warning,
    Error,

    /// <summary>As the lowest level: nothing at all.</summary>
    None,
}

/// <summary>The program's own log: lines on standard error, and whoever listens. Callable from any thread.</summary>
public static class Log
{
    static readonly Lock Gate = new();

    /// <summary>Lines below this level are dropped.</summary>
    public static LogLevel Lowest { get; set; } = LogLevel.Info;

    public static event Action<LogLevel, string>? Written;

    public static void Debug(string text) => Write(LogLevel.Debug, text);

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    public static void Error(string text, Exception fault) => Write(LogLevel.Error, $"{text}: {fault}");

    static void Write(LogLevel level, string text)
    {
        if (level < Lowest)
            return;
        lock (Gate)
        {
            Console.Error.WriteLine($"{DateTime.UtcNow:HH:mm:ss.fff} {level, -7} {text}");
            Written?.Invoke(level, text);
        }
    }
}
