/*
 * Plays out whole runs of the game against a stepped clock and checks what a later run reports
 * about how they ended. Trackers share nothing but the preference store, so creating another one
 * acts as a restart, and Activate then sends the stored ends to this class as the sink. Dropping a
 * tracker without a pause or quit stands for a killed process.
 */
using Emberhold.Client.App.Telemetry;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry;

public sealed class SessionEndTests : ISessionEndSink
{
    readonly SteppedTime time = new();
    readonly PreferenceStore preferences = new();
    readonly List<SessionEndPayload> reports = [];
    int unconfirmedSaves;

    /// <summary>The player is active for 100 seconds, then idles until the session ends.</summary>
    [Theory]
    [InlineData("killed", 0, 60, "crash_resume", 90, -1, "")]
    [InlineData("killed", 600, 60, "crash_resume", 690, -1, "")]
    [InlineData("hidden", 60, 120, "background", 160, -1, "unattended")]
    [InlineData("hidden", 360, 600, "idle_quit", 460, 360, "unattended")]
    [InlineData("hidden", 360, 1860, "swipe_kill", 460, -1, "unattended")]
    [InlineData("hidden and shown", 360, 600, "crash_resume", 460, -1, "")]
    [InlineData("hidden and closed", 360, 9999, "normal", 460, -1, "unattended")]
    [InlineData("closed", 360, 9999, "normal", 460, -1, "unattended")]
    public void NextRunReportsHowPreviousEnded(
        string ending,
        int idle,
        int away,
        string reason,
        int duration,
        int idleBefore,
        string subtype
    )
    {
        // A killed run leaves just its last periodic save: 100 seconds are reported as 90, and 700
        // as 690. A pause or quit stores the exact time, such as 100 + 360 = 460.
        var run = StartSession();
        Play(run, 100, hasInput: true);
        Play(run, idle, hasInput: false);
        if (ending.Contains("hidden"))
            run.OnPause(true, "unattended");
        // Coming back to the foreground withdraws the stored pause, so the run counts as crashed
        // again and loses its subtype.
        if (ending.Contains("shown"))
            run.OnPause(false);
        if (ending.Contains("closed"))
        {
            // The quit is final. The save, the input and the second pause that follow must change
            // neither the reason, the subtype nor the count of 0.
            run.OnQuit("unattended");
            // Shutdown takes a few more frames.
            unconfirmedSaves++;
            run.Tick(hasUserInput: true);
            run.OnPause(true, "minimised on the way out");
        }
        time.Advance(away);
        StartSession().Activate(this);
        // Reports the session started one line above, which had neither a pause nor a quit.
        StartSession().Activate(this);
        // -1 means that no idle time is given, so it must not be scaled to -1000.
        var idleMs = idleBefore < 0 ? -1 : idleBefore * 1000;
        Assert.Equal(new SessionEndPayload(reason, duration * 1000, idleMs, subtype, 0), reports[0]);
        // The run that reported it never shut down cleanly itself.
        Assert.Equal(["crash_resume"], reports.Skip(1).Select(end => end.Reason));
    }

    [Fact]
    public void SavesConfirmedWhilePausedAreNotCounted()
    {
        var run = StartSession();
        unconfirmedSaves = 2;
        run.Tick(true);
        run.OnPause(true, "auto_active");
        // One of the two saves is confirmed during the pause. The tick while paused has to update
        // the stored count, so 1 is reported instead of 2.
        unconfirmedSaves = 1;
        run.Tick(false);
        StartSession().Activate(this);
        Assert.Equal(new SessionEndPayload("background", 0, -1, "auto_active", 1), Assert.Single(reports));
    }

    [Fact]
    public void OnlyTheLastThreeEndsAreKept()
    {
        // The runs last 30, 60, 90, 120 and 150 seconds. None is activated, so their ends pile up
        // in the preferences until the last tracker sends them.
        for (var day = 1; day <= 5; day++)
        {
            time.Advance(day);
            Play(StartSession(), day * 30, hasInput: true);
        }
        // Spoils the saved duration of the fifth run. It is still reported, with 0 instead of 150
        // seconds, beside the third and fourth.
        preferences.SetText("session_end_v1_hb_foreground_ms", "damaged");
        StartSession().Activate(this);
        Assert.Equal([90_000, 120_000, 0], reports.Select(end => end.DurationMs));
    }

    void ISessionEndSink.Send(SessionEndPayload end) => reports.Add(end);

    /// <summary>
    /// The lambda reads the field on each call, so later changes reach trackers that already exist.
    /// </summary>
    SessionEndTracker StartSession() => new(preferences, time, () => unconfirmedSaves);

    void Play(SessionEndTracker run, int seconds, bool hasInput)
    {
        // Steps one second at a time, because the tracker sees time pass through its ticks.
        for (var second = 0; second < seconds; second++)
        {
            time.Advance(1);
            run.Tick(hasInput);
        }
    }
}
