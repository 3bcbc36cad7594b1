using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>Tells swipes: drags that begin fast. One that begins slowly never becomes a swipe.</summary>
public sealed class SwipeControl : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>The way in pixels with which the drag has to begin.</summary>
    public float SwipeThreshold { get; set; } = 1;

    public event Action<Vector2>? Swiped;
    public event Action? SwipeEnded;

    /// <summary>The way of one frame is asked for, not all that a drag normally waits for.</summary>
    public void PotentialDrag(PointerEvent e) => e.WaitsForWay = false;

    public void BeginDrag(PointerEvent e)
    {
        if (e.Delta.Length() > SwipeThreshold)
            Swiped?.Invoke(e.Delta);
    }

    public void Drag(PointerEvent e) { }

    public void EndDrag(PointerEvent e) => SwipeEnded?.Invoke();
}
