namespace Emberhold.Game.ModelViews;

/// <summary>Ticks once in every second of the game time: for whatever counts down on the screen.</summary>
public sealed class SecondsRateModelView : IDisposable
{
    public event Action? OnTick;

    public void CallTick() => OnTick?.Invoke();

    public void Dispose() => OnTick = null;
}
