using System.Diagnostics.CodeAnalysis;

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

/// <summary>What a line of the log is about. It stands in the line, and each subject can tell from a level of its own.</summary>
public enum LogChannel
{
    Default,

    /// <summary>What is told of players.</summary>
    Analytics,

    /// <summary>The way into the game and from scene to scene.</summary>
    GameLoading,

    /// <summary>The connection to the game server.</summary>
    UdpBattle,
}

/// <summary>From which level on each channel tells. A single level stands for all of them.</summary>
public sealed class LogLevels
{
    readonly LogLevel[] levels = new LogLevel[Enum.GetValues<LogChannel>().Length];

    LogLevels(LogLevel all) => Array.Fill(levels, all);

    public LogLevel this[LogChannel channel] => levels[(int)channel];

    public static implicit operator LogLevels(LogLevel all) => new(all);

    /// <summary>Reads "warning" for all channels, and "warning,analytics=none" with others for some.</summary>
    public static bool TryParse(string? text, [MaybeNullWhen(false)] out LogLevels result)
    {
        result = null;
        var read = new LogLevels(LogLevel.Info);
        foreach (var word in (text ?? "").Split(','))
        {
            var split = word.IndexOf('=');
            if (!TryRead<LogLevel>(word[(split + 1)..], out var level))
                return false;
            if (split < 0)
                Array.Fill(read.levels, level);
            else if (TryRead<LogChannel>(word[..split], out var channel))
                read.levels[(int)channel] = level;
            else
                return false;
        }
        result = read;
        return true;

        static bool TryRead<T>(string name, out T value)
            where T : struct, Enum => Enum.TryParse(name, ignoreCase: true, out value) && Enum.IsDefined(value);
    }
}
