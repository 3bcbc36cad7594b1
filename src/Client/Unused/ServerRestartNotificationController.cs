using System.Collections;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Session;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Warns the player of a server restart, at shrinking intervals.</summary>
public sealed class ServerRestartNotificationController(
    INow clock,
    SystemNotificationDialog dialog,
    IServerRestartTimeModel model
)
{
    const int TimeOff = -30;
    const float ShortDisplay = 10;
    const float LongDisplay = 30;

    /// <summary>Seconds before the restart.</summary>
    static readonly int[] Warnings = [1800, 900, 600, 500, 300, 240, 180, 120, 60];

    long restartTime;
    Routine? routine;

    long Remaining => restartTime - (long)clock.Get / 1000;

    public void AddListener() => model.ChangeRestartTime += OnChangeRestartTime;

    public void RemoveListener()
    {
        model.ChangeRestartTime -= OnChangeRestartTime;
        routine?.Stop();
    }

    void OnChangeRestartTime(long milliseconds)
    {
        if (milliseconds / 1000 == restartTime)
            return;
        restartTime = milliseconds / 1000;
        routine?.Stop();
        var remaining = Remaining;
        if (remaining < TimeOff)
            return;
        var passed = Warnings.Count(warning => warning >= remaining);
        if (passed > 0 && remaining >= 60)
            Warn(remaining);
        routine = dialog.StartRoutine(RunCountdown(passed));
    }

    IEnumerator RunCountdown(int next)
    {
        for (; next < Warnings.Length; next++)
        {
            yield return Wait.RealSeconds(Remaining - Warnings[next]);
            Warn(Warnings[next]);
        }
        yield return Wait.RealSeconds(Remaining);
        Show(dialog.World.Texts.Translate("sync_alert_server_offline_last_message"), LongDisplay);
    }

    void Warn(long seconds) =>
        Show(dialog.World.Texts.Translate("sync_alert_server_offline_message", seconds / 60), ShortDisplay);

    void Show(string message, float time) => dialog.Show(message, time, NotifyType.Error);
}
