namespace Emberhold.Client.App;

/// <summary>
/// Handles the application's pause and resume: freezes hunger and thirst, and restarts the scene after a long absence.
/// </summary>
public sealed class ApplicationPauseResolver(GameManager manager)
{
    const double MaxPauseSeconds = 18000;

    double pauseStartTs = manager.RequestManager.LocalTs;

    public void Pause()
    {
        pauseStartTs = manager.RequestManager.LocalTs;
        manager.RequestManager.BtlConnectManager?.Pause();
        manager.Player?.Character.SetConsumablesPaused(true);
    }

    public void Resume()
    {
        manager.RequestManager.BtlConnectManager?.Unpause();
        if (manager.Player is null)
            return;
        // Hunger and thirst cannot be computed until the server has sent the time.
        manager.RequestManager.OnUpdateServerTs += ResumeConsumables;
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

    void ResumeConsumables(double serverTs)
    {
        manager.RequestManager.OnUpdateServerTs -= ResumeConsumables;
        manager.Player?.Character.ResetConsumable();
        if (manager.Player?.Character is not { } character)
            return;
        character.SetConsumablesPaused(false);
        character.SwitchConsumable(
            manager.LocationsManager.Current is { } location
                && manager.References.LocationsView[location.Id].IsUserConsumer
        );
    }
}
