namespace Emberhold.Framework.Diagnostics;

/// <summary>Application log. Thread-safe.</summary>
public static class Log
{
    static readonly Lock Gate = new();
    static readonly AsyncLocal<Action<LogLevel, string>?> Listeners = new();

    /// <summary>Minimum level per channel; lower levels are dropped.</summary>
    public static LogLevels MinLevels { get; set; } = LogLevel.Info;

    /// <summary>Minimum level per channel for standard error.</summary>
    public static LogLevels TerminalLevels { get; set; } = LogLevel.Warning;

    /// <summary>Receives every line that passes <see cref="MinLevels"/>.</summary>
    public static LogFile? File { get; set; }

    /// <summary>Raised for the lines of the subscriber's thread and of the tasks and threads that it starts.</summary>
    public static event Action<LogLevel, string> Written
    {
        add => Listeners.Value += value;
        remove => Listeners.Value -= value;
    }

    /// <summary>Drops the lines of the calling thread.</summary>
    [field: ThreadStatic]
    public static bool IsMuted { get; set; }

    public static void Debug(string text) => Write(LogLevel.Debug, LogChannel.Default, text);

    public static void Info(string text, LogChannel channel = LogChannel.Default) =>
        Write(LogLevel.Info, channel, text);

    public static void Warning(string text) => Write(LogLevel.Warning, LogChannel.Default, text);

    public static void Error(string text) => Write(LogLevel.Error, LogChannel.Default, text);

    public static void Error(string text, Exception exception) => Error($"{text}: {exception}");

    static void Write(LogLevel level, LogChannel channel, string text)
    {
        if (IsMuted || level < MinLevels[channel])
            return;
        var subject = channel == LogChannel.Default ? "" : $"{channel}: ";
        lock (Gate)
        {
            var now = DateTime.UtcNow;
            var line = $"{now:HH:mm:ss.fff} {level, -7} {subject}{text}";
            if (level >= TerminalLevels[channel])
                WriteToTerminal(line);
            File?.WriteLine($"{now:yyyy-MM-dd} {line}");
            Listeners.Value?.Invoke(level, text);
        }
    }

    /// <summary>Never throws: the terminal may have been closed while the game goes on, or saves and quits.</summary>
    internal static void WriteToTerminal(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException) { }
    }
}
