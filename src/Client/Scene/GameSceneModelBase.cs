using Emberhold.Client.App;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Presentation;

namespace Emberhold.Client.Scene;

/// <summary>A scene that the game can switch to, loaded or not.</summary>
public abstract class GameSceneModelBase(GameManager manager, GameSceneView view)
{
    IReadOnlyDictionary<string, object?>? param;

    /// <summary>Raised when the controller has initialized.</summary>
    public event Action? OnShown;

    public GameSceneView View => view;

    public SceneUnloadResolver SceneUnloadResolver { get; } =
        manager.References.SceneUnloadResolvers[view.SceneUnloadResolverId];

    public bool IsShown => SceneController is not null;

    /// <summary>The main controller; null while the scene is not shown.</summary>
    public IMainSceneController? SceneController { get; private set; }

    /// <summary>The loaded scene. It may differ from the one <see cref="GetSceneName"/> would pick now.</summary>
    public Platform.Scenes.Scene? Loaded { get; internal set; }

    protected GameManager Manager => manager;

    /// <summary>Name of the scene template to load.</summary>
    public virtual string GetSceneName() => view.Name;

    public ISceneController GetSceneController() =>
        Loaded?.Find(view.ControllerName)?.GetComponent<ISceneController>()
        ?? throw new InvalidOperationException($"Scene '{view.Id}' has no '{view.ControllerName}' with a controller");

    /// <summary>Reads a parameter passed to <see cref="Show"/>; the default if the key is missing.</summary>
    public T? GetParam<T>(string key) =>
        param is not null && param.TryGetValue(key, out var value) ? (T?)value : default;

    /// <summary>Initializes the controller.</summary>
    /// <param name="param">Readable until the controller has initialized.</param>
    public void Show(IReadOnlyDictionary<string, object?>? param)
    {
        this.param = param;
        SceneController = GetMainController();
        SceneController.OnInited += OnInited;
        SceneController.Init(manager);
    }

    public void Hide()
    {
        var controller = SceneController;
        (SceneController, param) = (null, null);
        if (controller is null)
            return;
        controller.OnInited -= OnInited;
        controller.Dispose();
    }

    protected virtual IMainSceneController GetMainController() => (IMainSceneController)GetSceneController();

    void OnInited()
    {
        SceneController!.OnInited -= OnInited;
        param = null;
        OnShown?.Invoke();
    }
}

public class GameSceneSimpleModel(GameManager manager, GameSceneView view) : GameSceneModelBase(manager, view);

/// <summary>A scene with additive child scenes, whose controllers are passed to its own.</summary>
public sealed class GameSceneAdditionalModel(GameManager manager, GameSceneAdditiveView view)
    : GameSceneModelBase(manager, view)
{
    protected override IMainSceneController GetMainController()
    {
        var controller = base.GetMainController();
        foreach (var (child, sceneId) in view.Scenes)
            controller.AddChild(child, Manager.GameSceneManager.Scenes[sceneId].GetSceneController());
        return controller;
    }
}

sealed class GameSceneTypes : TypeTable<GameSceneModelBase>
{
    public GameSceneTypes()
    {
        Add<GameSceneSimpleModel>("simple");
        Add<GameSceneAdditionalModel>("additive");
    }
}
