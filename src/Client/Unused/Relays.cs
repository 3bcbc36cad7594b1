using Emberhold.Client.Common;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Base of components that turn a pair of pointer callbacks into an event with a flag.</summary>
public abstract class PointerRelay : ControllerBase
{
    Action<PointerEvent, bool>? handlers;

    public void AddAction(Action<PointerEvent, bool> action) => handlers += action;

    public void RemoveAction(Action<PointerEvent, bool> action) => handlers -= action;

    protected override void OnDispose() => handlers = null;

    protected void Raise(PointerEvent e, bool flag) => handlers?.Invoke(e, flag);
}

/// <summary>Reports true on press and false on release.</summary>
public sealed class GuiClickController : PointerRelay, IPointerDown, IPointerUp
{
    public void PointerDown(PointerEvent e) => Raise(e, true);

    public void PointerUp(PointerEvent e) => Raise(e, false);
}

/// <summary>Reports true when the pointer enters and false when it leaves.</summary>
public sealed class GuiTriggerController : PointerRelay, IPointerEnter, IPointerExit
{
    public void PointerEnter(PointerEvent e) => Raise(e, true);

    public void PointerExit(PointerEvent e) => Raise(e, false);
}

public sealed class TriggerColliderEvent : Component, ITriggerReceiver
{
    public event Action<Collider>? TriggerEnter;

    public void TriggerEntered(Collider trigger, Collider other) => TriggerEnter?.Invoke(other);

    public void TriggerExited(Collider trigger, Collider other) { }
}

/// <summary>Deactivates its object on the first frame.</summary>
public sealed class ComponentDisable : Component, IStart
{
    public void Start() => Object.Active = false;

    /// <summary>Disables every component of the object and its active children.</summary>
    public void DisableObjects() =>
        Object.GetComponentsInChildren<Component>().ForEach(static part => part.Enabled = false);
}
