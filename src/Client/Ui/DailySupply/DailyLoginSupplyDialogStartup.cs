/*
 * Decides whether the calendar is due, builds its dialog in advance, shows it and carries out the
 * claim. Prepare checks the tutorial flag, the gate and the due claim, keeping the claim in
 * expected and the controller in dialog. TryShowOnce calls Prepare itself, rebuilds a dialog that
 * was released in between, and shows it. When the dialog is released, DisposeController clears the
 * field and disposes the controller. DailyLoginSupplyDiagnostics formats and sends the error
 * reports.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Telemetry;

namespace Emberhold.Client.Ui.DailySupply;

/// <summary>
/// Offers the daily supply calendar at most once per run of the game, after the tutorial. It never throws: a failure is
/// reported and play goes on without the calendar.
/// </summary>
public sealed class DailyLoginSupplyDialogStartup(GameManager manager, bool bypassExperimentGate = false) : IDisposable
{
    public const string TutorialCompleteFlagId = "tutorial_complete";
    public const string DialogId = "daily_login_supply_dialog";

    readonly DailyLoginCalendarGate gate = new(manager);
    DailyLoginSupplyDialogController? dialog;
    RewardTrackResolution expected;

    /// <summary>Null until the decision is made; false also ends the calendar for this run.</summary>
    bool? isPrepared;
    bool wasShowAttempted;

    DialogModelView Dialogs => manager.ModelView.DialogsModel;

    RewardTrack Track => manager.Player!.DailyLoginRewardTrack;

    /// <summary>Builds the hidden dialog if a claim is due. Before the tutorial ends, the next call asks again.</summary>
    public bool Prepare()
    {
        try
        {
            // The order of the conditions matters: the gate is asked only once the tutorial is
            // complete, so no experiment group is reported earlier, and a bypass skips the gate
            // altogether. A false from the gate, the due check or the build is final, since
            // isPrepared is then no longer null.
            if (
                isPrepared is null
                && manager.Player?.BoolFlags.GetValueOrDefault(TutorialCompleteFlagId) is { IsActive: true }
            )
                isPrepared = (bypassExperimentGate || gate.IsOpen) && TryResolveDue() && TryPrepare();
        }
        catch (Exception exception)
        {
            isPrepared = false;
            DailyLoginSupplyDiagnostics.Report("preparation", exception);
            ReleaseDialog();
        }
        return isPrepared == true;
    }

    /// <summary>Returns true if this call showed the dialog.</summary>
    public bool TryShowOnce()
    {
        if (wasShowAttempted || !Prepare())
            return false;
        // Set before the attempt, so a failure further on is not tried again.
        wasShowAttempted = true;
        try
        {
            // A change of scene releases the prepared dialog.
            if (dialog is null && !TryPrepare())
                return DailyLoginSupplyDiagnostics.Fail("prepared instantiated dialog is missing");
            if (Dialogs.ShowInstantiatedDialog(DialogId, closeOnBack: false))
            {
                // The controller starts only after the dialog has been put on a canvas, because
                // its Show pauses gameplay.
                dialog!.Show();
                ReportAvailability(isShown: true);
                return true;
            }
            DailyLoginSupplyDiagnostics.Fail("active dialog canvas is missing");
        }
        catch (Exception exception)
        {
            DailyLoginSupplyDiagnostics.Report("startup", exception);
        }
        ReleaseDialog();
        return false;
    }

    public void Dispose()
    {
        // False rather than null, so a later Prepare does not build the dialog again.
        isPrepared = false;
        ReleaseDialog();
    }

    bool TryResolveDue()
    {
        // The preview is kept in expected, from which the calendar is built and which is later
        // handed to TryClaimExpected, so the day shown and the claim requested refer to the same
        // step.
        if (!DailyLoginReward.TryPreviewClaim(Track, manager.TsNow.Now, out expected))
            return false;
        ReportAvailability(isShown: false);
        return true;
    }

    bool TryPrepare()
    {
        // Building stops if an instance with this id exists, so that this class does not take over
        // a dialog it did not create.
        if (Dialogs.HasInstantiatedDialog(DialogId))
            return DailyLoginSupplyDiagnostics.Fail("dialog instance already has an owner");
        if (!new DailyLoginSupplyDialogDataBuilder(manager.Player!).TryBuild(expected, out var data))
            return false;
        var view = Dialogs.InstantiateDialog<DailyLoginSupplyDialogView>(DialogId, manager.Object, DisposeController);
        if (view is null)
            return DailyLoginSupplyDiagnostics.Fail(
                $"template is missing at '{DailyLoginSupplyDialogView.TemplatePath}'"
            );
        // Shared by the two callbacks below: the claim sets it and closing reads it, so closing
        // without a successful claim shows no notice.
        var isClaimed = false;
        dialog = new DailyLoginSupplyDialogController(
            view,
            data,
            () => isClaimed = TryClaimExpected(),
            () =>
            {
                // The dialog is released before the notice is shown; isClaimed and data are
                // captured by the callback, so they outlive the controller.
                ReleaseDialog();
                if (isClaimed && data.Days[data.TodayIndex].Visual.TooltipItem is { } reward)
                    RewardNotice.Show(manager, "notify_received", [reward]);
            },
            manager.PauseService,
            exception =>
                DailyLoginSupplyDiagnostics.Fail(
                    $"dialog flow failed for track '{Track.ActiveTrackId}', position {Track.Position} "
                        + $"with {exception.GetType().Name}: {exception.Message}"
                )
        );
        return true;
    }

    bool TryClaimExpected() =>
        DailyLoginReward.TryClaimExpected(Track, expected, manager.TsNow.Now)
        || DailyLoginSupplyDiagnostics.Fail(
            $"expected claim was rejected for track '{expected.ActiveTrackId}', step {expected.StepIndex}, "
                + $"reward '{expected.RewardId}'; current track '{Track.ActiveTrackId}', position {Track.Position}"
        );

    void ReportAvailability(bool isShown)
    {
        if (CloudServicesAdapter.Instance.AnalyticsService is not { } analytics)
            return;
        // Telemetry errors stop here. If they reached Prepare, it would drop the calendar for this
        // run, and in TryShowOnce they would release a dialog already on screen.
        try
        {
            Action<string, string, int, int, int> send = isShown ? analytics.DailyRewardShow : analytics.DailyRewardDue;
            send("daily_login", expected.ActiveTrackId, expected.Position, expected.CycleCount, Track.TotalClaimed);
        }
        catch (Exception exception)
        {
            DailyLoginSupplyDiagnostics.Report($"'{(isShown ? "show" : "due")}' telemetry", exception);
        }
    }

    void ReleaseDialog() => Dialogs.ReleaseInstantiatedDialog(DialogId);

    /// <summary>Also runs when a scene change releases the dialog.</summary>
    void DisposeController()
    {
        // The field is cleared first, so a nested call finds nothing to dispose, and a later
        // TryShowOnce sees null and builds the dialog again.
        var released = dialog;
        dialog = null;
        released?.Dispose();
    }
}

static class DailyLoginSupplyDiagnostics
{
    /// <summary>Reports a client error and returns false.</summary>
    public static bool Fail(string message)
    {
        AnalyticsService.TrackClientError($"DailyLoginSupply: {message}");
        return false;
    }

    public static void Report(string activity, Exception exception) => Fail($"{activity} failed {Cause(exception)}");

    public static string Cause(Exception exception) => $"with {exception.GetType().Name}: {exception.Message}";
}
