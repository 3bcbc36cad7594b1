using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>
/// What scenes, dialogs, widgets and rows of a list are led by. Each has an Init of its own that takes what it needs and
/// ends with <see cref="CallInited"/>. Whoever called that calls <see cref="Dispose"/>, which gives everything back and
/// ends with <see cref="CallDispose"/>; without an Init it does nothing. Then it can begin anew.
/// </summary>
public abstract class ControllerBase : Component, IDisposable
{
    /// <summary>Between Init and Dispose; outside, events and frames mean nothing to it.</summary>
    public bool InitedController { get; private set; }

    public abstract void Dispose();

    protected void CallInited() => InitedController = true;

    protected void CallDispose() => InitedController = false;
}
