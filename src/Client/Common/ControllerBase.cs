using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common;

/// <summary>
/// Base class of scene, dialog, widget and list row controllers. Each declares its own Init, which ends with
/// <see cref="CallInited"/>. The caller of Init also calls <see cref="Dispose"/>, which releases everything, ends with
/// <see cref="CallDispose"/> and does nothing if not initialised. A disposed controller can be initialised again.
/// </summary>
public abstract class ControllerBase : Component, IDisposable
{
    /// <summary>True between Init and Dispose; events and updates are ignored otherwise.</summary>
    public bool InitedController { get; private set; }

    public abstract void Dispose();

    protected void CallInited() => InitedController = true;

    protected void CallDispose() => InitedController = false;
}
