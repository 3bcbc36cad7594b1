using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>Detects swipes: drags that start fast. A drag that starts slowly never becomes a swipe.</summary>
public sealed class SwipeControl : Component, IBeginDrag, IDrag, IEndDrag
{
    bool isStarting;

    /// <summary>Minimum movement in pixels in the drag's first frame.</summary>
    public float SwipeThreshold { get; set; } = 1;

    public event Action<Vector2>? Swiped;
    public event Action? SwipeEnded;

    public void BeginDrag(PointerEvent e) => isStarting = true;

    /// <summary>Judges the first drag event, because the begin event carries the whole movement since the press.</summary>
    public void Drag(PointerEvent e)
    {
        if (isStarting && e.Delta.Length() > SwipeThreshold)
            Swiped?.Invoke(e.Delta);
        isStarting = false;
    }

    public void EndDrag(PointerEvent e) => SwipeEnded?.Invoke();
}
