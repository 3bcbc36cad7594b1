using Emberhold.Game.Model;

namespace Emberhold.Client.App;

/// <summary>
/// Stops hunger, thirst and countdowns while gameplay is paused or the window minimised, and when the game clock jumps ahead
/// after standby, a lost connection or a change of the system clock.
/// </summary>
public sealed class ApplicationPauseResolver
{
    public const int MaxPauseSeconds = 18000;

    readonly GameManager manager;
    double pauseStartTs;
    bool wasAway;

    /// <summary>The paused player, and the game time up to which the countdowns have been extended.</summary>
    (Player Player, double Ts)? paused;

    public ApplicationPauseResolver(GameManager manager)
    {
        this.manager = manager;
        pauseStartTs = manager.RequestManager.LocalTs;
        manager.RequestManager.ClockSynchronizing += PauseNeedsAndCountdowns;
        manager.RequestManager.OnUpdateServerTs += _ => ResumeNeedsAndCountdowns();
    }

    public void Pause()
    {
        pauseStartTs = manager.RequestManager.LocalTs;
        wasAway = true;
        PauseNeedsAndCountdowns();
    }

    /// <summary>Needs stay paused until the server has sent the time.</summary>
    public void Resume()
    {
        if (manager.Player is null)
            return;
        // Negative when the system clock was set back.
        var pauseSeconds = manager.RequestManager.LocalTs - pauseStartTs;
        if (pauseSeconds > MaxPauseSeconds)
        {
            manager.ModalDialogsManager!.ShowConnectionNotFoundDialog("21");
        }
        else if ((pauseSeconds < 0 || pauseSeconds > manager.PauseTime) && manager.LoadCompleted)
        {
            manager.ModelView.SystemEventsModelView.PauseRestartScene();
            manager.RestartScene();
        }
    }

    public void SetGameplayPaused(bool isPaused)
    {
        if (isPaused)
            PauseNeedsAndCountdowns();
        else
            ResumeNeedsAndCountdowns();
    }

    void PauseNeedsAndCountdowns()
    {
        if (manager.Player?.Character is not { } character)
            return;
        // Stopping drops the time since the last update.
        character.ServerUpdate(manager.TsNow.Now);
        character.SetConsumablesPaused(true);
        MoveCountdowns();
        paused ??= (manager.Player, manager.TsNow.Now);
    }

    void ResumeNeedsAndCountdowns()
    {
        if (
            manager.Player?.Character is not { } character
            || manager.World.Application.IsPaused
            || manager.PauseService.IsPaused
        )
            return;
        character.SetConsumablesPaused(false);
        MoveCountdowns();
        paused = null;
        if (!wasAway)
            return;
        wasAway = false;
        character.ResetConsumable();
    }

    void MoveCountdowns()
    {
        // After a restart of the scene, loading has moved them.
        if (paused?.Player != manager.Player)
            paused = null;
        if (paused is not var (player, ts))
            return;
        var seconds = Math.Floor(manager.TsNow.Now - ts);
        if (seconds < 1)
            return;
        paused = (player, ts + seconds);
        player.MoveCountdowns(seconds);
    }
}
