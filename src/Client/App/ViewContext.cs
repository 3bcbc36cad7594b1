using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene;

namespace Emberhold.Client.App;

/// <summary>The services that views need.</summary>
public interface IViewContext
{
    ISoundManager? SoundManager { get; }

    ObjectsCacheManager CacheManager { get; }

    /// <summary>Null between scenes.</summary>
    IMainSceneController? SceneController { get; }

    IUiController? UiController => SceneController?.UiController;
}

public sealed class ViewContext(GameManager manager) : IViewContext
{
    public ISoundManager? SoundManager => manager.SoundManager;

    public ObjectsCacheManager CacheManager => manager.CacheManager;

    public IMainSceneController? SceneController => manager.GameSceneManager?.CurrentScene?.SceneController;
}
