using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>Detects swipes: drags that start fast. A drag that starts slowly never becomes a swipe.</summary>
public sealed class SwipeControl : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Minimum movement in pixels in the drag's first frame.</summary>
    public float SwipeThreshold { get; set; } = 1;

    public event Action<Vector2>? Swiped;
    public event Action? SwipeEnded;

    /// <summary>Disables the drag threshold so that the first delta covers a single frame.</summary>
    public void PotentialDrag(PointerEvent e) => e.UsesDragThreshold = false;

    public void BeginDrag(PointerEvent e)
    {
        if (e.Delta.Length() > SwipeThreshold)
            Swiped?.Invoke(e.Delta);
    }

    public void Drag(PointerEvent e) { }

    public void EndDrag(PointerEvent e) => SwipeEnded?.Invoke();
}
