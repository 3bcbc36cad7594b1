namespace Emberhold.Game.ModelViews;

public sealed class SystemEventsModelView
{
    /// <summary>The player is back after a pause.</summary>
    public event Action? OnApplicationPaused;

    /// <summary>He was away so long that the scene starts anew.</summary>
    public event Action? OnPauseRestartScene;

    public void ApplicationPaused() => OnApplicationPaused?.Invoke();

    public void PauseRestartScene() => OnPauseRestartScene?.Invoke();
}
