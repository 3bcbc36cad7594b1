using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry;

/// <summary>
/// Reports once how each session ended. A clean shutdown reports itself; otherwise the next run infers the reason from
/// the last heartbeat.
/// </summary>
public sealed class SessionEndTracker
{
    const long IdleThresholdMs = 5 * 60 * 1000;
    const long SwipeKillThresholdMs = 30 * 60 * 1000;
    const long NotIdle = -1;

    static readonly TimeSpan SnapshotRefresh = TimeSpan.FromSeconds(30);

    readonly PrefsSessionEndStore store;
    readonly TimeProvider time;
    readonly Func<int> unconfirmedSaves;
    readonly string processId = Guid.NewGuid().ToString("N");

    ISessionEndSink? sink;
    Heartbeat last;
    TimeSpan accumulatedForeground;
    bool isPaused;
    bool hasEnded;

    // Timestamps of the time provider.
    long foregroundSince;
    long lastActivity;
    long lastRefresh;

    /// <summary>Queues a report for the previous run if it left a heartbeat.</summary>
    /// <param name="unconfirmedSaves">Returns the number of saves the server has not confirmed.</param>
    public SessionEndTracker(PreferenceStore preferences, TimeProvider time, Func<int> unconfirmedSaves)
    {
        store = new PrefsSessionEndStore(preferences);
        this.time = time;
        this.unconfirmedSaves = unconfirmedSaves;
        if (store.ReadHeartbeat() is { } previous)
            store.Append(SynthesizeFromHeartbeat(previous, NowUnixMs));
        BeginForeground();
    }

    long NowUnixMs => time.GetUtcNow().ToUnixTimeMilliseconds();

    TimeSpan Foreground => accumulatedForeground + (isPaused ? TimeSpan.Zero : time.GetElapsedTime(foregroundSince));

    /// <summary>Sets the sink and immediately sends the queued reports.</summary>
    public void Activate(ISessionEndSink listener)
    {
        sink = listener;
        DrainOutbox();
    }

    /// <summary>Call once per frame.</summary>
    public void Tick(bool hasUserInput)
    {
        if (isPaused)
        {
            // The save made on pause is confirmed only now.
            if (last.UnconfirmedSavesCount != unconfirmedSaves())
                Record(last with { UnconfirmedSavesCount = unconfirmedSaves() });
            return;
        }
        if (hasUserInput)
            lastActivity = time.GetTimestamp();
        if (time.GetElapsedTime(lastRefresh) >= SnapshotRefresh || last.UnconfirmedSavesCount != unconfirmedSaves())
            RecordActive();
    }

    /// <summary>Records a pause or resume.</summary>
    /// <param name="idleSubtype">The character's activity while unattended.</param>
    public void OnPause(bool pause, string idleSubtype = "")
    {
        if (!pause)
        {
            isPaused = false;
            BeginForeground();
            return;
        }
        accumulatedForeground = Foreground;
        isPaused = true;
        var idle = (long)time.GetElapsedTime(lastActivity).TotalMilliseconds;
        Record(NewHeartbeat(Phase.Paused, idle, idleSubtype));
    }

    /// <summary>Records a clean shutdown.</summary>
    public void OnQuit(string idleSubtype)
    {
        hasEnded = true;
        var duration = (long)Foreground.TotalMilliseconds;
        store.RecordEndAndClearHeartbeat(
            new SessionEndPayload("normal", duration, NotIdle, idleSubtype, unconfirmedSaves())
        );
        DrainOutbox();
    }

    static SessionEndPayload SynthesizeFromHeartbeat(in Heartbeat last, long now)
    {
        var end = new SessionEndPayload(
            "crash_resume",
            last.ForegroundMs,
            NotIdle,
            last.IdleSubtype,
            last.UnconfirmedSavesCount
        );
        if (last.Phase == Phase.Active)
            return end with { IdleSubtype = "" };
        if (now - last.EventTsUnixMs > SwipeKillThresholdMs)
            return end with { Reason = "swipe_kill" };
        return last.IdleMs >= IdleThresholdMs
            ? end with
            {
                Reason = "idle_quit",
                IdleMsBeforeQuit = last.IdleMs,
            }
            : end with
            {
                Reason = "background",
            };
    }

    void BeginForeground()
    {
        foregroundSince = lastActivity = time.GetTimestamp();
        RecordActive();
    }

    void RecordActive()
    {
        lastRefresh = time.GetTimestamp();
        Record(NewHeartbeat(Phase.Active, NotIdle, ""));
    }

    Heartbeat NewHeartbeat(Phase phase, long idle, string idleSubtype) =>
        new(processId, phase, (long)Foreground.TotalMilliseconds, idle, NowUnixMs, idleSubtype, unconfirmedSaves());

    void Record(in Heartbeat heartbeat)
    {
        // A heartbeat written during shutdown would look like a crash.
        if (hasEnded)
            return;
        last = heartbeat;
        store.RecordHeartbeat(heartbeat);
    }

    void DrainOutbox()
    {
        if (sink is null)
            return;
        foreach (var end in store.DrainOutboxAtMostOnce())
            sink.Send(end);
    }
}
