namespace Emberhold.Game.ModelViews;

/// <summary>Tracks whether the player is driving.</summary>
public sealed class TransportModeModelView : IDisposable
{
    /// <summary>Raised with the previous and the new mode.</summary>
    public event Action<bool, bool>? OnModeChange;

    public bool IsAciveMode { get; private set; }

    public void SetMode(bool state)
    {
        if (state == IsAciveMode)
            return;
        IsAciveMode = state;
        OnModeChange?.Invoke(!state, state);
    }

    public void CallCloseTransportMode(bool prevState) => OnModeChange?.Invoke(prevState, IsAciveMode);

    public void Dispose() => OnModeChange = null;
}
