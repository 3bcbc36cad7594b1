using System.Numerics;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Common.Controls;

public interface IUiButtonEventSource
{
    /// <summary>Raised with the pointer event, or with null for a key.</summary>
    event Action<PointerEvent?>? Callback;
}

/// <summary>One edge (press or release) of a virtual button.</summary>
public sealed class KeyboardUiButtonEventSource : IUiButtonEventSource
{
    public event Action<PointerEvent?>? Callback;

    public void Call(PointerEvent? pointer) => Callback?.Invoke(pointer);

    public void CallDefault() => Call(null);
}

/// <summary>A pair of movement axes, from keys or a stick.</summary>
public sealed class DpadAxesEventSource
{
    const float RestThresholdSquared = 0.0001f;

    bool wasActivated;

    /// <summary>Raised once each time the axes leave their rest position.</summary>
    public event Action? OnAxesStartMoving;

    /// <summary>-1 to 1, positive right and up.</summary>
    public Vector2 AxesState { get; private set; }

    public bool AxesActivated => AxesState.LengthSquared() > RestThresholdSquared;

    public void SetAxesState(float x, float y)
    {
        AxesState = new Vector2(x, y);
        if (AxesActivated && !wasActivated)
            CallAxesStartMoving();
        wasActivated = AxesActivated;
    }

    public void CallAxesStartMoving() => OnAxesStartMoving?.Invoke();
}
