using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Scenes;

namespace Emberhold.Client.Scene;

/// <summary>A scene that the game can lead to, whether it is loaded or not.</summary>
public abstract class GameSceneModelBase(GameManager manager, GameSceneView view)
{
    IReadOnlyDictionary<string, object?>? param;

    /// <summary>Its controller is ready.</summary>
    public event Action? OnShown;

    public GameSceneView View => view;

    public SceneUnloadResolver SceneUnloadResolver { get; } =
        manager.References.SceneUnloadResolvers[view.SceneUnloadResolverId];

    public bool IsShown => SceneController is not null;

    /// <summary>What leads it, from the moment on in which it is begun.</summary>
    public IMainSceneController? SceneController { get; private set; }

    /// <summary>What was loaded for it. What would be loaded now may be another one.</summary>
    public Platform.Scenes.Scene? Loaded { get; internal set; }

    protected GameManager Manager => manager;

    /// <summary>What is to be loaded for it.</summary>
    public virtual string GetSceneName() => view.Name;

    public ISceneController GetSceneController() =>
        Loaded?.Find(view.ControllerName)?.GetComponent<ISceneController>()
        ?? throw new InvalidOperationException($"Scene '{view.Id}' has no '{view.ControllerName}' with a controller");

    /// <summary>What its controller was given to begin with; the default when there is nothing under the key.</summary>
    public T? GetParam<T>(string key) =>
        param is not null && param.TryGetValue(key, out var value) ? (T?)value : default;

    /// <param name="param">For the controller to read while it begins.</param>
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

/// <summary>Its controller gets to know those of the scenes beside it.</summary>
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

public sealed class GameSceneRequirementNameModel(GameManager manager, GameSceneRequirementNameView view)
    : GameSceneSimpleModel(manager, view)
{
    public override string GetSceneName() =>
        view.SceneNames.Find(name => name.Requirement.Check(Manager.Player!))?.Name
        ?? throw new InvalidOperationException($"scene {view.Id} type requirement_name all requirement return false");
}

sealed class GameSceneTypes : TypeTable<GameSceneModelBase>
{
    public GameSceneTypes()
    {
        Add<GameSceneSimpleModel>("simple");
        Add<GameSceneAdditionalModel>("additive");
        Add<GameSceneRequirementNameModel>("requirement_name");
    }
}
