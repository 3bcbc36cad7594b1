using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>Turns a 3D preview about its vertical axis when dragged, and reports drags released over it.</summary>
public sealed class DragRotator(Transform target) : Component, IDrag, IDrop
{
    const float DegreesPerUnit = 0.6f;

    public event Action? Dropped;

    public void Drag(PointerEvent e) => target.Yaw -= e.Delta.X / World.Interface.PixelsPerUnit * DegreesPerUnit;

    public void Drop(PointerEvent e) => Dropped?.Invoke();
}
