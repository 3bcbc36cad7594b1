using System.Globalization;
using System.Text;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

// From this device to the server.
public sealed partial class CryptoManager
{
    /// <summary>Milliseconds that the server wants between two saves.</summary>
    const double SaveRequestCooldown = 10_000;

    const double LoadLockPause = 1_000;
    const int AttemptsToReport = 3;

    static readonly TimeSpan LongestLastSending = TimeSpan.FromSeconds(1.5);

    readonly SemaphoreSlim sendSemaphore = new(1, 1);
    double nextSendAttempt;
    int failedSends;
    bool keepServerSave;

    /// <summary>The server has this save, by its number, and with it whatever happened before it.</summary>
    public event Action<double>? OnSavePushedToServer;

    public double LastConfirmedSaveMarker { get; private set; }

    /// <summary>How many saves were written since the server had the newest one.</summary>
    public int UnconfirmedSaves { get; private set; }

    bool CanSendNow =>
        staged is not null && !keepServerSave && now.Get > nextSendAttempt && sendSemaphore.CurrentCount > 0;

    /// <summary>The server's copy is damaged, and may be mended there: nothing takes its place in this run.</summary>
    public void KeepServerSave() => keepServerSave = true;

    /// <summary>Brings the last save to the server, unless it is too early for that.</summary>
    /// <param name="forceAwait">Waits for a save that is on its way, in place of giving up.</param>
    /// <returns>True when the server has it.</returns>
    public Task<bool> TrySendSaveToServer(bool forceAwait) => TrySend(forceAwait, isLast: false);

    /// <summary>
    /// Brings the last save before the game closes to the server, whether or not that was asked for, and without the pause
    /// after the one before. It waits for the answer no longer than 1.5 seconds.
    /// </summary>
    public async Task SendBeforeClosing()
    {
        if (!sendToServerEnabled || hardPreventSave)
            return;
        try
        {
            await TrySend(forceAwait: true, isLast: true).WaitAsync(LongestLastSending, time);
        }
        catch (Exception fault)
        {
            AnalyticsService.TrackExceptionWithLog(fault, "The server may not have the last save");
        }
    }

    async Task<bool> TrySend(bool forceAwait, bool isLast)
    {
        if (keepServerSave || !await sendSemaphore.WaitAsync(forceAwait ? Timeout.Infinite : 0))
            return false;
        try
        {
            return staged is { } save && (isLast || now.Get > nextSendAttempt) && await Send(save);
        }
        finally
        {
            sendSemaphore.Release();
        }
    }

    async Task<bool> Send(SaveSnapshot save)
    {
        if (save.Uid != player?.Uid)
        {
            ResetPlayerScopedSaveState();
            return false;
        }
        // The snapshot is used for another save as soon as a newer one is staged.
        var (uid, marker, time) = (save.Uid, save.Marker, save.Time);
        nextSendAttempt = now.Get + SaveRequestCooldown;
        var answer = await requests.SendRequestAsync(
            "save",
            new Dictionary<string, string>
            {
                ["data"] = Encoding.ASCII.GetString(save.Packed),
                ["crc"] = build.SpecInfo.ToString(CultureInfo.InvariantCulture),
                ["uid"] = uid,
            }
        );
        if (uid != player?.Uid)
        {
            AnalyticsService.TrackClientLog("The server's answer to a save came too late: another player is here");
            return false;
        }
        if (answer.Success)
            OnConfirmed(marker);
        else
            OnRefused(answer.Error, marker, now.Get - time);
        return answer.Success;
    }

    void OnConfirmed(double marker)
    {
        failedSends = 0;
        nextSendAttempt = now.Get + SaveRequestCooldown;
        LastConfirmedSaveMarker = Math.Max(LastConfirmedSaveMarker, marker);
        // A newer one may have been staged meanwhile: it goes next.
        if (staged?.Marker == marker)
        {
            (staged, spare) = (null, spare ?? staged);
            sendToServer = false;
            UnconfirmedSaves = 0;
        }
        OnSavePushedToServer?.Invoke(marker);
    }

    void OnRefused(string reason, double marker, double age)
    {
        switch (reason)
        {
            case "cooldown" or "save_lock":
                nextSendAttempt = now.Get + SaveRequestCooldown;
                return;
            case "load_lock" or "migration_lock":
                nextSendAttempt = now.Get + LoadLockPause;
                return;
        }
        failedSends++;
        nextSendAttempt = now.Get + Math.Min(failedSends * failedSends * 200, LongestPause);
        if (reason == "invalid_checksum")
        {
            AnalyticsService.TrackSaveSendFailed(reason, failedSends, age);
            // It may have been damaged here: a new one is sent in its place.
            if (staged?.Marker == marker)
            {
                staged = null;
                Dirty = true;
            }
        }
        else if (failedSends == AttemptsToReport)
        {
            AnalyticsService.TrackSaveSendFailed("retries_exhausted", failedSends, age);
        }
    }
}
