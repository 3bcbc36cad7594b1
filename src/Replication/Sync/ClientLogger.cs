/*
 * Routes the sync layer's log lines to one logger that the host plugs in with SetLogger. Each
 * shortcut without a channel forwards to its twin with LogChannel.Default, and the twin passes
 * level, channel and message on. The logger is a static field, so one serves all callers, and
 * setting null silences the log again. Channels are not filtered here; that is left to the
 * ICustomLogger.
 */
using System.Globalization;
using Emberhold.Replication.Logging;

namespace Emberhold.Replication.Sync;

public enum LogChannel
{
    Default,
    Cheats,
    Analytics,
    AnalyticsRequest,
    GameLoading,
    SyncReceive,
    SyncWhole,
    SyncUpdate,
    SyncBattleConnection,
    Udp,
    UdpBtlCm,
    StartInfoFail,
    SerModel,
    SimModel,
    BattleView,
    BattleControllers,
    BattleModels,
    NavGrid,
    Trash,
    Console,
    Purchases,
    MapEventsError,
}

public interface ICustomLogger
{
    void SetEnableChannel(LogChannel channel, bool enable);

    void Log(LoggerLevel level, LogChannel channel, object? message);
}

/// <summary>The sync layer's log. Lines are dropped until the host sets a logger.</summary>
public static class ClientLogger
{
    static ICustomLogger? logger;

    public static void SetLogger(ICustomLogger? value) => logger = value;

    public static void Log(object? message) => Log(LogChannel.Default, message);

    /// <summary>
    /// The message is handed over as an object, not as a format, so braces in it need no escaping.
    /// </summary>
    public static void Log(LogChannel channel, object? message) => logger?.Log(LoggerLevel.Info, channel, message);

    public static void LogFormat(string format, params object?[] arguments) =>
        LogFormat(LogChannel.Default, format, arguments);

    /// <summary>
    /// The ?. skips the formatting too when no logger is set, so a format that does not match its
    /// arguments throws only once a logger is present. The invariant culture prints 1.5 as "1.5" on
    /// every machine.
    /// </summary>
    public static void LogFormat(LogChannel channel, string format, params object?[] arguments) =>
        logger?.Log(LoggerLevel.Info, channel, string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static void LogWarning(object? message) => LogWarning(LogChannel.Default, message);

    public static void LogWarning(LogChannel channel, object? message) =>
        logger?.Log(LoggerLevel.Warning, channel, message);

    public static void LogWarningFormat(string format, params object?[] arguments) =>
        LogWarningFormat(LogChannel.Default, format, arguments);

    public static void LogWarningFormat(LogChannel channel, string format, params object?[] arguments) =>
        logger?.Log(LoggerLevel.Warning, channel, string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static void LogError(object? message) => LogError(LogChannel.Default, message);

    public static void LogError(LogChannel channel, object? message) =>
        logger?.Log(LoggerLevel.Error, channel, message);

    public static void LogErrorFormat(string format, params object?[] arguments) =>
        LogErrorFormat(LogChannel.Default, format, arguments);

    public static void LogErrorFormat(LogChannel channel, string format, params object?[] arguments) =>
        logger?.Log(LoggerLevel.Error, channel, string.Format(CultureInfo.InvariantCulture, format, arguments));
}
