using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene;

/// <summary>Controller of a scene, found on the object that the static data names.</summary>
public interface ISceneController : IDisposable
{
    /// <summary>Raised when the scene is ready to be shown.</summary>
    event Action? OnInited;

    /// <summary>The exception that ended an asynchronous <see cref="Init"/>, if any.</summary>
    Exception? InitException => null;

    /// <summary>Starts the scene. <see cref="OnInited"/> may be raised synchronously or frames later.</summary>
    void Init(GameManager manager);

    /// <summary>Registers the controller of an additive scene, such as the shop.</summary>
    void AddChild(string id, ISceneController controller);

    /// <summary>Called once per load. A shared scene is loaded once but initialized for each main scene.</summary>
    void OnSceneLoad(GameManager manager);

    /// <summary>Called before unloading, after the controller has been disposed.</summary>
    void OnSceneUnload();
}

public abstract class SceneControllerBase : ControllerBase, ISceneController
{
    public event Action? OnInited;

    public virtual Exception? InitException => null;

    protected GameManager Manager { get; private set; } = null!;

    protected Dictionary<string, ISceneController> Children { get; } = [];

    /// <summary>Overrides must call <see cref="CallInitCompleted"/> when the scene is ready.</summary>
    public virtual void Init(GameManager manager) => Manager = manager;

    public void AddChild(string id, ISceneController controller) => Children.Add(id, controller);

    public virtual void OnSceneLoad(GameManager manager) { }

    public virtual void OnSceneUnload() { }

    /// <summary>Waits for the shop, if the scene has one, and then reports the scene as ready.</summary>
    protected IEnumerable CompleteInit()
    {
        if (Children.ContainsKey("shop"))
        {
            var shop = Manager.ModelView.ShopModelView;
            yield return Wait.Until(() => shop.IsShopInited);
            shop.ResetShop();
        }
        CallInitCompleted();
    }

    protected void CallInitCompleted() => OnInited?.Invoke();
}
