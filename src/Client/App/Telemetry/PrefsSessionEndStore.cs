using System.Globalization;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry;

public enum Phase
{
    Active,
    Paused,
}

/// <summary>Session state left for the next run, in case this one ends abruptly.</summary>
/// <param name="IdleMs">Idle time when the game was backgrounded; -1 while active.</param>
public readonly record struct Heartbeat(
    string ProcessId,
    Phase Phase,
    long ForegroundMs,
    long IdleMs,
    long EventTsUnixMs,
    string IdleSubtype,
    int UnconfirmedSavesCount
);

/// <summary>Stores the heartbeat and the outbox of unreported session ends in the preferences.</summary>
public sealed class PrefsSessionEndStore(PreferenceStore preferences)
{
    const int Capacity = 3;
    const string HeartbeatKey = "session_end_v1_hb_";
    const string OutboxKey = "session_end_v1_outbox_";
    const string Paused = "paused";

    static readonly string[] HeartbeatFields =
    [
        "process_id",
        "phase",
        "foreground_ms",
        "idle_ms",
        "event_ts_ms",
        "idle_subtype",
        "unconfirmed_saves",
    ];

    static readonly string[] EndFields = ["reason", "duration_ms", "idle_ms", "idle_subtype", "unconfirmed_saves"];

    int OutboxCount
    {
        get => Math.Clamp(preferences.GetInt(OutboxKey + "count"), 0, Capacity);
        set => preferences.SetInt(OutboxKey + "count", value);
    }

    public Heartbeat? ReadHeartbeat() =>
        preferences.GetText(HeartbeatKey + "process_id") is { Length: > 0 } processId
            ? new Heartbeat(
                processId,
                preferences.GetText(HeartbeatKey + "phase") == Paused ? Phase.Paused : Phase.Active,
                GetLong(HeartbeatKey + "foreground_ms", 0),
                GetLong(HeartbeatKey + "idle_ms", -1),
                GetLong(HeartbeatKey + "event_ts_ms", 0),
                preferences.GetText(HeartbeatKey + "idle_subtype"),
                preferences.GetInt(HeartbeatKey + "unconfirmed_saves")
            )
            : null;

    public void RecordHeartbeat(in Heartbeat heartbeat)
    {
        preferences.SetText(HeartbeatKey + "process_id", heartbeat.ProcessId);
        preferences.SetText(HeartbeatKey + "phase", heartbeat.Phase == Phase.Paused ? Paused : "active");
        SetLong(HeartbeatKey + "foreground_ms", heartbeat.ForegroundMs);
        SetLong(HeartbeatKey + "idle_ms", heartbeat.IdleMs);
        SetLong(HeartbeatKey + "event_ts_ms", heartbeat.EventTsUnixMs);
        preferences.SetText(HeartbeatKey + "idle_subtype", heartbeat.IdleSubtype);
        preferences.SetInt(HeartbeatKey + "unconfirmed_saves", heartbeat.UnconfirmedSavesCount);
        preferences.Save();
    }

    /// <summary>Records a clean shutdown.</summary>
    public void RecordEndAndClearHeartbeat(in SessionEndPayload end)
    {
        Append(end);
        foreach (var field in HeartbeatFields)
            preferences.Delete(HeartbeatKey + field);
        preferences.Save();
    }

    /// <summary>Adds to the outbox without saving, evicting the oldest entry when full.</summary>
    public void Append(in SessionEndPayload end)
    {
        var count = OutboxCount;
        if (count == Capacity)
            for (count = 0; count < Capacity - 1; count++)
                Write(count, Read(count + 1));
        Write(count, end);
        OutboxCount = count + 1;
    }

    /// <summary>Returns the entries oldest first. They are deleted before being sent: at-most-once delivery.</summary>
    public List<SessionEndPayload> DrainOutboxAtMostOnce()
    {
        var ends = Enumerable.Range(0, OutboxCount).Select(Read).ToList();
        if (ends.Count == 0)
            return ends;
        for (var slot = 0; slot < Capacity; slot++)
            foreach (var field in EndFields)
                preferences.Delete($"{OutboxKey}{slot}_{field}");
        OutboxCount = 0;
        preferences.Save();
        return ends;
    }

    SessionEndPayload Read(int slot)
    {
        var key = $"{OutboxKey}{slot}_";
        return new SessionEndPayload(
            preferences.GetText(key + "reason"),
            GetLong(key + "duration_ms", 0),
            GetLong(key + "idle_ms", -1),
            preferences.GetText(key + "idle_subtype"),
            preferences.GetInt(key + "unconfirmed_saves")
        );
    }

    void Write(int slot, in SessionEndPayload end)
    {
        var key = $"{OutboxKey}{slot}_";
        preferences.SetText(key + "reason", end.Reason);
        SetLong(key + "duration_ms", end.DurationMs);
        SetLong(key + "idle_ms", end.IdleMsBeforeQuit);
        preferences.SetText(key + "idle_subtype", end.IdleSubtype);
        preferences.SetInt(key + "unconfirmed_saves", end.UnconfirmedSavesAtEnd);
    }

    long GetLong(string key, long fallback) =>
        long.TryParse(preferences.GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? value
            : fallback;

    void SetLong(string key, long value) => preferences.SetText(key, value.ToString(CultureInfo.InvariantCulture));
}
