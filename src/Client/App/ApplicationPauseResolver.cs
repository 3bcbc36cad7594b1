namespace Emberhold.Client.App;

/// <summary>
/// Stops hunger and thirst while the window is minimised, and decides on the return whether the scene restarts. Countdowns need
/// nothing, because they follow the <see cref="Game.Core.Ticking.PlayClock"/>.
/// </summary>
public sealed class ApplicationPauseResolver
{
    const int MaxPauseSeconds = 18000;

    readonly GameManager manager;
    double pauseStartTs;
    bool wasAway;

    public ApplicationPauseResolver(GameManager manager)
    {
        this.manager = manager;
        pauseStartTs = manager.RequestManager.LocalTs;
        manager.RequestManager.OnUpdateServerTs += _ => ResumeNeeds();
    }

    public void Pause()
    {
        pauseStartTs = manager.RequestManager.LocalTs;
        wasAway = true;
        manager.Player?.Character.SetConsumablesPaused(true);
    }

    /// <summary>Needs stay paused until the server has sent the time.</summary>
    public void Resume()
    {
        if (manager.Player is null)
            return;
        // Negative when the system clock was set back.
        var pauseSeconds = manager.RequestManager.LocalTs - pauseStartTs;
        if (pauseSeconds > MaxPauseSeconds && !manager.Build.IsServerEmbedded)
        {
            manager.ModalDialogsManager!.ShowConnectionNotFoundDialog("21");
        }
        else if ((pauseSeconds < 0 || pauseSeconds > manager.PauseTime) && manager.LoadCompleted)
        {
            manager.ModelView.SystemEventsModelView.PauseRestartScene();
            manager.RestartScene();
        }
    }

    void ResumeNeeds()
    {
        if (!wasAway || manager.World.Application.IsPaused || manager.Player?.Character is not { } character)
            return;
        wasAway = false;
        character.SetConsumablesPaused(false);
        character.ResetConsumable();
    }
}
