namespace Emberhold.Client.App;

/// <summary>Decides what it means for the game that the player was away.</summary>
public sealed class ApplicationPauseResolver(GameManager manager)
{
    const double LongestPause = 18000;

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
        // Until the server has told the time, nobody knows how hungry he is.
        manager.RequestManager.OnUpdateServerTs += ResumeConsumables;
        // Below zero when somebody put the clock back.
        var away = manager.RequestManager.LocalTs - pauseStartTs;
        if (away > LongestPause)
        {
            manager.ModalDialogsManager!.ShowConnectionNotFoundDialog("21");
        }
        else if ((away < 0 || away > manager.PauseTime) && manager.LoadCompleted)
        {
            manager.ModelView.SystemEventsModelView.PauseRestartScene();
            manager.RestartScene();
        }
    }

    void ResumeConsumables(double serverTs)
    {
        manager.RequestManager.OnUpdateServerTs -= ResumeConsumables;
        manager.Player?.Character.SetConsumablesPaused(false);
    }
}
