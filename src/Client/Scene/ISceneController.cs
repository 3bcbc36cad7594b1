using Emberhold.Client.App;
using Emberhold.Client.Ui.Kit;

namespace Emberhold.Client.Scene;

/// <summary>Leads a scene. Each scene has an object with one, whose name the static data knows.</summary>
public interface ISceneController : IDisposable
{
    /// <summary>It can be shown.</summary>
    event Action? OnInited;

    /// <summary>Begins it; <see cref="OnInited"/> may come at once or frames later.</summary>
    void Init(GameManager manager);

    /// <summary>Another scene that stands beside it, such as the shop.</summary>
    void AddChild(string id, ISceneController controller);

    /// <summary>The scene was loaded. One that several share is loaded once and begun with each.</summary>
    void OnSceneLoad(GameManager manager);

    /// <summary>The scene is about to be unloaded; its controller was disposed before.</summary>
    void OnSceneUnload();
}

public abstract class SceneControllerBase : ControllerBase, ISceneController
{
    public event Action? OnInited;

    protected GameManager Manager { get; private set; } = null!;

    protected Dictionary<string, ISceneController> Children { get; } = [];

    /// <summary>Whoever overrides it calls <see cref="CallInitCompleted"/> when the scene is ready.</summary>
    public virtual void Init(GameManager manager) => Manager = manager;

    public void AddChild(string id, ISceneController controller) => Children.Add(id, controller);

    public virtual void OnSceneLoad(GameManager manager) { }

    public virtual void OnSceneUnload() { }

    protected void CallInitCompleted() => OnInited?.Invoke();
}
