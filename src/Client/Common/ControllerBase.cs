using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common;

/// <summary>
/// Base class of scene, dialog, widget and list row controllers. Each declares its own Init, which adds the release of
/// whatever it takes to <see cref="UntilDisposed"/> and ends with <see cref="CallInited"/>. The caller of Init also calls
/// <see cref="Dispose"/>. A disposed controller can be initialised again.
/// </summary>
public abstract class ControllerBase : Component, IDisposable
{
    /// <summary>True from the end of Init to the end of Dispose; events and updates are ignored otherwise.</summary>
    public bool InitedController { get; private set; }

    /// <summary>Released by <see cref="Dispose"/> in reverse order, even if Init has failed.</summary>
    protected Cleanup UntilDisposed { get; } = new();

    public virtual void Dispose()
    {
        try
        {
            OnDispose();
        }
        finally
        {
            UntilDisposed.Dispose();
            CallDispose();
        }
    }

    /// <summary>Resets what <see cref="UntilDisposed"/> does not; also called without Init.</summary>
    protected virtual void OnDispose() { }

    protected void CallInited() => InitedController = true;

    protected void CallDispose() => InitedController = false;
}
