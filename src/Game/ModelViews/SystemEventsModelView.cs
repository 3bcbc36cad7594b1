namespace Emberhold.Game.ModelViews;

public sealed class SystemEventsModelView
{
    /// <summary>Raised when the application resumes after a pause.</summary>
    public event Action? OnApplicationPaused;

    /// <summary>Raised when the pause was long enough to restart the scene.</summary>
    public event Action? OnPauseRestartScene;

    public void ApplicationPaused() => OnApplicationPaused?.Invoke();

    public void PauseRestartScene() => OnPauseRestartScene?.Invoke();
}
