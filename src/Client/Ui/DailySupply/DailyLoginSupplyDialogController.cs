/*
 * Drives the calendar dialog as a small state machine whose Phase decides which calls still have
 * an effect. The constructor fills the grid with input off; Show acquires the pause and plays the
 * appearance, after which a take request claims, reveals today's cell and closes. RequestClose or
 * Dispose can overtake a running animation, so the phase is checked again once it ends.
 * CompleteClose releases the pause and tells the owner through closed.
 */
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.DailySupply;

/// <summary>Runs the calendar once: appear, take, reveal, hide. Gameplay is paused until it closes or is disposed.</summary>
public sealed class DailyLoginSupplyDialogController : IDisposable
{
    readonly DailyLoginSupplyDialogView view;
    readonly List<DailyLoginSupplyDaySource> days;
    readonly int todayIndex;
    readonly Func<bool> tryClaim;
    readonly Action closed;
    readonly Action<Exception> reportFailure;
    readonly IGameplayPauseService pauseService;
    PauseHandle pause;
    Phase phase;

    public DailyLoginSupplyDialogController(
        DailyLoginSupplyDialogView view,
        DailyLoginSupplyDialogData data,
        Func<bool> tryClaim,
        Action closed,
        IGameplayPauseService pauseService,
        Action<Exception>? reportFailure = null
    )
    {
        this.reportFailure =
            reportFailure ?? (static exception => DailyLoginSupplyDiagnostics.Report("dialog flow", exception));
        (this.view, this.tryClaim, this.closed, this.pauseService) = (view, tryClaim, closed, pauseService);
        todayIndex = data.TodayIndex;
        days = [.. data.Days.Select(day => new DailyLoginSupplyDaySource(day))];
        view.CellGrid.Populate(
            CellVisualProfileKey.Square100StatusTopLabel,
            [
                .. data.Days.Select(
                    (day, index) =>
                        new CellBinding(
                            days[index],
                            CellInteractionMask.Press,
                            day.Visual.TooltipItem is { } row ? new DailyLoginSupplyCellTooltipHandler(row) : null
                        )
                ),
            ]
        );
        view.TitleLocalize.Term = data.TitleTerm;
        view.SetInteractionEnabled(false);
        view.TakeRequested += OnTakeRequested;
    }

    /// <summary>
    /// The order matters: Close treats Closing and every later value as already closing.
    /// </summary>
    enum Phase
    {
        Prepared,
        Appearing,
        Idle,
        Claiming,
        Closing,
        Disposed,
    }

    public void Show()
    {
        ObjectDisposedException.ThrowIf(phase == Phase.Disposed, this);
        if (phase != Phase.Prepared)
            return;
        pause = pauseService.Acquire();
        Appear().Forget();
    }

    /// <summary>Closes a shown dialog without claiming.</summary>
    public void RequestClose()
    {
        if (phase != Phase.Prepared)
            Close().Forget();
    }

    public void Dispose()
    {
        if (phase == Phase.Disposed)
            return;
        phase = Phase.Disposed;
        // This covers a dialog released in mid-flow, such as by a scene change, which does not get
        // through CompleteClose; without it gameplay would stay paused.
        pauseService.Release(pause);
        view.TakeRequested -= OnTakeRequested;
        if (!view.Exists())
            return;
        view.StopVisuals();
        view.CellGrid.Clear();
    }

    /// <summary>Returns false after reporting an exception.</summary>
    async Task<bool> TryRun(Func<Task> step)
    {
        try
        {
            await step();
            return true;
        }
        catch (Exception exception)
        {
            reportFailure(exception);
            return false;
        }
    }

    async Task Appear()
    {
        phase = Phase.Appearing;
        // A failed appearance skips the hide animation and closes at once, so the pause does not
        // outlast a dialog that could not appear.
        if (!await TryRun(view.PlayAppearAsync))
            CompleteClose();
        else if (phase == Phase.Appearing)
        {
            phase = Phase.Idle;
            // With no day to claim, the dialog stays shown with its input off until RequestClose
            // or Dispose.
            view.SetInteractionEnabled(todayIndex >= 0);
        }
    }

    void OnTakeRequested()
    {
        if (phase == Phase.Idle && todayIndex >= 0)
            Take().Forget();
    }

    async Task Take()
    {
        phase = Phase.Claiming;
        view.SetInteractionEnabled(false);
        await TryRun(async () =>
        {
            if (!tryClaim())
                return;
            try
            {
                await view.PlayClaimTransitionAsync(todayIndex, ShowClaimed);
            }
            finally
            {
                // A claim that succeeded is marked as claimed even if the animation threw or did
                // not call back; after a callback this repeat changes nothing.
                ShowClaimed();
            }
        });
        // The dialog closes whether the claim was made, was refused or threw, because TryRun
        // reports exceptions instead of passing them on.
        await Close();
    }

    void ShowClaimed()
    {
        days[todayIndex].Claim();
        // Dispose has already cleared the grid, so after it only the day's state changes.
        if (phase != Phase.Disposed)
            view.CellGrid.RefreshDirty();
    }

    async Task Close()
    {
        if (phase >= Phase.Closing)
            return;
        phase = Phase.Closing;
        view.SetInteractionEnabled(false);
        await TryRun(view.PlayHideAsync);
        CompleteClose();
    }

    void CompleteClose()
    {
        if (phase == Phase.Disposed)
            return;
        pauseService.Release(pause);
        closed();
    }
}
