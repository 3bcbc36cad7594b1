namespace Emberhold.Game.ModelViews;

/// <summary>Whether the player drives.</summary>
public sealed class TransportModeModelView : IDisposable
{
    /// <summary>Told the mode before and the mode now.</summary>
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
