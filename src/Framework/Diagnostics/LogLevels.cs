using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Diagnostics;

public enum LogLevel
{
    Debug,
    Info,
    Warning,
    Error,

    /// <summary>As a minimum level, disables logging.</summary>
    None,
}

/// <summary>Log category. It prefixes the line and has its own minimum level.</summary>
public enum LogChannel
{
    Default,

    /// <summary>Analytics events.</summary>
    Analytics,

    /// <summary>Startup and scene loading.</summary>
    GameLoading,

    /// <summary>The connection to the game server.</summary>
    UdpBattle,

    /// <summary>Store purchases.</summary>
    Purchases,
}

/// <summary>Minimum log level per channel. Converts implicitly from one level for all channels.</summary>
public sealed class LogLevels
{
    readonly LogLevel[] levels = new LogLevel[Enum.GetValues<LogChannel>().Length];

    LogLevels(LogLevel all) => Array.Fill(levels, all);

    public LogLevel this[LogChannel channel] => levels[(int)channel];

    public static implicit operator LogLevels(LogLevel all) => new(all);

    /// <summary>Returns a copy in which every channel includes at least the given level.</summary>
    public LogLevels Including(LogLevel level)
    {
        var result = new LogLevels(level);
        for (var i = 0; i < levels.Length; i++)
            if (levels[i] < level)
                result.levels[i] = levels[i];
        return result;
    }

    /// <summary>Parses "warning" (all channels) or "warning,analytics=none" (with per-channel overrides).</summary>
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
